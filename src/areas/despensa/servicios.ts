// What other areas ask of the pantry. Those that change it save.

export { listaProductos } from './elegir';
export * from './estado';
export { tarjetaCaducan } from './hoy';
export * from './supuesta';
