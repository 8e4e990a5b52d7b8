// The map's index of areas: one door each, the ones with nothing inside at the end.

import {
  $,
  abrirPantalla,
  type Ctx,
  dominios,
  type FilaIndice,
  fila,
  hayCasa,
  icoSeguro,
  lista,
  MODULOS,
  modulo,
  modulosVisibles,
  plegable,
  S,
  toque,
} from '../../cascara';
import { hoyISO } from '../../nucleo/fechas';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, NADA } from '../../nucleo/html';
import { hayMes, resumenMes } from '../hogar/servicios';
import { fueraHoy, resumenFuera, sugerenciasViaje } from '../viajes/servicios';

export interface GrupoIndice {
  titulo: string;
  filas: FilaMapa[];
}
/** What else it is found by. */
type FilaMapa = FilaIndice & { palabras?: string };

/** Empty rows sink to the end; nothing else moves. */
export const ordenaFilas = <F extends FilaIndice>(filas: readonly F[]): F[] => [
  ...filas.filter(fila => !fila.vacia),
  ...filas.filter(fila => fila.vacia),
];

const enHogar = (): boolean => !!S.cuenta?.hogar?.codigo;

export function resumenHogar(): string {
  if (!hayCasa()) return 'Solo tú por ahora · comparte el código';
  const { activos, total } = dominios();
  return `${cuantos(Math.max(1, S.hogar?.miembros?.length ?? 0), 'persona', 'personas')} · ${activos} de ${total} cosas compartidas`;
}

/** Two modules that share a screen share its row. */
const juntas = (una: FilaMapa, otra: FilaMapa): FilaMapa => ({
  ...una,
  etiqueta: `${una.etiqueta} y ${otra.etiqueta.toLowerCase()}`,
  resumen: `${una.resumen} · ${otra.resumen}`,
  palabras: `${una.palabras} ${otra.palabras}`,
  punto: una.punto || otra.punto,
  vacia: una.vacia && otra.vacia,
});

/** The rows of the modules that are on, in the order of their areas. */
function deModulos(familia: 'casa' | 'vida'): FilaMapa[] {
  const filas = new Map<FilaIndice['destino'], FilaMapa>();
  for (const [id, { icono, nombre, palabras, enMapa }] of MODULOS) {
    const suya = modulo(id) && enMapa?.();
    if (!suya || suya.familia !== familia) continue;
    const fila = { icono, etiqueta: nombre, palabras, ...suya };
    const vecina = filas.get(fila.destino);
    filas.set(fila.destino, vecina ? juntas(vecina, fila) : fila);
  }
  return [...filas.values()];
}

const laCasa = (): FilaMapa => ({
  destino: 'mod-hogar',
  icono: enHogar() ? 'gente' : 'balanza',
  etiqueta: 'La casa',
  resumen: enHogar() ? resumenHogar() : resumenMes(),
  familia: 'casa',
  vacia: !hayCasa() && !hayMes(),
});

const fueraDeCasa = (): FilaMapa => ({
  destino: 'mod-fuera',
  icono: 'fuera',
  etiqueta: 'Fuera de casa',
  resumen: resumenFuera(),
  punto: fueraHoy() ? 'verde' : '',
  familia: 'vida',
  vacia: !S.fuera?.some(({ hasta }) => hasta >= hoyISO()) && !sugerenciasViaje().length,
});

export const filasModulos = (): GrupoIndice[] => [
  { titulo: 'Tu casa', filas: ordenaFilas([...deModulos('casa'), laCasa()]) },
  { titulo: 'Tu vida', filas: ordenaFilas([fueraDeCasa(), ...deModulos('vida')]) },
];

/** Its switch stands among nineteen, far down. */
export function irAModulo({ id }: Pick<Ctx, 'id'>) {
  abrirPantalla('aj-perfil');
  const suyo = $(`#aj-perfil [data-accion="modulo"][data-id="${id}"]`);
  suyo?.scrollIntoView({ block: 'center' });
  suyo?.focus({ preventScroll: true });
}

export const modulosApagados = () => modulosVisibles().filter(({ id }) => !modulo(id));

/** The modules that are off, folded: what else the app can do. */
export function loQueNoUso(): Html {
  const apagados = modulosApagados();
  if (!apagados.length) return NADA;
  return plegable({
    clave: 'todo-apagados',
    etiqueta: 'Lo que no uso',
    seccion: 'todo',
    resumen: cuantos(
      apagados.length,
      'cosa que la app sabe hacer y tienes apagada',
      'cosas que la app sabe hacer y tienes apagadas',
    ),
    html: lista(
      apagados.map(({ id, icono, nombre, de }) =>
        fila(esc(nombre), {
          tap: toque('ir-modulo', { id }),
          guia: icoSeguro(icono, { tam: 20 }),
          detalle: esc(de || 'Apagado'),
          abre: true,
          clase: 'vacia',
        }),
      ),
    ),
  });
}
