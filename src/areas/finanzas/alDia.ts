// The tab that Money opens on: what there is, how it goes, and what asks for a decision.

import { boton, pliegues, toque, vecinos } from '../../cascara';
import { type Html, html, NADA } from '../../nucleo/html';
import { enApp } from '../../plataforma';
import { bloqueAlertas } from './avisos';
import { bloqueSinCategoria } from './cola';
import { apuntarGasto, mesActual, plegFin, recurrentesDeHoy, tarjetaNeto, trozo } from './servicios';

/** A block of another area, inside its own guard; nothing while nobody has it. */
const ajeno = (nombre: string, pinta: (() => Html) | undefined | false): Html =>
  pinta ? trozo(nombre, pinta) : NADA;

const SIN_PREVISION = html`
  <p class="hint">Solo se sabe del mes en curso, en cuanto traes o apuntas algo de él.</p>
`;

export function vistaAlDia(): Html {
  const mes = mesActual();
  const recs = recurrentesDeHoy();
  const {
    bloqueSuperGrafico,
    bloqueFaltaMes,
    bloqueSugerenciaSub,
    tarjetaMes,
    tarjetaAgendaFin,
    bloquePrevision,
    bloquePagos,
    vistaCierre,
  } = vecinos;
  return html`
    ${apuntarGasto()}
    <div class="tablero">
      ${trozo('neto', () => tarjetaNeto({ conAtajo: true }))}
      ${ajeno('super', bloqueSuperGrafico)}
      ${ajeno('falta', bloqueFaltaMes)}
      ${trozo('sinCat', bloqueSinCategoria)}
      ${trozo('alertas', () => bloqueAlertas(recs))}
      ${ajeno('sugerencia', bloqueSugerenciaSub && (() => bloqueSugerenciaSub(recs)))}
      ${ajeno('mes', tarjetaMes && (() => tarjetaMes(mes)))}
    </div>
    ${pliegues(
      [
        tarjetaAgendaFin &&
          plegFin(
            'fin-agenda',
            'Lo que viene',
            'Recibos, cuotas y nómina de los próximos días',
            tarjetaAgendaFin,
            true,
          ),
        bloquePrevision &&
          plegFin(
            'fin-prevision',
            'Cómo va a acabar el mes',
            'Lo que falta por pagar y por cobrar',
            () => bloquePrevision(mes, recs) || SIN_PREVISION,
          ),
        enApp() &&
          bloquePagos &&
          plegFin(
            'fin-pagos',
            'Pagos cazados',
            'Lo que la app vio pagar y aún no está en el extracto',
            bloquePagos,
          ),
        vistaCierre &&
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
