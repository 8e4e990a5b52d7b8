// The map's index of areas: one door each, the ones with nothing inside at the end.

import { fila, hayAccion, icoSeguro, modulo, plegable, S, toque, vecinos } from '../../cascara';
import { hoyISO } from '../../nucleo/fechas';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { type FilaIndice, modulosVisibles } from '../ajustes/servicios';

export interface GrupoIndice {
  titulo: string;
  filas: FilaIndice[];
}

/** What a row says while its area is not built. */
const AUN_NO = 'Aún no está en esta versión';

const hay = (lista: readonly unknown[] | null | undefined) => !!lista?.length;

/** Empty rows sink to the end; nothing else moves. */
export const ordenaFilas = (filas: readonly FilaIndice[]): FilaIndice[] => [
  ...filas.filter(fila => !fila.vacia),
  ...filas.filter(fila => fila.vacia),
];

export function resumenDiario(): string {
  const n = Object.keys(S.diario ?? {}).length;
  if (!n) return 'Todavía sin entradas';
  return `${cuantos(n, 'entrada', 'entradas')} · ${S.diario[hoyISO()]?.texto ? 'hoy escrito' : 'hoy sin escribir'}`;
}

const enHogar = (): boolean => !!S.cuenta?.hogar?.codigo;

export function resumenHogar(): string {
  if (!vecinos.hayCasa?.()) return 'Solo tú por ahora · comparte el código';
  const { activos, total } = vecinos.dominios?.() ?? { activos: 0, total: 7 };
  return `${cuantos(Math.max(1, S.hogar?.miembros?.length ?? 0), 'persona', 'personas')} · ${activos} de ${total} cosas compartidas`;
}

function seres(): FilaIndice[] {
  const plantas = modulo('plantas');
  const animales = modulo('mascotas');
  if (!plantas && !animales) return [];
  const hayPlantas = plantas && hay(S.plantas);
  const hayAnimales = animales && hay(S.mascotas);
  const urge =
    (hayPlantas && vecinos.plantasQueUrgen?.().some(({ e }) => e.estado === 'urgente')) ||
    (hayAnimales && hay(vecinos.sanidadDeMascotas?.()));
  const resumenes = [
    plantas && (vecinos.resumenPlantas?.() ?? AUN_NO),
    animales && (vecinos.resumenMascotas?.() ?? AUN_NO),
  ];
  return [
    {
      destino: 'mod-seres',
      icono: plantas ? 'hoja' : 'pata',
      etiqueta: plantas && animales ? 'Plantas y animales' : plantas ? 'Plantas' : 'Animales',
      resumen: [...new Set(resumenes.filter(Boolean))].join(' · '),
      punto: urge ? 'ambar' : '',
      familia: 'casa',
      vacia: !hayPlantas && !hayAnimales,
    },
  ];
}

function tuCasa(): FilaIndice[] {
  const filas = seres();
  if (modulo('armario'))
    filas.push({
      destino: 'mod-armario',
      icono: 'armario',
      etiqueta: 'Armario',
      resumen: vecinos.resumenArmario?.() ?? AUN_NO,
      familia: 'casa',
      vacia: !hay(S.armario?.prendas),
    });
  filas.push({
    destino: 'mod-hogar',
    icono: enHogar() ? 'gente' : 'balanza',
    etiqueta: 'La casa',
    resumen: enHogar() ? resumenHogar() : (vecinos.resumenMes?.() ?? AUN_NO),
    familia: 'casa',
    vacia: !vecinos.hayCasa?.() && !vecinos.hayMes?.(),
  });
  return filas;
}

function tuVida(): FilaIndice[] {
  const hoy = hoyISO();
  const filas: FilaIndice[] = [
    {
      destino: 'mod-fuera',
      icono: 'fuera',
      etiqueta: 'Fuera de casa',
      resumen: vecinos.resumenFuera?.() ?? AUN_NO,
      punto: vecinos.fueraHoy?.() ? 'verde' : '',
      familia: 'vida',
      vacia: !S.fuera?.some(viaje => viaje.hasta >= hoy) && !hay(vecinos.sugerenciasViaje?.()),
    },
  ];
  if (modulo('cumples')) {
    const proximo = vecinos.cumplesProximos?.(1)[0];
    filas.push({
      destino: 'mod-cumples',
      icono: 'campana',
      etiqueta: 'Cumpleaños',
      resumen: vecinos.resumenCumples?.() ?? AUN_NO,
      punto: proximo?.dias === 0 ? 'ambar' : '',
      familia: 'vida',
      vacia: !proximo,
    });
  }
  if (modulo('calendario'))
    filas.push({
      destino: 'mod-calendario',
      icono: 'agenda',
      etiqueta: 'Google Calendar',
      resumen: vecinos.resumenCalendario?.() ?? AUN_NO,
      familia: 'vida',
      vacia: !hay(S.cal?.cals),
    });
  if (modulo('diario') && hayAccion('escribir-diario'))
    filas.push({
      destino: { accion: 'escribir-diario' },
      icono: 'lapiz',
      etiqueta: 'Diario',
      resumen: resumenDiario(),
      familia: 'vida',
      vacia: !hay(Object.keys(S.diario ?? {})),
    });
  if (modulo('asistente')) {
    const quien = vecinos.quienAsiste?.();
    filas.push({
      destino: 'mod-asistente',
      icono: 'info',
      etiqueta: 'Asistente',
      resumen: quien ? `Chat con ${quien.proveedor}` : 'Falta la clave: en Ajustes',
      familia: 'vida',
      vacia: !quien,
    });
  }
  if (modulo('ocio'))
    filas.push({
      destino: 'mod-ocio',
      icono: 'luna',
      etiqueta: 'Entretenimiento',
      resumen: vecinos.resumenOcio?.() ?? AUN_NO,
      familia: 'vida',
      vacia: !hay(S.ocio?.titulos),
    });
  return filas;
}

export const filasModulos = (): GrupoIndice[] => [
  { titulo: 'Tu casa', filas: ordenaFilas(tuCasa()) },
  { titulo: 'Tu vida', filas: ordenaFilas(tuVida()) },
];

/** The modules that are off, folded: what else the app can do. */
export function loQueNoUso(): Html {
  const apagados = modulosVisibles().filter(({ id }) => !modulo(id));
  if (!apagados.length) return NADA;
  return plegable({
    clave: 'todo-apagados',
    etiqueta: 'Lo que no uso',
    seccion: 'todo',
    resumen: cuantos(
      apagados.length,
      'cosa que la app sabe hacer y tienes apagada',
      'cosas que la app sabe hacer y tienes apagadas',
    ),
    html: html`
      <div class="lista">
        ${apagados.map(({ id, icono, nombre, de }) =>
          fila(esc(nombre), {
            tap: toque('ir-modulo', { id }),
            guia: icoSeguro(icono, { tam: 20 }),
            detalle: esc(de || 'Apagado'),
            abre: true,
            clase: 'vacia',
          }),
        )}
      </div>
    `,
  });
}
