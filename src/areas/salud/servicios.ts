// What other areas ask of the body: its readings, the energy of a day, when to go to bed, and the cards that say so.

export { litrosDe, vasosDe } from './apuntar';
export { tarjetaEvolucion } from './bloques/resumen';
export * from './datos';
export { tarjetaDespertar } from './despertar';
export { horaDespertar, planDormir, tarjetaDormir } from './dormir';
export { anilloEnergia, energia, energiaDeHoy, factorEnergiaDe, nombreEnergia } from './energia';
export { filaNoche, tarjetaSaludHoy } from './miDia';
export { samsungVigilarDespertar } from './movil';
export { leerAlarma } from './refresco';
export { tarjetaConectar, tarjetaSinDatos } from './tarjetas';
