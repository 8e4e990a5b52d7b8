// The split that one wants: nobody proposes one.

import { botonGuardar, campoNumero, cerrarHoja, hoja, numeroDe, S, toast, toque } from '../../../cascara';
import { aEuros } from '../../../nucleo/dinero/finanzas';
import { esc, pct } from '../../../nucleo/formato';
import { html } from '../../../nucleo/html';
import { cambiar, clasesActivo, fin } from '../../finanzas/servicios';
import { centsEscritos } from '../campos';

/**
 * The sheet names its fields with this and saving finds them by it; both go through
 * `clasesActivo`.
 */
const idDe = (clase: string): string => `ob-${clase}`;

function hojaObjetivoCartera() {
  // The monthly amount is stored in the same map as the percentages, so it is taken out first.
  // Otherwise targets of 70 and 20 with 300 € a month would add up to 30090 instead of 90.
  const { _aporteMes: aporte = 0, ...objetivo } = fin().objetivoCartera ?? {};
  const suma = Object.values(objetivo).reduce((a, b) => a + (Number(b) || 0), 0);
  hoja(
    'El reparto que quieres',
    'Solo el que pongas tú: la app no propone ninguno',
    html`
      ${clasesActivo().map(({ id, nombre }) =>
        campoNumero({
          id: idDe(id),
          etiqueta: `${nombre} (%)`,
          entero: true,
          ejemplo: 'sin objetivo',
          valor: objetivo[id] || null,
        }),
      )}
      ${campoNumero({
        id: 'ob-aporte',
        etiqueta: 'Cuánto metes al mes (€)',
        ejemplo: '0',
        valor: aporte ? aEuros(aporte) : null,
      })}
      <p class="hint">
        ${
          suma !== 0 && suma !== 100
            ? html`
              Ahora suman ${pct(suma)}. No pasa nada si no llega a 100 —lo que falte sencillamente no tiene objetivo—, pero pasarse sí descuadra el reparto.
            `
            : esc('Lo que dejes en blanco no tiene objetivo y no sale en el rumbo.')
        }
      </p>
      ${botonGuardar(toque('guardar-objetivo-cartera'))}
    `,
  );
}

function guardarObjetivo() {
  const partes = clasesActivo().flatMap(({ id }): [string, number][] => {
    // Whole percentages up to 100 for each class: 33.4 is kept as 33 and 130 as 100. Blank, zero
    // and negative ones are dropped, which is how a class is left without a target. The sum is not
    // limited here.
    const quiere = Math.min(100, Math.round(numeroDe(idDe(id)) ?? 0));
    return quiere > 0 ? [[id, quiere]] : [];
  });
  const aporte = Math.max(0, centsEscritos('ob-aporte') ?? 0);
  cambiar('cambiar el reparto que quieres', () => {
    // The map is replaced, not merged, so a class whose field was emptied loses its old target.
    S.fin.objetivoCartera = { ...Object.fromEntries(partes), _aporteMes: aporte };
  });
  cerrarHoja();
  toast('Guardado', { conDeshacer: true });
}

export const acciones = {
  'hoja-objetivo-cartera': hojaObjetivoCartera,
  'guardar-objetivo-cartera': guardarObjetivo,
};
