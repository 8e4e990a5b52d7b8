// What each part of the readable copy says. Every date has its year: it is read long after.

import { D, producto, S } from '../../cascara';
import { textoPaso } from '../../nucleo/cocina/sesion';
import { cantidad } from '../../nucleo/compra/compra';
import { fechaEntera } from '../../nucleo/fechas';
import { type DocumentoA5, GRIS, type Parrafo } from '../../nucleo/ficheros/pdf';
import { cts, cuantos, num } from '../../nucleo/formato';
import { riegosOrdenados } from '../../nucleo/hogar/plantas';
import { ordenados } from '../../nucleo/hogar/repostajes';
import { hitosOrdenados, tipoDeHito } from '../../nucleo/hogar/vehiculos';
import { horasMin } from '../../nucleo/salud/sueno';
import type { Receta } from '../../nucleo/tipos/comida';
import type { Mascota, Vehiculo } from '../../nucleo/tipos/modulos';
import { cumplesDeMano } from '../cumples/servicios';
import { fin, movimientosTodos } from '../finanzas/servicios';
import { tipoDeLaMascota } from '../mascotas/servicios';
import { plantas, tipoDeLaPlanta } from '../plantas/servicios';
import { saludDatos } from '../salud/servicios';
import { frecDe } from '../tareas/servicios';
import { vehiculos } from '../vehiculos/servicios';

export type SeccionPdf =
  'recetas' | 'casa' | 'coche' | 'cuidados' | 'cumples' | 'salud' | 'diario' | 'dinero';

const LINEA: Parrafo = { cuerpo: 9.5 };
const MENUDA: Parrafo = { cuerpo: 9 };

/** A name over what belongs to it: it never stays alone at the foot of a page. */
function apartado(doc: DocumentoA5, texto: string, cuerpo = 12, antes = 3) {
  doc.sitio(antes + 12);
  doc.parrafo(texto, { fuente: 'media', cuerpo, antes, paso: 6 });
}

function unaReceta(doc: DocumentoA5, { nombre, minutos, raciones, ingredientes, pasos }: Receta) {
  apartado(doc, nombre, 12, 4);
  doc.parrafo(`${minutos} min · ${cuantos(raciones || 1, 'ración', 'raciones')}`, { ...MENUDA, color: GRIS });
  for (const { p, c, u, libre } of ingredientes ?? []) {
    const suyo = producto(p);
    const cuanto = libre ? '' : cantidad({ cant: c, u: u ?? suyo?.unidad ?? '' }, { cocina: true });
    doc.parrafo(`· ${cuanto && `${cuanto} `}${libre ?? suyo?.nombre ?? p}`, LINEA);
  }
  for (const [i, paso] of (pasos ?? []).entries()) doc.parrafo(`${i + 1}. ${textoPaso(paso)}`, LINEA);
}

function recetas(doc: DocumentoA5) {
  doc.titulo('Tus recetas');
  if (!S.recetas.length) doc.parrafo('No has escrito ninguna todavía.', { color: GRIS });
  for (const una of S.recetas) unaReceta(doc, una);
}

function casa(doc: DocumentoA5) {
  doc.titulo('La casa');
  for (const { id, nombre } of D.tareas.tareas) {
    // The day from which the next one counts may be one on which nobody did it.
    const ultima = S.tareas[id]?.hechas?.toSorted().at(-1);
    const hecha = ultima ? `la última vez el ${fechaEntera(ultima)}` : 'nunca apuntada';
    doc.parrafo(`${nombre} — cada ${cuantos(frecDe(id), 'día', 'días')}, ${hecha}`, LINEA);
  }
}

function unVehiculo(doc: DocumentoA5, v: Vehiculo) {
  doc.titulo(v.nombre || 'El coche');
  const cual = [v.marca, v.modelo, v.anio].filter(Boolean).join(' ');
  const km = v.km ? `${num(v.km)} km` : '';
  if (cual || km) doc.parrafo([cual, km].filter(Boolean).join(' · '), { ...LINEA, color: GRIS });
  for (const { fecha, tipo, km: a, coste } of hitosOrdenados(v)) {
    const [donde, cuanto] = [a && ` (${num(a)} km)`, coste && ` — ${cts(Math.round(coste * 100))}`];
    doc.parrafo(`· ${fechaEntera(fecha)} — ${tipoDeHito(tipo).nombre}${donde || ''}${cuanto || ''}`, LINEA);
  }
  for (const { fecha, litros, cents, km: a } of ordenados(v).slice(-40)) {
    const sabido = [litros && `${num(litros, 2)} l`, cents && cts(cents), a && `${num(a)} km`].filter(
      Boolean,
    );
    doc.parrafo(`· ${fechaEntera(fecha)} — ${sabido.join(', ')}`, MENUDA);
  }
}

