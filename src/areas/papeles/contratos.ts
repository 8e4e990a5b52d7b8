// Contracts: until when each one binds. What it costs is read from the bank.

import {
  boton,
  botonAnadir,
  destelloDe,
  fila,
  icoSeguro,
  lista,
  modulo,
  plegable,
  pon,
  toque,
  vacio,
} from '../../cascara';
import { alMes, type Recurrente, subidasDe } from '../../nucleo/dinero/finanzas';
import { elCuando, hoyISO } from '../../nucleo/fechas';
import { cts, ctsCorto, esc } from '../../nucleo/formato';
import {
  antiguedadTexto,
  candidatosContrato,
  type EstadoContrato,
  estadoContrato,
  fijoDe,
} from '../../nucleo/hogar/papeles';
import { type Html, html } from '../../nucleo/html';
import type { Contrato } from '../../nucleo/tipos/modulos';
import { movimientos } from '../finanzas/servicios';
import { delDia, loQueCuesta, papeles, recsVivos, tipoContrato, tiposContrato } from './estado';

interface Proxima {
  dias: number;
  texto: string;
}
/** Until when it binds, or when it renews: what comes first. */
function proximaDe({ permanencia, renueva }: EstadoContrato): Proxima | null {
  const ata = permanencia &&
    !permanencia.pasada && {
      dias: permanencia.dias,
      texto: `permanencia hasta ${delDia(permanencia.fecha)}`,
    };
  const vuelve = renueva && { dias: renueva.dias, texto: `renueva ${elCuando(renueva.fecha)}` };
  if (!ata || !vuelve) return ata || vuelve;
  return ata.dias <= vuelve.dias ? ata : vuelve;
}

interface Vista {
  c: Contrato;
  rec: Recurrente | null;
  meses: number | null;
  proxima: Proxima | null;
}
function mira(c: Contrato, fijos: readonly Recurrente[]): Vista {
  const estado = estadoContrato(c, hoyISO());
  return { c, meses: estado.meses, rec: fijoDe(c, fijos), proxima: c.baja ? null : proximaDe(estado) };
}
const lejos = ({ proxima }: Vista): number => proxima?.dias ?? Number.POSITIVE_INFINITY;

function filaContrato(
  { c, rec, meses, proxima }: Vista,
  subida?: { antes: number; ahora: number; parte: number },
) {
  const que = [c.proveedor, rec && loQueCuesta(rec), antiguedadTexto(meses)];
  return fila(esc(c.nombre), {
    tap: toque('ver-contrato', { id: c.id }),
    guia: icoSeguro(tipoContrato(c.tipo).icono, { tam: 20 }),
    detalle: html`
      ${esc(que.filter(Boolean).join(' · '))}
      ${proxima && html`<br><span class="${esc(proxima.dias <= 30 ? 'pronto' : '')}">${esc(proxima.texto)}</span>`}
      ${
        subida &&
        html`
          <br>
          <span class="urge">
            ha subido de ${cts(subida.antes)} a ${cts(subida.ahora)} (${subida.parte} %)
          </span>
        `
      }
    `,
    abre: true,
    clase: destelloDe(`ct:${c.id}`),
  });
}

function tarjetaCandidatos(candidatos: ReturnType<typeof candidatosContrato>): Html {
  return html`
    <section class="card">
      <h3>${esc(candidatos.length === 1 ? '¿Es un contrato?' : '¿Son contratos?')}</h3>
      <p class="hint">Fijos del banco que parecen un contrato y no están apuntados.</p>
      ${lista(
        candidatos.map(({ rec, tipo }) =>
          fila(esc(rec.concepto), {
            guia: icoSeguro(tipo.icono, { tam: 20 }),
            detalle: esc(`${loQueCuesta(rec)} · ${rec.veces} cargos · ${tipo.nombre.toLowerCase()}`),
            bajo: html`
              <div class="acciones">
                ${boton('Sí, apuntarlo', toque('contrato-desde-fijo', { k: rec.huella }), { clase: 'mini suave', de: rec.concepto })}
                ${boton('No lo es', toque('contrato-fijo-no', { k: rec.huella }), { clase: 'mini ghost', de: rec.concepto })}
              </div>
            `,
          }),
        ),
      )}
    </section>
  `;
}

