// What a form says beside its labels, or beneath them.

import { type Celda, celdasDe } from '../extracto/pagina';

export type Hoja = Celda[][];

export const hojaDe = (texto: string): Hoja =>
  texto
    .normalize('NFC')
    .replaceAll('\u00a0', ' ')
    // "D E V E N G O S"
    .replace(/(?<!\S)(?:\p{Lu} ){3,}\p{Lu}(?!\S)/gu, titulo =>
      titulo.replaceAll(' ', '').padEnd(titulo.length),
    )
    .split(/[\n\r]+/)
    .map(linea => celdasDe(linea.replace(/\t| [·|] /g, '   ').replace(/( {2,}):/g, ':$1')))
    .filter(linea => linea.length);

/** How many blanks from its heading a value may begin. */
const CERCA = 6;

/** The next label, or a tax number, may come glued to it. */
const SIGUE =
  /(?:(?:\p{Lu}\p{Ll}+(?:\/a)?|[CN]IF):|(?:^|[ ,]+)(?:con )?(?:[CN]\.?I\.?F|D\.?N\.?I|N\.?I\.?E)\.?(?: |:|$)).*/u;

function nombreEn(escrito: string | undefined): string | null {
  const nombre = (escrito ?? '')
    .replace(/^Nombre[^:]*: /i, '')
    .replace(SIGUE, '')
    .trim();
  const loEs = !nombre.endsWith(':') && nombre.replace(/[^a-z]/gi, '').length >= 3;
  return loEs ? nombre.slice(0, 80) : null;
}

/** What stands beside an amount is no name: "Empresa: Desempleo 5,50 %" is what it pays in. */
const IMPORTE = /^[\d.]*\d,\d\d(?: ?€)?$/;

/** The first text that a label names: behind it, in the next cell, or under a line of nothing but headings. */
export function rotuladoEn(hoja: Hoja, rotulo: string, { conDosPuntos = false } = {}): string | null {
  // It may stand in two languages.
  const patron = new RegExp(
    `^(?:[^:]{1,30}/ ?)?(?:${rotulo})(?:\\s*:${conDosPuntos ? '' : '|(?!\\S)'})\\s*(.*)`,
    'i',
  );
  for (const [i, linea] of hoja.entries()) {
    if (linea.some(celda => IMPORTE.test(celda.texto))) continue;
    for (const [j, { texto, desde }] of linea.entries()) {
      const detras = patron.exec(texto)?.[1];
      if (detras === undefined) continue;
      const debajo = hoja[i + 1]?.find(celda => Math.abs(celda.desde - desde) <= CERCA)?.texto;
      const alLado = texto.endsWith(':') || linea.some(celda => /\d/.test(celda.texto));
      const nombre = nombreEn(detras || (alLado && linea[j + 1]?.texto) || debajo);
      // An amount or a day belongs to the next row of the form.
      if (nombre && !/\d,\d\d|\d[/-]\d\d[/-]\d/.test(nombre)) return nombre;
    }
  }
  return null;
}

const ROTULO_EMPRESA =
  'Ministerio/Organismo|Empresa(?! ?(?:de|usuaria|cliente)\\b)|Raz[oó]n ?social|(?:Persona )?Empleador(?:/?a)?';
const ORGANISMO =
  /^(?:Ayuntamiento|Gobierno|Concello|Junta|Generalitat|Xunta|Diputaci[oó]n|Conse(?:j|ll)er[ií]a|Ministerio|Agencia Estatal|Universidad|Direcci[oó]n General|Comunidad de Propietarios|Ajuntament|Universitat|(?:Serv(?:icio|izo|ei)|Instituto?)(?= P[uú]blico| Nacional|.* Sa(?:lud|[uú]de|lut))) [^:]{3,70}$/i;
/** A part of a government, which is the one that pays. */
const DEPARTAMENTO = /^Conse/i;
/** An address may follow. */
const SOCIEDAD =
  /^[^:]{3,70}?[ ,](?:S\.? ?(?:[LAC]\.?(?:[LPU]\.?)?|A\.?T\.?|C(?:oop|OOP)\.?)|C\.?B\.?)(?![^ ,.])/;
/** The pay goes to one. */
const BANCO = /banc|caja|caixa/i;

/** Who pays: what a label with its colon says, else the first name that begins or ends as theirs do. */
export function empresaDe(hoja: Hoja): string | null {
  const rotulo = new RegExp(`^(?:${ROTULO_EMPRESA}) `, 'i');
  const dondeTrabaja = rotuladoEn(hoja, 'Empresa (?:usuaria|cliente)');
  const nombres = hoja.map(linea =>
    linea.flatMap(({ texto }) => {
      const nombre = nombreEn(texto.replace(rotulo, '')) ?? '';
      const suyo = ORGANISMO.test(nombre) ? nombre : SOCIEDAD.exec(nombre)?.[0];
      return suyo && !BANCO.test(suyo) && suyo !== dondeTrabaja ? [suyo] : [];
    }),
  );
  const i = nombres.findIndex(ns => ns.length);
  const primero = nombres[i]?.[0];
  // What belongs to an office is named below it.
  const oficinas = nombres.slice(i, i + 4).flatMap(ns => ns.find(n => ORGANISMO.test(n)) ?? []);
  const oficina = primero && ORGANISMO.test(primero) && oficinas.findLast(n => !DEPARTAMENTO.test(n));
  return (
    rotuladoEn(hoja, ROTULO_EMPRESA, { conDosPuntos: true }) ??
    (oficina || primero) ??
    rotuladoEn(hoja, ROTULO_EMPRESA)
  );
}
