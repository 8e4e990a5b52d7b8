// What is about to be missed, of every area in one order: the three most urgent in view, the rest folded and named.

import { claseVence, fila, icoSeguro, lista, modulo, plegable } from '../../cascara';
import { ico } from '../../iconos';
import { elCuando, fechaClara } from '../../nucleo/fechas';
import { cts, ctsCorto, cuantos, esc, mayuscula } from '../../nucleo/formato';
import { comoSeLlama, ideaPara } from '../../nucleo/hogar/cumples';
import { type Html, html, NADA } from '../../nucleo/html';
import { cumplesQueAvisan, regalosPendientes } from '../cumples/servicios';
import { disponibleDelMes } from '../finanzas/servicios';
import { sanidadDeMascotas, textoSanidad } from '../mascotas/servicios';
import { textoVencePapel, venceDePapeles } from '../papeles/servicios';
import { plantasPorAbonar, plantasQueUrgen, textoRiego } from '../plantas/servicios';
import { recordatoriosActivos } from '../recordatorios/servicios';
import { repostajesRecientes, textoVence, venceDelCoche } from '../vehiculos/servicios';
import { viajeDe } from '../viajes/servicios';
import { boton, tarjeta } from './tarjeta';

const ICONO = {
  Recordatorios: 'campana',
  Vehículos: 'coche',
  Papeles: 'escudo',
  Plantas: 'hoja',
  Cumpleaños: 'campana',
  '¿Le compras algo?': 'estrella',
  Animales: 'pata',
} as const;

interface Vence {
  grupo: keyof typeof ICONO;
  /** Days left; what has no date comes last. */
  dias: number | null;
  nombre: string;
  icono: string | undefined;
  /** It is today. */
  lleno?: boolean;
  /** When, in the colour of its urgency. */
  plazo: Html;
  nota?: string;
  /** Several stand below the text. */
  botones?: readonly Html[];
}

const enTono = (e: { estado: string }, texto: string): Html =>
  html`<span class="${claseVence(e)}">${esc(texto)}</span>`;
const PRONTO = { estado: 'pronto' };
const URGENTE = { estado: 'urgente' };

const recordatorios = (): Vence[] =>
  recordatoriosActivos().map(({ r, e }) => ({
    ...{ grupo: 'Recordatorios', dias: e.dias, nombre: r.nombre, icono: r.icono, nota: r.nota },
    plazo: enTono(e, `${e.dias < 0 ? 'Tocaba' : 'Toca'} ${elCuando(e.vence)}`),
    botones: [boton('Ya está hecho', 'hecho-rec', { id: r.id, de: r.nombre })],
  }));

const repostajes = (): Vence[] =>
  repostajesRecientes().map(({ id, vid, cents, concepto, fecha }) => ({
    ...{ grupo: 'Vehículos', dias: 0, nombre: `Has repostado · ${cts(cents)}`, icono: 'gota' },
    plazo: enTono(PRONTO, '¿Cuántos litros? Con eso sé a cómo te salió y cuánto consume'),
    nota: `${concepto} · ${fechaClara(fecha)}`,
    botones: [
      boton('Poner los litros', 'litros-de', { id: vid, k: id }),
      boton('No me acuerdo', 'litros-no', { k: id, clase: 'ghost' }),
    ],
  }));

const papeles = (): Vence[] =>
  venceDePapeles().map(papel => {
    const { clase, dias, nombre } = papel;
    const garantia = clase === 'garantia';
    return {
      ...{ grupo: 'Papeles', dias, nombre, icono: garantia ? 'escudo' : 'lapiz' },
      plazo: enTono(dias <= 7 ? URGENTE : PRONTO, mayuscula(textoVencePapel(papel))),
      nota: clase === 'permanencia' ? 'Es cuando se puede comparar sin penalización.' : '',
      botones: [
        html`
          <button
            type="button"
            class="btn mini suave"
            data-accion="abrir-papeles"
            data-t="${esc(garantia ? 'garantias' : 'contratos')}"
            aria-label="Ver: ${esc(nombre)}"
          >
            Ver
          </button>
        `,
      ],
    };
  });

const vehiculos = (): Vence[] =>
  venceDelCoche().map(({ v, p, e, tipo }) => {
    const nombre = `${tipo.nombre} · ${v.nombre}`;
    return {
      ...{ grupo: 'Vehículos', dias: e.dias, nombre, icono: tipo.icono },
      plazo: enTono(e, textoVence(e, p)),
      botones: [boton('Ya está hecho', 'hecho-proximo', { id: v.id, k: p.tipo, de: nombre })],
    };
  });

