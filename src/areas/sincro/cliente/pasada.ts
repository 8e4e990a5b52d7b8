// A pass: bring, join, store, and only then send. No device ever writes over what it has not read, and wherever one is
// switched off, the next pass goes on from there.

import type { Contexto } from './contexto';
import { claveDe } from './llaves';
import { llevar } from './llevar';
import { type Informe, traer } from './traer';
import { informar, limpiar, sincroDe } from './versiones';

/** A piece that others keep writing goes up in a later pass. */
const CICLOS = 3;

const sinNada = (): Informe => ({
  tocados: new Set(),
  conflictos: [],
  nuevos: [],
  ilegibles: [],
  ficheros: {},
});

export async function sincronizar(ctx: Contexto): Promise<Informe> {
  const clave = claveDe(ctx);
  const antes = sincroDe(ctx.estado());
  const informe = sinNada();
  try {
    for (let ciclo = 0; ciclo < CICLOS; ciclo++) {
      const nube = await traer(ctx, clave, informe);
      if (!(await llevar(ctx, clave, nube, informe))) break;
    }
    if (!informe.fallo) informar(ctx, { llavesNuevas: undefined });
  } finally {
    // A bridge that takes nothing for weeks must not fill the device with what each pass has tried to send.
    await limpiar(ctx, antes);
  }
  return informe;
}

/** Brings everything to a device that has just been given the key. What only this one had goes up in the next pass. */
export async function traerTodo(ctx: Contexto): Promise<Informe> {
  const informe = sinNada();
  await traer(ctx, claveDe(ctx), informe);
  return informe;
}
