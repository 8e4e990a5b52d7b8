// When the account's documents come down and go up: at each start and return, and two seconds after the last change.

import { elHogar, enMano, fundir, guardar, invalidar, renderTodo, S, toast, vecinos } from '../../cascara';
import { elHueco } from '../../nucleo/comida/huecos';
import { deUnaEnUna } from '../../nucleo/deUnaEnUna';
import { fechaCorta, hoyISO } from '../../nucleo/fechas';
import type { AvisoMenu } from '../../nucleo/nube/fusion';
import { estable } from '../../nucleo/nube/huella';
import { anotarUnaVez } from '../../nucleo/registro';
import { saldarCongelador } from '../comida/servicios';
import { atenderLoComprado } from '../compra/servicios';
import { atenderLoHecho } from '../tareas/servicios';
import { prepararAcomodo } from './acomodo';
import { nube, sinSitio } from './firestore';
import { despedirse } from './miembros';
import { hayQueSeguir, seguirAlHogar } from './mudanza';
import type { Aparato } from './pasada/aparato';
import { pasarPorHogar } from './pasada/hogar';
import { pasarPorPerfil } from './pasada/perfil';
import { cortar } from './red';
import { conNube, haySesion } from './sesion';
import { enTurno } from './turno';

const ESPERA = 2000;

const aparato: Aparato = {
  doc: () => S,
  fundir(une) {
    const { compra, tareas } = S;
    const hecho = fundir(une);
    if (hecho && S.compra !== compra) atenderLoComprado(compra);
    if (hecho && S.tareas !== tareas) atenderLoHecho(tareas);
    return hecho;
  },
  nube,
  hoy: hoyISO,
  ahora: () => new Date().toISOString(),
};

const huecoDicho = ({ iso, hueco }: AvisoMenu): string => `${elHueco(hueco)} del ${fechaCorta(iso)}`;

/** "la cena del jue 9 y 2 huecos más" */
function dichoDelMenu(avisos: readonly AvisoMenu[]): string {
  const [primero = '', segundo, tercero] = avisos.map(huecoDicho);
  if (!segundo) return primero;
  return `${primero} y ${tercero ? `${avisos.length - 1} huecos más` : segundo}`;
}

/** Who lives here changes nearly every screen. */
const quienes = () => estable([S.cuenta?.hogar, elHogar().miembros]);

async function porElHogar() {
  const antes = quienes();
  if (seguirAlHogar()) guardar();
  if (await conNube('dejar-hogar', despedirse)) guardar();
  const acomodarse = prepararAcomodo();
  const { avisos, fallo } = await pasarPorHogar(aparato);
  if (quienes() !== antes) renderTodo();
  if (S.cuenta?.hogar) {
    acomodarse();
    const { congelador } = S;
    saldarCongelador({ trasElHogar: true });
    if (S.congelador !== congelador) invalidar('comida');
    vecinos.liquidarRamitas?.();
    if (avisos.length) toast(`El menú de la casa ha cambiado: ${dichoDelMenu(avisos)}`);
  }
  if (fallo) throw fallo;
}

let espera: ReturnType<typeof setTimeout> | undefined;
const olvidarEspera = () => {
  clearTimeout(espera);
  espera = undefined;
};

async function unaPasada(sigue: () => boolean) {
  if (!sigue()) return;
  olvidarEspera();
  // What comes from the home goes into the profile at once, not at the next start.
  await conNube('casa', porElHogar);
  if (!sigue()) return;
  if (vecinos.sincro?.activa()) {
    if (haySesion()) void vecinos.sincro.pasar();
    return;
  }
  await conNube('perfil', () => pasarPorPerfil(aparato));
  // From the profile a device learns in which home one lives.
  if (hayQueSeguir() && sigue()) void pasar();
}

async function diciendoLoQueNoCabe(pasa: () => Promise<void>) {
  const { size } = sinSitio;
  await pasa();
  if (sinSitio.size !== size) invalidar('todo', 'mod-hogar');
}

/** How often the account was about to go: a pass from before that goes no further, and nobody shares it. */
let idas = 0;
function nuevasPasadas() {
  const ida = idas;
  return deUnaEnUna(() => diciendoLoQueNoCabe(() => unaPasada(() => ida === idas)), enTurno);
}
let pasada = nuevasPasadas();

/** Brings down what is new in the clouds, and takes up what is new here. It never fails. */
export async function pasar(): Promise<void> {
  if (haySesion()) await pasada().catch(error => anotarUnaVez('nube:turno', error));
}

/** A burst of changes goes up together. */
export function alGuardar() {
  // It settles who was right about the same thing on two devices: what the app does by itself does not count.
  if (S.cuenta && enMano()) S.cuenta.tocado = new Date().toISOString();
  if (!haySesion()) return;
  olvidarEspera();
  espera = setTimeout(pasar, ESPERA);
}

/** Out of sight no timer may ever run again. */
export const alIrse = () => espera !== undefined && pasar();

/** Ends what is on its way and what waits: the account is about to go. */
export function parar() {
  idas++;
  pasada = nuevasPasadas();
  olvidarEspera();
  cortar();
  vecinos.sincro?.parar();
}
