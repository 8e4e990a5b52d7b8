// Founding a home, joining one, leaving it, and what is shared there.

import {
  type Acciones,
  botonGuardar,
  type Ctx,
  campo,
  cerrarHoja,
  cerrarPantallas,
  comparte,
  compartirTexto,
  cuandoHojaLibre,
  elHogar,
  escrito,
  grave,
  guardar,
  hoja,
  invalidar,
  mutar,
  quitarToast,
  S,
  seguro,
  seVeHoja,
  toast,
  toque,
  vecinos,
} from '../../cascara';
import { conTiempo } from '../../nucleo/conTiempo';
import { html } from '../../nucleo/html';
import { DOMINIOS, dominiosActivos, dominiosDeArranque } from '../../nucleo/nube/hogar';
import { anotar, mensajeDe } from '../../nucleo/registro';
import type { Cuenta } from '../../nucleo/tipos/hogar';
import { crearHogar, pasar, ponHogar, unirseAHogar } from '../cuenta/servicios';
import { hojaArranqueHogar } from './convivencia';

const CREAR = 'Casa compartida';
const ENTRAR = 'Entrar en una casa';

const hojaCrear = () =>
  hoja(
    CREAR,
    '',
    html`
      ${campo(
        'ho-nombre',
        'Cómo se llama',
        html`
          <input
            type="text"
            id="ho-nombre"
            maxlength="40"
            autocomplete="off"
            enterkeyhint="done"
            placeholder="Nuestra casa"
          >
        `,
      )}
      ${botonGuardar(toque('crear-hogar-ok'), 'Crear')}
    `,
  );

const hojaEntrar = () =>
  hoja(
    ENTRAR,
    '',
    html`
      ${campo(
        'ho-codigo',
        'Código',
        html`
          <input
            type="text"
            id="ho-codigo"
            autocomplete="off"
            autocapitalize="characters"
            spellcheck="false"
            enterkeyhint="done"
          >
        `,
      )}
      ${botonGuardar(toque('unirse-hogar-ok'), 'Entrar')}
    `,
  );

function mudarse(hogar: Cuenta['hogar']) {
  ponHogar(hogar);
  guardar();
  invalidar('todo', 'ajustes', 'hoy', 'casa', 'mod-hogar');
}

let esperando = false;
/** What waits for the cloud, one thing at a time: a second tap would found a second home. */
async function espera<T>(mientras: string, hace: () => Promise<T>): Promise<T> {
  esperando = true;
  toast(mientras, { mientras: true });
  try {
    return await hace();
  } finally {
    esperando = false;
    quitarToast();
  }
}

/** How long the clouds may take with what was written down last: without a network one moves all the same. */
const PACIENCIA = 8000;

/** `hace` gives the new home; it is taken only while nobody else has signed in, or moved, meanwhile. */
async function entrarEn(
  titulo: string,
  mientras: string,
  hace: () => Promise<Cuenta['hogar']>,
): Promise<boolean> {
  const uid = S.cuenta?.uid;
  if (esperando || S.cuenta?.hogar) return false;
  try {
    const hogar = await espera(mientras, async () => {
      // What one's other devices have noted has to be here by now: from then on only the home tells of it.
      await conTiempo(Promise.resolve(vecinos.sincro?.pasar()), PACIENCIA);
      return S.cuenta?.hogar ? null : hace();
    });
    if (S.cuenta?.uid !== uid || S.cuenta?.hogar) return false;
    mudarse(hogar);
    if (seVeHoja(titulo)) cerrarHoja();
    return true;
  } catch (error) {
    grave(mensajeDe(error, 'No se ha podido'));
    return false;
  }
}

const preguntarPorDonde = () => cuandoHojaLibre(() => hojaArranqueHogar(S.cuenta?.hogar?.codigo));

async function crear() {
  const nombre = escrito('ho-nombre');
  const hecho = await entrarEn(CREAR, 'Creando la casa…', async () => {
    const codigo = await crearHogar(nombre);
    if (!codigo) throw new Error('No se ha podido crear');
    return { codigo, nombre: nombre || 'Nuestra casa', miembros: 1 };
  });
  if (hecho) preguntarPorDonde();
}

async function unirse() {
  // The whole invitation may have been pasted: it ends with the code.
  const codigo = escrito('ho-codigo').split(/\s+/).at(-1);
  if (!codigo) return grave('Pon el código', 'ho-codigo');
  const hecho = await entrarEn(ENTRAR, 'Entrando en la casa…', () =>
    unirseAHogar(codigo).catch(error => {
      anotar('nube:unirse', error);
      throw error;
    }),
  );
  if (!hecho) return;
  // Who else lives there decides what the app offers.
  await pasar();
  toast('Ya estáis en la misma casa');
  preguntarPorDonde();
}

async function salir({ b }: Ctx) {
  if (!seguro(b, 'Toca otra vez para salir') || esperando) return;
  const codigo = S.cuenta?.hogar?.codigo;
  await espera('Saliendo de la casa…', () => conTiempo(pasar(), PACIENCIA));
  if (S.cuenta?.hogar?.codigo !== codigo) return;
  mudarse(null);
  cerrarPantallas();
  toast('Fuera de la casa compartida');
}

const compartirCodigo = () =>
  compartirTexto(
    `Entra en nuestra casa de Olva con el código ${S.cuenta?.hogar?.codigo ?? ''}`,
    'Casa compartida',
  );

/** What is shared from now on is read from the home before anything of it goes up. */
function compartir(etiqueta: string, dominios: Record<string, boolean>) {
  mutar(etiqueta, ['hogar'], ['todo', 'ajustes', 'mod-hogar'], () => {
    elHogar().dominios = dominios;
  });
  void pasar();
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

export const accionesHogar: Acciones = {
  'crear-hogar': hojaCrear,
  'crear-hogar-ok': crear,
  'unirse-hogar': hojaEntrar,
  'unirse-hogar-ok': unirse,
  'salir-hogar': salir,
  'compartir-hogar': compartirCodigo,
  'arranque-hogar': empezar,
  'dominio-hogar': alternar,
};
