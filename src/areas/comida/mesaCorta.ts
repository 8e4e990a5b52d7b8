// Too little for those who sit down.

import { boton, fila, receta, S, toque } from '../../cascara';
import { ico } from '../../iconos';
import { alRehacer, elHueco, faltanRaciones, HUECOS, yaPaso } from '../../nucleo/comida/planificador';
import { raciones } from '../../nucleo/comida/raciones';
import { hoyISO, minutosAhora } from '../../nucleo/fechas';
import { esc, listar, mayuscula } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { HuecoId } from '../../nucleo/tipos/comida';
import { comensalesDelDia } from './hogar';

/** The meals of a date still to come that have fewer portions than diners. */
export function mesasCortas(iso: string): HuecoId[] {
  const hoy = hoyISO();
  if (iso < hoy) return [];
  const minutos = iso === hoy ? minutosAhora() : 0;
  const congeladas = (r: string) => raciones(S.congelador, r);
  const mesa = { receta, comensalesDe: comensalesDelDia, congeladas };
  return HUECOS.filter(hueco => !yaPaso(hueco, minutos) && faltanRaciones(S.plan, { iso, hueco }, mesa));
}

/** Says so, with the way to put it right. */
export function filaMesaCorta(iso: string): Html | false {
  const cortas = mesasCortas(iso);
  const n = comensalesDelDia(iso);
  const dice = [cortas.length < 3 && `para ${listar(cortas.map(elHueco))}`, n > 1 && `coméis ${n}`];
  return (
    cortas.length > 0 &&
    fila(esc('Faltan raciones'), {
      guia: ico('gente', { tam: 20 }),
      detalle: html`<em class="urge">${esc(mayuscula(dice.filter(Boolean).join(': ')))}</em>`,
      mandos:
        cortas.some(hueco => !alRehacer(S.plan[iso]![hueco]!)) &&
        boton('Rehacer el día', toque('rehacer-dia', { iso }), { clase: 'mini suave' }),
    })
  );
}
