// The tab «Sueldo»: the salary's way from the payslip to what the month did with it.

import { boton, toque, V } from '../../../cascara';
import { ico } from '../../../iconos';
import { recorridoDelMes } from '../../../nucleo/dinero/salario';
import { type Html, html } from '../../../nucleo/html';
import {
  alterna,
  type Controles,
  cargosDeHoy,
  catsGasto,
  fin,
  mesActual,
  movimientos,
  tiraMeses,
  trozo,
} from '../../finanzas/servicios';
import { bloqueAnioSueldo } from './anio';
import { bloqueCascada } from './cascada';
import { bloqueDestino } from './destino';
import { apilado, bloqueConceptos } from './evolucion';

export function vistaSueldo(): Html {
  const mes = mesActual();
  const recorrido = recorridoDelMes(fin().nominas, movimientos(), mes, catsGasto(), { fijos: cargosDeHoy() });
  if (!recorrido)
    return html`
      ${tiraMeses()}
      <section class="card">
        <h3>${ico('trabajo', { tam: 20 })}De este mes no sé nada</h3>
        <p class="hint">
          Esta pantalla cruza dos cosas: lo que dice tu nómina y lo que dice tu banco. Con una sola ya cuenta la mitad; con las dos, el recorrido entero.
        </p>
        ${boton('Traer la nómina o el extracto', toque('importar-extracto'), { clase: 'ancho' })}
      </section>
    `;
  return html`
    ${tiraMeses()}
    <div class="tablero">
      ${trozo('cascada', () => bloqueCascada(recorrido, mes))}
      ${trozo('destino', () => bloqueDestino(recorrido))}
      ${trozo('anio', () => bloqueAnioSueldo(mes))}
      ${trozo('conceptos', () => bloqueConceptos(mes))}
    </div>
    <p class="hint">
      El bruto, el IRPF y las cotizaciones salen de la nómina que traes en PDF. Lo de abajo sale de tu banco. Ninguna de las dos cosas se estima.
    </p>
  `;
}

export const CONTROLES_SUELDO: Controles = {
  'cascada-periodo': ({ k }) => ({ finCascadaModo: k }),
  'sueldo-modo': ({ k }) => ({ finSueldoModo: k }),
  'conc-modo': ({ k }) => ({ finConcModo: k, finConcMes: '' }),
  'conc-tocar': ({ k }) => ({ finSinConcepto: alterna(V.finSinConcepto, k) }),
  'conc-mes': ({ b }) => {
    const mes = apilado(mesActual()).meses[Number(b.dataset.i)];
    return { finConcMes: !mes || mes === V.finConcMes ? '' : mes };
  },
};
