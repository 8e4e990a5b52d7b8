// Random weeks with medicines on a pretend phone: when it asks for each dose, whatever one does meanwhile.
// `VIDAS=200` lives so many of them, and prints what is off. Left out: what is swept away or lost from the tray with a
// restart, and an app closed for over three days.

import { afterEach, expect, it, vi } from 'vitest';
import disponibilidad from '../public/data/disponibilidad.json';
import { escucharAvisos } from './areas/avisos/escuchar';
import { programarAvisos } from './areas/avisos/programar';
import { recogerAcciones } from './areas/avisos/recoger';
import { cuandoToca } from './areas/cuidados/tomas';
import { avisosDeTratamientos } from './areas/cuidados/tratamientos/avisos';
import { avisosDeEventos } from './areas/mes/avisos';
import { avisosDeDormir } from './areas/salud/avisos';
import { ajustarZona } from './areas/viajes/servicios';
import { AVISOS, D, ponerS, S, vecinos } from './cascara';
import { S_VACIO } from './estado';
import { esDe } from './nucleo/avisos/familias';
import { azarDe } from './nucleo/azar';
import { horaAhora, hoyISO, sumaDias } from './nucleo/fechas';
import { porClave } from './nucleo/listas';
import { alternarToma } from './nucleo/salud/botiquin';
import { MOMENTOS_SUPL } from './nucleo/salud/tomas';
import type { Viaje } from './nucleo/tipos/casa';
import type { Tratamiento } from './nucleo/tipos/cuidados';
import type { Aviso } from './plataforma';
import { type MovilFalso, ponMovilFalso, quitaMovilFalso } from './plataforma/movilFalso';

// Nothing is saved nor shown: there is neither a disk nor a page.
vi.mock('./cascara/guardado', async suyo => ({
  ...(await suyo<object>()),
  guardar() {},
  guardarSinSubir() {},
}));
vi.mock('./cascara/pintar', async suyo => ({ ...(await suyo<object>()), invalidar() {} }));
vi.mock('./cascara/toast', async suyo => ({ ...(await suyo<object>()), toast() {} }));
vi.mock('./areas/avisos/destino', () => ({ irADestino() {} }));

afterEach(() => {
  vi.useRealTimers();
  quitaMovilFalso();
  AVISOS.clear();
});

const MINUTO = 60_000;
const HORA = 60 * MINUTO;
const DIAS = 9;

let azar = azarDe(1);
const aVeces = (parte: number) => azar() < parte;
const entre = (a: number, b: number) => a + Math.floor(azar() * (b - a + 1));
const alguno = <T>(de: readonly T[]): T | undefined => de[entre(0, de.length - 1)];

interface Toma {
  t: Tratamiento;
  iso: string;
  momento: string;
  toca: number;
  /** When the same medicine is due again. */
  siguiente: number;
}
const tomada = ({ t, iso, momento }: Toma) => !!t.hecho[iso]?.includes(momento);

function tratamiento(id: string, dias: readonly string[]): Tratamiento {
  const desde = dias[entre(0, 2)]!;
  const momentos = MOMENTOS_SUPL.flatMap(m => (aVeces(0.4) ? m.id : []));
  return {
    id,
    que: alguno(['Insulina', 'Enalapril', 'Hierro', 'Amoxicilina'])!,
    momentos: momentos.length ? momentos : ['cena'],
    desde,
    hasta: aVeces(0.5) ? sumaDias(desde, entre(0, 6)) : '',
    // Some are only ticked: they never ring.
    aviso: aVeces(0.9),
    notas: '',
    hecho: {},
  };
}

function tomasDe(tratamientos: readonly Tratamiento[], dias: readonly string[]): Toma[] {
  const tomas = tratamientos.flatMap(t =>
    dias
      .filter(iso => t.desde <= iso && !(t.hasta && t.hasta < iso))
      .flatMap(iso =>
        MOMENTOS_SUPL.map(({ id, hora }) => ({ t, iso, momento: id, toca: cuandoToca(iso, id, hora) })),
      )
      .filter(({ momento }) => t.momentos.includes(momento)),
  );
  return tomas.map(una => {
    const otras = tomas.filter(({ t, toca }) => t.que === una.t.que && toca > una.toca);
    return { ...una, siguiente: Math.min(...otras.map(({ toca }) => toca)) };
  });
}

const deTomas = (avisos: Iterable<Aviso>) => [...avisos].filter(({ extra }) => extra?.tipo === 'trat');
const suena = ({ schedule }: Aviso) => Number(new Date(schedule!.at!));

async function abre() {
  void programarAvisos();
  await vi.advanceTimersByTimeAsync(1000);
}
function estrena(tratamientos: Tratamiento[], fuera: Viaje[] = []) {
  const perfil = { ...S_VACIO().perfil, modulos: { botiquin: true } };
  const botiquin = { items: [], documentos: [], tratamientos };
  ponerS({ ...S_VACIO(), presentado: true, perfil, botiquin, fuera });
  ajustarZona({ repintar: false });
}
/** The next one begins with an empty phone. */
async function acaba() {
  S.avisos.on = false;
  await abre();
}

