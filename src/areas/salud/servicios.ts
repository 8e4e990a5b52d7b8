// What other areas ask of the body: its readings, the energy of a day, when to go to bed, and the cards that say so.

export { apuntarComida } from './apuntar';
export { tarjetaEvolucion } from './bloques/resumen';
export * from './datos';
export { tarjetaDespertar } from './despertar';
export { horaDespertar, tarjetaDormir } from './dormir';
export { anilloEnergia, energia, energiaDeHoy, nombreEnergia } from './energia';
export { filaNoche, tarjetaSaludHoy } from './miDia';
export { samsungVigilarDespertar } from './movil';
export { leerAlarma } from './refresco';
export { resumenAjustesSalud, tarjetaConectar } from './tarjetas';
