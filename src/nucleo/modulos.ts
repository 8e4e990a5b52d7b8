/** The optional modules, in the order in which they are offered, and whether a new home has them on. */
export const MODULOS_DE_FABRICA = {
  diario: true,
  suplementos: false,
  coche: true,
  presencia: true,
  calendario: false,
  finanzas: false,
  armario: false,
  cumples: false,
  mascotas: false,
  plantas: false,
  deporte: false,
  asistente: false,
  botiquin: false,
  papeles: false,
  suministros: false,
  habitos: false,
  ocio: false,
  cafe: false,
  ciclo: true,
};
export type ModuloId = keyof typeof MODULOS_DE_FABRICA;
export const MODULO_IDS = Object.keys(MODULOS_DE_FABRICA) as readonly ModuloId[];
