import {
  $,
  type Acciones,
  type Ctx,
  cerrarHoja,
  conDestello,
  encendido,
  escrito,
  grave,
  invalidar,
  mutar,
  numeroDe,
  type Repintable,
  rehacerHoja,
  S,
  toast,
  V,
} from '../../cascara';
import { hoyISO, sumaDias } from '../../nucleo/fechas';
import { cuantos } from '../../nucleo/formato';
import { ponerse } from '../../nucleo/hogar/armario';
import { idNuevo } from '../../nucleo/ids';
import type { Prenda } from '../../nucleo/tipos/modulos';
import { moverColada, prenda, prendas, tiposPrenda } from './estado';
import { fotoDePrenda } from './hacerFoto';
import { hojaPrenda, hojaVerPrenda } from './hojas';

const SECCIONES: readonly Repintable[] = ['hoy', 'mod-armario', 'todo'];

const cambiar = (etiqueta: string, cambio: () => void) => mutar(etiqueta, ['armario'], SECCIONES, cambio);
const ponPrendas = (nuevas: Prenda[]) => {
  S.armario = { ...S.armario, prendas: nuevas };
};
const cambiaPrendas = (ids: readonly string[], nueva: (p: Prenda) => Prenda) =>
  ponPrendas(prendas().map(p => (ids.includes(p.id) ? nueva(p) : p)));

function guardarPrenda() {
  const nombre = escrito('pr-nombre');
  if (!nombre) return grave('Ponle un nombre', 'pr-nombre');
  const datos = {
    nombre,
    tipo: escrito('pr-tipo'),
    color: escrito('pr-color'),
    marca: escrito('pr-marca'),
    talla: escrito('pr-talla'),
    comprada: escrito('pr-comprada'),
    precio: numeroDe('pr-precio') ?? 0,
    favorita: encendido('pr-favorita'),
  };
  const vieja = prenda(escrito('pr-id'));
  const id = vieja?.id ?? idNuevo('pr');
  conDestello(`pr:${id}`);
  cambiar(vieja ? 'editar la prenda' : 'añadir una prenda', () =>
    vieja
      ? cambiaPrendas([id], p => ({ ...p, ...datos }))
      : ponPrendas([...prendas(), { id, estado: 'limpia', usos: [], foto: '', ...datos }]),
  );
  cerrarHoja();
  toast(vieja ? 'Guardado' : `${nombre}: en el armario`, { conDeshacer: true });
}

function retirar({ id = '' }: Ctx) {
  const p = prenda(id);
  if (!p) return;
  cambiar('retirar la prenda', () => cambiaPrendas([id], una => ({ ...una, retirada: hoyISO() })));
  cerrarHoja();
  toast(`${p.nombre}: fuera del armario`, { conDeshacer: true });
}

function meLoPongo({ id = '' }: Ctx) {
  const ids = id.split(',').filter(una => prenda(una));
  if (!ids.length) return;
  cambiar('ponerse la ropa', () => cambiaPrendas(ids, p => ponerse(p, hoyISO(), tiposPrenda())));
  if ($('#pr-ver')) cerrarHoja();
  toast(ids.length === 1 ? 'Apuntado. Ya cuenta como puesta' : `${ids.length} prendas apuntadas`, {
    conDeshacer: true,
  });
}

function limpia({ id = '' }: Ctx) {
  const p = prenda(id);
  if (!p) return;
  cambiar('marcarla limpia', () => cambiaPrendas([id], una => ({ ...una, estado: 'limpia' })));
  rehacerHoja(() => hojaVerPrenda(id));
  toast(`${p.nombre}: limpia`, { conDeshacer: true });
}

function colada(tarea: 'lavadora' | 'recoger-ropa', etiqueta: string, texto: (n: number) => string) {
  let movidas = 0;
  cambiar(etiqueta, () => {
    movidas = moverColada(tarea);
  });
  toast(movidas ? texto(movidas) : 'No había nada que mover', { conDeshacer: true });
}

function otraIdea() {
  const hoy = hoyISO();
  V.armOtra = { dia: hoy, veces: (V.armOtra?.dia === hoy ? V.armOtra.veces : 0) + 1 };
  invalidar('hoy');
}

export const elegir = (cual: 'armFormal' | 'armTemp') => (cuanto: string) => {
  V[cual] = Number(cuanto);
  invalidar('hoy', 'mod-armario');
};

export const acciones: Acciones = {
  'foto-prenda': ({ id }) => fotoDePrenda(id),
  'nueva-prenda': () => hojaPrenda(),
  'editar-prenda': ({ id }) => hojaPrenda(id),
  'ver-prenda': ({ id }) => hojaVerPrenda(id),
  'guardar-prenda': guardarPrenda,
  'retirar-prenda': retirar,
  'me-lo-pongo': meLoPongo,
  'pr-limpia': limpia,
  'arm-lavar': () =>
    colada(
      'lavadora',
      'meter la ropa en la lavadora',
      n => `${cuantos(n, 'prenda', 'prendas')} en la lavadora`,
    ),
  'arm-recoger': () =>
    colada('recoger-ropa', 'recoger la ropa', n => cuantos(n, 'prenda limpia', 'prendas limpias')),
  'arm-lluvia': () => {
    V.armLluvia = !V.armLluvia;
    invalidar('hoy', 'mod-armario');
  },
  'arm-manana': () => {
    V.armDia = sumaDias(hoyISO(), 1);
    V.armFormal = 4;
    invalidar('hoy', 'mod-armario');
  },
  'arm-hoy': () => {
    V.armDia = null;
    V.armFormal = undefined;
    invalidar('hoy', 'mod-armario');
  },
  'otra-idea': otraIdea,
};
