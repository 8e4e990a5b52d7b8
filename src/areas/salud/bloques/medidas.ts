import { boton, dato, S, toque } from '../../../cascara';
import { kcalPorKilo } from '../../../nucleo/comida/objetivos';
import { esc, num } from '../../../nucleo/formato';
import { type Html, html } from '../../../nucleo/html';
import { objetivosBase, objetivosDePeso } from '../../comida/servicios';
import { pesoActual } from '../datos';
import { type Metrica, tarjetaMetrica } from '../graficas';

const METRICAS: readonly Metrica[] = [
  { clave: 'peso', et: 'Peso', icono: 'balanza', unidad: 'kg', dec: 2 },
  {
    clave: 'grasa',
    et: 'Grasa corporal',
    icono: 'balanza',
    unidad: '%',
    dec: 1,
    ayuda: 'Solo llega por el SDK de Samsung; Health Connect no la guarda.',
  },
  { clave: 'musculo', et: 'Masa muscular', icono: 'entreno', unidad: 'kg', dec: 1 },
  {
    clave: 'piel',
    et: 'Temperatura de la piel',
    icono: 'info',
    unidad: '°C',
    dec: 1,
    ayuda: 'La novena métrica de la Energía de Samsung. Por Health Connect no llega.',
  },
];

/** What the weight asks of the kitchen; without one, how to get it. */
function deDondeSalen(kg: number | null): Html {
  if (!kg)
    return html`
      <p class="hint">
        Todavía no hay ningún peso reciente. Pésate con la báscula que sincroniza con Samsung Health, o apúntalo aquí abajo.
      </p>
    `;
  const { kcal, proteina } = objetivosDePeso();
  const porMeta = kcal - objetivosBase().kcal;
  return html`
    <div class="datos">${dato(num(kcal), 'kcal / día')}${dato(num(proteina), 'g proteína')}</div>
    <p class="hint">
      ${
        S.obj?.manual
          ? html`Ahora mismo mandan los que pusiste a mano en Ajustes; estos son los que saldrían de tu peso.`
          : html`
            Salen de tus ${num(kg, 2)} kg: 1,6 g de proteína por kilo y ${kcalPorKilo(S.perfil.genero)} kcal por kilo${
              porMeta !== 0 &&
              html`, ${esc(porMeta < 0 ? '−' : '+')}${num(Math.abs(porMeta))} por tu peso objetivo`
            }. Los días que entrenas suben solos.
          `
      }
    </p>
  `;
}

function objetivos(): Html {
  const kg = pesoActual();
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>Objetivos</h3>
        ${kg !== null && html`<b class="importe">${num(kg, 2)} kg</b>`}
      </div>
      ${deDondeSalen(kg)}
      ${boton('Apuntar el peso a mano', toque('apuntar-peso'), { clase: 'ghost' })}
    </section>
  `;
}

export const bloqueCuerpo = (): Html => html`${METRICAS.map(tarjetaMetrica)}${objetivos()}`;
