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

/** Writes to the clipboard; where it refuses, through the browser's own copy command. */
export async function alPortapapeles(texto: string) {
  try {
    await navigator.clipboard.writeText(texto);
  } catch {
    const campo = Object.assign(document.createElement('textarea'), { value: texto });
    document.body.append(campo);
    campo.select();
    document.execCommand('copy');
    campo.remove();
  }
}

/** The browser's share sheet; false where there is none. Cancelling it counts as shared. */
export async function hojaDelNavegador(title: string, text: string): Promise<boolean> {
  if (!globalThis.navigator?.share) return false;
  await navigator.share({ title, text }).catch(() => {});
  return true;
}

export function vibrar(patron: number[]) {
  try {
    navigator.vibrate?.(patron);
  } catch {
    // Some browsers refuse it without a touch before.
  }
}