/** Nobody waters them from afar. */
const plantas = (): Vence[] =>
  viajeDe()
    ? []
    : [
        ...plantasQueUrgen().map(
          ({ p, e, tipo }): Vence => ({
            ...{ grupo: 'Plantas', dias: e.dias, nombre: p.nombre, icono: tipo.icono },
            plazo: enTono(e, textoRiego(e)),
            botones: [boton('Regada', 'regar', { id: p.id, de: p.nombre })],
          }),
        ),
        ...plantasPorAbonar().map(
          ({ p, tipo }): Vence => ({
            ...{
              grupo: 'Plantas',
              dias: 7,
              nombre: p.nombre,
              icono: tipo.icono,
              plazo: esc('Le toca abono'),
            },
            botones: [boton('Abonada', 'abonar', { id: p.id, de: p.nombre })],
          }),
        ),
      ];

const cumples = (): Vence[] =>
  cumplesQueAvisan().map(({ p, fecha, dias, edad }) => {
    const anios = edad === null || p.festivo ? '' : ` · ${edad} años`;
    return {
      ...{ grupo: 'Cumpleaños', dias, nombre: comoSeLlama(p), icono: 'campana', lleno: !dias },
      nota: ideaPara(p, fecha),
      plazo: dias
        ? enTono(PRONTO, p.festivo ? `Es ${elCuando(fecha)}` : `Cumple ${elCuando(fecha)}${anios}`)
        : enTono(URGENTE, `Es hoy${anios}`),
    };
  });

function regalos(): Vence[] {
  const pendientes = regalosPendientes();
  // It reads the whole ledger.
  const queda = pendientes.length && modulo('finanzas') ? disponibleDelMes() : null;
  return pendientes.map(({ p, fecha, dias, clave }) => ({
    ...{ grupo: '¿Le compras algo?', dias, nombre: p.nombre, icono: 'estrella' },
    plazo: enTono(PRONTO, `${p.origen === 'festivo' ? p.que : 'Cumple'} ${elCuando(fecha)}`),
    nota: queda === null ? '' : `Este mes te quedan unos ${ctsCorto(queda)} de lo que sueles tener.`,
    botones: [
      boton('Apuntar una idea', 'regalo-idea', { k: clave }),
      boton('No hace falta', 'regalo-no', { k: clave, clase: 'ghost' }),
    ],
  }));
}

const animales = (): Vence[] =>
  sanidadDeMascotas().map(({ m, item, e }) => {
    const nombre = `${item.nombre} · ${m.nombre}`;
    return {
      ...{ grupo: 'Animales', dias: e.dias, nombre, icono: 'salud' },
      plazo: enTono(e, textoSanidad(e)),
      botones: [boton('Ya está hecho', 'hecho-sanidad', { id: m.id, k: item.id, de: nombre })],
    };
  });

/** Their order decides between those due on the same day. */
const FUENTES = [recordatorios, repostajes, papeles, vehiculos, plantas, cumples, regalos, animales];

const filaVence = ({ nombre, icono, lleno, plazo, nota, botones = [] }: Vence): Html =>
  fila(esc(nombre), {
    guia: icoSeguro(icono, { tam: 20, lleno }),
    detalle: html`${plazo}${nota && html`<br>${esc(nota)}`}`,
    mandos: botones.length === 1 && botones[0],
    bajo: botones.length > 1 && html`<div class="acciones">${botones}</div>`,
  });

/** Those that follow each other with the same name stand under it. */
function porGrupos(filas: readonly Vence[]): Html {
  const tramos: Vence[][] = [];
  for (const una of filas) {
    const ultimo = tramos.at(-1);
    if (ultimo?.[0]?.grupo === una.grupo) ultimo.push(una);
    else tramos.push([una]);
  }
  return html`
    <div class="pila">
      ${tramos.map(tramo => {
        const { grupo } = tramo[0]!;
        return html`
          <section>
            <h4 class="grupo">${ico(ICONO[grupo], { tam: 15 })}${esc(grupo)}</h4>
            ${lista(tramo.map(filaVence))}
          </section>
        `;
      })}
    </div>
  `;
}

const EN_VISTA = 3;
export function tarjetaVence(): Html {
  const orden = ({ dias }: Vence) => dias ?? 999;
  const todo = FUENTES.flatMap(fuente => fuente()).sort((a, b) => orden(a) - orden(b));
  const resto = todo.slice(EN_VISTA);
  if (!todo.length) return NADA;
  const grupos = [...new Set(resto.map(({ grupo }) => grupo))].join(', ').toLowerCase();
  return tarjeta('campana', 'Vence', todo.length, [
    lista(todo.slice(0, EN_VISTA).map(filaVence)),
    plegable({
      clave: 'hoy-vence',
      etiqueta: 'Todo lo que vence',
      seccion: 'hoy',
      resumen: `${cuantos(resto.length, 'cosa', 'cosas')} más: ${grupos}`,
      html: resto.length ? () => porGrupos(resto) : '',
    }),
  ]);
}
