// The frame of Finanzas → Dinero: its gate, its empty state, its tabs and the ways to a place inside.

import {
  $,
  $$,
  boton,
  type Ctx,
  cerrarHoja,
  cerrarPantallas,
  desplazar,
  enFinanzas,
  guardar,
  invalidar,
  irA,
  irASub,
  modulo,
  pintaSeccion,
  pon,
  S,
  subtabs,
  toque,
  trasRepintar,
  V,
} from '../../cascara';
import { ico } from '../../iconos';
import { tocaRecordar } from '../../nucleo/dinero/cierre';
import { mesMenos, nombreMesLargo, resumenMes, TASA_MINIMA } from '../../nucleo/dinero/finanzas';
import { avisoRenovacion } from '../../nucleo/dinero/suscripciones';
import { hoyISO } from '../../nucleo/fechas';
import { ctsCorto, pct } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { mesEnFrase } from '../../nucleo/meses';
import { alternarModulo } from '../ajustes/servicios';
import { refrescarPrecios } from '../patrimonio/servicios';
import { finDestino, SUBTABS_FIN, type Tab } from './destinos';
import {
  apuntarGasto,
  catsGasto,
  esteMes,
  fin,
  mesActual,
  movimientos,
  nominasTardias,
  TABS_CON_PRECIO,
  trozo,
} from './servicios';
import { rehacerViva } from './viva';

const cerrado = (): Html =>
  html`
    <section class="card">
      <h3>${ico('dinero', { tam: 20 })}Dinero y finanzas</h3>
      <p class="hint">
        En qué se va el mes y cuánto tienes: traes el extracto que exporta tu banco y la app clasifica sola, cuenta lo que se repite y te dice qué viene los próximos días.
      </p>
      <p class="hint">
        <b>Solo sale del móvil cifrado</b>, si sincronizas todo con tus otros dispositivos; a la casa compartida no va nunca. Y se puede vaciar entero cuando quieras.
      </p>
      ${boton('Empezar a usarlo', toque('encender-dinero'), { clase: 'ancho' })}
      <p class="hint">Se puede apagar después en Ajustes → Perfil, y apagarlo no borra nada.</p>
    </section>
  `;

const sinEmpezar = (): Html =>
  html`
    ${apuntarGasto()}
    <section class="card">
      <h3>${ico('dinero', { tam: 20 })}Todavía no hay nada</h3>
      <p class="hint">
        Empieza por el extracto que exporta tu banco: de ahí salen las categorías solas y el mes entero de una vez.
      </p>
      ${boton('Pegar un extracto', toque('importar-extracto'), { clase: 'ancho' })}
      <p class="hint">Otras formas de empezar</p>
      <div class="acciones">
        ${boton('Apuntar un movimiento a mano', toque('nuevo-movimiento'), { clase: 'suave ancho' })}
        ${boton('Apuntar lo que tengo ahorrado', toque('foto-patrimonio'), { clase: 'suave ancho' })}
        ${boton('Pegar el extracto de tu bróker', toque('importar-cartera'), { clase: 'suave ancho' })}
      </div>
    </section>
  `;

/** Whether the home has told the money anything yet. */
function hayAlgo(): boolean {
  const { posiciones, nominas, cuentas, deudas, suscripciones, documentos } = fin();
  return (
    movimientos().length > 0 ||
    [posiciones, nominas, cuentas, deudas, suscripciones, documentos].some(lista => !!lista?.length)
  );
}

/** The folding sections of the open tab itself, alone or joined in one card, as they stand on the screen. */
const CLAVES_FIN = (): string[] =>
  $$(':is(#fin-cuerpo, #fin-cuerpo > .pliegues > .pliegue) > [data-accion="plegar"]').flatMap(
    ({ dataset }) => dataset.id ?? [],
  );

function botonRecoger(): Html {
  const claves = CLAVES_FIN();
  if (claves.length < 2) return NADA;
  const abierta = claves.some(clave => V.abierto[clave]);
  return boton(
    abierta ? 'Recoger todo' : 'Abrirlo todo',
    toque('fin-plegar-todo', { k: abierta ? 'cerrar' : 'abrir' }),
    { clase: 'mini ghost' },
  );
}

/** The month that the strip of months was last brought into view for. */
let _mesPintado: string | undefined;

/** Painting again leaves the strip where it was, save when another month was chosen. */
function colocaTira(antes: number | undefined) {
  const tira = $('#fin-meses');
  const elegido = tira && $('[aria-current]', tira);
  if (tira && antes !== undefined) tira.scrollLeft = antes;
  // Not `scrollIntoView`: it would push the page itself sideways for a chip that cannot reach the middle.
  if (tira && elegido && (antes === undefined || _mesPintado !== elegido.dataset.mes)) {
    const [caja, chip] = [tira.getBoundingClientRect(), elegido.getBoundingClientRect()];
    tira.scrollLeft += chip.left + chip.width / 2 - caja.left - caja.width / 2;
  }
  _mesPintado = elegido?.dataset.mes;
}

const MARCO = html`<div id="fin-tira"></div><div id="fin-recoger"></div><div id="fin-cuerpo"></div>`;

