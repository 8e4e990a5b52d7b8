// What is asked of areas that cannot be imported from there. Each area fills in its own when it is joined; what nobody
// has filled in yet is simply not done: `vecinos.programarAvisos?.()`.

import type { Html } from '../nucleo/html';
import type { EventoDia, Viaje } from '../nucleo/tipos/casa';
import type { Objetivos, Receta } from '../nucleo/tipos/comida';
import type { LineaCompra } from '../nucleo/tipos/compra';
import type { Ejercicio } from '../nucleo/tipos/cuidados';

export interface Usuario {
  uid: string;
  email: string;
  nombre: string;
  foto?: string;
}

/** How the encrypted copy of everything takes part in what the account does. */
export interface SincroEnCuenta {
  /** Whether it is on in this device: the readable profile then neither goes up nor comes down. */
  activa(): boolean;
  /** After each pass over the account's own documents. It takes its own turn (`enTurno`). */
  pasar(): Promise<void>;
  /** Ends at once what is on its way: the account is about to go. */
  parar(): void;
  /** During sign-out and deletion, with a token still there and within their turn. */
  alSalir(): Promise<void>;
  /** Deletes what the bridge keeps; fails when it could not. */
  alBorrar(): Promise<void>;
  /** For who begins with an empty home here: whatever it kept on this device goes, of any account. */
  alVaciar(): Promise<void>;
  /** Its part of the account's card. */
  bloque(): Html;
}

type Resumen = () => string;

export interface Vecinos {
  // For the shell
  aseguraSemana(): void;
  objetivos(): Objetivos;
  costeLista(soloAbiertas?: boolean, lineas?: LineaCompra[]): { euros: number };
  reprogramarTemporizadores(): Promise<void>;
  refrescarTareas(): void;
  tareasDeHoy(iso?: string): { hecha?: boolean }[];
  ajustarZona(opciones?: { repintar?: boolean }): boolean;
  fueraHoy(iso?: string): boolean;
  tocaPreguntarEnergia(): boolean;
  hojaEnergiaManual(): void;
  /** The habits due that day. */
  habitosDeHoy(iso?: string): { hecho?: boolean }[];
  /** The supplement doses of that day, one group a moment. */
  suplDeHoy(iso?: string): { dentro: { hecho?: boolean }[] }[];
  resumenCuidados: Resumen;
  resumenCuerpo: Resumen;
  pararGuia(): void;
  /** The doses of treatments that wait for their tick. */
  tomasPorDar(iso: string): number;
  avisarArranqueCorrecto(): Promise<void>;
  escucharAvisos(): void;
  recogerAcciones(): Promise<boolean>;
  programarAvisos(): Promise<void>;
  irAFin(vista: string, mes?: string): void;
  /** Of the month that is looked at, unless told which. */
  resumenFinanzas(mes?: string): string;
  resumenPapeles: Resumen;
  asistenteListo(): boolean;
  paradaAsistente(): unknown;
  /** Offers the way out of a damaged document on the failure screen. */
  rescatar(): Promise<void>;
  /** Offers the last good copy on the welcome. */
  ofrecerVuelta(): Promise<void>;
  prepararMapa(): void;
  cuantosDestinos(): number;
  abrirBienvenida(): void;
  /** Registers the worker that keeps the browser app working offline. */
  guardarSinRed(): Promise<unknown>;

  // For the first screen, whose code arrives before theirs
  sembrarTareas(): void;
  /** The events of a date without those of the training plan, by hour. */
  eventosBase(iso: string): EventoDia[];
  /** All events of a date, by hour. */
  eventosDe(iso: string): EventoDia[];
  /** All of it, once every area is there. */
  cuerpoDeHoy(): Html;
  /** Works out what takes long of that; it never fails. */
  adelantarDinero(): Promise<void>;
  /** What the gym routine asks of a date. */
  gimDe(iso: string): { nombre: string; min: number; ejercicios: string[] } | null;
  /** What the running plan asks of a date; `tramos` tells its parts in words. */
  carreraDe(
    iso: string,
  ): { nombre: string; min: number; semana: number; semanas: number; tramos: string } | null;
  /** The latest weight, in kilos; null when there is none of late. */
  pesoActual(): number | null;
  /** The exercise done on a date. */
  ejercicioDe(iso: string): Ejercicio[];
  /** Energy of the exercise planned for a date and not done yet. */
  gastoPrevistoDe(iso: string): number;
  /** The daily targets, moved by the goal of losing or gaining weight. */
  conObjetivoDePeso(objetivos: Objetivos): Objetivos;

  // Between areas of which one builds on the other already: an import back would close a circle
  viajeDe(iso?: string): Viaje | null;
  /** How tight the month's food budget is, from 0 to 1; null when nobody asked for it or there is no budget. */
  aprietoSuper(): number | null;
  /** Euros of one portion; null when too little of the recipe has a price. */
  costeRacion(una: Receta): number | null;
  /** The big shops from today to a day. */
  comprasHasta(hasta: string): string[];
  /** How Strava is connected, as a row of the settings. */
  tarjetaStrava(): Html;
  /** How much housework one's energy, or one's cycle, allows on a date: 1 is the usual. */
  factorEnergiaDe(iso: string): number;
  factorCicloDe(iso: string): number;
  /** The treatments in course on a date. */
  tratamientosDe(iso: string): { aviso: boolean }[];
  /** Whether a date is a menstruation day. */
  sangraEl(iso: string): boolean;
  /** When one gets up, "07:30". */
  horaDeLevantarse(iso?: string): string;
  /** Opens a movement; a new one without its id. */
  hojaMovimiento(id?: string): void;
  /** Puts the dirty clothes into the wash, or gives the washed ones back clean; how many it moved. Whoever calls saves. */
  moverColada(tarea: 'lavadora' | 'recoger-ropa'): number;
  haySesion(): boolean;
  /** What proves who one is to the app's bridge; fails when nobody is signed in. */
  tokenActual(): Promise<string>;
  /** A file that another device has made; null when nobody has it. `alPedirlo`: this one lacks it, so it may take a while. */
  ficheroDeLaNube(ruta: string, alPedirlo?: () => void): Promise<Blob | null>;
  sincro: SincroEnCuenta;
  /** Notes the twigs of the days that are over; only once the home was read. */
  liquidarRamitas(): void;
}

export const vecinos: Partial<Vecinos> = {};
