// Where the readings come from, and the energy of the day: the cards of the settings.

import { boton, campoNumero, fila, filaInterruptor, lista, plegable, S, toque } from '../../cascara';
import { ico } from '../../iconos';
import { cuando, hoyISO } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { DatosSalud, PorDia } from '../../nucleo/tipos/cuidados';
import { enApp, movil, type TipoLectura } from '../../plataforma';
import { anilloEnergia, energia, nombreEnergia } from './energia';
import { LECTURAS, NOMBRE_LECTURA, SOLO_EN_APP } from './movil';
import { preguntarEnergia } from './pregunta';
import { punto, tarjetaSamsung } from './samsung';

/** The line of the settings. */
export function resumenAjustesSalud(): string {
  const { on, permisos } = S.salud ?? {};
  if (!on) return 'Sin conectar';
  const n = permisos?.concedidos.length;
  return n ? `${n} de ${LECTURAS.length} permisos` : 'Conectado';
}

/** What went wrong with connecting or reading, until it goes well. */
const nota = (texto: string): Html | '' =>
  texto && html`<div class="nota" role="status">${ico('aviso', { tam: 20 })}<span>${esc(texto)}</span></div>`;
const avisosDeSalud = () => [S.salud?.aviso, S.salud?.avisoLectura].filter(Boolean).join(' ');

/** The only thing to show while there are no readings. */
export function tarjetaConectar(): Html {
  return html`
    <section class="card">
      <h3>Conectar con Samsung Health</h3>
      <p class="hint">
        Olva no habla con Samsung Health directamente: lee de Health Connect, que es el almacén de salud de Android y donde Samsung Health vuelca sus datos. Lo leído se guarda en el móvil y solo sale de él cifrado, si sincronizas todo.
      </p>
      <p class="hint">
        Antes hay que encender el volcado en Samsung Health → Ajustes → Health Connect. Si eso está apagado, Health Connect está vacío y aquí no aparecerá nada.
      </p>
      ${boton('Conectar', toque('salud-conectar'), { icono: 'salud', apagado: !enApp() })}
      ${lista([
        enApp() && fila(esc('Abrir Health Connect'), { tap: toque('salud-ajustes'), abre: true }),
        fila(esc('Qué hago con estos datos'), { tap: toque('salud-privacidad'), abre: true }),
      ])}
      ${nota(enApp() ? avisosDeSalud() : SOLO_EN_APP)}
    </section>
  `;
}

const SERIE: Readonly<Record<Exclude<TipoLectura, 'workouts'>, keyof DatosSalud>> = {
  weight: 'peso',
  sleep: 'sueno',
  heartRate: 'pulso',
  restingHeartRate: 'reposo',
  heartRateVariability: 'hrv',
  bloodPressure: 'tension',
  oxygenSaturation: 'spo2',
  steps: 'pasos',
  calories: 'activas',
  totalCalories: 'totales',
};

/** The last day with something of that type. */
export function ultimoDe(tipo: TipoLectura, datos: DatosSalud | null): string | null {
  if (tipo === 'workouts') return datos?.ejercicio?.at(-1)?.dia ?? null;
  const serie = datos?.[SERIE[tipo]] as PorDia<unknown> | undefined;
  return (
    Object.keys(serie ?? {})
      .sort()
      .at(-1) ?? null
  );
}

