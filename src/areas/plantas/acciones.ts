import {
  type Acciones,
  alDeshacer,
  type Ctx,
  cerrarHoja,
  conDestello,
  escrito,
  grave,
  mutar,
  type Repintable,
  rehacerHoja,
  S,
  toast,
} from '../../cascara';
import { elCuando, hoyISO } from '../../nucleo/fechas';
import { cuantos } from '../../nucleo/formato';
import { regar as regada } from '../../nucleo/hogar/plantas';
import { idNuevo } from '../../nucleo/ids';
import type { Planta } from '../../nucleo/tipos/modulos';
import { planta, plantas, plantasQueUrgen, riegoDe, tipoDeLaPlanta } from './estado';
import { hojaPlanta, hojaVerPlanta } from './hojas';

const SECCIONES: readonly Repintable[] = ['hoy', 'mod-seres', 'todo'];

const cambiar = (etiqueta: string, cambio: () => void) => mutar(etiqueta, ['plantas'], SECCIONES, cambio);
const cambiaPlanta = (id: string, nueva: (p: Planta) => Planta) => {
  S.plantas = plantas().map(p => (p.id === id ? nueva(p) : p));
};
/** The sheet of a plant shows at once what was done in it. */
function refrescaHoja() {
  const id = escrito('pl-ver');
  if (!id) return;
  const rehace = () => rehacerHoja(() => hojaVerPlanta(id));
  rehace();
  alDeshacer(() => escrito('pl-ver') === id && rehace());
}

function guardarPlanta() {
  const nombre = escrito('pl-nombre');
  if (!nombre) return grave('Ponle un nombre', 'pl-nombre');
  const datos = {
    nombre,
    tipo: escrito('pl-tipo') || 'otra',
    sitio: escrito('pl-sitio'),
    desde: escrito('pl-desde') || hoyISO(),
    notas: escrito('pl-notas'),
  };
  const vieja = planta(escrito('pl-id'));
  cambiar(vieja ? 'editar la planta' : 'añadir una planta', () => {
    if (vieja) cambiaPlanta(vieja.id, p => ({ ...p, ...datos }));
    else S.plantas = [...plantas(), { id: idNuevo('pl'), riegos: [], abonos: [], ...datos }];
  });
  cerrarHoja();
  toast(vieja ? 'Guardado' : `${nombre}: añadida`, { conDeshacer: true });
}

function quitar({ id }: Ctx) {
  const p = planta(id);
  if (!p) return;
  cambiar('quitar la planta', () => {
    S.plantas = plantas().filter(una => una.id !== id);
  });
  cerrarHoja();
  toast(`${p.nombre}: quitada`, { conDeshacer: true });
}

export const regarla = (id: string, dia: string) => cambiaPlanta(id, p => regada(p, tipoDeLaPlanta(p), dia));

function regar({ id = '' }: Ctx) {
  if (!planta(id)) return;
  conDestello(`p:${id}`);
  cambiar('regar', () => regarla(id, hoyISO()));
  refrescaHoja();
  const p = planta(id)!;
  toast(`${p.nombre}: regada · la próxima ${elCuando(riegoDe(p).vence ?? '')}`, { conDeshacer: true });
}

function regarTodas() {
  const urgen = plantasQueUrgen();
  if (!urgen.length) return;
  cambiar('regarlas todas', () => {
    for (const { p } of urgen) regarla(p.id, hoyISO());
  });
  toast(cuantos(urgen.length, 'planta regada', 'plantas regadas'), { conDeshacer: true });
}

const ABONOS_GUARDADOS = 10;
function abonar({ id = '' }: Ctx) {
  const p = planta(id);
  if (!p) return;
  const hoy = hoyISO();
  cambiar('abonar', () =>
    cambiaPlanta(id, una => ({
      ...una,
      abonos: [hoy, ...una.abonos.filter(dia => dia !== hoy)].slice(0, ABONOS_GUARDADOS),
    })),
  );
  refrescaHoja();
  toast(`${p.nombre}: abonada`, { conDeshacer: true });
}

function quitarRiego({ id = '', k }: Ctx) {
  if (!planta(id)) return;
  cambiar('quitar un riego', () =>
    cambiaPlanta(id, p => ({ ...p, riegos: p.riegos.filter(dia => dia !== k) })),
  );
  refrescaHoja();
  toast('Riego quitado', { conDeshacer: true });
}

export const acciones: Acciones = {
  'nueva-planta': () => hojaPlanta(),
  'editar-planta': ({ id }) => hojaPlanta(id),
  'ver-planta': ({ id }) => hojaVerPlanta(id),
  'guardar-planta': guardarPlanta,
  'quitar-planta': quitar,
  regar,
  'regar-todas': regarTodas,
  abonar,
  'quitar-riego': quitarRiego,
};
