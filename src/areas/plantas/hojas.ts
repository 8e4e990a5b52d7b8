import {
  boton,
  botonGuardar,
  botonIcono,
  botonQuitar,
  campoCuando,
  campoLista,
  campoTexto,
  delCatalogo,
  fila,
  hoja,
  lista,
  toque,
} from '../../cascara';
import { ico } from '../../iconos';
import { cuando, elCuando, fechaClara, hoyISO } from '../../nucleo/fechas';
import { cuantos, esc } from '../../nucleo/formato';
import { edadDe, estadoAbono, riegosOrdenados } from '../../nucleo/hogar/plantas';
import { html } from '../../nucleo/html';
import { deDondeSale, planta, riegoDe, textoRiego, tipoDeLaPlanta, tiposPlanta } from './estado';

export function hojaPlanta(id = '') {
  const p = planta(id);
  const tipo = p?.tipo ?? 'otra';
  hoja(
    p?.nombre ?? 'Nueva planta',
    p
      ? 'El tipo solo marca el punto de partida: manda cómo la riegas tú.'
      : 'Con el nombre y el tipo basta. El ritmo lo aprende sola.',
    html`
      <input type="hidden" id="pl-id" value="${esc(p?.id)}">
      ${campoTexto('pl-nombre', 'Nombre', p?.nombre, 'El potos del salón')}
      ${campoLista('pl-tipo', 'Qué planta es', delCatalogo(tiposPlanta(), tipo, 'Otra planta'), tipo)}
      ${campoTexto('pl-sitio', 'Dónde está', p?.sitio, 'Salón, junto a la ventana')}
      ${campoCuando('pl-desde', 'Desde', 'date', p?.desde || hoyISO())}
      ${campoTexto('pl-notas', 'Nota', p?.notas, 'Regalo de mi madre; le da el sol de tarde')}
      ${p && botonQuitar('Quitar esta planta', toque('quitar-planta', { id }))}
      ${botonGuardar(toque('guardar-planta'))}
    `,
  );
}

export function hojaVerPlanta(id: string | undefined) {
  const p = planta(id);
  if (!p) return;
  const tipo = tipoDeLaPlanta(p);
  const riego = riegoDe(p);
  const abono = estadoAbono(p, tipo, hoyISO());
  const dias = edadDe(p, hoyISO());
  const riegos = riegosOrdenados(p).slice(0, 8);
  const apuntes = [
    ['info', tipo.consejo],
    ['lapiz', p.notas],
    ['reloj', dias !== null && `En casa desde ${dias ? `hace ${cuantos(dias, 'día', 'días')}` : 'hoy'}.`],
  ].filter((uno): uno is [string, string] => !!uno[1]);
  const cuandoAbono =
    abono?.vence && abono.dias !== null
      ? abono.dias < 0
        ? ' · le tocaba'
        : ` · le toca ${elCuando(abono.vence)}`
      : '';
  hoja(
    p.nombre,
    [tipo.nombre, p.sitio].filter(Boolean).join(' · '),
    html`
      <input type="hidden" id="pl-ver" value="${esc(p.id)}">
      <section class="card">
        <h3>${ico('gota', { tam: 20 })}${esc(textoRiego(riego))}</h3>
        <p class="hint">
          ${esc(`${deDondeSale(riego)}.`.replace(/^./, letra => letra.toUpperCase()))}
          ${
            riego.origen === 'catalogo' &&
            esc(' Con tres riegos tuyos de esta época dejará de creerse el catálogo.')
          }
          ${riego.ultimo && esc(` La última vez, ${cuando(riego.ultimo)}.`)}
        </p>
      </section>
      ${boton('La acabo de regar', toque('regar', { id: p.id }), { clase: 'ancho' })}
      ${abono && boton(`Abonada${cuandoAbono}`, toque('abonar', { id: p.id }), { clase: 'suave ancho' })}
      ${
        apuntes.length > 0 &&
        html`
          <div class="card">
            ${lista(
              apuntes.map(
                ([icono, que]) =>
                  html`<p class="fila">${ico(icono, { tam: 20 })}<span class="fila-t">${esc(que)}</span></p>`,
              ),
            )}
          </div>
        `
      }
      ${
        riegos.length > 0 &&
        html`
          <section class="pila">
            <h3 class="grupo">Últimos riegos</h3>
            <div class="card">
              ${lista(
                riegos.map(dia =>
                  fila(esc(fechaClara(dia, hoyISO(), { larga: true })), {
                    mandos: botonIcono(
                      'cerrar',
                      `Quitar el riego del ${fechaClara(dia, hoyISO(), { larga: true })}`,
                      toque('quitar-riego', { id: p.id, k: dia }),
                    ),
                  }),
                ),
              )}
            </div>
          </section>
        `
      }
      ${boton('Editar', toque('editar-planta', { id: p.id }), { clase: 'ghost ancho' })}
    `,
  );
}
