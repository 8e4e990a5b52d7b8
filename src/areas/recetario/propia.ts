// The user's own recipes: the form, and what it stores.

import {
  botonGuardar,
  type Ctx,
  campo,
  campoLista,
  campoNumero,
  campoTexto,
  cerrarHoja,
  D,
  equipoDe,
  escrito,
  grave,
  hoja,
  producto,
  productos,
  receta,
  S,
  toast,
  toque,
} from '../../cascara';
import { textoPaso } from '../../nucleo/cocina/sesion';
import { ingredienteDeLinea, lineaDeIngrediente, sinCatalogo } from '../../nucleo/comida/ingredientes';
import { cuantos, esc, leerNumero } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { idNuevo } from '../../nucleo/ids';
import { porRacion } from '../../nucleo/similitud';
import type { Carne, Macros, Momento, Receta } from '../../nucleo/tipos/comida';
import { cambiarMenu } from '../compra/servicios';

type Opcion = readonly [valor: string, texto: string];

const MOMENTOS: readonly Opcion[] = [
  ['comida,cena', 'Comida o cena'],
  ['comida', 'Solo comida'],
  ['cena', 'Solo cena'],
  ['desayuno', 'Desayuno'],
  ['extra', 'Almuerzo o merienda'],
  ['almuerzo', 'Solo almuerzo'],
  ['merienda', 'Solo merienda'],
  ['desayuno,extra', 'Desayuno, almuerzo o merienda'],
];
const CARNES: readonly Opcion[] = [
  ['veg', 'Sin carne'],
  ['blanca', 'Pollo, pavo o cerdo'],
  ['pescado', 'Pescado'],
  ['roja', 'Carne roja'],
];
const SI_O_NO: readonly Opcion[] = [
  ['', 'No'],
  ['si', 'Sí'],
];
const SIN_FUEGO = 'crudo';
const aparatos = (): Opcion[] => [
  [SIN_FUEGO, 'Sin fuego'],
  ...D.disponibilidad.equipo.filter(({ id }) => equipoDe(id)).map(({ id, nombre }): Opcion => [id, nombre]),
];

/** What one portion counts when its field is left empty. */
const POR_DEFECTO: Macros = { kcal: 600, prot: 35, carb: 0, gras: 0 };
const ETIQUETAS = [
  ['kcal', 'Calorías'],
  ['prot', 'Proteína'],
  ['carb', 'Hidratos'],
  ['gras', 'Grasa'],
] as const satisfies readonly (readonly [keyof Macros, string])[];

const EJEMPLO = '200 g de pechuga de pollo&#10;2 huevos&#10;100 g de arroz' as Html;

export function hojaNuevaReceta(id = '') {
  const plato = S.recetas.find(r => r.id === id);
  const racion = plato && porRacion(plato);
  const macro = (clave: keyof Macros) => {
    if (racion) return Math.round(racion[clave]);
    return POR_DEFECTO[clave] || null;
  };
  const ingredientes = plato?.ingredientes.map(uno => lineaDeIngrediente(uno, producto(uno.p))) ?? [];
  hoja(
    plato?.nombre ?? 'Una receta mía',
    plato
      ? 'Los cambios valen desde ya, también en el menú.'
      : 'Se guarda en el móvil y entra en el planificador como una más.',
    html`
      <input type="hidden" id="nr-id" value="${esc(plato?.id)}">
      ${campoTexto('nr-nombre', 'Nombre', plato?.nombre)}
      <div class="campos">
        ${campoNumero({ id: 'nr-minutos', etiqueta: 'Minutos', valor: plato?.minutos ?? 25, entero: true })}
        ${campoNumero({ id: 'nr-raciones', etiqueta: 'Raciones', valor: plato?.raciones ?? 1, entero: true })}
      </div>
      <div class="campos">
        ${campoLista('nr-momento', 'Cuándo', MOMENTOS, plato?.momento.join(',') ?? '')}
        ${campoLista('nr-carne', 'Qué lleva', CARNES, plato?.carne ?? '')}
      </div>
      ${campoLista('nr-equipo', 'Con qué se hace', aparatos(), plato?.equipo[0] ?? '')}
      <h3 class="grupo">Por ración</h3>
      <div class="campos de-dos">
        ${ETIQUETAS.map(([clave, texto]) =>
          campoNumero({
            id: `nr-${clave}`,
            etiqueta: texto,
            valor: macro(clave),
            unidad: clave === 'kcal' ? 'kcal' : 'g',
            ejemplo: '—',
          }),
        )}
      </div>
      <div class="campos">
        ${campoNumero({ id: 'nr-aguanta', etiqueta: 'Aguanta en la nevera', valor: plato?.aguanta ?? 3, unidad: 'días', entero: true })}
        ${campoLista('nr-congela', 'Congela bien', SI_O_NO, plato?.congela ? 'si' : '')}
      </div>
      ${campo(
        'nr-ingredientes',
        'Ingredientes, uno por línea',
        html`
          <textarea id="nr-ingredientes" rows="5" placeholder="${EJEMPLO}">
            ${esc(ingredientes.join('\n'))}
          </textarea>
          <p class="hint">
            Con la cantidad y la unidad del producto —gramos, mililitros o unidades— y su nombre como en el catálogo: así entra en la compra por su pasillo y cuenta para los alérgenos. Lo que no reconozca se queda como texto.
          </p>
        `,
      )}
      ${campo(
        'nr-pasos',
        'Pasos, uno por línea',
        html`
          <textarea id="nr-pasos" rows="6">${esc((plato?.pasos ?? []).map(textoPaso).join('\n'))}</textarea>
        `,
      )}
      ${botonGuardar(toque('guardar-receta'), plato ? 'Guardar los cambios' : 'Guardar la receta')}
    `,
  );
}

