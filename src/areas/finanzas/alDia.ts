// The tab that Money opens on: what there is, how it goes, and what asks for a decision.

import { boton, pliegues, toque } from '../../cascara';
import { type Html, html } from '../../nucleo/html';
import { enApp } from '../../plataforma';
import { bloqueSugerenciaSub, tarjetaAgendaFin, vistaCierre } from '../fijos/servicios';
import { bloqueFaltaMes, bloquePrevision, bloqueSuperGrafico, tarjetaMes } from '../flujo/servicios';
import { bloquePagos } from '../pagos/servicios';
import { bloqueAlertas } from './avisos';
import { bloqueSinCategoria } from './cola';
import { apuntarGasto, mesActual, plegFin, recurrentesDeHoy, tarjetaNeto, trozo } from './servicios';

export function vistaAlDia(): Html {
  const mes = mesActual();
  const recs = recurrentesDeHoy();
  return html`
    ${apuntarGasto()}
    <div class="tablero">
      ${trozo('neto', () => tarjetaNeto({ conAtajo: true }))}
      ${trozo('super', bloqueSuperGrafico)}
      ${trozo('falta', bloqueFaltaMes)}
      ${trozo('sinCat', bloqueSinCategoria)}
      ${trozo('alertas', () => bloqueAlertas(recs))}
      ${trozo('sugerencia', () => bloqueSugerenciaSub(recs))}
      ${trozo('mes', () => tarjetaMes(mes))}
    </div>
    ${pliegues(
      [
        plegFin(
          'fin-agenda',
          'Lo que viene',
          'Recibos, cuotas y nómina de los próximos días',
          tarjetaAgendaFin,
          true,
        ),
        plegFin('fin-prevision', 'Cómo va a acabar el mes', 'Lo que falta por pagar y por cobrar', () =>
          bloquePrevision(mes, recs),
        ),
        enApp() &&
          plegFin(
            'fin-pagos',
            'Pagos cazados',
            'Lo que la app vio pagar y aún no está en el extracto',
            bloquePagos,
          ),
        plegFin('fin-cierre', 'Cierre del mes', 'Dar el mes por cerrado y repasarlo', vistaCierre),
      ],
      { ancha: true },
    )}
    <div class="acciones">
      ${boton('Traer un extracto', toque('importar-extracto'), { clase: 'suave ancho' })}
      ${boton('Sacar todo a un Excel', toque('exportar-excel'), { clase: 'suave ancho' })}
    </div>
    <p class="hint">
      Once hojas con todo lo que hay: el resumen, los meses, cada movimiento, las nóminas, el patrimonio, la cartera y lo que debes. Se queda en tu móvil.
    </p>
    <p class="hint">¿Las cuentas están tan desordenadas que no compensa arreglarlas?</p>
    ${boton('Empezar de cero en Dinero', toque('borrar-dinero-abrir'), { clase: 'ghost ancho' })}
  `;
}
