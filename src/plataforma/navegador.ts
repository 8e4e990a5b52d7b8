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

const SE_VE = /^(?:application\/pdf|image\/(?:jpeg|png|webp))$/;

/** Shows a PDF or a picture in a tab of its own, which cannot reach this one. False where the browser does not. */
export function mostrar(datos: Blob): boolean {
  if (!SE_VE.test(datos.type) || (datos.type === 'application/pdf' && !navigator.pdfViewerEnabled))
    return false;
  const url = URL.createObjectURL(datos);
  setTimeout(() => URL.revokeObjectURL(url), 60_000);
  const pestana = open(url, '_blank');
  if (pestana) pestana.opener = null;
  return !!pestana;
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
