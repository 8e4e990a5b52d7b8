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