/** A number typed; nothing for an empty field, zero or what is no number. */
const cifra = (clave: string): number | undefined => leerNumero(escrito(`nr-${clave}`)) || undefined;
const lineas = (clave: string): string[] =>
  escrito(`nr-${clave}`)
    .split('\n')
    .map(linea => linea.trim())
    .filter(Boolean);

function leida(): Omit<Receta, 'id'> {
  const raciones = Math.max(1, Math.round(cifra('raciones') ?? 1));
  const deRacion = (clave: keyof Macros) =>
    escrito(`nr-${clave}`) ? Math.max(0, cifra(clave) ?? 0) : POR_DEFECTO[clave];
  const catalogo = productos();
  return {
    nombre: escrito('nr-nombre'),
    mia: true,
    base: false,
    sobras: true,
    congela: escrito('nr-congela') === 'si',
    aguanta: Math.min(7, Math.max(1, Math.round(cifra('aguanta') ?? 3))),
    minutos: cifra('minutos') ?? 25,
    raciones,
    momento: escrito('nr-momento').split(',') as Momento[],
    carne: escrito('nr-carne') as Carne,
    equipo: [escrito('nr-equipo')],
    etiquetas: ['mía'],
    usa_base: [],
    ingredientes: lineas('ingredientes').map(linea => ingredienteDeLinea(linea, catalogo)),
    pasos: lineas('pasos'),
    nutricion: {
      kcal: deRacion('kcal') * raciones,
      prot: deRacion('prot') * raciones,
      carb: deRacion('carb') * raciones,
      gras: deRacion('gras') * raciones,
    },
  };
}

export function guardarRecetaNueva() {
  const datos = leida();
  if (!datos.nombre) return grave('Ponle un nombre', 'nr-nombre');
  const vieja = S.recetas.find(({ id }) => id === escrito('nr-id'));
  const guardarla = () => {
    if (vieja) {
      Object.assign(vieja, datos);
      // Recipes were once stored with the diet that their old ingredients suited.
      delete vieja.dieta;
    } else S.recetas.push({ id: idNuevo('mia-'), ...datos });
  };
  cambiarMenu(vieja ? 'la receta de antes' : 'la receta nueva', guardarla, { claves: ['recetas'] });
  cerrarHoja();
  const libres = datos.ingredientes.filter(sinCatalogo).length;
  const nota = libres ? ` · ${cuantos(libres, 'ingrediente', 'ingredientes')} sin catálogo` : '';
  toast(`${vieja ? 'Receta cambiada' : 'Receta guardada'}${nota}`, { conDeshacer: true });
}

/** Meals planned with it stay, and say that it is gone. */
export function borrarReceta({ id = '' }: Ctx) {
  const nombre = receta(id)?.nombre ?? id;
  const quitarla = () => {
    S.recetas = S.recetas.filter(plato => plato.id !== id);
  };
  cambiarMenu(`la receta «${nombre}»`, quitarla, { claves: ['recetas', 'gustos'] });
  cerrarHoja();
  toast('Borrada', { conDeshacer: true });
}
