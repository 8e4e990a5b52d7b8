// Kitchen timers and the guided session. A countdown keeps the instant at which it ends, never what is left:
// the phone may stop the app while someone cooks.
export * from './temporizador/guiado';
export * from './temporizador/reloj';