/** What the phone did otherwise than it should, and with which dose. */
async function vive(vida: number, movil: MovilFalso) {
  azar = azarDe(vida);
  // In two of them the clock changes.
  const lunes = alguno(['2026-03-23', '2026-05-04', '2026-10-19'])!;
  const dias = Array.from({ length: DIAS + 2 }, (_, n) => sumaDias(lunes, n));
  vi.setSystemTime(new Date(`${lunes}T07:00+01:00`));
  const tratamientos = Array.from({ length: entre(1, 4) }, (_, i) => tratamiento(`t${i}`, dias));
  const zona = alguno(['America/New_York', 'Asia/Tokyo', 'Atlantic/Canary', 'Europe/Madrid'])!;
  const viaje = {
    id: 'v',
    que: '',
    origen: 'mano',
    desde: dias[3]!,
    hasta: dias[entre(3, 6)]!,
    zona,
  } as const;
  estrena(tratamientos, [viaje]);
  const tomas = tomasDe(tratamientos, dias);
  const suyas = ({ extra }: Aviso): Toma[] =>
    (extra!.trat as { id: string; momento: string }[]).map(
      ({ id, momento }) =>
        tomas.find(una => una.t.id === id && una.iso === extra!.iso && una.momento === momento)!,
    );
  const fallos: { que: string; donde: string }[] = [];
  const falla = (que: string, { iso, momento, t }: Toma) =>
    fallos.push({ que, donde: `life ${vida}, ${hoyISO()} ${horaAhora()}: ${t.que} of ${iso}, ${momento}` });

  await abre();
  /** Those that nothing has happened to since they rang. */
  const dichas = new Set<Toma>();
  /** Until when those of a moment were put off. */
  const pospuesta = new Map<string, number>();
  let vistos: readonly Aviso[] = [];
  let cerradaHasta = 0;
  const perdidas = new Set<Toma>();
  while (hoyISO() < dias[DIAS]!) {
    await vi.advanceTimersByTimeAsync(15 * MINUTO);
    ajustarZona({ repintar: false });
    const ahora = Date.now();
    const bandeja = deTomas(movil.bandeja);
    for (const aviso of bandeja.filter(uno => !vistos.includes(uno)))
      for (const toma of suyas(aviso)) {
        if (!toma.t.aviso || tomada(toma)) falla('rings with nothing to take', toma);
        if (!aviso.body.includes(toma.t.que)) falla('rings without its name', toma);
        if (suena(aviso) < toma.toca) falla('rings early', toma);
        if (toma.siguiente - suena(aviso) < HORA / 2) falla('rings shortly before the next', toma);
        if (dichas.has(toma)) falla('rings twice', toma);
        dichas.add(toma);
      }
    vistos = bandeja;

    // Until midnight, or until the next one is nearer.
    const tocan = tomas.filter(
      ({ t, iso, toca, siguiente }) =>
        t.aviso && iso === hoyISO() && toca < ahora && ahora < (toca + siguiente) / 2,
    );
    const enseguida = deTomas(movil.pendientes.values()).filter(uno => suena(uno) < ahora + 16 * MINUTO);
    const sePiden = new Set([...[...bandeja, ...enseguida].flatMap(suyas), ...perdidas]);
    for (const toma of tocan)
      if (!tomada(toma) && !sePiden.has(toma) && ahora > (pospuesta.get(toma.momento) ?? 0))
        falla('is not asked for', toma);

    if (aVeces(0.01)) {
      for (const toma of bandeja.flatMap(suyas)) {
        perdidas.add(toma);
        dichas.delete(toma);
      }
      movil.apaga();
      vi.setSystemTime(ahora + azar() * 12 * HORA);
      movil.enciende();
      continue;
    }
    if (ahora < cerradaHasta) continue;
    const suerte = azar();
    if (suerte < 0.005) cerradaHasta = ahora + azar() * 72 * HORA;
    else if (suerte < 0.03) {
      const toma = alguno(tomas.filter(una => una.iso === hoyISO() && una.toca < ahora && !tomada(una)));
      if (toma) {
        toma.t.hecho = alternarToma(toma.t.hecho, toma.iso, toma.momento);
        // What is left of its notice rings by itself.
        for (const otra of tomas)
          if (otra.iso === toma.iso && otra.momento === toma.momento) dichas.delete(otra);
      }
      await abre();
    } else if (suerte < 0.07) {
      // Answered from the tray, maybe while the queue is being set.
      void programarAvisos();
      await vi.advanceTimersByTimeAsync(azar() * 500);
      const notification = alguno(movil.lineas.filter(({ group }) => group === 'olva-cuerpo'));
      if (!notification) continue;
      const tocadas = (notification.groupSummary ? deTomas(movil.bandeja) : [notification]).flatMap(suyas);
      const actionId = notification.groupSummary ? 'tap' : alguno(['tap', 'f:tomado', 'f:luego'])!;
      movil.emite('avisos', 'localNotificationActionPerformed', { actionId, notification });
      // What is not ticked then is asked for again.
      if (actionId !== 'f:tomado') for (const toma of tocadas) dichas.delete(toma);
      if (actionId === 'f:luego') pospuesta.set(tocadas[0]!.momento, ahora + HORA + MINUTO);
      await abre();
    } else if (suerte < 0.1) await abre();
  }
  await acaba();
  return fallos;
}

