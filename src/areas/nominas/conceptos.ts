// The lines of a payslip, as the preview and the payslip's own sheet list them.

import { fila, lista } from '../../cascara';
import { cts, esc } from '../../nucleo/formato';
import { type Html, html, une } from '../../nucleo/html';
import type { ClaseConcepto, ConceptoNomina } from '../../nucleo/tipos/dinero';

const ET_CLASE: Partial<Record<ClaseConcepto, string>> = {
  irpf: 'IRPF',
  ss: 'Seguridad Social',
  mutualidad: 'Mutualidad',
  otra: 'Otra deducción',
};

export const cuanto = (cents: number): Html => html`<b class="importe">${cts(cents)}</b>`;

const linea = ({ nombre, codigo, cents, clase }: ConceptoNomina, conClase: boolean): Html =>
  fila(esc(nombre), {
    detalle: une([conClase && esc(ET_CLASE[clase] ?? clase), codigo && esc(`código ${codigo}`)], esc(' · ')),
    fin: cuanto(clase === 'retribucion' ? cents : -cents),
  });

/** What the payslip adds, then what it takes off. `deTodo`: the preview also counts them and names their class. */
export function listasDeConceptos(conceptos: readonly ConceptoNomina[] = [], deTodo = false): Html {
  const grupo = (titulo: string, delGrupo: readonly ConceptoNomina[]) =>
    delGrupo.length > 0 &&
    html`
      <section>
        <h3 class="grupo">${esc(titulo)}${deTodo && html` (${delGrupo.length})`}</h3>
        ${lista(delGrupo.map(uno => linea(uno, deTodo && uno.clase !== 'retribucion')))}
      </section>
    `;
  return html`
    ${grupo(
      'Retribuciones',
      conceptos.filter(c => c.clase === 'retribucion'),
    )}
    ${grupo(
      'Deducciones',
      conceptos.filter(c => c.clase !== 'retribucion'),
    )}
  `;
}
