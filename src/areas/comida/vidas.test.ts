// Weeks at the table of a home: guests and allergies come, and the menu changes all the time.

import { expect, test, vi } from 'vitest';
import { datosDeSerie } from '../../../pruebas/datos';
import { ponerS, receta, rehacerDerivados, S, V } from '../../cascara';
import { ponerDatos } from '../../cascara/datos';
import { S_VACIO } from '../../estado';
import { azarDe } from '../../nucleo/azar';
import { ALERGENOS, HUECOS, origenDe, platosDe } from '../../nucleo/comida/planificador';
import { sumaDias } from '../../nucleo/fechas';
import type { HuecoId, Plan } from '../../nucleo/tipos/comida';
import { comida } from '.';
import { llevaVetado } from './hogar';
import { mesasCortas } from './mesaCorta';
import { aseguraSemana } from './plan';

/** What went wrong in three weeks of that home. */
function vive(semilla: number): string[] {
  const azar = azarDe(semilla);
  const de = <T>(lista: readonly T[]): T => lista[Math.floor(azar() * lista.length)]!;
  vi.spyOn(Math, 'random').mockImplementation(azar);
  ponerS(S_VACIO());
  S.perfil.comensales = 1 + (semilla % 3);
  V.rechazadas = {};
  rehacerDerivados();

  let hoy = '';
  const toca = (accion: string, iso = hoy, h?: HuecoId) =>
    comida.acciones![accion]!({ b: { dataset: {} }, iso, h } as never);
  const queda = () => [0, 1, 2, 3, 4, 5, 6].map(n => sumaDias(hoy, n)).filter(iso => S.plan[iso]);
  const cambios = {
    'vienen invitados': () => {
      const iso = de(queda());
      const alergias = [de(ALERGENOS).id, de(ALERGENOS).id];
      S.perfil.vetosDia = { ...S.perfil.vetosDia, [iso]: { alergias, dieta: '' } };
      S.perfil.comensalesDia = { ...S.perfil.comensalesDia, [iso]: 5 };
      toca('rehacer-dia', iso);
    },
    'una alergia nueva': () => {
      S.perfil.alergias = [de(ALERGENOS).id];
      toca('rehacer-menu');
    },
    'se cocina por adelantado': () => {
      const celda = S.plan[de(queda())]?.cena;
      if (celda?.r && !celda.sobras) celda.cocinado = true;
    },
    'otra cosa': () => toca('rehacer-hueco', de(queda()), de(HUECOS)),
    'en blanco': () => toca('vaciar-hueco', de(queda()), de(HUECOS)),
    'se come fuera': () => toca('fuera', de(queda()), de(['comida', 'cena'])),
    'semana nueva': () => toca('regenerar-semana'),
  };

  const mal: string[] = [];
  function revisa(que: string, antes: Plan) {
    for (const iso of queda())
      for (const h of HUECOS) {
        const celda = S.plan[iso]?.[h];
        const lleva = platosDe(celda, receta).find(({ r }) => llevaVetado(r, iso));
        const queja = lleva
          ? `lleva algo vetado: ${lleva.r.id}`
          : celda === undefined && antes[iso]?.[h]
            ? 'se queda sin plato'
            : celda?.sobras && !origenDe(S.plan, celda)
              ? `sobras de nada: ${celda.r}`
              : mesasCortas(iso).includes(h) && !celda?.cocinado
                ? 'no llega para todos'
                : '';
        if (queja) mal.push(`${semilla}, ${hoy}, ${que}: ${iso} ${h} ${queja}`);
      }
  }
  for (let dia = 0; dia < 21 && !mal.length; dia++) {
    hoy = sumaDias('2027-01-04', dia);
    vi.setSystemTime(`${hoy}T07:00`);
    aseguraSemana();
    for (const que of [de(Object.keys(cambios)), de(Object.keys(cambios))] as (keyof typeof cambios)[]) {
      const antes = structuredClone(S.plan);
      cambios[que]();
      revisa(que, antes);
    }
  }
  return mal;
}

test('nobody is served what harms them or too little, no meal gets lost, and leftovers are of something', () => {
  vi.useFakeTimers();
  vi.stubGlobal('requestAnimationFrame', () => 0);
  vi.stubGlobal('document', { querySelector: () => null, getElementById: () => null });
  ponerDatos(datosDeSerie());
  expect([1, 2, 4, 5, 6, 24, 48].flatMap(vive)).toEqual([]);
});
