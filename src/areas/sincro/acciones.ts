// What the card and the sheets do.

import {
  type Acciones,
  cerrarHoja,
  cuandoHojaLibre,
  encendido,
  grave,
  guardarSinSubir,
  quitarToast,
  S,
  seVeHoja,
  toast,
  V,
} from '../../cascara';
import { hacerCopia } from '../../estado';
import { FalloSincro } from '../../nucleo/nube/cifrado';
import { anotar } from '../../nucleo/registro';
import { alPortapapeles, enApp } from '../../plataforma';
import { enTurno } from '../cuenta/servicios';
import type { Contexto } from './cliente/contexto';
import { sincronizarFicheros } from './cliente/ficheros';
import * as llaves from './cliente/llaves';
import { traerTodo } from './cliente/pasada';
import { informar, sincroDe } from './cliente/versiones';
import { cortar, ctxSincro, sincroActiva } from './contexto';
import { discoFicheros } from './disco';
import { HOJA_ACTIVAR, HOJA_FRASE, hojaActivar, hojaCodigoRescate, hojaFrase, hojaRecuperar } from './hojas';
import { DE_OTRA_VERSION, dicho, sincronizarTodo, yaNoHay } from './pasada';
import { repintarTarjeta } from './tarjeta';

const mientras = (texto: string) => toast(texto, { mientras: true });
const secreto = (id: string): string => document.querySelector<HTMLInputElement>(`#${id}`)?.value ?? '';
const tiene = (error: unknown, codigo: FalloSincro['codigo']): boolean =>
  error instanceof FalloSincro && error.codigo === codigo;

const enMarcha = new Set<string>();
/** One of the long steps, once, however often it is tapped. A failure is told in its own words. */
async function paso(
  donde: string,
  aviso: string,
  hace: (ctx: Contexto) => Promise<unknown>,
  siNo = 'No se ha podido',
) {
  const ctx = ctxSincro();
  if (!ctx || enMarcha.has(donde)) return;
  enMarcha.add(donde);
  if (aviso) mientras(aviso);
  try {
    await hace(ctx);
  } catch (error) {
    // Cut short on purpose: who did it has the word.
    if (ctx.corte.signal.aborted) return;
    anotar(`sincro:${donde}`, error);
    if (tiene(error, 'secreto-equivocado')) grave('Esa frase o ese código no son', 'si-frase');
    else if (tiene(error, 'sin-sincro')) yaNoHay(dicho(error));
    else grave(dicho(error, siNo));
    repintarTarjeta();
  } finally {
    enMarcha.delete(donde);
  }
}

/** The phrase that was typed twice; nothing, with the reason told, when it will not do. */
function fraseNueva(): string | undefined {
  const frase = secreto('si-frase');
  if (frase.length < llaves.MINIMO_FRASE)
    grave('La frase tiene que tener al menos ocho caracteres', 'si-frase');
  else if (frase !== secreto('si-otra')) grave('Las dos frases no coinciden', 'si-otra');
  else return frase;
  return undefined;
}

/** In the place of the sheet that asked for it; another one that was opened meanwhile comes first. */
function ensenarCodigo(ctx: Contexto, codigo: string, enLugarDe: string) {
  quitarToast();
  V.codigoRescate = codigo;
  informar(ctx, { codigoSinGuardar: true });
  guardarSinSubir();
  if (seVeHoja(enLugarDe)) hojaCodigoRescate(codigo);
  else cuandoHojaLibre(() => hojaCodigoRescate(codigo));
}

async function activar() {
  const frase = fraseNueva();
  const sinPerfil = encendido('si-sin-perfil');
  if (!frase) return;
  await paso(
    'activar',
    'Preparando la clave…',
    async ctx => {
      try {
        const codigo = await enTurno(() => llaves.activar(ctx, frase));
        informar(ctx, { sinPerfil });
        ensenarCodigo(ctx, codigo, HOJA_ACTIVAR);
      } catch (error) {
        if (!tiene(error, 'ya-activa')) throw error;
        // Another device was first: this one has to recover.
        if (seVeHoja(HOJA_ACTIVAR)) cerrarHoja();
        grave(dicho(error));
      }
      V.sincroHay = true;
      repintarTarjeta();
    },
    'No se ha podido encender',
  );
  void sincronizarTodo();
}

