// Samsung's layer: how its connection is, and what it brings.

import { fila, lista, plegable, S, toque } from '../../cascara';
import { hoyISO } from '../../nucleo/fechas';
import { cuantos, esc, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { movil } from '../../plataforma';

export type Color = 'verde' | 'ambar' | 'gris';
export const punto = (color: Color): Html => html`<i class="punto ${esc(color)}"></i>`;

const DATOS: Readonly<Record<string, string>> = {
  energia: 'energía',
  suenoScore: 'puntuación de sueño',
  suenoMin: 'sueño',
  pulso: 'pulso',
  pulsoMin: 'pulso mínimo',
  spo2: 'oxígeno',
  peso: 'peso',
  grasa: 'grasa corporal',
  musculo: 'músculo',
  piel: 'temperatura de piel',
};

export function estadoSamsung(): { color: Color; texto: string } {
  const { energiaSamsung, samsungPermiso, samsungFallos, samsungCuentas, samsung } = S.salud;
  const hoy = energiaSamsung?.[hoyISO()];
  if (hoy) return { color: 'verde', texto: `Leyendo su puntuación: hoy ${num(hoy, 2)}` };
  if (!samsungPermiso) {
    const calla = samsung && !samsung.ok;
    return {
      color: 'gris',
      texto: calla
        ? `Samsung Health no responde (${samsung.motivo || '?'})`
        : 'Falta darle permiso a Samsung',
    };
  }
  const [fallo, n] = [samsungFallos?.energia, samsungCuentas?.energia];
  const pero =
    (fallo && `, pero Samsung falla: ${fallo}`) ||
    (n === 0 && ', pero Samsung no devuelve ningún dato de energía') ||
    (n && `; llegan ${num(n)} puntos pero sin puntuación`) ||
    ', pero todavía no llega su puntuación';
  return { color: 'ambar', texto: `Permiso dado${pero}` };
}

function filaDato(clave: string): Html {
  const { samsungFallos, samsungCuentas } = S.salud;
  const n = samsungCuentas?.[clave] ?? 0;
  const [color, texto]: [Color, string] = samsungFallos?.[clave]
    ? ['gris', 'falla']
    : n > 0
      ? ['verde', cuantos(n, 'dato', 'datos')]
      : ['ambar', 'nada'];
  return fila(esc(DATOS[clave]), { guia: punto(color), fin: esc(texto), clase: 'baja' });
}

function loQueLlega(): Html {
  const { samsungCuentas = {}, samsungFallos = {}, versionNativa } = S.salud;
  const claves = Object.keys(DATOS);
  const llegan = claves.filter(clave => (samsungCuentas[clave] ?? 0) > 0).length;
  const fallos = new Set(Object.values(samsungFallos));
  return html`
    ${plegable({
      clave: 'salud-samsung',
      etiqueta: 'Qué llega de Samsung',
      resumen: `${llegan} de ${claves.length}`,
      html: lista(claves.map(filaDato)),
    })}
    ${
      fallos.size > 0 &&
      html`<h4>El error, entero</h4>${[...fallos].map(fallo => html`<p class="hint">${esc(fallo)}</p>`)}`
    }
    <p class="hint">
      APK instalado: ${esc(versionNativa || 'no lo sé todavía')}. Lo de Samsung es código nativo: una actualización por OTA no lo cambia, hace falta instalar el APK.
    </p>
  `;
}

/** Nothing where the phone app comes without the layer. */
export function tarjetaSamsung(): Html {
  if (!movil.samsung) return NADA;
  const { samsungPermiso: permiso, samsungOk } = S.salud;
  const { color, texto } = estadoSamsung();
  return html`
    <section class="pila">
      <h3>Samsung Health</h3>
      ${fila(esc(texto), { guia: punto(color), clase: 'baja' })}
      <p class="hint">
        Su puntuación de energía no llega por Health Connect, pero sí por el SDK de Samsung. Los permisos son suyos y aparte de los de Health Connect, así que hay que dárselos aquí.${
          !permiso &&
          html`
            <br>Si el diálogo no sale, comprueba que sigue encendido el modo desarrollador en Samsung Health → Ajustes → Acerca de.
          `
        }
      </p>
      ${permiso && loQueLlega()}
      ${lista([
        fila(esc(permiso ? 'Volver a pedir los permisos' : 'Dar permiso a Samsung Health'), {
          tap: toque('samsung-permisos'),
          abre: true,
        }),
        permiso &&
          fila(esc(samsungOk ? 'Volver a leer ahora' : 'Leer de Samsung ahora'), {
            tap: toque('samsung-releer'),
            abre: true,
          }),
      ])}
      ${
        permiso &&
        !samsungOk &&
        html`
          <p class="hint">
            La primera lectura se pide a mano a propósito: esto es código de Samsung metido en el arranque de la app, y si revienta se lleva la app por delante. En cuanto funcione una vez, se lee sola.
          </p>
        `
      }
    </section>
  `;
}
