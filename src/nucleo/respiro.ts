/** Lets the taps that wait be answered. */
export const respiro = () =>
  new Promise<void>(sigue => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = () => {
      port1.close();
      sigue();
    };
    port2.postMessage(0);
  });

/** For how long work goes on without a pause, in ms. */
const RATO = 5;

/** Does long work that stops now and then, and lets taps through meanwhile. Null as soon as `vale` says that it is in vain. */
export async function pocoAPoco<T>(trabajo: Iterator<unknown, T>, vale = () => true): Promise<T | null> {
  let desde = performance.now();
  for (;;) {
    const { done, value } = trabajo.next();
    if (done) return value;
    if (performance.now() - desde < RATO) continue;
    await respiro();
    if (!vale()) return null;
    desde = performance.now();
  }
}