function unAnimal(doc: DocumentoA5, m: Mascota) {
  apartado(doc, m.nombre);
  const { sanidad } = tipoDeLaMascota(m);
  for (const { fecha, que } of m.sanidad ?? []) {
    const nombre = sanidad.find(({ id }) => id === que)?.nombre ?? que;
    doc.parrafo(`· ${fechaEntera(fecha)} — ${nombre}`, LINEA);
  }
  for (const { iso, kg } of (m.peso ?? []).slice(-12))
    doc.parrafo(`· ${fechaEntera(iso)} — ${num(kg, 1)} kg`, MENUDA);
}

function cuidados(doc: DocumentoA5) {
  if (plantas().length) doc.titulo('Plantas');
  for (const p of plantas()) {
    const riegos = riegosOrdenados(p);
    const agua = riegos[0]
      ? `último riego el ${fechaEntera(riegos[0])}, ${cuantos(riegos.length, 'apuntado', 'apuntados')}`
      : 'sin riegos apuntados';
    doc.parrafo(`${p.nombre} (${tipoDeLaPlanta(p).nombre}) — ${agua}`, LINEA);
  }
  const animales = S.mascotas ?? [];
  if (animales.length) doc.titulo('Animales');
  for (const m of animales) unAnimal(doc, m);
}

function cumples(doc: DocumentoA5) {
  doc.titulo('Cumpleaños');
  for (const { nombre, dia, mes, anio, regalo } of cumplesDeMano())
    doc.parrafo(`${nombre} — ${dia}/${mes}${anio ? `/${anio}` : ''}${regalo ? ` · ${regalo}` : ''}`, LINEA);
}

function salud(doc: DocumentoA5) {
  doc.titulo('Salud');
  const datos = saludDatos();
  if (!datos) {
    doc.parrafo('No hay nada leído de Health Connect.', { color: GRIS });
    return;
  }
  const serie = <T>(
    nombre: string,
    valores: Readonly<Record<string, T>> = {},
    dice: (valor: T) => string,
  ) => {
    const dias = Object.keys(valores).sort().slice(-30);
    if (dias.length) apartado(doc, nombre, 11);
    for (const dia of dias) doc.parrafo(`${fechaEntera(dia)} — ${dice(valores[dia]!)}`, MENUDA);
  };
  serie('Peso (kg)', datos.peso, kg => num(kg, 1));
  serie('Sueño', datos.sueno, noche => horasMin(noche?.min ?? 0));
  serie('Pasos', datos.pasos, pasos => num(pasos, 1));
}

function diario(doc: DocumentoA5) {
  doc.titulo('El diario');
  for (const dia of Object.keys(S.diario).sort()) {
    const texto = S.diario[dia]?.texto?.trim();
    if (!texto) continue;
    apartado(doc, fechaEntera(dia, { larga: true }), 10.5);
    doc.parrafo(texto, LINEA);
  }
}

function dinero(doc: DocumentoA5) {
  doc.titulo('Dinero');
  const ultimos = movimientosTodos().slice(-200);
  if (ultimos.length > 1)
    doc.parrafo(`Los ${ultimos.length} últimos movimientos.`, { ...MENUDA, color: GRIS });
  for (const { fecha, concepto, cents } of ultimos)
    doc.parrafo(`${fechaEntera(fecha)} — ${concepto ?? ''} — ${cts(cents)}`, MENUDA);
  const tienes = (fin().posiciones ?? []).filter(({ cerrada }) => !cerrada);
  if (tienes.length) apartado(doc, 'Lo que tienes', 11, 4);
  for (const { nombre, unidades, cents } of tienes) {
    const partes = [nombre, unidades && cuantos(unidades, 'título', 'títulos', 4), cents && cts(cents)];
    doc.parrafo(`· ${partes.filter(Boolean).join(' — ')}`, MENUDA);
  }
}

function coche(doc: DocumentoA5) {
  for (const v of vehiculos()) unVehiculo(doc, v);
}

export const SECCIONES: Readonly<Record<SeccionPdf, (doc: DocumentoA5) => void>> = {
  recetas,
  casa,
  coche,
  cuidados,
  cumples,
  salud,
  diario,
  dinero,
};
