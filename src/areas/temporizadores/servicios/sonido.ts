export function vibrar(patron: number[]) {
  try {
    navigator.vibrate?.(patron);
  } catch {
    // Without it, it still speaks and shows.
  }
}
