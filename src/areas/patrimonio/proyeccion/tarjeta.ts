// «Dentro de unos años»: the curve, what moves it, and everything that it assumes.

import { boton, type Ctx, fila, lista, segmentos, toast, toque, V } from '../../../cascara';
import { mesCortoDe } from '../../../nucleo/dinero/finanzas';
import {
  type Banda,
  deflactar,
  enEurosDeHoy,
  etiquetasEje,
  impactoEventos,
  type Partida,
  type Proyeccion,
  type PuntoProyectado,
  RETIRO_PCT,
  rentaDeLoInvertido,
  supuestosDe,
} from '../../../nucleo/dinero/proyeccion';
import { hoyISO } from '../../../nucleo/fechas';
import { ctsCorto, esc, pct } from '../../../nucleo/formato';
import { lineaConEjes } from '../../../nucleo/graficos/graficos';
import { type Html, html, NADA, une } from '../../../nucleo/html';
import { cambiar, puntosEnEuros } from '../../finanzas/servicios';
import {
  bandaDelEscenario,
  type ContextoProyeccion,
  contextoProyeccion,
  type Falta,
  faltaParaProyectar,
  finalDe,
  proyGuardada,
} from './contexto';
import { losMandos, ponerEscenario } from './mandos';

const tarjetaFalta = ({ texto, boton: { accion, id, texto: que } }: Falta): Html =>
  html`
    <section class="card">
      <p class="hint">
        Aquí se ve cuánto tendrías dentro de unos años según lo que entra, lo que sale y lo que rinde lo invertido, y qué cambia si compras algo grande, amortizas o el mercado va peor. ${esc(texto)}
      </p>
      ${boton(que, toque(accion, { id }), { clase: 'ancho' })}
    </section>
  `;

/** The figures as they are shown: in the euros of each year, or in today's. */
interface Vista {
  serie: PuntoProyectado[];
  banda: Banda;
}
function enLosEurosDe({ resuelto }: ContextoProyeccion, { serie }: Proyeccion, banda: Banda): Vista {
  if (!V.proyEurosDeHoy) return { serie, banda };
  const deHoy = (lado: Banda['baja']) => lado.map((cents, k) => enEurosDeHoy(cents, resuelto.ipcPct, k));
  return {
    serie: deflactar(serie, resuelto.ipcPct),
    banda: { baja: deHoy(banda.baja), alta: deHoy(banda.alta) },
  };
}

function curva({ serie, banda }: Vista, anio: string): Html {
  const lado = (valores: Banda['baja']) =>
    puntosEnEuros(serie.map(({ mes }, k) => [mes, valores[k] ?? null]));
  return lineaConEjes([{ puntos: puntosEnEuros(serie.map(({ mes, neto }) => [mes, neto])) }], {
    alto: 96,
    ceroVisible: true,
    cadaX: 1,
    clase: 'graf-euros',
    titulo: esc(`Lo que tendrías, neto, mes a mes hasta ${anio}, con su banda`),
    banda: { baja: lado(banda.baja), alta: lado(banda.alta) },
    // A year so near to «hoy» would stand on it.
    etiquetas: etiquetasEje(serie).map((texto, i) => (i > 0 && i < serie.length / 8 ? '' : esc(texto))),
  });
}

const grupo = (titulo: string, cuerpo: Html): Html =>
  html`<section><h3 class="grupo">${esc(titulo)}</h3>${cuerpo}</section>`;

function hitos({ horizonte }: ContextoProyeccion, central: Proyeccion, { serie, banda }: Vista): Html {
  const edadHoy = horizonte.meses === null ? null : horizonte.edadHoy;
  const edadEn = (mes: string) =>
    edadHoy === null ? '' : ` · ${edadHoy + Number(mes.slice(0, 4)) - Number(hoyISO().slice(0, 4))} años`;
  return grupo(
    'Hitos',
    lista(
      central.hitos.map(({ k, mes, etiqueta }) => {
        const neto = serie[k]!.neto;
        const [baja, alta] = [banda.baja[k] ?? null, banda.alta[k] ?? null];
        return fila(esc(etiqueta), {
          detalle: html`
            ${esc(mesCortoDe(mes) + edadEn(mes))}
            ${
              baja !== null &&
              alta !== null &&
              baja !== alta &&
              html`<br>entre ${ctsCorto(baja)} y ${ctsCorto(alta)}`
            }
          `,
          fin: html`<b class="importe${neto < 0 && esc(' urge')}">${ctsCorto(neto)}</b>`,
        });
      }),
    ),
  );
}

function loQueDaria(invertido: number): Html {
  if (invertido <= 0) return NADA;
  return html`
    <p class="hint">
      Al final, lo invertido (${ctsCorto(invertido)}) daría unos <b>${ctsCorto(rentaDeLoInvertido(invertido))} al mes</b> retirando el ${pct(RETIRO_PCT)} al año${V.proyEurosDeHoy && esc(', en euros de hoy')}. Es una regla, no una promesa.
    </p>
  `;
}

