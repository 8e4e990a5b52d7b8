// How what is eaten compares with what a day asks for: bars, and one or two sentences.

import { esc, num } from '../formato';
import { type Html, html } from '../html';
import type { Macros, Objetivos } from '../tipos/comida';

export const MACROS = ['kcal', 'prot', 'carb', 'gras'] as const satisfies readonly (keyof Macros)[];
type Macro = (typeof MACROS)[number];

/** On the bars. */
export const ET_MACRO: Record<Macro, string> = {
  kcal: 'kcal',
  prot: 'proteína',
  carb: 'hidratos',
  gras: 'grasa',
};
/** On the fields one types them into. */
export const ET_CAMPO: Record<Macro, string> = {
  kcal: 'Calorías',
  prot: 'Proteína',
  carb: 'Hidratos',
  gras: 'Grasa',
};
const OBJ_MACRO = { kcal: 'kcal', prot: 'proteina', carb: 'carb', gras: 'gras' } as const;

export function barrasMacros(comido: Macros, objetivos: Objetivos): Html {
  return html`
    <div class="datos macros">
      ${MACROS.map(macro => {
        const objetivo = objetivos[OBJ_MACRO[macro]] ?? 0;
        const parte = objetivo ? (comido[macro] / objetivo) * 100 : 0;
        const falta = macro === 'prot' && objetivo > 0 && parte < 80;
        return html`
          <div class="dato">
            <b>${num(comido[macro])}${macro !== 'kcal' && esc(' g')}</b>
            <small>${esc(ET_MACRO[macro])} de ${num(objetivo)}</small>
            <div class="barra${falta && esc(' terracota')}">
              <i style="width:${esc(Math.min(100, parte).toFixed(1))}%"></i>
              ${
                parte > 100 &&
                html`
                  <i
                    class="exceso"
                    style="width:${esc(Math.min(100, parte - 100).toFixed(1))}%"
                    title="${num(parte - 100)} % por encima"
                  ></i>
                `
              }
            </div>
          </div>
        `;
      })}
    </div>
  `;
}

/** `media`: the figures are weekly averages. `yogur`: whether it may be proposed to who reads it. */
export function fraseMacros(
  { prot, kcal }: Pick<Macros, 'prot' | 'kcal'>,
  objetivos: Objetivos,
  { media = false, yogur = true } = {},
): string {
  const { proteina, kcal: tope } = objetivos;
  const frases: string[] = [];
  if (prot < proteina * (media ? 0.85 : 0.8))
    frases.push(
      media
        ? `De media te quedas en ${num(prot)} g de proteína, por debajo de los ${proteina} del objetivo.`
        : `Te faltan ${num(proteina - prot)} g de proteína.${yogur ? ' Un yogur skyr son 15.' : ''}`,
    );
  else
    frases.push(
      media ? `Objetivo de ${proteina} g de proteína cubierto de media.` : 'Objetivo de proteína cubierto.',
    );
  if (tope && kcal > tope * 1.1)
    frases.push(
      media
        ? `Y ${num(kcal - tope)} kcal al día por encima del objetivo: cambia el plato más grande de algún día.`
        : `Vas ${num(kcal - tope)} kcal por encima del objetivo: el «algo más» puede ser una pieza de fruta.`,
    );
  return frases.join(' ');
}

const PORCIONES = new Map([
  [1.25, 'ración y cuarto'],
  [1.5, 'ración y media'],
  [1.75, 'ración y tres cuartos'],
  [2, 'ración doble'],
]);

export const etiquetaPorcion = (factor: number | null | undefined): string =>
  PORCIONES.get(factor || 1) ?? `×${num(factor || 1, 2)} de ración`;
