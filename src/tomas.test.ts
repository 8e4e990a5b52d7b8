// Weeks with medicines on a pretend phone: when it asks for each dose, whatever one does meanwhile.

import { afterEach, expect, test, vi } from 'vitest';
import disponibilidad from '../public/data/disponibilidad.json';
import { escucharAvisos } from './areas/avisos/escuchar';
import { programarAvisos } from './areas/avisos/programar';
import { recogerAcciones } from './areas/avisos/recoger';
import { cuandoToca } from './areas/cuidados/tomas';
import { avisosDeTratamientos } from './areas/cuidados/tratamientos/avisos';
import { ajustarZona } from './areas/viajes/servicios';
import { AVISOS, D, ponerS, S } from './cascara';
import { S_VACIO } from './estado';
import { azarDe } from './nucleo/azar';
import { enMinutos, hoyISO, minutosAhora } from './nucleo/fechas';
import { alternarToma } from './nucleo/salud/botiquin';
import { MOMENTOS_SUPL } from './nucleo/salud/tomas';
import type { Aviso } from './plataforma';
import { ponMovilFalso, quitaMovilFalso } from './plataforma/movilFalso';

// Nothing is saved nor shown: there is neither a disk nor a page.
vi.mock('./cascara/guardado', async suyo => ({ ...(await suyo<object>()), guardarSinMas() {} }));
vi.mock('./areas/avisos/destino', () => ({ irADestino() {} }));

afterEach(() => {
  vi.useRealTimers();
  quitaMovilFalso();
  AVISOS.clear();
});

const t = { desde: '2026-03-23', hasta: '', aviso: true, notas: '', hecho: {} };
const TRATAMIENTOS = [
  { ...t, id: 'a', que: 'Amoxicilina', momentos: ['desayuno', 'cena'], hasta: '2026-03-30' },
  { ...t, id: 'e', que: 'Enalapril', momentos: ['cena'] },
  { ...t, id: 'h', que: 'Hierro', momentos: ['comida', 'noche'] },
  // This one is only ticked: it never rings.
  { ...t, id: 'o', que: 'Omeprazol', momentos: ['comida', 'cena'], aviso: false },
];

const VIAJE = { id: 'v', que: '', origen: 'mano' as const, desde: '2026-04-06', hasta: '2026-04-08' };

const sinTomar = (iso: string, momento: string) =>
  S.botiquin.tratamientos.filter(
    ({ momentos, hasta, hecho }) =>
      momentos.includes(momento) && !(hasta && hasta < iso) && !hecho[iso]?.includes(momento),
  );
/** What the notice of a moment should say. */
const porPedir = (iso: string, momento: string) =>
  sinTomar(iso, momento)
    .flatMap(({ aviso, que }) => (aviso ? que : []))
    .join(' · ');

const loQueDice = ({ body, extra }: Aviso) => `${extra?.iso} ${extra?.clave} ${body.split('. ')[0]}`;

const MINUTO = 60_000;
const DIA = 1440 * MINUTO;

test('each dose is asked for from its hour until it is taken, and only once', async () => {
  vi.useFakeTimers({ now: new Date('2026-03-23T07:00+01:00') });
  const movil = ponMovilFalso().tarda('avisos', 'schedule', 200);
  const azar = azarDe(3);
  const alguno = <T>(de: readonly T[]): T | undefined => de[Math.floor(azar() * de.length)];
  const abre = async () => {
    void programarAvisos();
    await vi.advanceTimersByTimeAsync(1000);
  };
  Object.assign(D, {
    disponibilidad,
    festivos: { fijos: [] },
    tareas: { tareas: [] },
    tareasBase: [],
    iProd: new Map(),
    iTarea: new Map(),
  });
  AVISOS.set('tratamientos', avisosDeTratamientos);
  ponerS({
    ...S_VACIO(),
    presentado: true,
    perfil: { ...S_VACIO().perfil, modulos: { botiquin: true } },
    botiquin: { items: [], documentos: [], tratamientos: structuredClone(TRATAMIENTOS) },
    fuera: [{ ...VIAJE, zona: 'America/New_York' }],
  });
  await recogerAcciones();
  escucharAvisos();
  await abre();

  const dichos = new Set<string>();
  let vistos: readonly Aviso[] = [];
  let cerradaHasta = 0;
  while (hoyISO() < '2026-04-14') {
    await vi.advanceTimersByTimeAsync(15 * MINUTO);
    ajustarZona({ repintar: false });
    const bandeja = movil.bandeja.filter(({ extra }) => extra?.tipo === 'trat');
    for (const aviso of bandeja.filter(uno => !vistos.includes(uno))) {
      const { iso, clave } = aviso.extra as { iso: string; clave: string };
      const dicho = loQueDice(aviso);
      const momento = MOMENTOS_SUPL.find(({ id }) => clave === `trat:${id}`)!;
      expect(Number(new Date(aviso.schedule!.at!))).toBeGreaterThanOrEqual(
        cuandoToca(iso, momento.id, momento.hora),
      );
      expect(dicho).toBe(`${iso} ${clave} ${porPedir(iso, momento.id)}`);
      expect([...dichos]).not.toContain(dicho);
      dichos.add(dicho);
    }
    vistos = bandeja;

    const hoy = hoyISO();
    const hace = (hora: string) => minutosAhora() - enMinutos(hora);
    const recientes = MOMENTOS_SUPL.filter(({ hora }) => hace(hora) >= 0 && hace(hora) < 175);
    const enseguida = [...movil.pendientes.values()].filter(
      ({ schedule }) => Number(new Date(schedule?.at ?? 0)) - Date.now() < 15 * MINUTO,
    );
    for (const { id } of recientes.filter(({ id }) => porPedir(hoy, id)))
      expect([...bandeja, ...enseguida].map(({ extra }) => `${extra?.iso} ${extra?.clave}`)).toContain(
        `${hoy} trat:${id}`,
      );

    if (Date.now() < cerradaHasta) continue;
    const suerte = azar();
    if (suerte < 0.005) cerradaHasta = Date.now() + azar() * 3 * DIA;
    else if (suerte < 0.2) {
      const momento = alguno(recientes)?.id ?? '';
      const tomado = alguno(sinTomar(hoy, momento));
      if (tomado) tomado.hecho = alternarToma(tomado.hecho, hoy, momento);
      await abre();
    } else if (suerte < 0.25) {
      // Opened from the tray, maybe while the queue is being set. What is not ticked then is asked for again.
      void programarAvisos();
      await vi.advanceTimersByTimeAsync(azar() * 500);
      const notification = alguno(movil.lineas.filter(({ group }) => group === 'olva-cuerpo'));
      if (notification)
        movil.emite('avisos', 'localNotificationActionPerformed', { actionId: 'tap', notification });
      for (const aviso of bandeja.filter(uno => !movil.bandeja.includes(uno)))
        dichos.delete(loQueDice(aviso));
      await abre();
    }
  }
  expect(dichos.size).toBeGreaterThan(60);
});
