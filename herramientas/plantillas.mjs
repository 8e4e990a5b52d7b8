// Writes the `html` templates of the given sources (all of src without any) as trees, one element a line.
// Line breaks mean nothing to `html`, so the page stays the same.
import { execFileSync } from 'node:child_process';
import { readFileSync, writeFileSync } from 'node:fs';

const ANCHO = 110;
const VACIAS = new Set(['input', 'br', 'img', 'hr', 'meta', 'link', 'source', 'wbr']);

/** Where the string, comment or template that starts at `i` ends; `i` itself where none does. */
function salta(s, i) {
  // A quote with no partner on its line is no string, such as an apostrophe in running text;
  // giving back `i` lets the caller step over it as a plain character.
  if (s[i] === "'" || s[i] === '"') {
    for (let j = i + 1; j < s.length; j++) {
      if (s[j] === '\\') j++;
      else if (s[j] === s[i]) return j + 1;
      else if (s[j] === '\n') return i;
    }
  }
  if (s.startsWith('//', i)) return s.indexOf('\n', i);
  if (s.startsWith('/*', i)) return s.indexOf('*/', i) + 2;
  // A slash starts a pattern where no value can stand before it.
  if (s[i] === '/' && /(^|[(,=:[!&|?{};]|=>|return)\s*$/.test(s.slice(Math.max(0, i - 20), i))) {
    // Inside square brackets a slash does not end the pattern: in `/[/]/` only the last one does.
    for (let j = i + 1, clase = false; j < s.length && s[j] !== '\n'; j++) {
      if (s[j] === '\\') j++;
      else if (s[j] === '[') clase = true;
      else if (s[j] === ']') clase = false;
      else if (s[j] === '/' && !clase) return j + 1;
    }
  }
  return s[i] === '`' ? plantilla(s, i).fin : i;
}

/** The parts of the template whose back quote stands at `i`: texts and holes. */
function plantilla(s, i) {
  // Texts and holes alternate, with a text at both ends even if it is empty. They are raw slices
  // of the source, so escapes come out as they were written.
  const partes = [];
  let desde = i + 1;
  let j = desde;
  for (; s[j] !== '`'; j++) {
    if (s[j] === '\\') j++;
    else if (s.startsWith('${', j)) {
      partes.push({ texto: s.slice(desde, j) });
      const abre = j + 2;
      // Looks for the brace that closes the hole. Strings, comments and inner templates are jumped
      // over whole, so in `${f({ a: '}' })}` the depth goes 1, 2, 1, 0 and the quoted brace does
      // not count. `salta` calls back here for inner templates, so they may nest.
      for (let hondo = 1, k = abre; ; ) {
        const tras = salta(s, k);
        if (tras > k) {
          k = tras;
          continue;
        }
        if (s[k] === '{') hondo++;
        if (s[k] === '}' && --hondo === 0) {
          partes.push({ hueco: s.slice(abre, k) });
          j = k;
          desde = k + 1;
          break;
        }
        k++;
      }
    }
  }
  partes.push({ texto: s.slice(desde, j) });
  return { partes, fin: j + 1 };
}

/** Elements, texts and holes as a tree; null where the markup does not close what it opens. */
function arbol(partes) {
  const raiz = { hijos: [] };
  const pila = [raiz];
  // The tag being read, or null between tags. It outlives a single part, because a hole may stand
  // in the middle of a tag.
  let etiqueta = null;
  const abre = () => {
    const { trozos, sola } = etiqueta;
    const nombre = trozos[0].replace('<', '');
    const nodo = { trozos, nombre, hijos: [], sola: sola || VACIAS.has(nombre) };
    pila.at(-1).hijos.push(nodo);
    if (!nodo.sola) pila.push(nodo);
    etiqueta = null;
  };
  for (const { texto, hueco } of partes) {
    if (hueco !== undefined) {
      const escrito = `\${${hueco}}`;
      if (!etiqueta) pila.at(-1).hijos.push({ hueco: escrito });
      else if (etiqueta.pegado) etiqueta.trozos.push(etiqueta.trozos.pop() + escrito);
      else etiqueta.trozos.push(escrito);
      // What follows a hole without a blank belongs to the same piece: `<a href="${u}">` gives the
      // two pieces `<a` and `href="${u}"`.
      if (etiqueta) etiqueta.pegado = true;
      continue;
    }
    // A break with its indentation becomes one blank inside a tag, where it parts attributes, and
    // nothing outside.
    const limpio = texto.replace(/\n\s*/g, (_, en) => (enEtiqueta(texto, en, !!etiqueta) ? ' ' : ''));
    for (let i = 0; i < limpio.length; ) {
      if (etiqueta) {
        const c = limpio[i];
        if (etiqueta.comilla || (c !== '>' && c !== ' ' && !limpio.startsWith('/>', i))) {
          if (c === '"') etiqueta.comilla = !etiqueta.comilla;
          if (etiqueta.pegado) etiqueta.trozos.push(etiqueta.trozos.pop() + c);
          else etiqueta.trozos.push(c);
          etiqueta.pegado = true;
          i++;
        } else if (c === ' ') {
          etiqueta.pegado = false;
          i++;
        } else {
          etiqueta.sola = c === '/';
          i += c === '/' ? 2 : 1;
          abre();
        }
      } else if (limpio.startsWith('</', i)) {
        const fin = limpio.indexOf('>', i);
        // Taken off before the check, so an empty stack means that the root itself went: a closing
        // tag with nothing open.
        const nodo = pila.pop();
        if (fin < 0 || pila.length === 0 || limpio.slice(i + 2, fin).trim() !== nodo.nombre) return null;
        i = fin + 1;
      } else if (limpio[i] === '<' && /[a-z]/.test(limpio[i + 1] ?? '')) {
        etiqueta = { trozos: ['<'], pegado: true, comilla: false };
        i++;
      } else {
        const fin = limpio.slice(i + 1).search(/<[a-z/]/);
        const hasta = fin < 0 ? limpio.length : i + 1 + fin;
        pila.at(-1).hijos.push({ texto: limpio.slice(i, hasta) });
        i = hasta;
      }
    }
  }
  return etiqueta || pila.length > 1 ? null : raiz.hijos;
}

/**
 * Tells whether the break at `en` is inside a tag, by which angle bracket came last before it.
 * With none in this text, the state in which the previous part ended holds.
 */
function enEtiqueta(texto, en, antes) {
  const abre = texto.lastIndexOf('<', en);
  const cierra = texto.lastIndexOf('>', en);
  return abre < 0 && cierra < 0 ? antes : abre > cierra;
}

const cabecera = nodo => `${nodo.trozos.join(' ')}${nodo.sola && !VACIAS.has(nodo.nombre) ? ' />' : '>'}`;
const seguido = nodo =>
  nodo.texto ??
  nodo.hueco ??
  `${cabecera(nodo)}${nodo.sola ? '' : `${nodo.hijos.map(seguido).join('')}</${nodo.nombre}>`}`;
/**
 * A hole with code over several lines never fits, however short it is.
 */
const cabe = (texto, sangria) => !texto.includes('\n') && sangria.length + texto.length <= ANCHO;

/** What must stay in one line: a text with what touches it. */
function grupos(hijos) {
  // An element, a text and an element make one group; two elements side by side make two, and a
  // break may go between them.
  const salida = [];
  for (const nodo of hijos) {
    const ultimo = salida.at(-1);
    if (ultimo && (nodo.texto !== undefined || ultimo.at(-1).texto !== undefined)) ultimo.push(nodo);
    else salida.push([nodo]);
  }
  return salida;
}

/** A break would swallow the blank that a text starts or ends with. */
const sePuedePartir = hijos =>
  grupos(hijos).every(grupo => !/^\s|\s$/.test(`${grupo[0].texto ?? '-'}${grupo.at(-1).texto ?? '-'}`));

/**
 * Only an element alone in its group is broken up; a group with text, or a hole, stays whole even
 * beyond ANCHO. A head that is too long gets one line for each piece, and children with a blank at
 * an edge stay on the line of their tags.
 */
function escribe(hijos, sangria) {
  return grupos(hijos)
    .map(grupo => {
      const entero = grupo.map(seguido).join('');
      if (cabe(entero, sangria) || !grupo[0].trozos || grupo.length > 1) return sangria + entero;
      const [nodo] = grupo;
      const dentro = `${sangria}  `;
      const cab = cabe(cabecera(nodo), sangria)
        ? sangria + cabecera(nodo)
        : `${sangria}${nodo.trozos.join(`\n${dentro}`)}\n${sangria}${nodo.sola && !VACIAS.has(nodo.nombre) ? '/>' : '>'}`;
      if (nodo.sola) return cab;
      const cola = `</${nodo.nombre}>`;
      if (!sePuedePartir(nodo.hijos)) return cab + nodo.hijos.map(seguido).join('') + cola;
      return nodo.hijos.length ? `${cab}\n${escribe(nodo.hijos, dentro)}\n${sangria}${cola}` : cab + cola;
    })
    .join('\n');
}

/**
 * Copies the source piece by piece and replaces the `html` templates. Strings, comments and
 * patterns are copied whole, so an `html` template quoted in them is left alone. Plain templates
 * keep their texts, but their holes are searched too.
 */
function reescribe(s) {
  let salida = '';
  for (let i = 0; i < s.length; ) {
    if (!/html`$/.test(s.slice(Math.max(0, i - 4), i + 1)) || /\w/.test(s[i - 5] ?? '')) {
      const tras = s[i] === '`' ? i : salta(s, i);
      if (s[i] === '`') {
        const { partes, fin } = plantilla(s, i);
        salida += `\`${partes.map(p => p.texto ?? `\${${reescribe(p.hueco)}}`).join('')}\``;
        i = fin;
      } else if (tras > i) {
        salida += s.slice(i, tras);
        i = tras;
      } else salida += s[i++];
      continue;
    }
    const { partes, fin } = plantilla(s, i);
    // Holes go first, so the outer tree is measured with the inner templates in their new form.
    const nuevas = partes.map(p => (p.hueco === undefined ? p : { hueco: reescribe(p.hueco) }));
    const linea = salida.slice(salida.lastIndexOf('\n') + 1);
    const sangria = linea.match(/^\s*/)[0];
    const hijos = arbol(nuevas);
    const entero = hijos?.map(seguido).join('');
    // Markup that `arbol` cannot read, or that would lose a blank, keeps its texts as they are;
    // only its holes are rewritten.
    if (!hijos || !sePuedePartir(hijos))
      salida += `\`${nuevas.map(p => p.texto ?? `\${${p.hueco}}`).join('')}\``;
    else if (!entero.includes('\n') && linea.length + entero.length < ANCHO) salida += `\`${entero}\``;
    else salida += `\`\n${escribe(hijos, `${sangria}  `)}\n${sangria}\``;
    i = fin;
  }
  return salida;
}

const dados = process.argv.slice(2);
/**
 * In a git pattern the star also matches slashes, so this takes in the folders below src, but
 * tracked files only.
 */
const ficheros = dados.length
  ? dados
  : execFileSync('git', ['ls-files', 'src/*.ts'], { encoding: 'utf8' }).trim().split('\n');
for (const fichero of ficheros.filter(f => !f.endsWith('.test.ts') && !f.endsWith('nucleo/html.ts'))) {
  const antes = readFileSync(fichero, 'utf8');
  const despues = reescribe(antes);
  // Files that come out the same are not written.
  if (despues !== antes) writeFileSync(fichero, despues);
}
