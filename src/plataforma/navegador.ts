// What every browser has, the phone's web view included.

const pulsa = (enlace: HTMLAnchorElement) => {
  document.body.append(enlace);
  enlace.click();
  enlace.remove();
};

/** Offers data as a download. The phone's web view ignores it. */
export function bajar(datos: Blob, nombre: string) {
  const url = URL.createObjectURL(datos);
  pulsa(Object.assign(document.createElement('a'), { href: url, download: nombre }));
  setTimeout(() => URL.revokeObjectURL(url), 4000);
}

/** Writes to the clipboard; where it refuses, through the browser's own copy command. False when both do. */
export async function alPortapapeles(texto: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(texto);
    return true;
  } catch {
    const antes = document.activeElement as HTMLElement | null;
    const campo = Object.assign(document.createElement('textarea'), { value: texto });
    // A dialog with the focus trapped would take it back from a field outside.
    (antes?.closest('[role="dialog"]') ?? document.body).append(campo);
    campo.select();
    try {
      return document.execCommand('copy');
    } catch {
      return false;
    } finally {
      campo.remove();
      antes?.focus({ preventScroll: true });
    }
  }
}
