/**
 * The name of a stored photograph, or nothing unless it is a bare file name: it comes from the document, which
 * a restored copy or another member of the home may have written, and ends up in a path.
 */
export const ficheroDeFoto = (nombre: unknown): string =>
  typeof nombre === 'string' && /^[\p{L}\p{N}_-][\p{L}\p{N}._ -]*$/u.test(nombre) ? nombre : '';
