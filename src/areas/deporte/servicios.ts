// What other areas ask of sport: its slice of the document, all sessions, and the way to add one.

export { tarjetaDeporteApagado } from './apagado';
export * from './estado';
export * from './sesiones';
export { apuntarSesion, hojaSesionManual } from './sesionManual';
