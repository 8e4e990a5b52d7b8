// What the tabs of Money show of what leaves by itself, and how the close of a month stands.

export { tarjetaAgendaFin } from './agenda';
export { cierreDe, vistaCierre } from './cierre';
export { bloqueSugerenciaSub } from './suscripciones/sugerencia';
export { vistaFijosMetas } from './tab';
