// What the tabs of Money show of the month and its categories.

export { bloqueSuperGrafico } from './grafico/tarjeta';
export { bloqueFaltaMes, bloquePrevision, tarjetaMes } from './mes';
export { vistaFlujo } from './tab';
