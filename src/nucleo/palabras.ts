/**
 * Tells whether a text holds any of the words or phrases of `patron` whole, in any case. `\b` only knows
 * unaccented letters: to it "Frívolo" holds the word "volo".
 */
export function palabras(patron: string): (texto: string | null | undefined) => boolean {
  const busca = new RegExp(`(?:^|[^\\p{L}\\p{M}\\p{N}_])(?:${patron})(?![\\p{L}\\p{M}\\p{N}_])`, 'iu');
  return texto => busca.test((texto ?? '').normalize('NFC'));
}
