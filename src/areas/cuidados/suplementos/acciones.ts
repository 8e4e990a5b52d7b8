import {
  $,
  type Acciones,
  alDeshacer,
  type Campo,
  type Ctx,
  cerrarHoja,
  type Grupo,
  guardar,
  invalidar,
  irACuidados,
  mutar,
  type Repintable,
  rehacerHoja,
  S,
  toast,
} from '../../../cascara';
import { fechaClara, hoyISO, sumaDias } from '../../../nucleo/fechas';
import { cuantos, mayuscula } from '../../../nucleo/formato';
import { cambiarFase } from '../../../nucleo/salud/suplementos';
import { momentoSupl } from '../../../nucleo/salud/tomas';
import type { FaseSuplemento } from '../../../nucleo/tipos/cuidados';
import {
  alergiaA,
  alternarToma,
  apuntarToma,
  cicloDe,
  DIAS_GUARDADOS,
  estadoCicloDe,
  momentoPropuesto,
  pautaDe,
  suplDe,
  suplSinApuntar,
  toma,
} from './estado';
import { hojaSuplemento } from './ficha';
import { hojaTomasPasadas } from './pasadas';

/** The line under "Salud" counts doses. */
export const SECCIONES: readonly Repintable[] = ['hoy', 'cuidados', 'cabecera'];

/** An open sheet shows what undo has brought back. */
const rehacerAlDeshacer = (senal: string, rehace: () => void) =>
  alDeshacer(() => $(senal) && rehacerHoja(rehace));

function tomado({ id = '', iso = '', b }: Ctx) {
  const hoy = hoyISO();
  alternarToma(id, iso && iso <= hoy ? iso : hoy);
  guardar();
  invalidar(...SECCIONES);
  if (b.closest('#hoja')) rehacerHoja(hojaTomasPasadas);
}

function tomadoDia({ iso = '' }: Ctx) {
  const faltan = iso && iso < hoyISO() ? suplSinApuntar(iso) : [];
  if (!faltan.length) return;
  mutar('las tomas de ese día', ['supl'], SECCIONES, () => {
    for (const id of faltan) apuntarToma(id, iso);
  });
  rehacerAlDeshacer('#tomas-fecha', hojaTomasPasadas);
  rehacerHoja(hojaTomasPasadas);
  toast(`${fechaClara(iso)}: ${cuantos(faltan.length, 'toma apuntada', 'tomas apuntadas')}`, {
    conDeshacer: true,
  });
}

/** Begun again on a later day than it was dropped, it is a new phase: the weeks between were not taken. */
function empezar(id: string, hoy: string) {
  const { supl } = S;
  const marcas = supl.historial?.[id] ?? [];
  const dejado = marcas.at(-1)?.hasta;
  const ciclo = cicloDe(id);
  supl.toma = [...toma(), id];
  supl.historial = { ...supl.historial, [id]: [...marcas, { desde: hoy }] };
  supl.pauta = { ...supl.pauta, [id]: supl.pauta?.[id] ?? { momento: momentoPropuesto(id) } };
  if (!ciclo || (dejado && dejado < hoy))
    supl.ciclos = { ...supl.ciclos, [id]: cambiarFase(ciclo, 'tomando', hoy) };
}

function dejar(id: string, hoy: string) {
  const { supl } = S;
  supl.toma = toma().filter(uno => uno !== id);
  supl.historial = { ...supl.historial, [id]: [...(supl.historial?.[id] ?? []), { hasta: hoy }] };
}

function tomoSuplemento({ id = '' }: Ctx) {
  const seTomaba = toma().includes(id);
  (seTomaba ? dejar : empezar)(id, hoyISO());
  guardar();
  invalidar(...SECCIONES);
  cerrarHoja();
  const s = suplDe(id);
  const alergia = s && !seTomaba && alergiaA(s);
  toast(
    `${s?.nombre ?? 'Ese'}: ${seTomaba ? 'ya no lo tomas' : 'apuntado'}${alergia ? `. ${mayuscula(alergia)}` : ''}`,
  );
}

const esFase = (k = ''): k is FaseSuplemento => k === 'tomando' || k === 'descansando';

function ponerFase({ id = '', k, b }: Ctx) {
  const s = suplDe(id);
  if (!s || !esFase(k)) return;
  mutar('cambiar la fase', ['supl'], SECCIONES, () => {
    S.supl.ciclos = { ...S.supl.ciclos, [id]: cambiarFase(cicloDe(id), k, hoyISO()) };
  });
  const rehace = () => hojaSuplemento(id);
  rehacerAlDeshacer(`#seg-momento [data-sid="${id}"]`, rehace);
  if (b.closest('#hoja')) rehacerHoja(rehace);
  else rehace();
  const { largo } = estadoCicloDe(id);
  const vuelve = largo ? `. Vuelve en ${cuantos(Math.round(largo / 7), 'semana', 'semanas')}` : '';
  toast(`${s.nombre}: ${k === 'descansando' ? `de descanso${vuelve}` : 'otra vez en marcha'}`, {
    conDeshacer: true,
  });
}

function ponerPauta(id: string, pauta: { momento: string; hora: string }) {
  S.supl.pauta = { ...S.supl.pauta, [id]: pauta };
  guardar();
  invalidar(...SECCIONES);
}

export const accionesSupl: Acciones = {
  tomado,
  'tomado-dia': tomadoDia,
  'tomo-suplemento': tomoSuplemento,
  'supl-fase': ponerFase,
  'ver-suplemento': ({ id }) => hojaSuplemento(id),
  'tomas-pasadas': () => hojaTomasPasadas(),
  'ir-suplementos': () => irACuidados('suplementos'),
};

export const grupoMomento: Grupo = {
  caja: 'seg-momento',
  atributo: 'data-momento',
  al: (valor, { dataset: { sid = '' } }) => {
    // Its hour may be one's own.
    if (valor === pautaDe(sid).momento) return;
    const { id: momento, hora } = momentoSupl(valor);
    ponerPauta(sid, { momento, hora });
    rehacerHoja(() => hojaSuplemento(sid));
  },
};

/** The sheet's fields act at once. An emptied hour is the moment's own. */
export const cambiosSupl: readonly Campo[] = [
  {
    campo: '#supl-hora',
    al: ({ value }) => {
      const id = $('#seg-momento [data-sid]')?.dataset.sid ?? '';
      const { momento } = pautaDe(id);
      ponerPauta(id, { momento, hora: value || momentoSupl(momento).hora });
      if (!value) rehacerHoja(() => hojaSuplemento(id));
    },
  },
  {
    campo: '#tomas-fecha',
    // While one types a year, the date is one of long ago.
    al: ({ value }) =>
      value >= sumaDias(hoyISO(), -DIAS_GUARDADOS) && rehacerHoja(() => hojaTomasPasadas(value)),
  },
];
