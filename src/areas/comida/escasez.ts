import { S } from '../../cascara';
import { ico } from '../../iconos';
import { combinaDietas, ET_DIETA, ET_HUECO, HUECOS } from '../../nucleo/comida/planificador';
import { cuantos, esc, listar } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { huecosEscasos } from './contexto';
import { alergiasVetadas } from './hogar';

/** A warning that the household's own rules leave some slot with few recipes. */
export function avisoRecetario(): string {
  const escasos = huecosEscasos();
  const lista = HUECOS.filter(hueco => escasos[hueco] !== undefined).map(
    hueco => `${ET_HUECO[hueco].toLowerCase()} (${escasos[hueco]})`,
  );
  if (!lista.length) return '';
  const dieta = combinaDietas(S.perfil.dieta, '');
  const vetados = alergiasVetadas().size;
  const porque = [
    ...(dieta ? [`dieta ${ET_DIETA[dieta]}`] : []),
    ...(vetados ? [cuantos(vetados, 'alérgeno vetado', 'alérgenos vetados')] : []),
  ];
  return `Con ${listar(porque) || 'lo que has marcado'} quedan pocas recetas para ${lista.join(', ')}. El menú se va a repetir más de lo normal.`;
}
export const avisoRecetarioHTML = (): Html => {
  const aviso = avisoRecetario();
  return aviso ? html`<p class="hint">${ico('info', { tam: 14 })} ${esc(aviso)}</p>` : NADA;
};
