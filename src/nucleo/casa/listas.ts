// Lists without dates: what has to be done once. Each change gives a new list.

import { compara } from '../orden';
import type { ItemLista, Lista } from '../tipos/casa';

/** The list shown while there is none. */
export const LISTA_INICIAL = 'pendientes';

const limpio = (texto: string): string => texto.trim().replace(/\s+/g, ' ').slice(0, 120);

/** `hay`: the lists there are, whose ids it must not repeat. */
export function nueva(
  nombre: string,
  {
    ahora,
    hoy,
    icono = 'check',
    hay = [],
  }: { ahora: number; hoy: string; icono?: string; hay?: readonly Lista[] },
): Lista {
  let instante = ahora;
  const id = () => `li${instante.toString(36)}`;
  while (hay.some(lista => lista.id === id())) instante++;
  return { id: id(), nombre: limpio(nombre) || 'Lista', icono, items: [], desde: hoy };
}

/** Adds what the text names, one item for each line, comma or semicolon; nothing already pending. */
export function anadir(lista: Lista, texto: string, { ahora }: { ahora: number }): Lista {
  const pendientes = new Set(lista.items.filter(i => !i.hecho).map(i => i.texto.toLowerCase()));
  const ids = new Set(lista.items.map(({ id }) => id));
  const items: ItemLista[] = [];
  let n = 0;
  for (const trozo of texto.split(/[\r\n,;]+/).map(limpio)) {
    if (!trozo || pendientes.has(trozo.toLowerCase())) continue;
    pendientes.add(trozo.toLowerCase());
    const id = () => ahora.toString(36) + n;
    while (ids.has(id())) n++;
    items.push({ id: id(), texto: trozo, hecho: false, cuando: '' });
    n++;
  }
  return { ...lista, items: [...lista.items, ...items] };
}

export const alternar = (lista: Lista, id: string, dia: string): Lista => ({
  ...lista,
  items: lista.items.map(item =>
    item.id === id ? { ...item, hecho: !item.hecho, cuando: item.hecho ? '' : dia } : item,
  ),
});

export const quitarHechos = (lista: Lista): Lista => ({
  ...lista,
  items: lista.items.filter(({ hecho }) => !hecho),
});

/** The pending ones as added, then those struck, the latest first. */
export const ordenados = (lista: Lista): ItemLista[] =>
  lista.items.toSorted((a, b) => {
    if (!a.hecho || !b.hecho) return Number(a.hecho) - Number(b.hecho);
    return compara(b.cuando, a.cuando);
  });

export const avance = (lista: Lista): { hechos: number; total: number } => ({
  hechos: lista.items.filter(({ hecho }) => hecho).length,
  total: lista.items.length,
});