const quitar = (accion: string, que: string, id?: string): Html =>
  boton('Quitar', toque(accion, { id }), { clase: 'mini ghost', de: que });

function gastosGrandes({ resuelto }: ContextoProyeccion, partida: Partida, meses: number): Html {
  if (!resuelto.eventos.length) return NADA;
  const impactos = impactoEventos(partida, resuelto, meses);
  return grupo(
    'Gastos grandes',
    lista(
      resuelto.eventos.map(({ id, nombre, mes, cents }, i) => {
        const { fuera, deltaFinal, agota } = impactos[i]!;
        const efecto = fuera
          ? 'fuera del horizonte'
          : `al final, ${ctsCorto(deltaFinal)} de neto${agota ? ' · ese mes se acaba el efectivo' : ''}`;
        return fila(esc(nombre), {
          detalle: html`${esc(mesCortoDe(mes))} · ${ctsCorto(cents)} · ${esc(efecto)}`,
          mandos: quitar('proy-quitar-evento', nombre, id),
        });
      }),
    ),
  );
}

function amortizacion({ resuelto: { amortiza } }: ContextoProyeccion, central: Proyeccion): Html {
  if (!amortiza) return NADA;
  const { cents, cada, desde, modo, deudaId } = amortiza;
  const acaba = central.deudas.find(({ id }) => id === deudaId)?.acaba;
  const que = `${ctsCorto(cents)} ${cada === 'una' ? 'una vez' : 'cada año'}`;
  const como = modo === 'cuota' ? 'bajando la cuota' : 'acortando el plazo';
  return grupo(
    'Amortización',
    lista([
      fila(esc(que), {
        detalle: esc(
          `desde ${mesCortoDe(desde)} · ${como}${acaba ? ` · se acaba en ${mesCortoDe(acaba)}` : ''}`,
        ),
        mandos: quitar('proy-quitar-amortizacion', que),
      }),
    ]),
  );
}

export function bloqueProyeccion(): Html {
  const c = contextoProyeccion();
  const falta = faltaParaProyectar(c);
  if (falta) return tarjetaFalta(falta);
  const { partida, horizonte, resultado, resuelto, base, origen } = c;
  if (!partida.ok || horizonte.meses === null || !resultado) return NADA;
  const { central } = resultado;
  const vista = enLosEurosDe(c, central, bandaDelEscenario(partida, resuelto, horizonte.meses));
  const anio = String(finalDe(horizonte)?.anio);
  const deHoy = !!V.proyEurosDeHoy;
  return html`
    <section class="card">
      <span class="pill">hasta ${esc(anio)}</span>
      ${curva(vista, anio)}
      ${segmentos('En qué euros', [
        ['Euros de cada año', !deHoy, toque('proy-euros', { k: 'anio' })],
        ['Euros de hoy', deHoy, toque('proy-euros', { k: 'hoy' })],
      ])}
      ${grupo(
        'Los mandos',
        html`${losMandos(c)}${boton('Volver a lo propuesto', toque('proy-reset'), { clase: 'mini ghost' })}`,
      )}
      ${hitos(c, central, vista)}
      ${loQueDaria(vista.serie.at(-1)!.invertido)}
      ${gastosGrandes(c, partida, horizonte.meses)}
      ${amortizacion(c, central)}
      <p class="hint">
        ${une(
          supuestosDe({
            partida,
            base,
            origen,
            esc: resuelto,
            horizonte,
            res: central,
            eurosDeHoy: deHoy,
            euros: ctsCorto,
            nombreMes: mesCortoDe,
          }).map(esc),
          esc(' '),
        )}
      </p>
      <div class="acciones">
        ${boton('Ajustar el escenario', toque('proy-ajustar'), { clase: 'suave ancho' })}
        ${boton('Añadir un gasto grande', toque('proy-evento'), { clase: 'suave ancho' })}
        ${partida.deudas.length > 0 && boton('Amortizar', toque('proy-amortizar'), { clase: 'suave ancho' })}
      </div>
    </section>
  `;
}

export const acciones = {
  'proy-quitar-evento': ({ id }: Ctx) => {
    cambiar('quitar un gasto grande', () => {
      const guardada = proyGuardada();
      ponerEscenario({ ...guardada, eventos: guardada.eventos.filter(evento => evento.id !== id) });
    });
    toast('Quitado', { conDeshacer: true });
  },
  'proy-quitar-amortizacion': () => {
    cambiar('quitar la amortización', () => ponerEscenario({ ...proyGuardada(), amortiza: null }));
    toast('Sin amortizar', { conDeshacer: true });
  },
};
