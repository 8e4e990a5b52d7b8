// What other areas may ask of the assistant.

export { quienAsiste } from './estado';
export { chipPreguntar, tarjetaAsistenteHoy } from './hoy';
