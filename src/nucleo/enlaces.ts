/** A link that is safe to open, or nothing: other people may have written it. */
export function enlaceSeguro(enlace: string | null | undefined): string {
  const texto = (enlace ?? '').trim();
  try {
    return /^https?:$/.test(new URL(texto).protocol) ? texto : '';
  } catch {
    return '';
  }
}
