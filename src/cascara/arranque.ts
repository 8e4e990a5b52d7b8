import { abrirEstado, aplicarAlias, copiaDiaria, DocumentoRoto } from '../estado';
import { configurarHuecos } from '../nucleo/comida/huecos';
import { conTiempo } from '../nucleo/conTiempo';
import { hoyISO, lunesDe } from '../nucleo/fechas';
import { anotar, intenta, vigilarErroresSueltos } from '../nucleo/registro';
import { enApp, hayPluginNativo, movil } from '../plataforma';
import { alCargarDatos, estanTodas, traerLoDemas } from './areas';
import { escucharAtras } from './atras';
import { refrescarProductos } from './catalogo';
import { leerDatos, ponerDatos, sinCargar } from './datos';
import { seguirAHoy } from './diaElegido';
import { mostrarFallo, ocultarFallo } from './fallo';
import { guardar } from './guardado';
import { cuandoHojaLibre } from './hoja';
import { llega } from './momentos';
import { D, ponerS, S, V } from './mundo';
import { pintarIconos } from './pagina';
import { pintaSeccion, renderTodoPocoAPoco } from './pintar';
import { cerrarSitios } from './politica';
import { renderSaludo } from './saludo';
import { aplicarTema } from './tema';
import { toast } from './toast';
import { vecinos } from './vecinos';

/** A document that nobody has used yet: the welcome opens and nothing is seeded behind the user's back. */
export const empiezaLimpio = (): boolean =>
  !S.presentado && !S.despensaSembrada && Object.keys(S.tareas ?? {}).length === 0;

/** Puts the basics of almost every home into the pantry, once in the life of a document. */
export function sembrarDespensa(menos: ReadonlySet<string> = new Set()) {
  if (S.despensaSembrada) return;
  const desde = hoyISO();
  for (const { id, basico } of D.productos.productos)
    if (basico && !menos.has(id)) S.despensa[id] = { n: 1, desde };
  S.despensaSembrada = true;
  guardar();
}

/** Starts the app; again from the failure screen's "Reintentar". It never fails: it shows the failure. */
export async function arrancar() {
  vigilarErroresSueltos();
  ocultarFallo();
  // Before anything that can fail: a bundle that does not report back is rolled back.
  void vecinos.avisarArranqueCorrecto?.();
  try {
    await leerLoGuardado();
    const primeraVez = empiezaLimpio();
    if (!primeraVez) await prepararElDia();
    pintarLoPrimero(primeraVez);
    await trasElFotograma();
    await pintarLoDemas(primeraVez);
    await ponerEnMarcha();
  } catch (error) {
    mostrarFallo(error);
    // Its buttons belong to them. Without them there is the retry.
    await traerLoDemas().catch(() => {});
    if (error instanceof DocumentoRoto) await vecinos.rescatar?.();
  }
}

/** The document, while the data files are on their way. */
async function leerLoGuardado() {
  const leyendo = [leerDatos(true), ...(estanTodas() ? [leerDatos(false)] : [])];
  ponerS(await abrirEstado());
  configurarHuecos(S.perfil?.huecos);
  vecinos.ajustarZona?.({ repintar: false });
  aplicarTema();
  pintarIconos();
  renderSaludo();
  for (const leidos of await Promise.all(leyendo)) ponerDatos(leidos);
  cerrarSitios();
  alCargarDatos();
  if (intenta('alias', () => aplicarAlias(S, D.recetas.alias))) guardar();
  seguirAHoy();
  refrescarProductos();
}

async function prepararElDia() {
  sembrarDespensa();
  // The menu of a new week counts on what every area knows: weight, training, guests. A day that has its meals
  // shows them meanwhile.
  if (S.semana === lunesDe(hoyISO()) || S.plan[hoyISO()]) return;
  await conTiempo(traerLoDemas(), 3000);
  vecinos.aseguraSemana?.();
}

/** What is in view; the rest once it is on the screen. */
function pintarLoPrimero(primeraVez: boolean) {
  pintaSeccion('cabecera', V.panel === 'hoy' ? 'hoy' : 'todo');
  if (primeraVez) vecinos.abrirBienvenida?.();
  document.documentElement.classList.add('pintado');
  performance.mark('olva:pintado');
}

async function pintarLoDemas(primeraVez: boolean) {
  await traerLoDemas();
  // Who plans the week may have come too late for the first screen.
  if (!primeraVez) vecinos.aseguraSemana?.();
  llega('alRehacer');
  await vecinos.adelantarDinero?.();
  await renderTodoPocoAPoco();
  if (primeraVez) void vecinos.ofrecerVuelta?.();
  if (sinCargar().length) toast(`No he podido cargar ${sinCargar().join(' ni ')}`);
  ponerEscaner();
  document.documentElement.classList.add('listo');
}

/** What goes on by itself from now on. */
async function ponerEnMarcha() {
  // The rest of the typeface: each part that comes lays the whole page out anew.
  for (const letra of document.fonts) letra.load().catch(() => {});
  vecinos.escucharAvisos?.();
  void avisosAlDia();
  escucharAtras();
  await anotarVersionNativa();
  setTimeout(preguntarEnergia, 900);
  llega('alArrancar');
  if (!empiezaLimpio()) void copiaDiaria(S, () => S);
  if (!enApp() && 'serviceWorker' in navigator && import.meta.env.PROD)
    void vecinos.guardarSinRed?.().catch(() => {});
}

/** Frames do not come to a hidden page. */
const trasElFotograma = () =>
  new Promise<void>(sigue => {
    requestAnimationFrame(() => setTimeout(sigue));
    setTimeout(sigue, 100);
  });

function ponerEscaner() {
  // What needs the camera shows only where there is one.
  document.documentElement.toggleAttribute('data-camara', enApp());
  if (enApp() && !hayPluginNativo('BarcodeScanner'))
    anotar('escaner', new Error('la app instalada no trae el lector de códigos de barras'));
}

/** Presses made while the app was closed come first: a snooze among them changes the queue. */
async function avisosAlDia() {
  for (const paso of [vecinos.recogerAcciones, vecinos.programarAvisos, vecinos.reprogramarTemporizadores]) {
    try {
      await paso?.();
    } catch (error) {
      anotar('avisos', error);
    }
  }
}

async function anotarVersionNativa() {
  let version: string | undefined;
  try {
    version = movil.actualizador && (await conTiempo(movil.actualizador.current(), 3000))?.native;
  } catch {
    // The browser, or a phone build without the updater.
  }
  if (!version) return;
  S.salud ??= {} as typeof S.salud;
  if (S.salud.versionNativa && S.salud.versionNativa !== version) {
    // These failures belonged to the build that is gone; an empty time forces the next read.
    delete S.salud.samsungFallos;
    delete S.salud.samsungCuentas;
    S.salud.cuando = '';
  }
  S.salud.versionNativa = version;
  guardar();
}

/** The morning question waits for whatever sheet the user has open, and is asked only if it is still due. */
export function preguntarEnergia() {
  if (!vecinos.tocaPreguntarEnergia?.()) return;
  cuandoHojaLibre(() => {
    if (vecinos.tocaPreguntarEnergia?.()) vecinos.hojaEnergiaManual?.();
  });
}
