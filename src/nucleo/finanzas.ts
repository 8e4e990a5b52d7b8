// The money rules. Every record, the day and the catalogue come in by parameter; nothing given is changed.

export { huellaDe, normaliza } from './finanzas/concepto';
export { aCents, aEuros } from './finanzas/importes';
