// Signing out, and deleting what the cloud keeps. Nothing that stands on this device is ever deleted here.

import {
  boton,
  campo,
  cerrarHoja,
  elHogar,
  escrito,
  grave,
  guardar,
  hoja,
  invalidar,
  modulo,
  pieFijo,
  S,
  seVeHoja,
  toast,
  toque,
  vecinos,
} from '../../cascara';
import { S_VACIO } from '../../estado';
import { html } from '../../nucleo/html';
import { anotar } from '../../nucleo/registro';
import { olvidarPermisoLargo } from '../calendario/servicios';
import { dejarHogar } from './miembros';
import { conLoConocido, ponHogar } from './mudanza';
import { parar } from './pasada';
import { borrarPerfil } from './pasada/perfil';
import { borrarUsuario, conNube, salir } from './sesion';
import { enTurno } from './turno';

/** Whether it went well; if not, the log knows why. */
async function intenta(donde: string, hacer: () => Promise<unknown> | undefined): Promise<boolean> {
  try {
    await hacer();
    return true;
  } catch (error) {
    anotar(donde, error);
    return false;
  }
}

const olvidarCalendario = async () => modulo('calendario') && olvidarPermisoLargo();

function dejarSinCuenta() {
  S.hogar = conLoConocido(elHogar(), S.cuenta?.acordado);
  S.cuenta = null;
  S.asignaciones = {};
  guardar();
}

/** Nobody is signed in on this device any more. */
async function cerrar() {
  await intenta('sincro:olvidar', () => vecinos.sincro?.alSalir());
  await conNube('salir', salir);
  dejarSinCuenta();
}

/** A session had ended, and somebody else has signed in: nothing is asked any more in the name of who was here. */
export async function cederElSitio() {
  if (!S.cuenta) return;
  parar();
  await enTurno(async () => {
    await intenta('sincro:olvidar', () => vecinos.sincro?.alSalir());
    dejarSinCuenta();
  });
  invalidar('todo', 'ajustes');
}

async function terminar() {
  parar();
  await enTurno(async () => {
    await olvidarCalendario();
    await cerrar();
  });
}

/** For who begins with an empty home here: the session ends, and whose this device was is forgotten. */
export async function olvidarCuenta(): Promise<void> {
  if (S?.cuenta) await terminar();
  await intenta('sincro:vaciar', () => vecinos.sincro?.alVaciar());
  if (S) S.hogar = S_VACIO().hogar;
}

export async function salirDeGoogle() {
  await terminar();
  invalidar('todo', 'ajustes');
  toast('Sesión cerrada; tus datos siguen en el móvil');
}

const BORRAR = 'Borrar mi cuenta y mis datos';

export const hojaBorrar = () =>
  hoja(
    BORRAR,
    'Se borra todo lo que hay en la nube: lo sincronizado, los ficheros, tus preferencias, el permiso del calendario y la cuenta.',
    html`
      <p class="hint">
        <b>Lo de este dispositivo se queda:</b> la app sigue funcionando igual, sin cuenta. Si compartes casa, sales de ella; lo que la casa ya tenía sigue ahí para los demás. Los demás dispositivos donde hayas entrado conservan lo suyo, pero dejan de sincronizar.
      </p>
      ${campo(
        'borrar-palabra',
        'Escribe BORRAR para confirmarlo',
        html`<input id="borrar-palabra" autocomplete="off" autocapitalize="characters">`,
      )}
      ${pieFijo(boton('Borrarlo todo de la nube', toque('borrar-cuenta-ok'), { clase: 'peligro' }))}
    `,
  );

let borrando = false;
export async function borrarCuenta() {
  if (escrito('borrar-palabra').toUpperCase() !== 'BORRAR')
    return grave('Escribe BORRAR para confirmarlo', 'borrar-palabra');
  // A second tap would cut short what the first one is at.
  if (borrando) return;
  borrando = true;
  toast('Borrando…', { mientras: true });
  parar();
  const dicho = await enTurno(async () => {
    const { uid = '' } = S.cuenta ?? {};
    const faltan: string[] = [];
    const borra = async (que: string, donde: string, hacer: () => Promise<unknown> | undefined) => {
      if (!(await intenta(donde, hacer))) faltan.push(que);
    };
    await borra('la sincronización', 'borrar:sincro', () => vecinos.sincro?.alBorrar());
    await borra('las preferencias', 'borrar:perfil', () => borrarPerfil(uid));
    const fuera = await intenta('borrar:hogar', dejarHogar);
    await intenta('borrar:calendario', olvidarCalendario);
    // Without that identity one comes back as somebody else, who can no longer delete what is left.
    const borrada = fuera && !faltan.length && (await intenta('borrar:usuario', borrarUsuario));
    ponHogar(null);
    // There is nobody left to ask about.
    if (borrada) delete elHogar().de;
    await cerrar();
    if (faltan.length) return `No he podido borrar ${faltan.join(' ni ')}: vuelve a entrar y repítelo`;
    return borrada
      ? 'Cuenta borrada. Lo de este dispositivo sigue aquí'
      : 'Datos borrados. Para borrar también la cuenta, Google pide que entres otra vez y lo repitas';
  }).finally(() => {
    borrando = false;
  });
  if (seVeHoja(BORRAR)) cerrarHoja();
  invalidar('todo', 'ajustes');
  toast(dicho, { grave: dicho.startsWith('No ') });
}
