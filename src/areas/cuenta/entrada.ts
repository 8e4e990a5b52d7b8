// Signing in, and what becomes of the account noted here.

import {
  abrirPantalla,
  boton,
  cerrarHoja,
  cuandoHojaLibre,
  elHogar,
  empiezaLimpio,
  grave,
  guardar,
  hoja,
  invalidar,
  S,
  toast,
  toque,
  type Usuario,
} from '../../cascara';
import { MODO_DEMO } from '../../estado';
import { esc } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import { anotar, mensajeDe } from '../../nucleo/registro';
import type { Cuenta } from '../../nucleo/tipos/hogar';
import { movil } from '../../plataforma';
import { seguirAlHogar } from './mudanza';
import { pasar } from './pasada';
import { cederElSitio } from './salida';
import { completarLoginWeb, disponible, entrar, salir } from './sesion';

/** Puts the account in its place. Who comes back finds the home where they live. */
function ponCuenta(usuario: Usuario) {
  const { uid } = usuario;
  const anterior = S.cuenta?.uid === uid ? S.cuenta : { hogar: null };
  S.cuenta = { foto: '', ...anterior, ...usuario } satisfies Cuenta;
  if (elHogar().de !== uid) Object.assign(S.hogar, { de: uid, dentro: false, deja: undefined });
  seguirAlHogar();
}

async function quedarse(usuario: Usuario) {
  ponCuenta(usuario);
  guardar();
  invalidar('todo', 'ajustes');
  await pasar();
  invalidar('todo', 'ajustes');
  toast(`Hola, ${usuario.nombre || usuario.email}`);
}

/** Signed in, and not let in yet: what is here was written down with another account. */
let enPuertas: Usuario | null = null;

const hojaDeOtra = ({ email, nombre }: Usuario) =>
  hoja(
    'Lo que hay aquí es de otra cuenta',
    '',
    html`
      <p>
        Si entras con <b>${esc(email || nombre)}</b>, lo que hay apuntado en este dispositivo se junta con lo tuyo y sube a tu cuenta.
      </p>
      <p class="hint">
        Si no quieres juntarlo, vacía antes este dispositivo en Ajustes → Mis datos → Empezar de cero, y guarda una copia por si acaso.
      </p>
      <div class="acciones">
        ${boton('No entrar', toque('entrar-no'), { clase: 'ancho' })}
        ${boton('Juntarlo con mi cuenta', toque('entrar-juntar'), { clase: 'ghost ancho' })}
      </div>
    `,
  );

async function acoger(usuario: Usuario) {
  const { de } = elHogar();
  if (!de || de === usuario.uid || empiezaLimpio()) return quedarse(usuario);
  // An account that was deleted on another device comes back with another id.
  const esLaMisma = !!usuario.email && S.cuenta?.email === usuario.email;
  await cederElSitio();
  if (esLaMisma) return quedarse(usuario);
  enPuertas = usuario;
  cuandoHojaLibre(() => hojaDeOtra(usuario));
}

export function juntar() {
  cerrarHoja();
  const usuario = enPuertas;
  enPuertas = null;
  return usuario && quedarse(usuario);
}

export async function noEntrar() {
  cerrarHoja();
  enPuertas = null;
  await salir();
}

let entrando = false;
export async function entrarConGoogle() {
  const hay = disponible();
  if (!hay.ok) grave(hay.motivo);
  if (!hay.ok || entrando) return;
  // The browser's page leaves here, and may be brought back as it stood.
  entrando = !!movil.google;
  try {
    await acoger(await entrar());
  } catch (error) {
    anotar('nube:entrar', error);
    grave('No se ha podido entrar');
  } finally {
    entrando = false;
  }
}

/** A browser keeps the session of a home that was wiped, or of who never answered whether to come in. */
const soltarSesion = async () => !S.cuenta && !MODO_DEMO && !movil.google && salir();

/** At each start: the browser may have come back from Google's page with the answer in its address. */
export async function volverDeEntrar() {
  try {
    const usuario = await completarLoginWeb();
    if (!usuario) return await soltarSesion();
    abrirPantalla('ajustes');
    await acoger(usuario);
  } catch (error) {
    anotar('nube:entrar-web', error);
    // What the browser says without a network is not for the user.
    if (error instanceof TypeError) grave('No se ha podido entrar: prueba otra vez con conexión');
    else grave(mensajeDe(error, 'No se ha podido entrar'));
  }
}
