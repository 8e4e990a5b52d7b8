// When to go to bed tonight.

import { D, S, vecinos } from '../../cascara';
import { ico } from '../../iconos';
import {
  diaSemana,
  enCasa,
  enMinutos,
  hoyISO,
  sumaDias,
  ZONA_CASA,
  zonaActiva,
  zonaLegible,
} from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { compara } from '../../nucleo/orden';
import * as sueno from '../../nucleo/salud/sueno';
import type { EventoDia } from '../../nucleo/tipos/casa';
import { modoDelDia } from '../comida/servicios';
import { saludDatos } from './datos';

/** The sleep that the user wants, in minutes. */
export const objetivoSueno = (): number => Math.round((Number(S.salud?.horasSueno) || 8) * 60);

/** The day of the week as which one sleeps in: a holiday is another Sunday. */
const comoQueDia = (iso: string): number =>
  ['libre', 'vacaciones'].includes(modoDelDia(iso) ?? '') ? 0 : diaSemana(iso);

/** When one got up on the last days, as many as asked, by the clock of this place. */
const finales = (cuantos: number, como = (_dia: string) => true) =>
  Object.entries(saludDatos()?.sueno ?? {})
    .sort(([a], [b]) => compara(a, b))
    .slice(-cuantos)
    .filter(([dia, { zona = ZONA_CASA }]) => zona === zonaActiva() && como(dia))
    .map(([, noche]) => sueno.horaLevantarseDe(noche));

/**
 * When one usually gets up; null until there are enough nights here. On a date, as on that day of the week: who gets up for
 * work does not on a Sunday. Less than half an hour is chance, and would move the notices of every day. Of shifts that
 * change each week nothing is said: a mean of them would call somebody to bed who sleeps already.
 */
export function horaDespertar(iso?: string): string | null {
  const ultimos = finales(30).slice(-14);
  const siempre = sueno.horaHabitualDespertar(ultimos);
  if (!iso) return siempre;
  const comoEse = sueno.horaDeSiempre(finales(60, dia => comoQueDia(dia) === comoQueDia(iso)));
  const casiIgual = comoEse && siempre && Math.abs(enMinutos(comoEse) - enMinutos(siempre)) < 30;
  return casiIgual ? siempre : comoEse || sueno.horaDeSiempre(ultimos);
}

const eventosDe = (iso: string): EventoDia[] => vecinos.eventosDe?.(iso) ?? [];

/** Whoever has worked all night has not slept yet. */
export function vieneDeTrabajar(): boolean {
  const hoy = hoyISO();
  const madrugada = { acostarse: '01:00', levantarse: '05:00' };
  return sueno.trabajaEsaNoche(eventosDe(sumaDias(hoy, -1)), eventosDe(hoy), madrugada);
}

/** For the night after a date; null where neither habit nor agenda tells when to get up, and for who works then. */
export function planDormir(iso: string): sueno.PlanDormir | null {
  const margen = D.disponibilidad?.manana_minutos ?? 60;
  const despertar = horaDespertar(sumaDias(iso, 1));
  const [hoy, manana] = [eventosDe(iso), eventosDe(sumaDias(iso, 1))];
  const plan = sueno.horaDeAcostarse({
    despertar,
    margen,
    objetivoMin: objetivoSueno(),
    cita: sueno.primeraCitaDe(sueno.citasDeManana(manana, margen)),
  });
  // Where no habit is known, what comes late in the morning gets nobody up.
  const madruga = despertar !== null || !plan || plan.levantarse < (S.avisos.hora || '08:30');
  return plan && madruga && !sueno.trabajaEsaNoche(hoy, manana, plan) ? plan : null;
}

/** Why then: "mañana lo primero es Dentista, 30 min antes de lo tuyo". */
const porQue = ({ porque, que, adelanta }: sueno.PlanDormir): Html =>
  porque === 'despertar'
    ? html`, como sueles`
    : html`
      : mañana lo primero es <b>${esc(que || 'una cita')}</b>
      ${adelanta > 0 && html`, ${adelanta} min antes de lo tuyo`}
    `;

/** The evening's card. */
export function tarjetaDormir(iso: string): Html {
  const plan = planDormir(iso);
  if (!plan) return NADA;
  const objetivo = sueno.horasTexto(objetivoSueno());
  const media = sueno.horasTexto(sueno.mediaSueno(saludDatos()?.sueno));
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('luna', { tam: 20 })}Esta noche</h3>
        <p class="cifra media">
          ${esc(plan.acostarse)}
          ${!enCasa() && html`<small>hora de ${esc(zonaLegible(zonaActiva()))}</small>`}
        </p>
      </div>
      <p>
        Para dormir ${esc(objetivo)} y levantarte a las ${esc(plan.levantarse)}
        ${porQue(plan)}.${media && html` Tu media de estas noches: ${esc(media)}.`}
      </p>
    </section>
  `;
}
