// When to go to bed tonight.

import { D, S, vecinos } from '../../cascara';
import { HORA_DIARIO } from '../../estado';
import { ico } from '../../iconos';
import { enCasa, enMinutos, sumaDias, ZONA_CASA, zonaActiva, zonaLegible } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import * as sueno from '../../nucleo/salud/sueno';
import type { EventoDia } from '../../nucleo/tipos/casa';
import { saludDatos } from './datos';

/** The sleep that the user wants, in minutes. */
export const objetivoSueno = (): number => Math.round((Number(S.salud?.horasSueno) || 8) * 60);

/** Minutes earlier or later than usual that tell another shift. Later by less, one sleeps in on a free day. */
const [ANTES, DESPUES] = [2 * 60, 4 * 60];
/**
 * When one usually gets up, by the clock of the place; null until there are enough nights there, and where a third of them
 * are of another shift: it would call somebody to bed who sleeps already.
 */
export function horaDespertar(): string | null {
  const noches = saludDatos()?.sueno ?? {};
  const deAqui = Object.keys(noches)
    .sort()
    .slice(-30)
    .flatMap(dia => noches[dia] ?? [])
    .filter(({ zona = ZONA_CASA }) => zona === zonaActiva());
  const finales = deAqui.slice(-14).map(sueno.horaLevantarseDe);
  const hora = sueno.horaHabitualDespertar(finales);
  if (!hora) return null;
  const adelanto = finales.map(min => enMinutos(hora) - (min ?? Number.NaN));
  const lejos = adelanto.filter(min => min > ANTES || min < -DESPUES);
  return 3 * lejos.length < finales.length ? hora : null;
}

const eventosDe = (iso: string): EventoDia[] => vecinos.eventosDe?.(iso) ?? [];

/** For the night after a date; null where neither habit nor agenda tells when to get up, and for who works then. */
export function planDormir(iso: string): sueno.PlanDormir | null {
  const margen = D.disponibilidad?.manana_minutos ?? 60;
  const despertar = horaDespertar();
  const [hoy, manana] = [eventosDe(iso), eventosDe(sumaDias(iso, 1))];
  const plan = sueno.horaDeAcostarse({
    despertar,
    margen,
    objetivoMin: objetivoSueno(),
    cita: sueno.primeraCitaDe(sueno.citasDeManana(manana, margen)),
  });
  // Where no habit is known, what comes late in the morning gets nobody up.
  const madruga = despertar !== null || !plan || plan.levantarse < (S.avisos.hora || HORA_DIARIO);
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
