/** Says when something may begin, and gives what came of it. It never begins at once. */
type Turno = <T>(pasa: () => Promise<T>) => Promise<T>;

/** Lets one in after another, in the order in which they come. */
export function enFila(): Turno {
  let ultima: Promise<unknown> = Promise.resolve();
  return pasa => {
    const esta = ultima.then(pasa);
    ultima = esta.catch(() => {});
    return esta;
  };
}

export interface Pasadas<T> {
  (aMano?: boolean): Promise<T>;
  /** Whether one runs or waits for its turn. */
  enMarcha(): boolean;
}

/**
 * Passes that never overlap. Who asks before one begins shares it; who asks later gets the next one, for what has
 * changed since. `aMano`: somebody who shares it asked for it by hand.
 */
export function deUnaEnUna<T>(pasa: (aMano: boolean) => Promise<T>, turno: Turno = enFila()): Pasadas<T> {
  let siguiente: Promise<T> | undefined;
  let pedidaAMano = false;
  let sinAcabar = 0;

  const empieza = () => {
    const aMano = pedidaAMano;
    siguiente = undefined;
    pedidaAMano = false;
    return pasa(aMano);
  };
  const pide = (aMano = false) => {
    pedidaAMano ||= aMano;
    if (siguiente) return siguiente;
    sinAcabar++;
    const esta = turno(empieza).finally(() => {
      sinAcabar--;
      // Its turn never came.
      if (siguiente === esta) siguiente = undefined;
    });
    siguiente = esta;
    return esta;
  };
  return Object.assign(pide, { enMarcha: () => sinAcabar > 0 });
}