/** The app on a pretend phone, started. */
async function enMarcha(): Promise<MovilFalso> {
  // The real `Intl`: the pretended one is slow.
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  const movil = ponMovilFalso().tarda('avisos', 'schedule', 200);
  Object.assign(D, {
    disponibilidad,
    festivos: { fijos: [] },
    tareas: { tareas: [] },
    tareasBase: [],
    iProd: new Map(),
    iTarea: new Map(),
  });
  AVISOS.set('tratamientos', avisosDeTratamientos);
  await recogerAcciones();
  escucharAvisos();
  return movil;
}

it('each dose is asked for from its hour until it is taken or the next one is nearer, and only once', async () => {
  const movil = await enMarcha();
  const fallos: Awaited<ReturnType<typeof vive>> = [];
  for (let vida = 1; vida <= Number(process.env.VIDAS ?? 10); vida++)
    fallos.push(...(await vive(vida, movil)));
  if (process.env.VIDAS)
    console.table(
      [...porClave(fallos, f => f.que)].map(([que, unos]) => ({ que, veces: unos.length, ...unos[0] })),
    );
  expect(fallos).toEqual([]);
}, 0);

const LUNES = '2026-03-02';
const MARTES = '2026-03-03';

it.each([
  // Last night's pills are not for the morning, nor breakfast's shortly before lunch's.
  ['off overnight', `${LUNES}T22:30`, `${MARTES}T09:00`, ['Enalapril · Paracetamol'], []],
  ['off until shortly before the next dose', `${MARTES}T08:00`, `${MARTES}T14:10`, [], ['Enalapril']],
  ['told to keep quiet', `${MARTES}T08:00`, `${MARTES}T09:00`, [], ['Enalapril · Paracetamol']],
])('a phone that was %s asks for what is due, and no more', async (como, desde, hasta, suena, alAbrir) => {
  const movil = await enMarcha();
  const aLas = (cuando: string) => vi.setSystemTime(new Date(`${cuando}+01:00`));
  const enBandeja = () => movil.bandeja.filter(({ group }) => group === 'olva-cuerpo');
  aLas(`${LUNES}T21:30`);
  const t = { desde: LUNES, hasta: '', aviso: true, notas: '', hecho: {} };
  estrena([
    { ...t, id: 'l', que: 'Lorazepam', momentos: ['noche'] },
    { ...t, id: 'e', que: 'Enalapril', momentos: ['desayuno'] },
    { ...t, id: 'p', que: 'Paracetamol', momentos: ['desayuno', 'comida', 'noche'] },
  ]);
  // Nor does last night's call to bed speak in the morning of what comes «mañana».
  AVISOS.set('dormir', avisosDeDormir);
  S.salud = { ...S.salud!, avisoDormir: true };
  vecinos.eventosDe = iso =>
    iso === MARTES ? [{ id: 'e', que: 'Dentista', hora: '08:30', origen: 'tuyo' }] : [];
  await abre();
  aLas(desde);
  if (como === 'told to keep quiet') {
    movil.permite(false);
    aLas(hasta);
    await abre();
    movil.permite(true);
  } else {
    movil.apaga();
    aLas(hasta);
    movil.enciende();
  }
  await vi.advanceTimersByTimeAsync(MINUTO);
  // Nor does a line stand there that folds nothing.
  expect(enBandeja().map(({ body }) => body)).toEqual(suena);
  await abre();
  await vi.advanceTimersByTimeAsync(16 * MINUTO);
  expect(deTomas(enBandeja()).map(({ body }) => body)).toEqual([...suena, ...alAbrir]);
  await acaba();
});

it('what rings late rings, however often one saves meanwhile: a dose, or a weekly one in the agenda', async () => {
  const movil = await enMarcha();
  AVISOS.set('eventos', avisosDeEventos);
  movil.retraso = 12 * MINUTO;
  vi.setSystemTime(new Date(`${LUNES}T08:20+01:00`));
  const t = { desde: LUNES, hasta: '', aviso: true, notas: '', hecho: {} };
  estrena([{ ...t, id: 'e', que: 'Enalapril', momentos: ['desayuno'] }]);
  const cada = { repite: 'semanal', tipo: '', nota: '', avisos: [0] } as const;
  S.eventos = ['08:35', '10:00'].map(
    hora => ({ ...cada, id: hora, que: 'Metotrexato', fecha: LUNES, hora }) as never,
  );
  const sonaron = new Set<number>();
  for (let i = 0; i < 10; i++) {
    await abre();
    await vi.advanceTimersByTimeAsync(3 * MINUTO);
    for (const { id } of movil.bandeja) sonaron.add(id);
  }
  expect(deTomas(movil.bandeja)).toHaveLength(1);
  expect([...sonaron].filter(id => esDe('eventos', id))).toHaveLength(1);
  await acaba();
});
