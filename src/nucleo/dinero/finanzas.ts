// The money rules. Every record, the day and the catalogue come in by parameter; nothing given is changed.

export { porFecha } from '../listas';
export {
  MESES_CORTOS,
  mesCortoDe,
  mesDeISO,
  mesesEntre,
  mesMenos,
  nombreMesCorto,
  nombreMesLargo,
} from '../meses';
export * from './finanzas/catalogo';
export * from './finanzas/categorias';
export { diceBizum, huellaDe, normaliza } from './finanzas/concepto';
export {
  BASTAN,
  conocidos,
  esDeLaMisma,
  esDeOtra,
  sueltasDeOtra,
  VENTANA_DUPLICADOS,
  yaContadas,
} from './finanzas/cotejo';
export * from './finanzas/detectores';
export * from './finanzas/duplicados';
export * from './finanzas/entradas';
export * from './finanzas/evolucion';
export { aCents, aEuros, enCents, suma } from './finanzas/importes';
export * from './finanzas/ingresos';
export * from './finanzas/meses';
export * from './finanzas/modos';
export * from './finanzas/origen';
export * from './finanzas/patrimonio';
export * from './finanzas/planes';
export * from './finanzas/prevision';
export * from './finanzas/recurrentes';
export * from './finanzas/saldos';
export * from './finanzas/tarjetas';
