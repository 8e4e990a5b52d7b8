// What other areas ask of the shopping: see the files below. Nothing runs when this loads.

export { tandaDeHoy, tarjetaAntesDeCompra, tarjetaFresco } from './hoy';
export * from './servicios/dias';
export * from './servicios/lineas';
export * from './servicios/precios';
export * from './servicios/tiendas';
