// "El mes": what the app knows of the last thirty days, each figure with the door to where it changes.

import {
  D,
  guardar,
  hayDatos,
  memoPintado,
  modulo,
  type Parametros,
  pon,
  receta,
  S,
  toque,
  vacio,
} from '../../cascara';
import { casaContraFuera } from '../../nucleo/compra/precios';
import { mesAnterior } from '../../nucleo/dinero/cierre';
import { hoyISO, sumaDias } from '../../nucleo/fechas';
import { cts, cuantos, esc } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import { mesDeISO } from '../../nucleo/meses';
import { hayHistoria, laMasLenta, MES_DESDE, sinCocinar, suenoDelMes } from '../../nucleo/nube/mes';
import { horasMin } from '../../nucleo/salud/sueno';
import { centimos } from '../../nucleo/tipos/dinero';
import { recetasPosibles } from '../comida/servicios';
import { eur, precioPara, SUBS_SUPER } from '../compra/servicios';
import { pasadosDeFecha } from '../despensa/servicios';
import { movimientos } from '../finanzas/servicios';
import { saludDatos } from '../salud/servicios';
import { frecDe } from '../tareas/servicios';

export interface Cifra {
  que: string;
  cifra: string;
  de: string;
  accion: string;
  d?: string;
}

function ritmo(): Cifra | false {
  const lenta = laMasLenta(D.tareas.tareas, { hechasDe: id => S.tareas[id]?.hechas, frecDe });
  return (
    !!lenta && {
      que: lenta.t.nombre,
      cifra: `cada ${lenta.cada} d`,
      de: `Toca cada ${lenta.frec} y la haces cada ${lenta.cada}. Si ese es tu ritmo, cámbiale la frecuencia y deja de verla en rojo.`,
      accion: 'ir-frecuencias',
    }
  );
}

function tirado(): Cifra | false {
  const pasados = pasadosDeFecha();
  const euros = pasados.reduce(
    (suma, { id, paquetes }) => suma + (precioPara(id)?.precio ?? 0) * (paquetes || 1),
    0,
  );
  const nombres = pasados.slice(0, 3).map(({ nombre }) => nombre.toLowerCase());
  return (
    pasados.length > 0 && {
      que: 'Se ha echado a perder',
      cifra: euros > 0 ? eur(euros) : String(pasados.length),
      de: `${nombres.join(', ')}. Suele ser el tamaño del paquete, no la desidia.`,
      accion: 'ir-despensa',
    }
  );
}

function comidoFuera(hoy: string): Cifra | false {
  const { enCasa, fuera, fueraConPrecio, centsFuera } = casaContraFuera({
    dias: Array.from({ length: MES_DESDE }, (_, i) => sumaDias(hoy, -i)),
    plan: S.plan,
    receta,
    costeDeHueco: () => null,
    precioFuera: ({ cents }) => (cents && cents > 0 ? cents : null),
  });
  return (
    enCasa + fuera > 0 && {
      que: 'Comidas fuera de casa',
      cifra: `${fuera} de ${fuera + enCasa}`,
      de: centsFuera
        ? `Apuntaste ${cts(centsFuera)} en ${fueraConPrecio} de ellas.`
        : 'Sin importes apuntados: aquí solo se cuentan las veces.',
      accion: 'ir-comida',
    }
  );
}

/** The movements never leave the device: the figure is its own. */
function supermercado(hoy: string): Cifra | false {
  if (!modulo('finanzas')) return false;
  const cargos = movimientos().filter(
    ({ fecha, cents, sub = '' }) =>
      mesDeISO(fecha) === mesDeISO(hoy) && cents < 0 && SUBS_SUPER.includes(sub),
  );
  return (
    cargos.length > 0 && {
      que: 'El súper este mes',
      cifra: cts(centimos(cargos.reduce((total, { cents }) => total - cents, 0))),
      de: `${cuantos(cargos.length, 'compra', 'compras')}. La lista sabe lo que ibas a comprar y el banco lo que costó.`,
      accion: 'fin-ir',
      d: 'flujo',
    }
  );
}

function sinSalir(hoy: string): Cifra | false {
  const faltan = sinCocinar(recetasPosibles(), S.plan, hoy);
  return (
    faltan !== null && {
      que: 'Recetas sin cocinar',
      cifra: String(faltan),
      de: 'En tres meses no ha salido ninguna. Si alguna no te gusta, márcala y deja de proponerse.',
      accion: 'ir-recetario',
    }
  );
}

function dormido(hoy: string): Cifra | false {
  const sueno = suenoDelMes(saludDatos()?.sueno, hoy);
  return (
    !!sueno && {
      que: 'Has dormido',
      cifra: horasMin(sueno.media),
      de: `De media, en ${sueno.noches === 1 ? 'la única noche' : `las ${sueno.noches} noches`} con lectura de las últimas ${MES_DESDE}.`,
      accion: 'abrir-cuerpo',
      d: 'salud',
    }
  );
}

export const cifrasDelMes = (): Cifra[] =>
  hayDatos()
    ? memoPintado('mes-de-casa', () => {
        const hoy = hoyISO();
        return [ritmo(), tirado(), comidoFuera(hoy), supermercado(hoy), sinSalir(hoy), dormido(hoy)].filter(
          cifra => cifra !== false,
        );
      })
    : [];

export const hayMes = (): boolean =>
  hayHistoria({ tareas: S.tareas, plan: S.plan, compras: S.compras ?? [] });

export function resumenMes(): string {
  const n = cifrasDelMes().length;
  return n ? `${cuantos(n, 'cifra', 'cifras')} de los últimos ${MES_DESDE} días` : 'Todavía sin datos';
}

/** Who looks at the month need not be told of it. */
function darPorVisto() {
  const mes = mesAnterior(mesDeISO(hoyISO()));
  if (S.vistoMes === mes) return;
  S.vistoMes = mes;
  guardar();
}

const tarjeta = ({ que, cifra, de, accion, d }: Cifra) => {
  const parametros: Parametros = d ? { d } : {};
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${esc(que)}</h3>
        <button
          type="button"
          class="btn mini ghost"
          aria-label="Ver ${esc(que)}"
          ${toque(accion, parametros)}
          ${d && html`data-t="${esc(d)}"`}
        >
          Ver
        </button>
      </div>
      <p class="cifra media">${esc(cifra)}</p>
      <p class="hint">${esc(de)}</p>
    </section>
  `;
};

export function renderElMes() {
  const cifras = cifrasDelMes();
  pon(
    'mes-cuerpo',
    cifras.length
      ? html`
        <p class="hint">
          Los últimos ${MES_DESDE} días. No es un marcador: son las cifras que la app ya sabía y no enseñaba en ninguna parte, cada una con la puerta a donde se cambia.
        </p>
        <div class="tablero">${cifras.map(tarjeta)}</div>
      `
      : vacio(
          'balanza',
          'Todavía no hay mes',
          html`
            Esto mira hacia atrás treinta días: lo que se ha hecho, lo que se ha tirado y lo que se ha comido fuera. Con la app recién puesta no hay nada que mirar todavía.
          `,
        ),
  );
  // Painters only read.
  setTimeout(darPorVisto);
}
