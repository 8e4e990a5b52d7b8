import { cuantos, mayuscula, num } from '../formato';
import type { Receta } from '../tipos/comida';
import { aguantaDe, esDivisible, type PlanRaciones } from './raciones';

interface NotaRaciones {
  texto: string;
  /** Something that the cook should know, not a mere explanation. */
  aviso: boolean;
  /** Cooking the recipe whole is another way. */
  entera: boolean;
}

const raciones = (n: number): string => cuantos(n, 'ración', 'raciones');
const seCocina = (n: number): string => `se ${n === 1 ? 'cocina' : 'cocinan'} ${num(n, 2)}`;

/** What becomes of the portions chosen for so many diners; null when they simply fit. */
export function notaDeRaciones(
  receta: Receta,
  comensales: number,
  rac: number,
  plan: PlanRaciones,
): NotaRaciones | null {
  const escritas = receta.raciones || 1;
  const comidas = Math.floor(rac / comensales);
  const sobran = rac - comidas * comensales;

  if (plan.reducida && rac === plan.rac) {
    const dias = aguantaDe(receta);
    const para = `${comidas === 1 ? 'una comida' : `${comidas} comidas`} para ${comensales}`;
    const nevera = dias && `, y aguanta ${dias === 1 ? 'un día' : `${dias} días`} en la nevera`;
    return {
      texto: `De sus ${raciones(escritas)} ${seCocina(rac)}: ${para}${nevera || ''}.`,
      aviso: true,
      entera: true,
    };
  }
  if (comidas && sobran > 0) {
    const cuanto = `${seCocina(rac)} y ${sobran === 1 ? 'sobra' : 'sobran'} ${raciones(sobran)}`;
    const destino = receta.congela ? ' — al congelador' : ', que hay que comerse aparte';
    return {
      texto: `${esDivisible(receta) ? mayuscula(cuanto) : `Esta no se puede partir: ${cuanto}`}${destino}.`,
      aviso: true,
      entera: false,
    };
  }
  if (comensales > escritas && rac > escritas && rac === plan.rac) {
    const tandas = plan.tandas === 1 ? 'se cocina 1 tanda' : `se cocinan ${plan.tandas} tandas`;
    const cuanto = esDivisible(receta) ? `se cocina para ${num(rac, 2)}` : tandas;
    return {
      texto: `Da ${raciones(escritas)} y en casa sois ${comensales}, así que ${cuanto}.`,
      aviso: false,
      entera: false,
    };
  }
  return null;
}
