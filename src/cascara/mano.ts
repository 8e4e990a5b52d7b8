// The app changes the document by itself too: at each start, when the week begins, when the phone has new readings. Who
// settles which of two devices was right asks when a person last did something.

let manos = 0;

/** Whether what happens now was set going by somebody. */
export const enMano = (): boolean => manos > 0;

/** Runs what a tap or a key asks for, with all that it waits for. */
export async function aMano<T>(hace: () => T): Promise<Awaited<T>> {
  manos++;
  try {
    return await hace();
  } finally {
    manos--;
  }
}
