// Puts the queue on the phone. Nothing is updated piece by piece: whatever changed, the whole queue is set anew.

import { empiezaLimpio, guardarSinMas, hayDatos, S } from '../../cascara';
import type { Manana } from '../../nucleo/avisos/cola';
import { destinoDe } from '../../nucleo/avisos/destinos';
import { canalDe, esDe, FAMILIAS, ID_RESUMEN } from '../../nucleo/avisos/familias';
import { podarLuego, recordarUnicos, registrar } from '../../nucleo/avisos/luego';
import { conTiempo } from '../../nucleo/conTiempo';
import { deUnaEnUna, enFila } from '../../nucleo/deUnaEnUna';
import { diaSemana } from '../../nucleo/fechas';
import { anotarUnaVez } from '../../nucleo/registro';
import type { AvisoPuesto } from '../../nucleo/tipos/hogar';
import { type Aviso as AvisoMovil, type Avisos, movil } from '../../plataforma';
import { avisosPendientes, type ColaPendiente, loQueSono } from './cola';
import { contesta, ESPERA, prepararAvisos } from './preparar';
import { pulsacionesAplicadas } from './recoger';
import { anotarPermiso } from './suena';

const enSuTurno = enFila();
/** Taps come in rows, and none should wait for this. */
const trasUnaPausa: typeof enSuTurno = pasa =>
  enSuTurno(async () => {
    await new Promise(sigue => setTimeout(sigue, 200));
    return pasa();
  });

const pasada = deUnaEnUna(
  () => programar().catch(error => anotarUnaVez('programar-avisos', error)),
  trasUnaPausa,
);

/** Brings the phone's notices in line with the document, soon. Every save asks for it. */
export const programarAvisos = async (): Promise<void> => {
  if (movil.avisos) await pasada();
};

let preguntado = false;
/** The next run asks for the permission again, as far as the phone still lets one ask. */
export const volverAPedirPermiso = () => {
  preguntado = false;
};

async function hayPermiso(avisos: Avisos): Promise<boolean> {
  const pregunta = preguntado ? avisos.checkPermissions() : avisos.requestPermissions();
  preguntado = true;
  const dicho = await conTiempo(pregunta, ESPERA);
  if (dicho) {
    anotarPermiso(dicho.display);
    return dicho.display === 'granted';
  }
  // The question may stay open for minutes.
  pregunta.then(({ display }) => (display === 'granted' ? programarAvisos() : undefined)).catch(() => {});
  return false;
}

/** What the phone holds since the last run, as text. */
let puesta = '';

async function programar() {
  const { avisos } = movil;
  const aplicadas = pulsacionesAplicadas();
  if (!avisos || !aplicadas || !hayDatos()) return;
  if (empiezaLimpio()) {
    // What a home that is gone had set would go on ringing.
    const { notifications } = await contesta(avisos.getPending());
    if (notifications.length) await contesta(avisos.cancel({ notifications }));
    return;
  }
  // A notice put off with its button comes back only if the queue knows of it.
  await aplicadas;
  const ahora = Date.now();
  const pendientes = S.avisos.on ? avisosPendientes(ahora) : null;
  apuntarLuego(pendientes?.otraVez);
  const cola = pendientes ? paraElMovil(pendientes) : [];
  const enBandeja = pendientes?.enBandeja ?? [];
  const texto = JSON.stringify([cola, enBandeja]);
  if (texto === puesta || !(await hayPermiso(avisos))) return;

  const { notifications: hay } = await contesta(avisos.getPending());
  const sonados = loQueSono(ahora);
  apuntarSonados(sonados);
  if (cola.length) await prepararAvisos(avisos);

  const quedan = new Set([...enBandeja, ...cola.map(({ id }) => id)]);
  const sobran = [...hay, ...sonados].filter(({ id }) => !quedan.has(id) && !esDeOtros(id));
  // The new ones take the place of the old before what is left over goes: there is no moment without any.
  puesta = '';
  if (cola.length) await contesta(avisos.schedule({ notifications: cola.map(aTiempo) }));
  if (sobran.length) await contesta(avisos.cancel({ notifications: sobran.map(({ id }) => ({ id })) }));
  puesta = texto;
  apuntarPuestos([...sonados.filter(({ id }) => enBandeja.includes(id)), ...cola.flatMap(comoPuesto)]);
  apuntarUnicos(pendientes?.unicos ?? {});
}

