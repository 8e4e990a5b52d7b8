// What other areas ask of sport: its slice of the document, all sessions, the way to add one, the goal of weight.

export { tarjetaAjustesDeporte } from './ajustes';
export { tarjetaDeporteApagado } from './apagado';
export { chipsDeDias } from './dias';
export * from './estado';
export { vistaPeso } from './peso';
export * from './sesiones';
export { apuntarSesion } from './sesionManual';
