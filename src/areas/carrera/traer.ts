// Runs from the files that a watch or a website gives, alone or by the archive.

import {
  $,
  type Acciones,
  boton,
  campoFichero,
  cerrarHoja,
  desplazar,
  grave,
  guardar,
  invalidar,
  irAEmbebida,
  plegable,
  type Repintable,
  recordar,
  toast,
  toque,
  trasRepintar,
} from '../../cascara';
import { ico } from '../../iconos';
import { textoDeBytes } from '../../nucleo/ficheros/letras';
import { desgzip, entradasDeZip, esGzip, esZip } from '../../nucleo/ficheros/zip';
import { cuantos, esc, num } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { anotar } from '../../nucleo/registro';
import { esFit, salidasFit } from '../../nucleo/salud/fit';
import { leerSalidas, type SalidaLeida } from '../../nucleo/salud/gpx';
import { deStrava, fundirStrava, GUARDADAS } from '../../nucleo/salud/strava';
import type { Sesion } from '../../nucleo/tipos/cuidados';
import { depStrava } from '../deporte/servicios';

export const SECCIONES_SALIDAS: readonly Repintable[] = ['hoy', 'comida', 'cabecera', 'mod-cuerpo'];

export function tarjetaTraerSalida(): Html {
  const traidas = depStrava().sesiones.filter(({ origen }) => origen === 'fichero').length;
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('subir', { tam: 20 })}Traer una salida</h3>
        ${traidas > 0 && html`<span class="hint">${esc(`${traidas} ${traidas === 1 ? 'traída' : 'traídas'}`)}</span>`}
      </div>
      <p class="hint">
        Con el fichero de la salida cada kilómetro se juzga por separado: las series por sus kilómetros fuertes, el pulso por tramo y la subida. Health Connect solo trae el total.
      </p>
      ${plegable({
        clave: 'strava-como',
        etiqueta: 'Cómo sacar el fichero de Strava (gratis)',
        seccion: 'mod-cuerpo',
        abierto: !traidas,
        html: html`
          <ol>
            <li>
              Abre la web de Strava en el navegador del móvil y entra en la actividad. <b>En la app de Strava este botón no existe.</b>
            </li>
            <li>Toca los tres puntos «···» y <b>Exportar GPX</b>. Se descarga un fichero.</li>
            <li>
              Elígelo aquí abajo. Valen también el <b>TCX</b> y el <b>FIT</b> de Garmin, Polar, Coros o Samsung.
            </li>
          </ol>
          <p class="hint">
            Para traer todas de una vez: en Strava, Ajustes → Mi cuenta → «Descargar o borrar tu cuenta» → «Solicitar el archivo». Llega por correo un zip: <b>elígelo aquí tal cual</b>, sin descomprimir; se leen todas las salidas que lleve dentro.
          </p>
        `,
      })}
      ${campoFichero({ id: 'sal-fichero', texto: 'El fichero: GPX, TCX, FIT, o el zip entero de Strava', varios: true })}
      <p class="hint">
        El zip que manda Strava se abre aquí tal cual, con todas las salidas que lleve dentro. Para leerlo no sale nada del móvil. Subir el mismo fichero o el mismo zip otra vez no duplica nada: la misma salida se reconoce por su día, su hora y sus kilómetros, venga de Strava, de Health Connect o de un fichero.
      </p>
      ${boton('Traer', toque('traer-salida'), { clase: 'suave ancho' })}
    </section>
  `;
}

/** By its content: the phone does not always tell the name. */
async function susSalidas(nombre: string, bytes: Uint8Array): Promise<SalidaLeida[]> {
  const datos = esGzip(bytes) ? await desgzip(bytes) : bytes;
  if (esFit(datos)) return salidasFit(datos, nombre);
  return leerSalidas(textoDeBytes(datos), { nombreFichero: nombre });
}

const DE_SALIDA = /\.(gpx|tcx|fit)(\.gz)?$/i;
const A_LA_VEZ = 20;

export interface Lectura {
  salidas: SalidaLeida[];
  fallidas: number;
}
export async function leerFicheros(ficheros: readonly File[]): Promise<Lectura> {
  const leido: Lectura = { salidas: [], fallidas: 0 };
  const prueba = async (nombre: string, bytes: Uint8Array) => {
    try {
      const salidas = await susSalidas(nombre, bytes);
      leido.salidas.push(...salidas);
      if (!salidas.length) leido.fallidas++;
    } catch (error) {
      anotar('traer-salida', error, nombre);
      leido.fallidas++;
    }
  };
  for (const fichero of ficheros) {
    const bytes = await fichero.arrayBuffer().then(
      datos => new Uint8Array(datos),
      error => {
        anotar('traer-salida', error, fichero.name);
        return null;
      },
    );
    if (!bytes) leido.fallidas++;
    else if (esZip(bytes)) await delArchivo(bytes, prueba, leido);
    else await prueba(fichero.name, bytes);
  }
  return leido;
}

/** A whole account may be in it: a few at a time, or they would not fit in memory. */
async function delArchivo(
  bytes: Uint8Array,
  prueba: (nombre: string, bytes: Uint8Array) => Promise<void>,
  leido: Lectura,
) {
  const nombres: string[] = [];
  const { saltadas } = await entradasDeZip(bytes, {
    filtro: nombre => {
      if (DE_SALIDA.test(nombre)) nombres.push(nombre);
      return false;
    },
  });
  if (!nombres.length) leido.fallidas += Math.max(1, saltadas.length);
  const porLeer = { quedan: bytes.length };
  for (let i = 0; i < nombres.length; i += A_LA_VEZ) {
    const tanda = new Set(nombres.slice(i, i + A_LA_VEZ));
    const { entradas, saltadas: sinAbrir } = await entradasDeZip(bytes, {
      filtro: nombre => tanda.has(nombre),
      porLeer,
    });
    leido.fallidas += sinAbrir.length;
    for (const { nombre, datos } of entradas) await prueba(nombre.split('/').at(-1)!, datos);
  }
}

async function traer() {
  const ficheros = [...($<HTMLInputElement>('#sal-fichero')?.files ?? [])];
  if (!ficheros.length) {
    grave('Elige el fichero GPX o TCX de la salida', 'sal-fichero');
    return;
  }
  toast(ficheros.length === 1 ? 'Leyendo el fichero…' : `Leyendo ${ficheros.length} ficheros…`);
  const { salidas, fallidas } = await leerFicheros(ficheros);
  const [una, ...otras] = salidas;
  if (!una) {
    const que = fallidas === 1 ? 'el fichero' : 'ningún fichero';
    grave(`No he entendido ${que}: tiene que ser un GPX, TCX o FIT con puntos y hora, o el zip de Strava`);
    return;
  }
  const paso = recordar('traer la salida', ['deporte'], SECCIONES_SALIDAS);
  const strava = depStrava();
  const antes = new Set(strava.sesiones.map(({ id }) => id));
  const { lista, sobran } = fundirStrava(
    strava.sesiones,
    salidas.flatMap(salida => deStrava(salida) ?? []),
  );
  const sinEstar = (unas: readonly Sesion[]) => unas.filter(({ id }) => !antes.has(id)).length;
  strava.sesiones = lista;
  guardar();
  invalidar(...SECCIONES_SALIDAS);
  const cuentas = {
    nuevas: sinEstar(lista),
    viejas: sinEstar(sobran),
    cortadas: sobran.length,
    sinDeporte: salidas.filter(({ deporte }) => deporte === 'Workout').length,
    fallidas,
  };
  toast(loTraido(una, otras.length, cuentas), { conDeshacer: paso });
}

interface Cuentas {
  nuevas: number;
  /** Older than all that there is room for. */
  viejas: number;
  /** What had no room, brought now or long ago. */
  cortadas: number;
  /** Not shown among the runs. */
  sinDeporte: number;
  fallidas: number;
}
function loTraido(
  una: SalidaLeida,
  otras: number,
  { nuevas, viejas, cortadas, sinDeporte, fallidas }: Cuentas,
): string {
  const ya = otras + 1 - nuevas - viejas;
  const tope = `Solo se guardan las ${GUARDADAS} últimas`;
  const sinEntender = fallidas > 0 && `${num(fallidas)} sin entender`;
  const dice = (...partes: (string | false)[]) => partes.filter(Boolean).join(' · ');
  if (!nuevas && !ya) return dice(tope, sinEntender);
  if (!nuevas && !viejas)
    return dice(
      `${otras ? `Las ${otras + 1} ya estaban` : 'Esa salida ya estaba'}: nada duplicado`,
      sinEntender,
    );
  if (!otras) {
    const subida = una.desnivel >= 50 ? `, ${num(una.desnivel)} m de subida` : '';
    return dice(
      `Traída: ${num(una.km, 1)} km en ${num(una.min)} min, ${cuantos(una.tramos.length, 'parcial', 'parciales')}${subida}`,
      sinDeporte > 0 && 'sin deporte conocido',
      sinEntender,
    );
  }
  return dice(
    nuevas > 0 && (nuevas === 1 ? '1 salida nueva' : `${num(nuevas)} salidas nuevas`),
    ya > 0 && `${num(ya)} ya estaban`,
    sinDeporte > 0 && `${num(sinDeporte)} sin deporte conocido`,
    sinEntender,
    cortadas > 0 && tope,
  );
}

export const accionesTraer: Acciones = {
  'traer-salida': traer,
  'ir-traer-salida': () => {
    cerrarHoja();
    irAEmbebida('mod-cuerpo', 'correr');
    trasRepintar(() => $('#sal-fichero')?.scrollIntoView({ block: 'center', behavior: desplazar() }));
  },
};
