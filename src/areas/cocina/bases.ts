// The bases: what each has to give, for which dishes, and how it keeps.

import {
  boton,
  botonIcono,
  D,
  fila,
  icoSeguro,
  lista,
  receta,
  recetas,
  rotulo,
  S,
  toque,
} from '../../cascara';
import { ico } from '../../iconos';
import { yaCongeladas } from '../../nucleo/cocina/bases';
import type { BaseCandidata } from '../../nucleo/cocina/sesion';
import { ET_HUECO } from '../../nucleo/comida/planificador';
import { aguantaDe } from '../../nucleo/comida/raciones';
import { DIAS3, diaSemana, fechaCorta, sumaDias } from '../../nucleo/fechas';
import { cuantos, esc, num } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { Receta } from '../../nucleo/tipos/comida';
import { avisoDe } from '../comida/servicios';
import { basesSesion, type CoreografiaSesion, deSuDia, hechaHacePoco } from './sesion';

const raciones = (n: number): string => cuantos(n, 'ración', 'raciones');

/** What has to be frozen, or comes too late for a base that cannot be. */
function repartoBase({ r, platos }: BaseCandidata, sesionIso: string): Html | false {
  const limite = sumaDias(sesionIso, aguantaDe(r) || 3);
  // A dish made in the session takes its share there.
  const aparte = platos.filter(({ iso, hueco }) => iso > limite && !S.plan[iso]?.[hueco]?.enSesion);
  const tarde = aparte.reduce((suma, plato) => suma + plato.raciones, 0);
  if (!tarde) return false;
  const seUsan = `${tarde === 1 ? 'se usa' : 'se usan'} después del ${fechaCorta(limite)}`;
  return r.congela
    ? esc(`${raciones(tarde)} al congelador al repartir en tarros: ${seUsan}. `)
    : html`
      <b class="urge">
        ${esc(`${raciones(tarde)} ${seUsan} y esta base no congela: mejor hacerla ese día. `)}
      </b>
    `;
}

function tarjetaBase(base: BaseCandidata, sesionIso: string): Html {
  const { nombre, r, tandas, platos } = base;
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('olla', { tam: 20 })}${esc(nombre)}</h3>
        <span class="pill">${num(base.raciones, 2)} rac.</span>
      </div>
      <p class="hint">
        ${tandas > 1 && esc(`Dan para ${num(r.raciones ?? 1, 2)} por tanda: hacen falta ${tandas} tandas. `)}
        ${repartoBase(base, sesionIso)}Se van en:
      </p>
      ${lista(
        platos.map(plato =>
          fila(esc(plato.nombre), {
            guia: rotulo(DIAS3[diaSemana(plato.iso)]!),
            detalle: html`
              ${avisoDe(plato.iso, plato.hueco)}
              ${esc(ET_HUECO[plato.hueco] + (plato.raciones > 1 ? ` · ${num(plato.raciones, 2)} raciones` : ''))}
            `,
            mandos: botonIcono(
              'info',
              `Ver la receta de ${plato.nombre}`,
              toque('ver-receta', { id: plato.id }),
            ),
          }),
        ),
      )}
    </section>
  `;
}

const recetasBase = (): Receta[] => recetas().filter(({ base }) => base);

/** What the session has to leave ready. */
export function bloqueBases({ bases, platos, sesionIso }: CoreografiaSesion): Html {
  const necesidades = basesSesion();
  const congeladas = yaCongeladas(necesidades).map(
    ({ id, raciones: n }) => `${(receta(id)?.nombre ?? id).toLowerCase()} (${raciones(n)})`,
  );
  const sobran = recetasBase().filter(({ id }) => !necesidades.has(id));
  const enOrden = recetasBase().flatMap(({ id }) => bases.find(base => base.id === id) ?? []);
  return html`
    ${
      platos.length > 0 &&
      html`
        <div class="acciones">
          ${
            bases.length > 0 &&
            boton('Pasar las bases a la compra', toque('bases-a-compra'), { clase: 'suave' })
          }
          ${!hechaHacePoco() && boton('Ya está hecha', toque('sesion-hecha'), { clase: 'ghost' })}
        </div>
      `
    }
    <section>
      <h3 class="grupo">Lo que hay que dejar hecho</h3>
      ${
        congeladas.length > 0 &&
        html`
          <section class="card">
            <h3>${ico('despensa', { tam: 20 })}Ya está en el congelador</h3>
            <p class="hint">${esc(congeladas.join(', '))}. No hace falta cocinarlo otra vez esta semana.</p>
          </section>
        `
      }
      ${enOrden.map(base => tarjetaBase(base, sesionIso))}
      ${
        !necesidades.size &&
        !platos.length &&
        html`
          <section class="card">
            <p>
              La semana que viene no usa ninguna base: todo son platos que se hacen al momento. <b>${esc(deSuDia('El domingo lo tienes libre.'))}</b>
            </p>
          </section>
        `
      }
      ${
        sobran.length > 0 &&
        html`
          <section class="card">
            <h3>${ico('info', { tam: 20 })}Esta semana, no</h3>
            <p class="hint">
              Ningún plato de esos días las usa. ${esc(deSuDia('Cocinarlas sería tirarlas el jueves.'))}
            </p>
            <p class="hint">${esc(sobran.map(({ nombre }) => nombre).join(' · '))}</p>
          </section>
        `
      }
    </section>
  `;
}

/** Their recipes, and the advice of the house: always there. */
export const bloqueRecetas = (): Html => html`
  <section>
    <h3 class="grupo">Las bases</h3>
    <div class="card">
      ${lista(
        recetasBase().map(r =>
          fila(esc(r.nombre), {
            tap: toque('ver-receta', { id: r.id }),
            guia: icoSeguro('olla', { tam: 22 }),
            detalle: esc(
              `${num(r.raciones ?? 1, 2)} raciones · ${aguantaDe(r)} días en la nevera${r.congela ? ' · congela' : ''}`,
            ),
            abre: true,
          }),
        ),
      )}
    </div>
  </section>
  <section class="card">
    <h3>${ico('info', { tam: 20 })}Que salga bien</h3>
    ${lista(D.platos_base.consejos.map(consejo => fila(esc(consejo), { clase: 'consejo' })))}
  </section>
`;
