import { fila, grave, hoja, irAComprar, lista, S, toast, toque, V } from '../../cascara';
import { HUECOS } from '../../nucleo/comida/huecos';
import { diaSemana, hoyISO, sumaDias } from '../../nucleo/fechas';
import { cuantos, esc, listar } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import { diasDe7, hayPlatos, lunesBase, semanaPlaneada } from '../comida/servicios';
import { compraDesdePlan, faltanAntesDeCompra } from './servicios';

/** Passes the menu of some weeks to the list, goes there and says what it did. */
export function pasarALaCompra(semanas: number, desdeSemana = 0) {
  const { nuevas, ampliadas, quitadas } = compraDesdePlan(semanas, desdeSemana);
  irAComprar('lista');
  const partes = [
    nuevas > 0 && `${cuantos(nuevas, 'producto', 'productos')} a la lista`,
    ampliadas > 0 && cuantos(ampliadas, 'línea ampliada', 'líneas ampliadas'),
    quitadas > 0 && cuantos(quitadas, 'que ya no hace falta', 'que ya no hacen falta'),
  ].filter(parte => parte !== false);
  const alcance =
    semanas > 1 ? 'dos semanas' : desdeSemana > 0 ? 'la semana que viene' : 'lo que queda de semana';
  if (partes.length) toast(`${listar(partes)} (${alcance})`, { conDeshacer: true });
  else toast('Ya lo tenías todo en la lista o en la despensa');
}

interface Alcance {
  texto: string;
  semanas: number;
  desde?: number;
  nota?: string;
}
const laQueViene = (): string => sumaDias(lunesBase(), 7);
/** Whether next week has something to cook: a dinner out or a trip noted in it is no menu. */
const hayOtra = (): boolean => diasDe7(laQueViene()).some(hayPlatos);

/** How far the list can reach now. */
function alcances(): Alcance[] {
  const hoy = hoyISO();
  const quedan = 7 - ((diaSemana(hoy) + 6) % 7);
  const comido = HUECOS.some(id => S.plan[hoy]?.[id]?.comido);
  const esta = {
    texto: 'Lo que queda de esta semana',
    semanas: 1,
    nota: `${quedan === 1 ? 'solo hoy' : `de hoy al domingo, ${quedan} días`}${comido ? ', sin lo ya comido hoy' : ''}`,
  };
  return hayOtra()
    ? [
        esta,
        { texto: 'Solo la semana que viene', semanas: 1, desde: 1 },
        { texto: 'Las dos semanas', semanas: 2 },
      ]
    : [esta];
}

/** What the menu asks for, to the list, as far as one chooses. */
const hojaAlcanceCompra = () =>
  hoja(
    'Pasar a la compra',
    hayOtra() && semanaPlaneada(laQueViene())
      ? 'La semana que viene ya tiene menú'
      : 'Lo que falta para lo que viene',
    html`
      ${lista(
        alcances().map(({ texto, semanas, desde = 0, nota = '' }) =>
          fila(esc(texto), {
            tap: toque('compra-alcance', { n: String(semanas), d: String(desde) }),
            detalle: esc(nota),
            abre: true,
          }),
        ),
      )}
      <p class="hint">
        Solo entra lo que falta: se resta lo que hay en la despensa y lo que ya está en la lista, y no se cuenta ni lo de días pasados ni lo que hoy ya has marcado como comido.${
          hayOtra() &&
          html` Lo fresco de dentro de diez días aguanta mal, así que las dos semanas van bien para la despensa y regular para la verdura.`
        }
      </p>
    `,
  );

/** What the menu needs before the big shop, with the rest of its weeks: on a Sunday that is next week's menu. */
export function pasarLoDeAntes() {
  const { faltan } = faltanAntesDeCompra();
  pasarALaCompra(faltan.some(({ usos }) => usos.some(({ iso }) => iso >= laQueViene())) ? 2 : 1);
}

/** The week on screen to the list; from this week one chooses how far. */
export function desdePlan() {
  if (V.semana !== 1) hojaAlcanceCompra();
  else if (hayOtra()) pasarALaCompra(1, 1);
  else grave('La semana que viene no tiene menú todavía');
}
