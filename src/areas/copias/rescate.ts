// The way out of a damaged document, on the failure screen.

import { $, adoptar, boton, type Ctx, pon, S, seguro, toque } from '../../cascara';
import { aceptar, leerCopia, listarCopias, S_VACIO } from '../../estado';
import { esc } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import { olvidarCuenta } from '../cuenta/servicios';
import { deCuando, restaurar } from './acciones';

async function ultimaBuena() {
  for (const copia of await listarCopias()) if (aceptar(await leerCopia(copia.id))) return copia;
  return null;
}

export async function rescatar() {
  const copia = await ultimaBuena();
  pon(
    'fallo-rescate',
    copia
      ? html`
        <p class="hint">La última copia buena es del ${esc(deCuando(copia.cuando))}.</p>
        ${boton('Volver a esa copia', toque('restaurar-esta', { id: copia.id }), { clase: 'ancho' })}
      `
      : html`
        <p class="hint">
          En este dispositivo no hay ninguna copia que sirva. Si exportaste una, búscala en «Restaurar una copia».
        </p>
        ${boton('Empezar con una casa vacía', toque('fallo-de-cero'), { clase: 'peligro ancho' })}
      `,
  );
  $('#fallo [data-accion="fallo-reintentar"]')?.classList.add('suave');
  $('#fallo-rescate button')?.focus();
}

/** On the welcome: the web view's storage was emptied, the phone's files were not. */
export async function ofrecerVuelta() {
  const copia = await ultimaBuena();
  if (copia)
    pon(
      'bien-vuelta',
      html`
        <p class="hint">En este dispositivo hay una copia de tu casa, del ${esc(deCuando(copia.cuando))}.</p>
        ${boton('Volver a esa copia', toque('bien-volver', { id: copia.id }), { clase: 'suave ancho' })}
      `,
    );
}

export async function volverDesdeBienvenida(ctx: Ctx) {
  await restaurar(ctx);
  if (S.presentado) location.reload();
}

/** What was damaged stays aside. */
export async function deCero({ b }: Ctx) {
  if (!seguro(b, 'Toca otra vez para empezar sin nada')) return;
  await olvidarCuenta();
  await adoptar(S_VACIO(), 'Una casa nueva');
}
