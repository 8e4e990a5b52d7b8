// What the account's card and the diagnostics say of the encrypted copy.

import { boton, invalidar, S, toque, V } from '../../cascara';
import { ico } from '../../iconos';
import { aISOMadrid, fechaCorta, horaMadrid } from '../../nucleo/fechas';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { hayLlaves } from './cliente/llaves';
import { sincroDe } from './cliente/versiones';
import { ctxSincro, sincroActiva } from './contexto';

/** The card stands on the map and at the top of the settings. */
export const repintarTarjeta = () => invalidar('todo', 'ajustes');

/** "hace 5 min", "el lun 5"; nothing without a time. */
export function haceCuanto(iso: string, ahora = Date.now()): string {
  const minutos = Math.round((ahora - Date.parse(iso)) / 60_000);
  if (Number.isNaN(minutos)) return '';
  if (minutos < 1) return 'ahora mismo';
  if (minutos < 60) return `hace ${minutos} min`;
  if (minutos < 48 * 60) return `hace ${Math.round(minutos / 60)} h`;
  return `el ${fechaCorta(aISOMadrid(Date.parse(iso)))}`;
}

/** The rescue code is shown once: the app may have been closed before anybody could write it down. */
function sinGuardar(): Html {
  const perdido = !V.codigoRescate && sincroDe(S).codigoSinGuardar;
  if (!V.codigoRescate && !perdido) return NADA;
  const que = perdido
    ? 'No consta que tengas guardado tu código de rescate.'
    : 'Tienes un código de rescate sin guardar.';
  return html`
    <div class="nota">${ico('aviso', { tam: 20 })}<span>${esc(que)}</span></div>
    ${
      perdido
        ? html`
          <div class="acciones">
            ${boton('Lo tengo', toque('sincro-codigo-ok'), { clase: 'suave' })}
            ${boton('Hacer otro', toque('sincro-frase'))}
          </div>
        `
        : boton('Ver el código de rescate', toque('sincro-codigo'), { clase: 'ancho' })
    }
  `;
}

function encendida(): Html {
  const { ultima, error, nuevos, faltan, porSubir = 0 } = sincroDe(S);
  const porBajar = faltan - porSubir;
  const ficheros = (n: number) => esc(cuantos(n, 'fichero', 'ficheros'));
  return html`
    <h3>Todo sincronizado y cifrado</h3>
    <p class="hint">
      ${esc(ultima ? `Sincronizado ${haceCuanto(ultima)}` : 'Aún sin sincronizar')}
      ${error && html` · <b>${esc(error)}</b>`}
      ${nuevos.length > 0 && html` · <b>falta lo de otro dispositivo con una versión más nueva: actualiza la app</b>`}
      ${porSubir > 0 && html` · ${ficheros(porSubir)} por subir`}
      ${
        porBajar > 0 && html` · ${ficheros(porBajar)} sin bajar a este dispositivo`
      }. Lo que sale de aquí${!!S.cuenta?.hogar && esc(', menos lo de la casa compartida,')} va cifrado con tu frase: ni Google ni el puente pueden leerlo.
    </p>
    ${sinGuardar()}
    <div class="acciones">
      ${boton('Sincronizar ahora', toque('sincro-ahora'), { clase: 'suave ancho' })}
      ${porBajar > 0 && boton('Bajar los ficheros a este dispositivo', toque('sincro-bajar-ficheros'), { clase: 'suave ancho' })}
    </div>
    <div class="acciones">
      ${boton('Cambiar la frase o el código de rescate', toque('sincro-frase'), { clase: 'mini ghost' })}
      ${boton('Dejar de sincronizar en este dispositivo', toque('sincro-olvidar'), { clase: 'mini ghost' })}
    </div>
  `;
}

const apagada = {
  si: () =>
    html`
      <h3>Tus datos están en la cuenta</h3>
      <p class="hint">
        Otro dispositivo sincroniza esta cuenta. Escribe tu frase o el código de rescate para traer todo aquí: el menú, el dinero, la salud, los papeles y sus ficheros. Lo que ya haya en este dispositivo no se pierde: se junta.
      </p>
      ${boton('Recuperar mis datos', toque('sincro-recuperar'), { clase: 'ancho' })}
    `,
  no: () =>
    html`
      <h3>Sincronizar todo</h3>
      <p class="hint">
        Ahora mismo solo viaja una parte de lo que apuntas. Encendido, viaja todo —el menú, la despensa, el dinero, la salud, el diario, los PDF y las fotos— y lo recuperas en otro móvil o en el ordenador. Va cifrado con una frase que eliges tú: ni Google ni nadie puede leerlo.
      </p>
      ${boton('Sincronizar todo, cifrado', toque('sincro-activar'), { clase: 'ancho' })}
    `,
  quizas: () =>
    html`
      <p class="hint">
        No he podido saber si tu cuenta sincroniza: sin conexión o el puente no contesta. Lo de este dispositivo está intacto.
      </p>
      ${boton('Volver a mirar', toque('sincro-reintentar'), { clase: 'suave ancho' })}
    `,
};

async function mirar() {
  const ctx = ctxSincro();
  if (!ctx) return;
  V.sincroHay = null;
  const hayCopia = await hayLlaves(ctx);
  // Another account may have come meanwhile, and asks for itself.
  if (ctx !== ctxSincro()) return;
  V.sincroHay = hayCopia ?? '?';
  // What was noted of a copy that is no more, or never came to be, would keep the readable profile back.
  if (hayCopia === false && !sincroActiva()) delete S.cuenta?.sincro;
  repintarTarjeta();
}

function sinClave(): Html {
  if (V.sincroHay === undefined) void mirar();
  if (V.sincroHay === '?') return apagada.quizas();
  if (typeof V.sincroHay === 'boolean') return V.sincroHay ? apagada.si() : apagada.no();
  return html`<p class="hint">Comprobando la sincronización…</p>`;
}

/** Its part of the account's card; nothing without a bridge. */
export function bloqueSincro(): Html {
  if (!ctxSincro()) return NADA;
  // Without the key nobody can make another code.
  return sincroActiva() ? encendida() : html`${V.codigoRescate && sinGuardar()}${sinClave()}`;
}

/** How it stands, in one line for the diagnostics, and whether that is well. */
export function estadoSincro(): { texto: string; bien: boolean } {
  const mal = (texto: string) => ({ texto, bien: false });
  if (!ctxSincro()) return mal('sin cuenta o sin puente');
  if (!sincroActiva())
    return mal(V.sincroHay === true ? 'la cuenta la tiene; este dispositivo no' : 'apagada');
  const { ultima, error, conflictos, nuevos, faltan, porSubir = 0 } = sincroDe(S);
  const partes = [
    ultima ? `última ${horaMadrid(Date.parse(ultima))}` : 'sin pasada',
    error && `error: ${error}`,
    conflictos.length && cuantos(conflictos.length, 'conflicto', 'conflictos'),
    nuevos.length && `${cuantos(nuevos.length, 'bloque', 'bloques')} de una versión más nueva`,
    porSubir && `${cuantos(porSubir, 'fichero', 'ficheros')} por subir`,
    faltan - porSubir && `${cuantos(faltan - porSubir, 'fichero', 'ficheros')} sin bajar`,
  ];
  return { texto: partes.filter(Boolean).join(' · '), bien: !error };
}