/** What arrives from the phone's health records, type by type. */
export function cabeceraSalud(datos: DatosSalud | null): Html {
  const concedidos = S.salud.permisos?.concedidos;
  const faltan = LECTURAS.filter(tipo => !ultimoDe(tipo, datos)).map(tipo => NOMBRE_LECTURA[tipo]);
  const conDatos = LECTURAS.length - faltan.length;
  const filaDe = (tipo: TipoLectura) => {
    const ultimo = ultimoDe(tipo, datos);
    const [color, texto] =
      concedidos && !concedidos.includes(tipo)
        ? (['gris', 'sin permiso'] as const)
        : ultimo
          ? (['verde', cuando(ultimo)] as const)
          : (['ambar', 'sin datos todavía'] as const);
    return fila(esc(NOMBRE_LECTURA[tipo]), { guia: punto(color), fin: esc(texto), clase: 'baja' });
  };
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>Health Connect</h3>
        <span>${punto(conDatos ? 'verde' : 'ambar')}${conDatos} de ${LECTURAS.length}</span>
      </div>
      ${nota(avisosDeSalud())}
      ${plegable({
        clave: 'salud-tipos',
        etiqueta: 'Qué llega',
        resumen: faltan.length ? `Sin datos: ${faltan.join(', ').toLowerCase()}` : 'Todo',
        html: lista(LECTURAS.map(filaDe)),
      })}
      <p class="hint">
        Health Connect es el concentrador: cualquier app que vuelque ahí —Samsung Health, Garmin, Fitbit— llega sola, sin configurar nada aquí. Lo que sale en ámbar suele ser que la app de origen no lo vuelca; en Samsung Health se enciende en Ajustes → Health Connect.
      </p>
      ${lista([
        fila(esc('Abrir Health Connect'), { tap: toque('salud-ajustes'), abre: true }),
        fila(esc('Volver a pedir los permisos'), { tap: toque('salud-permisos'), abre: true }),
      ])}
    </section>
  `;
}

const DE_SAMSUNG =
  'Esta es la de Samsung, leída de su propio SDK: la misma que ves en el reloj. Si algún día no llega, la app calcula la suya con lo que duermes y a qué hora, cuánto bailan tus noches, el pulso, la variabilidad y lo que hiciste ayer.';
const DE_LA_APP =
  'La calcula la app con lo que duermes y a qué hora, cuánto bailan tus noches, el pulso en reposo, la variabilidad y lo que hiciste ayer — todo comparado con tu media, no con una tabla. La de Samsung no llega por Health Connect';
const CON_SDK =
  'Con el SDK conectado llegan también su puntuación de sueño y la temperatura de la piel, que por Health Connect no llegaban.';
const SIN_SDK =
  'Sin el SDK, la app calcula ocho de las nueve métricas que usa Samsung —incluidas la regularidad de tus noches, tu horario y la hora a la que te acuestas—. La que no puede es la temperatura de la piel, que el plugin de Health Connect no expone.';

export function tarjetaEnergia(): Html {
  const hoy = energia();
  const { samsungOk, energiaManual } = S.salud;
  const aMano = energiaManual?.[hoyISO()];
  const porSuSdk = movil.samsung ? `, pero sí por su SDK${samsungOk ? '' : ': se activa ahí abajo'}` : '';
  const como = hoy?.deSamsung ? DE_SAMSUNG : `${DE_LA_APP}${porSuSdk}.`;
  return html`
    <section class="card">
      <h3>Energía</h3>
      ${
        hoy
          ? fila(esc(nombreEnergia(hoy)), {
              detalle: esc(hoy.razones?.join(' · ') || hoy.razon),
              fin: anilloEnergia(hoy, { dec: 2 }),
            })
          : html`<p class="hint">Todavía no hay datos para calcularla.</p>`
      }
      ${!hoy?.aMano && html`<p class="hint">${esc(como)}</p>`}
      ${campoNumero({
        id: 'energia-manual',
        etiqueta: 'La de Samsung Health, hoy',
        valor: aMano,
        unidad: '/100',
        entero: true,
        ejemplo: '—',
      })}
      ${
        aMano &&
        boton('Quitarla y volver a la que calcula la app', toque('energia-auto'), { clase: 'mini ghost' })
      }
      ${filaInterruptor(
        toque('preguntar-energia'),
        preguntarEnergia(),
        'Preguntármela por la mañana',
        'La primera vez que abras la app entre las 5:00 y las 12:00. Se puede saltar, y saltarla no vuelve a preguntar ese día.',
      )}
      ${tarjetaSamsung()}
      <p class="hint">${esc(samsungOk ? CON_SDK : SIN_SDK)}</p>
    </section>
  `;
}