const esDeOtros = (id: number) =>
  (['temporizadores', 'descarga', 'pagos', 'pagosSinCategoria'] as const).some(clase => esDe(clase, id));

/** The phone drops without a word what is past when it hears of it, even by a moment. */
function aTiempo(aviso: AvisoMovil): AvisoMovil {
  const pronto = new Date(Date.now() + 1000);
  const { at } = aviso.schedule ?? {};
  return at && at < pronto ? { ...aviso, schedule: { ...aviso.schedule, at: pronto } } : aviso;
}

function apuntarSonados(sonados: readonly AvisoPuesto[]) {
  try {
    const antes = S.avisos.ultimos;
    const ultimos = registrar(antes, sonados);
    if (ultimos === antes || !ultimos.length) return;
    S.avisos.ultimos = [...ultimos];
    guardarSinMas();
  } catch (error) {
    anotarUnaVez('ultimos-avisos', error);
  }
}

const comoPuesto = ({ id, title, body, schedule }: AvisoMovil): AvisoPuesto[] =>
  schedule?.at ? [{ id, title, body, at: Number(schedule.at) }] : [];

function apuntarPuestos(puestos: AvisoPuesto[]) {
  if (JSON.stringify(puestos) === JSON.stringify(S.avisos.puestos ?? [])) return;
  S.avisos.puestos = puestos;
  guardarSinMas();
}

function apuntarUnicos(esperan: Record<string, number>) {
  const unicos = recordarUnicos(S.avisos.unaVez, esperan);
  if (JSON.stringify(unicos) === JSON.stringify(S.avisos.unaVez ?? {})) return;
  S.avisos.unaVez = unicos;
  guardarSinMas();
}

function apuntarLuego(otraVez: Record<string, number> = {}) {
  const antes = S.avisos.luego;
  const vivos = podarLuego(antes);
  if (!Object.keys(otraVez).length && (!antes || vivos === antes)) return;
  S.avisos.luego = { ...vivos, ...otraVez };
  guardarSinMas();
}

/** As the phone takes them: the notice of the morning, the others, and what each family folds under. */
function paraElMovil({ diario, mananas, avisos, grupos }: ColaPendiente): AvisoMovil[] {
  const [hour = 8, minute = 30] = diario.hora.split(':').map(Number);
  const enSuCanal = ({ id, title, body }: Pick<AvisoMovil, 'id' | 'title' | 'body'>) => ({
    id,
    title,
    body,
    channelId: canalDe(id),
    group: canalDe(id),
  });
  const a = (at: Date) => ({ schedule: { at, allowWhileIdle: true } });
  const cadaSemana = ({ iso }: Manana) => ({
    schedule: { on: { weekday: diaSemana(iso) + 1, hour, minute }, allowWhileIdle: true },
  });
  return [
    ...mananas.map((manana, i) => ({
      ...enSuCanal({ ...diario, id: diario.id + i, body: manana.body }),
      ...cadaSemana(manana),
      extra: diario.extra,
    })),
    // Mornings that nobody has looked at fold from the second one on; whoever opens the app daily never gets there.
    ...mananas.slice(1, 2).map(segunda => ({
      ...enSuCanal({ id: ID_RESUMEN.diario, title: FAMILIAS.diario.nombre, body: 'Lo de estas mañanas' }),
      ...cadaSemana(segunda),
      groupSummary: true,
      extra: diario.extra,
    })),
    ...avisos.map(aviso => ({
      ...enSuCanal(aviso),
      ...a(aviso.at),
      ...(aviso.actionTypeId && { actionTypeId: aviso.actionTypeId }),
      extra: aviso.extra,
    })),
    ...grupos.map(grupo => ({
      ...enSuCanal(grupo),
      ...a(grupo.at),
      groupSummary: true,
      extra: { tipo: 'grupo', ir: destinoDe(grupo.familia) },
    })),
  ];
}
