// A small area that tests the shell by itself, whatever the real areas do.

import {
  type Area,
  cerrarHoja,
  conDestello,
  cuandoHojaLibre,
  destelloDe,
  hoja,
  invalidar,
  modulo,
  mutar,
  pon,
  recordar,
  S,
  toast,
  V,
} from '../src/cascara';
import { empezar } from '../src/cascara/inicio';
import { esc } from '../src/nucleo/formato';
import { html } from '../src/nucleo/html';

let rota = false;
const pintadas: string[] = [];
const llamadas: string[] = [];
const tramos: string[] = [];

const renderCompra = () => {
  pintadas.push('compra');
  if (rota) throw new Error('la lista no sale');
  pon(
    'lista',
    html`${(S.compra ?? []).map(
      ({ p: id, nombre, hecho }) =>
        html`<button class="fila${destelloDe(`c:${id}`) && esc(' destello')}" data-accion="tachar" data-id="${esc(id)}" aria-pressed="${esc(!!hecho)}"><span class="fila-t">${esc(nombre)}</span><span role="button" tabindex="0" class="chip" data-accion="ver" data-id="${esc(id)}"><i>ver</i></span></button>`,
    )}`,
  );
};

const maqueta: Area = {
  nombre: 'maqueta',
  acciones: {
    anadir: () => {
      mutar('el pan', ['compra'], ['compra', 'cabecera'], () => {
        S.compra.push({
          p: `c${S.compra.length}`,
          nombre: 'Pan & <b>leche</b>',
          cant: 1,
          u: 'ud',
          hecho: false,
        });
      });
      toast('Apuntado', { conDeshacer: true });
    },
    tachar: ({ id }) => {
      conDestello(`c:${id}`);
      mutar('lo tachado', ['compra'], ['compra', 'hoy', 'cabecera'], () => {
        for (const linea of S.compra) if (linea.p === id) linea.hecho = !linea.hecho;
      });
    },
    ver: ({ id }) =>
      hoja('Ver', '', html`<p id="visto">${esc(id)}</p><button data-accion="falla">Falla</button>`),
    mes: () => void tramos.push('mes'),
    falla: () => Promise.reject(new Error('no sale')),
    romper: () => {
      rota = true;
      invalidar('compra', 'hoy', 'cabecera');
    },
    arreglar: () => {
      rota = false;
    },
  },
  secciones: {
    compra: renderCompra,
    agenda: { pinta: () => void pintadas.push('mes'), ancla: 'mes', nombre: 'el mes', soloALaVista: true },
    hoy: () => {
      pintadas.push('hoy');
      pon(
        'hoy-cuerpo',
        html`<p>Hoy ${S.compra.length}</p><button data-accion="tachar" data-id="c0">Pan</button><input id="anio" value="${S.compra.length}"><i hidden>${esc(' '.repeat(2000))}</i>`,
      );
    },
  },
  bloques: {
    'q-lista': html`<button class="btn" data-accion="anadir">Añadir</button><button data-accion="romper">Romper</button><button data-accion="arreglar">Arreglar</button><button data-accion="ver-deshacer">Deshacer algo</button><div id="seg-tienda"><button data-tienda="una">Una</button></div><div id="lista"></div>`,
    // Eleven points, 30 px apart; the last 30 px are the margin of the axis.
    'q-antojos': html`<svg class="graf" id="largo" data-rango="super" data-n="11" data-ancho="110" data-margen="10" viewBox="0 0 110 50" style="display:block;width:330px;height:150px"><rect class="graf-zona" width="110" height="50" data-accion="mes"></rect></svg>`,
    'aj-datos': html`<div style="height:3000px"></div><p id="fondo"></p>`,
    'aj-salud': html`<input id="campo"><button id="boton">Botón</button><div style="height:3000px"></div><p id="fondo-salud"></p>`,
  },
  pantallas: {
    'aj-datos': () => {
      if (rota) throw new Error('la pantalla no sale');
      pon('fondo', html`${S.compra.length}`);
    },
    'aj-salud': () => {},
  },
  grupos: [
    {
      caja: 'seg-tienda',
      atributo: 'data-tienda',
      al: valor => {
        V.tienda = valor;
      },
    },
  ],
  alGuardar: () => llamadas.push('subir', 'avisos'),
  vecinos: {
    refrescarTareas: () => llamadas.push('tareas'),
    programarAvisos: async () => void llamadas.push('avisos'),
    ajustarZona: () => llamadas.push('zona') > 0,
    aseguraSemana: () => llamadas.push('semana'),
  },
  tramos: { super: (...tramo) => void tramos.push(['super', ...tramo].join(' ')) },
  inspeccion: {
    hoja,
    cerrarHoja,
    cuandoHojaLibre,
    recordar,
    llamadas: () => llamadas.splice(0),
    modulo,
    tramos: () => tramos.splice(0),
    pintadas: () => pintadas.splice(0),
    pon,
  },
};

void empezar([maqueta]);
