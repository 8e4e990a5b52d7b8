// Weeks with medicines on a pretend phone: when it asks for each dose, whatever one does meanwhile.

import { afterEach, expect, test, vi } from 'vitest';
import disponibilidad from '../public/data/disponibilidad.json';
import { programarAvisos } from './areas/avisos/programar';
import { recogerAcciones } from './areas/avisos/recoger';
import { avisosDeTratamientos } from './areas/cuidados/tratamientos/avisos';
import { AVISOS, D, ponerS, S } from './cascara';
import { S_VACIO } from './estado';
import { azarDe } from './nucleo/azar';
import { enMinutos, hoyISO, minutosAhora } from './nucleo/fechas';
import { alternarToma } from './nucleo/salud/botiquin';
import { MOMENTOS_SUPL } from './nucleo/salud/tomas';
import type { Aviso } from './plataforma';
import { ponMovilFalso, quitaMovilFalso } from './plataforma/movilFalso';

// Nothing is saved: there is neither a page nor a disk.
vi.mock('./cascara/guardado', async suyo => ({ ...(await suyo<object>()), guardarSinMas() {} }));

afterEach(() => {
  vi.useRealTimers();
  quitaMovilFalso();
  AVISOS.clear();
});

const t = { desde: '2026-03-02', hasta: '', aviso: true, notas: '', hecho: {} };
const TRATAMIENTOS = [
  { ...t, id: 'a', que: 'Amoxicilina', momentos: ['desayuno', 'cena'], hasta: '2026-03-09' },
  { ...t, id: 'e', que: 'Enalapril', momentos: ['cena'] },
  { ...t, id: 'h', que: 'Hierro', momentos: ['comida', 'noche'] },
  // This one is only ticked: it never rings.
  { ...t, id: 'o', que: 'Omeprazol', momentos: ['comida', 'cena'], aviso: false },
];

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

const MINUTO = 60_000;
const DIA = 1440 * MINUTO;

test.each([1, 2])(
  'each dose is asked for from its hour until it is taken, and only once: life %i',
  async semilla => {
    vi.useFakeTimers({ now: new Date('2026-03-02T07:00+01:00') });
    const movil = ponMovilFalso();
    const azar = azarDe(semilla);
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
    });
    await recogerAcciones();
    await abre();

    const dichos = new Set<string>();
    let vistos: readonly Aviso[] = [];
    let cerradaHasta = 0;
    while (hoyISO() < '2026-03-13') {
      await vi.advanceTimersByTimeAsync(15 * MINUTO);
      const bandeja = movil.bandeja.filter(({ extra }) => extra?.tipo === 'trat');
      for (const aviso of bandeja.filter(uno => !vistos.includes(uno))) {
        const { iso, clave } = aviso.extra as { iso: string; clave: string };
        const [que = ''] = aviso.body.split('. ');
        expect({ iso, clave, que }).toEqual({ iso, clave, que: porPedir(iso, clave.replace('trat:', '')) });
        expect([...dichos]).not.toContain(`${iso} ${clave} ${que}`);
        dichos.add(`${iso} ${clave} ${que}`);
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
      }
    }
    expect(dichos.size).toBeGreaterThan(30);
  },
);
