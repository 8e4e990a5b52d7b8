import { expect, test } from 'vitest';
import { azarDe } from '../azar';
import {
  compraDesdePlan,
  type EstadoCompra,
  type Hogar,
  marcarCompra,
  necesarioDeLaSemana,
} from '../compra/compra';
import { gastarLoComido, tengoDe, urgencias } from '../compra/despensa';
import { lunesDe, sumaDias } from '../fechas';
import type { Alergeno, Congelado, HuecoId, HuecoPlan, Plan, Receta, VetosDia } from '../tipos/comida';
import { disponible, meter, sacar, sinPrometidas } from './congelador';
import {
  type ConfigPlanificador,
  combinaDietas,
  generarSemanaDetallada,
  HUECOS,
  intercambiar,
  reajustar,
  regenerarDia,
  regenerarSemana,
  semanaPlaneada,
  sePuedeComer,
  soltarSobras,
} from './planificador';
import { muestra } from './planificador/muestra';
import { aguantaDe, cabeLaSobra, planDeRaciones } from './raciones';

/** A household that plans, shops, cooks, changes its mind, freezes and has guests. */
function hogar(semilla: number) {
  const azar = azarDe(semilla);
  const quiza = (parte: number) => azar() < parte;
  const de = <T>(lista: readonly T[]): T => lista[Math.floor(azar() * lista.length)]!;
  const { recetas, receta, producto } = muestra(151, semilla);

  const plan: Plan = {};
  const compra: EstadoCompra = { compra: [], despensa: {}, compradoEl: {}, gasto: {} };
  let congelador: Congelado[] = [];
  const dudas = {};
  const invitados: Record<string, VetosDia> = {};
  let hoy = '2026-03-02';

  const suya = { dieta: 'pescetariano', alergias: ['mostaza'] as Alergeno[] } as const;
  const comensalesDe = (iso: string) => (invitados[iso] ? 5 : 2);
  const dietaDe = (iso: string) => combinaDietas(suya.dieta, invitados[iso]?.dieta);
  const vetadosDe = (iso: string) => new Set([...suya.alergias, ...(invitados[iso]?.alergias ?? [])]);
  const alergenosDe = (p: string) => producto(p).alergenos;
  const apta = (plato: Receta, iso: string) =>
    sePuedeComer(plato, { dieta: dietaDe(iso), vetados: vetadosDe(iso), alergenosDe });

  const configuracion = (): ConfigPlanificador => ({
    lista: recetas,
    receta,
    producto,
    planPrevio: plan,
    hoy,
    azar,
    tipoDe: iso => ({ minutos_cocina: iso.endsWith('5') ? 15 : 40 }),
    objetivos: { kcal: 2200, proteina: 120, carb: 260 },
    comensales: 2,
    comensalesDe,
    dieta: suya.dieta,
    dietaDe,
    vetados: new Set(suya.alergias),
    vetadosDe,
    alergenosDe,
    porcionDe: hueco => (hueco === 'comida' && quiza(0.2) ? 1.5 : 1),
    esOficina: iso => iso.endsWith('4'),
    habitualesFuera: { comida: recetas.slice(3, 60).map(({ id }) => ({ r: id, mas: ['r16'] })) },
    ademas: { activo: true, siempre: { cena: ['postre'] } },
    congela: semilla % 2 === 0,
    congelador: sinPrometidas(disponible(congelador, hoy), plan, { hoy, comensalesDe }),
    tengo: p => tengoDe(compra.despensa, p, producto(p)),
    urgeGastar: urgencias(compra.despensa, producto, hoy),
  });

  const diasVivos = () => [0, 1, 2, 3, 4, 5, 6].map(n => sumaDias(lunesDe(hoy), n)).filter(d => d >= hoy);

  const rehaceDia = (iso: string, respetar?: ConfigPlanificador['respetar']) => {
    const cfg = { ...configuracion(), lunes: lunesDe(iso), plan, otra: true, respetar };
    const { dia, sobrasHuerfanas } = regenerarDia(iso, cfg);
    plan[iso] = dia;
    for (const { iso: otro, hueco } of sobrasHuerfanas) plan[otro]![hueco] = null;
    reajustar(plan, iso, { receta, comensalesDe, apta });
  };
  const cambios: (() => void)[] = [
    () => rehaceDia(de(diasVivos())),
    () => {
      const iso = de(diasVivos());
      const actual = plan[iso]?.[de(HUECOS)];
      if (!actual?.comido) rehaceDia(iso, hueco => hueco !== actual);
    },
    () =>
      Object.assign(plan, regenerarSemana(lunesDe(hoy), { ...configuracion(), desde: hoy, otra: true }).plan),
    () => {
      const iso = de(diasVivos());
      if (iso === hoy || Object.values(plan[iso] ?? {}).some(hueco => hueco?.fijo)) return;
      invitados[iso] = { dieta: de(['', 'vegetariano', 'vegano']), alergias: [de(['gluten', 'huevos'])] };
      rehaceDia(iso);
    },
    () => {
      const [a, b] = [de(diasVivos()), de(diasVivos())];
      if (comensalesDe(a) === comensalesDe(b) && !invitados[a])
        intercambiar(plan, { iso: a, hueco: de(HUECOS) }, { iso: b, hueco: de(HUECOS) }, { hoy, receta });
    },
    () => {
      // Puts a dish by hand, whatever the rules say.
      const [iso, hueco, plato] = [de(diasVivos()), de(['comida', 'cena'] as const), de(recetas)];
      if (plan[iso]?.[hueco]?.comido) return;
      const { rac, comidas } = planDeRaciones(plato, comensalesDe(iso));
      const restantes = (comidas - 1) * comensalesDe(iso);
      const dia = (plan[iso] ??= {});
      const quitado = dia[hueco];
      dia[hueco] = { r: plato.id, fijo: true, rac, restantes };
      soltarSobras(plan, iso, quitado, { receta, comensalesDe, apta });
    },
  ];

  function compraLoQueFalta() {
    const { despensa } = compra;
    const alcance = { lunes: lunesDe(hoy) };
    const casa: Hogar = { hoy, plan, receta, producto, despensa, sesionDesde: dia => dia };
    compra.compra = [];
    compraDesdePlan(compra.compra, alcance, casa);
    const suma = necesarioDeLaSemana({ ...alcance, ...casa });
    for (const id of new Set(compra.compra.map(({ p }) => p!))) {
      const lineas = compra.compra.filter(({ p }) => p === id);
      const { formato, dura = 365 } = producto(id);
      const pedido = lineas.reduce((total, { cant }) => total + cant, 0);
      // What spoils before its day, or came in too late to be stale by then, is bought again.
      const otraVez = dura < 365 || lineas.some(({ antes }) => antes);
      const hay = otraVez ? 0 : tengoDe(despensa, id, producto(id));
      expect((pedido / formato) % 1).toBeCloseTo(0, 9);
      expect(pedido).toBeLessThan((suma[id]?.cant ?? 0) - hay + formato * lineas.length + 1e-6);
    }
    expect(compraDesdePlan(compra.compra, alcance, casa)).toMatchObject({ nuevas: 0, ampliadas: 0 });
    for (const { p, tanda } of [...compra.compra])
      marcarCompra(compra, p!, tanda!, { producto, precioPara: () => null, hoy });
    for (const entrada of Object.values(despensa)) {
      expect(entrada.n).toBeGreaterThanOrEqual(1);
      expect(entrada.usado ?? 0).toBeLessThan(1);
    }
  }

  /** The cooking that a leftover comes from feeds its own meal, its leftovers and the freezer, and no more. */
  function compruebaSobra(sobra: HuecoPlan, iso: string) {
    const plato = receta(sobra.r!)!;
    const origenes = Object.values(plan[sobra.de!]!).filter(hueco => hueco?.r === sobra.r && !hueco?.sobras);
    // A swap by hand may put a leftover on the very date of its dish.
    if (sobra.de !== iso) expect(origenes.some(origen => origen!.comido)).toBe(true);
    expect(cabeLaSobra(sobra.de!, iso, plato)).toBe(true);
    let raciones = 0;
    for (const origen of origenes) {
      raciones += (origen!.rac ?? plato.raciones!) - (origen!.congelar ?? 0) - (origen!.restantes ?? 0);
      raciones -= comensalesDe(sobra.de!) * (origen!.porcion ?? 1);
    }
    for (let n = 0; n <= aguantaDe(plato); n++) {
      const otro = sumaDias(sobra.de!, n);
      const suyas = Object.values(plan[otro] ?? {}).filter(
        hueco => hueco?.sobras && !hueco.congelada && hueco.r === sobra.r && hueco.de === sobra.de,
      );
      raciones -= suyas.length * comensalesDe(otro);
    }
    expect(raciones).toBeGreaterThanOrEqual(-1e-9);
  }

  const cuenta = { platos: 0, sobras: 0, congeladas: 0, trabajo: 0 };
  function come(hueco: HuecoPlan, iso: string) {
    if (!hueco.fijo) {
      const suyos = [hueco, ...(hueco.mas ?? [])].map(({ r }) => receta(r!)!);
      const reglas = { dieta: suya.dieta, vetados: new Set(suya.alergias), alergenosDe };
      for (const plato of suyos)
        expect(hueco.fuera ? sePuedeComer(plato, reglas) : apta(plato, iso), `${iso} ${plato.id}`).toBe(true);
    }
    if (hueco.congelada) {
      const quedan = sacar(congelador, hueco.r!, comensalesDe(iso));
      expect(quedan).not.toBeNull();
      congelador = quedan!;
      cuenta.congeladas++;
    } else if (hueco.sobras) {
      compruebaSobra(hueco, iso);
      cuenta.sobras++;
    } else if (hueco.fuera) cuenta.trabajo++;
    else cuenta.platos++;
    gastarLoComido(hueco, { ...compra, dudas, receta, producto, hoy });
    hueco.comido = true;
    if (hueco.congelar)
      congelador = meter(congelador, { r: hueco.r!, raciones: hueco.congelar, desde: hoy, azar });
  }

  for (let semana = 0; semana < 12; semana++) {
    // Some weeks the app is first opened when part of them has gone by.
    const abre = quiza(0.3) ? 3 : 0;
    for (let dia = abre; dia < 7; dia++) {
      hoy = sumaDias('2026-03-02', 7 * semana + dia);
      const lunes = lunesDe(hoy);
      if (!semanaPlaneada(plan, lunes))
        Object.assign(plan, generarSemanaDetallada(lunes, configuracion()).plan);
      if (quiza(0.6)) de(cambios)();
      if (dia === abre || quiza(0.3)) compraLoQueFalta();
      const sirve = (id: HuecoId) => {
        const hueco = plan[hoy]?.[id];
        if (hueco && !hueco.comido) come(hueco, hoy);
      };
      for (const id of HUECOS) {
        sirve(id);
        if (id === 'comida' && quiza(0.2)) de(cambios)();
      }
      // A change of mind after lunch may have put something in an earlier slot.
      HUECOS.forEach(sirve);
    }
  }
  return cuenta;
}

test.each([1, 2, 3, 4, 5, 6])('twelve weeks of a household hold together (seed %i)', semilla => {
  const { platos, sobras, congeladas, trabajo } = hogar(semilla);
  expect(platos).toBeGreaterThan(200);
  expect(sobras).toBeGreaterThan(0);
  expect(trabajo).toBeGreaterThan(0);
  if (semilla === 2) expect(congeladas).toBeGreaterThan(0);
});
