/** Subcategories that are a car's own costs. */
export const SUBS_COCHE: ReadonlySet<string> = new Set(['gasolina', 'coche-gasto', 'parking']);
/** Those that are only when somebody says so. */
export const SUBS_QUIZA: ReadonlySet<string> = new Set(['comunidad', 'impuestos', 'prestamos']);
