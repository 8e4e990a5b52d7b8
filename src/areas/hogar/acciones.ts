// What is shared in the house.

import { type Acciones, type Ctx, cerrarHoja, compartirTexto, mutar, S, toast } from '../../cascara';
import { hoyISO } from '../../nucleo/fechas';

import { DOMINIOS, dominiosActivos, dominiosDeArranque } from '../../nucleo/nube/hogar';
import { comparte, elHogar } from '../cuenta/servicios';

const compartirCodigo = () =>
  compartirTexto(
    `Entra en nuestra casa de Olva con el código ${S.cuenta?.hogar?.codigo ?? ''}`,
    'Casa compartida',
  );

function compartir(etiqueta: string, dominios: Record<string, boolean>) {
  mutar(etiqueta, ['hogar'], ['todo', 'ajustes', 'mod-hogar'], () => {
    const hogar = elHogar();
    const antes = comparte('ramitas');
    hogar.dominios = dominios;
    // What was done or left undone before the twigs does not count.
    if (!antes && comparte('ramitas')) hogar.ramitasDesde = hoyISO();
  });
}

function empezar({ id = '' }: Ctx) {
  const dominios = dominiosDeArranque(id);
  if (!dominios) return;
  compartir('qué compartís', dominios);
  cerrarHoja();
  const cuales = dominiosActivos(elHogar()).map(({ nombre }) => nombre.toLowerCase());
  toast(`Compartís ${cuales.join(', ')}`, { conDeshacer: true });
}

function alternar({ id = '' }: Ctx) {
  const ahora = !comparte(id);
  compartir('compartir', { ...elHogar().dominios, [id]: ahora });
  const nombre = DOMINIOS.find(dominio => dominio.id === id)?.nombre ?? id;
  toast(ahora ? `Se comparte: ${nombre}` : `Deja de subir: ${nombre}. Lo que ya subiste sigue ahí`, {
    conDeshacer: true,
  });
}

export const accionesCasa: Acciones = {
  'compartir-hogar': compartirCodigo,
  'arranque-hogar': empezar,
  'dominio-hogar': alternar,
};
