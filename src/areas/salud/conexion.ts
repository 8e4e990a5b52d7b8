// Connecting, permissions, reading on request, and disconnecting.

import {
  boton,
  type Ctx,
  grave,
  guardar,
  hoja,
  invalidar,
  pieFijo,
  type Repintable,
  S,
  seguro,
  toast,
  toque,
} from '../../cascara';
import { html } from '../../nucleo/html';
import type { Salud } from '../../nucleo/tipos/cuidados';
import { enApp } from '../../plataforma';
import * as registros from './movil';
import { otraConexion, refrescarSalud } from './refresco';
import { estadoSamsung } from './samsung';

const PANTALLAS: readonly Repintable[] = ['mod-cuerpo', 'cabecera', 'aj-salud', 'ajustes'];

/** Reads now, and says how it went. */
async function leerYa(bien: () => string) {
  await refrescarSalud(true);
  if (!S.salud?.on) return;
  const { avisoLectura } = S.salud;
  toast(avisoLectura || bien(), { grave: !!avisoLectura });
}

function ponerAviso(aviso: string) {
  S.salud.aviso = aviso;
  guardar();
  invalidar(...PANTALLAS);
}

async function conectar() {
  const { ok, motivo = '' } = await registros.disponible();
  if (!ok) {
    ponerAviso(motivo);
    grave(motivo);
    return;
  }
  const dado = await registros.conectar();
  if (!dado.ok) {
    ponerAviso(
      dado.error
        ? `Health Connect ha fallado al pedir los permisos: ${dado.error}`
        : 'No has concedido ningún permiso. Sin ellos no puedo leer nada.',
    );
    return;
  }
  otraConexion();
  S.salud.on = true;
  ponerAviso(dado.historicoPosible ? '' : 'Este móvil no deja leer más allá de 30 días de histórico.');
  toast('Conectado. Leyendo…');
  await refrescarSalud(true);
}

const DESCONECTADA = (): Salud => ({
  on: false,
  ajustaCasa: false,
  cuando: '',
  datos: null,
  permisos: null,
  energiaManual: {},
  agua: {},
});

function desconectar({ b }: Ctx) {
  if (!seguro(b, 'Toca otra vez para borrar los datos de salud')) return;
  otraConexion();
  S.salud = DESCONECTADA();
  guardar();
  invalidar('hoy', 'comida', 'casa', 'agenda', ...PANTALLAS);
  toast('Desconectado y borrado del móvil');
}

async function sincronizar() {
  toast('Leyendo…');
  await leerYa(() => 'Al día');
}

async function pedirPermisos() {
  const dado = await registros.pedirPermisos();
  await refrescarSalud(true);
  toast(dado ? 'Permisos actualizados' : 'No se ha concedido nada nuevo');
}

async function permitirApuntar() {
  const dado = await registros.pedirEscritura();
  if (!S.salud?.on) return;
  S.salud.escritura = dado;
  S.salud.escrituraNegada = !dado;
  guardar();
  invalidar('agenda', ...PANTALLAS);
  if (dado) {
    toast('Ya puedo apuntar en Health Connect');
    return;
  }
  hoja(
    'Health Connect no me ha dejado',
    'Puede que hayas dicho que no antes: cuando pasa un par de veces, Health Connect deja de preguntar y responde que no directamente. Se arregla desde sus ajustes.',
    html`
      <p class="hint">
        En Health Connect: <b>Permisos de aplicaciones → Olva</b>, y enciende nutrición, hidratación y peso.
      </p>
      ${pieFijo(
        html`
          ${boton('Abrir Health Connect', toque('salud-ajustes'))}
          ${boton('Volver a intentarlo', toque('permitir-apuntar'), { clase: 'ghost' })}
        `,
      )}
    `,
  );
}

/** Only the phone has these screens. */
async function abrirAjustes() {
  const { ok, motivo = '' } = await registros.disponible();
  if (ok) await registros.abrirAjustes();
  else grave(motivo);
}
const verPrivacidad = () =>
  enApp() ? registros.verPrivacidad() : open('./privacypolicy.html', '_blank', 'noopener');

async function abrirSamsungHealth() {
  const { ok, motivo = '' } = await registros.abrirSamsungHealth();
  if (ok) return;
  toast(enApp() ? `${motivo} Se abre Health Connect en su lugar.` : motivo);
  await registros.abrirAjustes();
}

async function samsungPermisos() {
  toast('Samsung va a pedirte permiso…');
  const dado = await registros.samsungPedirPermisos();
  if (!S.salud?.on) return;
  S.salud.samsungPermiso = dado;
  guardar();
  invalidar('hoy', 'casa', ...PANTALLAS);
  if (!dado) return grave('Samsung no ha dado el permiso');
  await leerYa(() => (S.salud.samsungOk ? 'Listo. Ya leo tu puntuación de Samsung' : estadoSamsung().texto));
}

async function samsungReleer() {
  delete S.salud.samsungFallos;
  delete S.salud.samsungCuentas;
  toast('Leyendo…');
  await refrescarSalud(true);
}

export const accionesConexion = {
  'salud-conectar': conectar,
  'salud-desconectar': desconectar,
  'salud-sincronizar': sincronizar,
  'salud-permisos': pedirPermisos,
  'salud-ajustes': abrirAjustes,
  'salud-privacidad': verPrivacidad,
  'permitir-apuntar': permitirApuntar,
  'abrir-shealth': abrirSamsungHealth,
  'samsung-permisos': samsungPermisos,
  'samsung-releer': samsungReleer,
};