async function recuperar() {
  const escrito = secreto('si-frase');
  const recordar = enApp() || encendido('si-recordar');
  if (!escrito) return grave('Escribe la frase o el código', 'si-frase');
  await paso('recuperar', 'Abriendo…', async ctx => {
    const { fallo } = await enTurno(async () => {
      await llaves.recuperar(ctx, escrito, { recordar });
      // Signing in here has written the readable copy again: it has to go, even if nothing comes down now.
      informar(ctx, { sinPerfil: true });
      guardarSinSubir();
      // It notes its own failures, and holds nothing up.
      await hacerCopia(ctx.estado());
      return traerTodo(ctx);
    });
    if (fallo) throw fallo;
    toast('Ya están aquí tus datos');
    // Some settings are read only at the start.
    setTimeout(() => location.reload(), 600);
  });
}

async function cambiarFrase() {
  const frase = fraseNueva();
  const rescate = encendido('si-rescate');
  if (!frase) return;
  await paso('frase', 'Preparando la clave…', async ctx => {
    const codigo = await llaves.cambiarFrase(ctx, frase, { rescate });
    if (codigo) return ensenarCodigo(ctx, codigo, HOJA_FRASE);
    if (seVeHoja(HOJA_FRASE)) cerrarHoja();
    toast('Frase cambiada');
  });
}

async function ahora() {
  mientras('Sincronizando…');
  await sincronizarTodo();
  // It may have been switched off meanwhile, and said so.
  if (!sincroActiva()) return;
  const { error, nuevos } = sincroDe(S);
  if (error) grave(`No ha ido: ${error}`);
  else toast(nuevos.length ? DE_OTRA_VERSION : 'Al día');
}

async function bajarFicheros() {
  await paso(
    'bajar',
    'Bajando los ficheros…',
    async ctx => {
      const opciones = { bajar: true, tope: 2000, borrar: false };
      const { bajados, faltan, porSubir, fallo } = await sincronizarFicheros(ctx, discoFicheros(), opciones);
      informar(ctx, { faltan, porSubir });
      repintarTarjeta();
      if (fallo) anotar('sincro:bajar', fallo);
      if (fallo && !bajados) return grave('No se han podido bajar');
      toast(`${bajados} ${bajados === 1 ? 'fichero bajado' : 'ficheros bajados'}`);
    },
    'No se han podido bajar',
  );
}

/** Takes this device out of it, whatever it is at. Nothing is deleted, neither here nor in the cloud. */
async function olvidar() {
  const ctx = ctxSincro();
  if (!ctx) return;
  cortar();
  await enTurno(async () => {
    await llaves.olvidar(ctx);
    delete S.cuenta?.sincro;
    guardarSinSubir();
  });
  V.sincroHay = true;
  repintarTarjeta();
  toast('Este dispositivo deja de sincronizar; tus datos siguen aquí y en la nube');
}

export const acciones: Acciones = {
  'sincro-activar': hojaActivar,
  'sincro-activar-ok': activar,
  'sincro-codigo': () => V.codigoRescate && hojaCodigoRescate(V.codigoRescate),
  'sincro-copiar-codigo': async () => {
    if (V.codigoRescate && (await alPortapapeles(V.codigoRescate))) toast('Copiado');
    else grave('No he podido copiarlo: apúntalo a mano');
  },
  'sincro-codigo-ok': () => {
    V.codigoRescate = undefined;
    delete S.cuenta?.sincro?.codigoSinGuardar;
    guardarSinSubir();
    cerrarHoja();
    repintarTarjeta();
    toast('Sincronización encendida');
  },
  'sincro-recuperar': hojaRecuperar,
  'sincro-recuperar-ok': recuperar,
  'sincro-reintentar': () => {
    V.sincroHay = undefined;
    repintarTarjeta();
  },
  'sincro-ahora': ahora,
  'sincro-bajar-ficheros': bajarFicheros,
  'sincro-frase': hojaFrase,
  'sincro-frase-ok': cambiarFrase,
  'sincro-olvidar': olvidar,
};