function renderFinanzas() {
  const clave = finDestino(V.finTab)[0];
  V.finTab = clave;
  const pares = SUBTABS_FIN.map(tab => [tab.clave, tab.etiqueta] as const);
  if (!$('#fin-cuerpo')) pon('finanzas-cuerpo', MARCO);
  const tira = $('#fin-meses')?.scrollLeft;
  pon('fin-tira', subtabs('fin-tabs', pares, clave, { etiqueta: 'Dinero', nivel: 2 }));
  pon('fin-cuerpo', trozo(clave, SUBTABS_FIN.find(tab => tab.clave === clave)!.vista));
  pon('fin-recoger', botonRecoger());
  colocaTira(tira);
  rehacerViva();
  if (TABS_CON_PRECIO.has(clave)) void refrescarPrecios();
}

export function renderDinero() {
  if (!modulo('finanzas')) pon('finanzas-cuerpo', cerrado());
  else if (!hayAlgo()) pon('finanzas-cuerpo', sinEmpezar());
  else renderFinanzas();
}

/** Another tab than the one in view is read from its start. */
function abrirTab(tab: string) {
  const antes = V.finTab;
  V.finTab = tab;
  pintaSeccion('mod-finanzas');
  if (V.finTab !== antes) scrollTo({ top: 0, behavior: 'instant' });
}

/** What each tab, once looked at, counts as having been told. */
const VISTO: Partial<Record<Tab, (hoy: string) => void>> = {
  flujo: hoy => {
    const { mes } = nominasTardias(hoy);
    if (mes > (S.fin.vistoNomina ?? '')) S.fin.vistoNomina = mes;
  },
  aldia: hoy => {
    S.fin.vistoCierre = tocaRecordar(hoy, { vistoCierre: S.fin.vistoCierre }) ?? S.fin.vistoCierre;
  },
  fijos: hoy => {
    const { suscripciones, avisoRenovDias: dias = 3, vistoRenovacion: visto = '' } = S.fin;
    const toca = avisoRenovacion(suscripciones, hoy, { dias, visto });
    if (toca) S.fin.vistoRenovacion = `${toca.s.id}|${toca.iso}`;
  },
};

export function elegirTab(tab: string) {
  const antes = [S.fin.vistoNomina, S.fin.vistoCierre, S.fin.vistoRenovacion].join();
  VISTO[tab as Tab]?.(hoyISO());
  if (antes !== [S.fin.vistoNomina, S.fin.vistoCierre, S.fin.vistoRenovacion].join()) guardar();
  abrirTab(tab);
}

export function elegirMes(mes: string) {
  V.finMes = mes;
  invalidar('cabecera');
  pintaSeccion('mod-finanzas');
}

function pasarMes(meses: number) {
  const mes = mesMenos(mesActual(), -meses);
  if (meses < 0 || mes <= esteMes()) elegirMes(mes);
}

/** Opens the money at a tab, or at what an old name stood for. */
export function irAFin(nombre: string, mes?: string) {
  const [tab, seccion] = finDestino(nombre);
  if (mes) V.finMes = mes;
  if (seccion) V.abierto[seccion] = true;
  abrirTab(tab);
  if (!seccion) return;
  trasRepintar(() => {
    const pliegue = $(`#mod-finanzas [data-accion="plegar"][data-id="${seccion}"]`);
    pliegue?.focus({ preventScroll: true });
    pliegue?.scrollIntoView({ block: 'start', behavior: desplazar() });
  });
}

export function resumenFinanzas(mes = mesActual()): string {
  const n = movimientos().length;
  if (!n) return 'Sin movimientos';
  const { n: delMes, gastos, tasa } = resumenMes(movimientos(), mes, catsGasto());
  const este = mes === esteMes();
  if (!delMes)
    return `${n} ${n === 1 ? 'movimiento' : 'movimientos'} · nada ${este ? 'este mes' : `en ${mesEnFrase(mes)}`}`;
  const cuando = este ? 'Este mes' : nombreMesLargo(mes);
  const ahorro = tasa !== null && tasa >= TASA_MINIMA && ` · ahorras el ${pct(tasa)}`;
  return `${cuando}: ${ctsCorto(gastos)} de gasto${ahorro || ''}`;
}

export const acciones = {
  'encender-dinero': () => {
    if (!modulo('finanzas')) alternarModulo({ id: 'finanzas' });
  },
  'fin-mes-atras': () => pasarMes(-1),
  'fin-mes-adelante': () => pasarMes(1),
  'fin-ir-mes': ({ b }: Ctx) => {
    cerrarHoja();
    V.finMes = b.dataset.mes ?? mesActual();
    invalidar('cabecera');
    abrirTab('flujo');
  },
  'fin-ir': ({ b }: Ctx) => {
    cerrarHoja();
    cerrarPantallas();
    if (!enFinanzas('dinero')) {
      irA('finanzas');
      irASub('finanzas', 'dinero');
    }
    irAFin(b.dataset.t ?? '', b.dataset.mes);
  },
  'fin-plegar-todo': ({ k }: Ctx) => {
    for (const clave of CLAVES_FIN()) V.abierto[clave] = k === 'abrir';
    pintaSeccion('mod-finanzas');
  },
};
