// What the rest of the money asks of what one has and owes.

export { bloqueDeuda } from './deudas/bloque';
export { refrescarPrecios } from './precios/refrescar';
export { contextoProyeccion } from './proyeccion/contexto';
export { vistaPatrimonio } from './tab';