type Subidas = ReadonlyMap<string, ReturnType<typeof subidasDe>[number]>;
const tarjetaContratos = (vivos: readonly Vista[], total: number, subidas: Subidas): Html =>
  html`
    <section class="card">
      <div class="card-cab">
        <h3>Contratos</h3>
        ${total > 0 && html`<b class="importe">${ctsCorto(total)}/mes</b>`}
      </div>
      ${lista(vivos.map(una => filaContrato(una, una.rec ? subidas.get(una.rec.huella) : undefined)))}
    </section>
  `;

const NADA_FIRMADO = `El seguro del hogar, la fibra, la luz, el gimnasio: lo que pagas ya lo sabe Dinero. Lo que no sabe nadie es hasta cuándo te ata cada cosa, y eso es lo único que se apunta aquí. Cuando una permanencia esté a punto de acabar, Hoy lo dirá: es el momento de comparar sin penalización.`;

export function renderContratos() {
  const fijos = recsVivos();
  const { contratos, ignora } = papeles();
  const subidas = new Map(
    (fijos.length ? subidasDe(fijos, movimientos()) : []).map(subida => [subida.huella, subida]),
  );
  const candidatos = candidatosContrato(fijos, contratos, tiposContrato(), { ignora }).slice(0, 3);
  const vivos = contratos
    .filter(({ baja }) => !baja)
    .map(c => mira(c, fijos))
    .sort((a, b) => lejos(a) - lejos(b) || a.c.nombre.localeCompare(b.c.nombre, 'es'));
  const deBaja = contratos.length - vivos.length;
  // Two contracts may be on one bill.
  const pagados = new Map(vivos.flatMap(({ rec }) => (rec ? [[rec.huella, rec] as const] : [])));
  const total = [...pagados.values()].reduce((suma, { cents, periodo }) => suma + alMes(cents, periodo), 0);
  const hay = vivos.length > 0 || candidatos.length > 0;
  pon(
    'contratos-cuerpo',
    html`
      ${
        hay
          ? html`
            ${botonAnadir('Apuntar un contrato', toque('nuevo-contrato'))}
            <div class="tablero">
              ${candidatos.length > 0 && tarjetaCandidatos(candidatos)}
              ${vivos.length > 0 && tarjetaContratos(vivos, total, subidas)}
            </div>
          `
          : vacio(
              'papeles',
              'Lo que tienes firmado',
              html`
                ${esc(NADA_FIRMADO)}
                ${modulo('finanzas') && html` Con el extracto importado, los fijos que parecen contratos se proponen solos.`}
              `,
              boton('Apuntar un contrato', toque('nuevo-contrato')),
            )
      }
      ${
        deBaja > 0 &&
        html`
          <p class="hint">
            ${esc(
              deBaja === 1
                ? '1 dado de baja, que se queda por si vuelve a hacer falta.'
                : `${deBaja} dados de baja, que se quedan por si vuelve a hacer falta.`,
            )}
          </p>
          ${plegable({
            clave: 'ct-baja',
            etiqueta: 'Dados de baja',
            seccion: 'mod-papeles',
            html: html`
              <div class="card">
                ${lista(contratos.filter(({ baja }) => baja).map(c => filaContrato(mira(c, []))))}
              </div>
            `,
          })}
        `
      }
      <p class="hint">
        Lo que pagas sale del banco; aquí solo se apunta hasta cuándo te ata cada cosa.${modulo('coche') && html` Los del coche viven en Vehículos.`}
      </p>
    `,
  );
}
