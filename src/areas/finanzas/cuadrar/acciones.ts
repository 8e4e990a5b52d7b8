// The decisions taken in the fix-up sheet. Each can be undone, and is about what it names only.

import { type Ctx, cerrarHoja, S, toast, V } from '../../../cascara';
import { aprender, categoriza, type Duplicado } from '../../../nucleo/dinero/finanzas';
import { cuantos } from '../../../nucleo/formato';
import type { Movimiento } from '../../../nucleo/tipos/dinero';
import {
  CON_MOVIMIENTOS,
  cambiar,
  catsGasto,
  claveDePar,
  ficha,
  ignora,
  movimientoPorId,
  quitarRepetidos,
} from '../servicios';
import { claveDeDoble, claveDePropio, loQueDescuadra, paresCandidatos } from './descuadres';
import { hojaCuadrar, PASO_PARES } from './hoja';

/** One decision: the sheet goes on while there is something left to decide. */
function decide(etiqueta: string, texto: string, fn: () => void, claves?: typeof CON_MOVIMIENTOS) {
  cambiar(etiqueta, fn, claves);
  if (loQueDescuadra().n) hojaCuadrar();
  else cerrarHoja();
  toast(texto, { conDeshacer: true });
}

const elPar = ({ dataset: { a, b } }: HTMLElement) => [movimientoPorId(a), movimientoPorId(b)] as const;

function marcarPar({ b }: Ctx) {
  const [sale, entra] = elPar(b);
  const { sub } = b.dataset;
  if (!sale || !entra || (sub !== 'entre-cuentas' && sub !== 'anulado')) return;
  decide(
    'clasificar el par',
    `${sub === 'anulado' ? 'Se anuló' : 'Entre tus cuentas'}: ninguno de los dos cuenta`,
    () => {
      ficha(sale, sub);
      ficha(entra, sub);
    },
  );
}

function dejarPar({ b }: Ctx) {
  const [sale, entra] = elPar(b);
  if (!sale || !entra) return;
  decide('dejar el par como está', 'Los dejo como están: siguen contando', () => {
    ignora(claveDePar(sale, entra));
    // One that the app had marked counts again, each side by its own concept.
    if (sale.parAuto === entra.id)
      for (const m of [sale, entra]) ficha(m, categoriza(m, S.fin.reglas, catsGasto()).sub);
  });
}

function todosLosPares() {
  const pares = paresCandidatos();
  if (!pares.length) return;
  decide(
    'los pares',
    `${cuantos(pares.length, 'par clasificado', 'pares clasificados')}: ninguno cuenta como gasto ni ingreso`,
    () => {
      for (const { sale, entra, sugerido } of pares) for (const m of [sale, entra]) ficha(m, sugerido);
    },
  );
}

/** Between accounts of one's own, as all that will come with this concept. */
function esPropio(m: Movimiento) {
  ficha(m, 'entre-cuentas');
  S.fin.reglas = aprender(S.fin.reglas, m.concepto, 'entre-cuentas');
}

/** An action about the one movement that its button names. */
const deUno =
  (etiqueta: string, texto: string, fn: (m: Movimiento) => void) =>
  ({ id }: Ctx) => {
    const m = movimientoPorId(id);
    if (m) decide(etiqueta, texto, () => fn(m));
  };

/** Only those that the bank names by their digits: a name may be a city's too, and each is looked at. */
function todosLosPropios() {
  const propios = loQueDescuadra().propios.filter(({ fuerte }) => fuerte);
  if (!propios.length) return;
  const cola = propios.length === 1 ? 'ya no cuenta como gasto' : 'ya no cuentan como gasto';
  decide(
    'los traspasos a tus cuentas',
    `${cuantos(propios.length, 'movimiento', 'movimientos')} entre tus cuentas: ${cola}`,
    () => {
      for (const { mov } of propios) esPropio(mov);
    },
  );
}

function todosLosValores() {
  const { valores } = loQueDescuadra();
  decide(
    'las operaciones de valores',
    `${cuantos(valores.length, 'operación', 'operaciones')} de valores fuera del gasto`,
    () => {
      for (const m of valores) {
        m.sub = 'valores';
        delete m.sinCat;
      }
    },
  );
}

const quitar = (etiqueta: string, texto: string, pares: readonly Duplicado[]) =>
  decide(etiqueta, texto, () => quitarRepetidos(pares), CON_MOVIMIENTOS);

function quitarUno({ id }: Ctx) {
  const par = loQueDescuadra().dobles.find(({ sobrar }) => sobrar.id === id);
  if (par) quitar('quitar el repetido', 'Quitado', [par]);
}

function dejarDobles({ b }: Ctx) {
  const [quedar, sobrar] = elPar(b);
  if (!quedar || !sobrar) return;
  decide('dejar los dos', 'Los dejo: son dos pagos distintos', () =>
    ignora(claveDeDoble({ quedar, sobrar })),
  );
}

function quitarDobles() {
  const { dobles } = loQueDescuadra();
  quitar('los repetidos', cuantos(dobles.length, 'repetido quitado', 'repetidos quitados'), dobles);
}

function quitarTandas() {
  const { tandas, sobranTanda } = loQueDescuadra();
  if (!tandas.length) return;
  cambiar('las copias', () => quitarRepetidos(tandas.flatMap(({ copias }) => copias)), CON_MOVIMIENTOS);
  cerrarHoja();
  toast(`${sobranTanda} copias quitadas de ${cuantos(tandas.length, 'mes', 'meses')}`, { conDeshacer: true });
}

const verMas = (clave: string) => () => {
  V.finCuadrarVistos = {
    ...V.finCuadrarVistos,
    [clave]: (V.finCuadrarVistos?.[clave] ?? PASO_PARES) + PASO_PARES,
  };
  hojaCuadrar();
};

export const acciones = {
  'hoja-cuadrar': hojaCuadrar,
  'par-marcar': marcarPar,
  'par-dejar': dejarPar,
  'pares-mas': verMas('pares'),
  'cuadrar-traspasos': todosLosPares,
  'propio-marcar': deUno('marcar el traspaso', 'Entre tus cuentas: deja de contar como gasto', esPropio),
  'propio-dejar': deUno('dejar el movimiento como está', 'No es un traspaso: lo dejo contando', m =>
    ignora(claveDePropio(m)),
  ),
  'propios-mas': verMas('propios'),
  'cuadrar-propios': todosLosPropios,
  'valor-marcar': deUno('marcar la operación de valores', 'Del bróker: deja de contar como gasto', m =>
    ficha(m, 'valores'),
  ),
  'valor-dejar': deUno('dejar el movimiento como está', 'Lo dejo como está', m => {
    if (m.sub) S.fin.reglas = aprender(S.fin.reglas, m.concepto, m.sub);
    m.subManual = true;
  }),
  'valores-mas': verMas('valores'),
  'cuadrar-valores': todosLosValores,
  'doble-quitar': quitarUno,
  'doble-dejar': dejarDobles,
  'dobles-mas': verMas('dobles'),
  'cuadrar-duplicados': quitarDobles,
  'quitar-tandas-todas': quitarTandas,
};
