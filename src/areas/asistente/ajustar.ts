// What one changes in the assistant's settings. Every field keeps itself; the first key of a provider waits for its button.

import {
  $,
  type Acciones,
  type Campo,
  escrito,
  grave,
  guardar,
  invalidar,
  numeroDe,
  toast,
} from '../../cascara';
import { fichaDe, type IdCasilla, pareceClave, proveedorDe } from '../../nucleo/asistente/asistente';
import { num } from '../../nucleo/formato';
import { guardarClaveAsistente } from './almacen';
import { asist, claveAsistente, manosLibres, proponeCosas, proveedorAsist } from './estado';
import { _asistente } from './momento';

const repinta = () => invalidar('aj-asistente', 'mod-asistente');
const repintaPuertas = () => {
  repinta();
  invalidar('cabecera', 'todo', 'ajustes', 'hoy', 'comida', 'casa', 'compra');
};

function ponClave(clave: string, dice: string) {
  guardarClaveAsistente(clave, proveedorAsist());
  if (claveAsistente() !== clave) {
    grave('No he podido guardar los cambios');
    return;
  }
  delete asist().parada;
  guardar();
  repintaPuertas();
  toast(dice);
}

function guardarLaClave() {
  const clave = escrito('as-clave');
  const { nombre, pista } = fichaDe(proveedorAsist());
  if (pareceClave(clave, proveedorAsist())) ponClave(clave, 'Clave guardada en este móvil');
  else grave(`Eso no parece una clave de ${nombre} (${pista})`, 'as-clave');
}

const conmuta = (cual: IdCasilla | 'manosLibres' | 'acciones', antes: boolean) => {
  asist()[cual] = !antes;
  guardar();
  repinta();
};

export const accionesAjustes: Acciones = {
  'as-guardar-clave': guardarLaClave,
  'as-quitar-clave': () => ponClave('', 'Clave quitada'),
  'as-ver-contexto': () => {
    _asistente.verContexto = !_asistente.verContexto;
    repinta();
  },
  'as-manos': () => conmuta('manosLibres', manosLibres()),
  'as-acciones': () => conmuta('acciones', proponeCosas()),
  'as-casilla': ({ k }) => conmuta(k as IdCasilla, !!asist()[k as IdCasilla]),
};

function alCambiarProveedor(campo: HTMLInputElement) {
  const asistente = asist();
  asistente.proveedor = proveedorDe(campo.value);
  // Both belonged to the provider before.
  delete asistente.modeloImagen;
  delete asistente.parada;
  _asistente.sugerido = null;
  // A key that was typed for one is never kept, and so sent, as another's.
  const clave = $<HTMLInputElement>('#as-clave');
  if (clave) clave.value = clave.defaultValue;
  guardar();
  repintaPuertas();
}

function alCambiarTope() {
  const tope = Math.max(0, Math.round(numeroDe('as-tope') ?? 0)) * 1000;
  asist().tope = tope;
  guardar();
  repinta();
  toast(tope ? `Tope: ${num(tope)} tokens al mes` : 'Sin tope propio');
}

const guarda = (hace: (texto: string) => void) => (campo: HTMLInputElement) => {
  hace(campo.value.trim());
  guardar();
  repinta();
};

export const cambiosAjustes: readonly Campo[] = [
  { campo: '#as-proveedor', al: alCambiarProveedor },
  {
    campo: '#as-clave',
    // The first one is kept with its button.
    al: ({ value }) => {
      const vieja = claveAsistente();
      if (vieja && value.trim() !== vieja && pareceClave(value, proveedorAsist()))
        ponClave(value.trim(), 'Clave cambiada');
    },
  },
  {
    campo: '#as-modelo',
    al: guarda(modelo => {
      asist().modelos = { ...asist().modelos, [proveedorAsist()]: modelo };
    }),
  },
  {
    campo: '#as-modelo-img',
    al: guarda(modelo => {
      asist().modeloImagen = modelo;
    }),
  },
  {
    campo: '#as-url',
    al: guarda(url => {
      asist().url = url;
    }),
  },
  { campo: '#as-tope', al: alCambiarTope },
];
