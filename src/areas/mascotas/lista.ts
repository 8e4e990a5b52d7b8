// Each animal: its tasks, its health book, its weight.

import { boton, claseVence, fila, icoSeguro, lista, pon, toque, vacio } from '../../cascara';
import { ico } from '../../iconos';
import { fechaClara, hoyISO } from '../../nucleo/fechas';
import { cuantos, esc } from '../../nucleo/formato';
import * as nucleo from '../../nucleo/hogar/mascotas';
import { type Html, html, NADA } from '../../nucleo/html';
import type { Mascota } from '../../nucleo/tipos/modulos';
import { kilos, mascotas, textoSanidad, tipoDeLaMascota, tiposMascota, unArticulo } from './estado';

function tareasEnCasa(m: Mascota): string {
  const n = m.tareas.filter(id => tipoDeLaMascota(m).tareas.some(t => t.id === id)).length;
  if (!n) return 'Sin tareas marcadas: no aparece en Casa';
  return `${cuantos(n, 'tarea suya', 'tareas suyas')} en Casa · unos ${nucleo.minutosAlDia(m, tiposMascota())} min al día`;
}

function quienEs(m: Mascota): Html {
  const tipo = tipoDeLaMascota(m);
  const edad = nucleo.edadEnPalabras(m, hoyISO());
  const peso = nucleo.pesoDe(m);
  const datos = [tipo.nombre, m.raza, edad].filter(Boolean).join(' · ') || 'Sin datos';
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${icoSeguro(tipo.icono, { tam: 20 })}${esc(m.nombre)}</h3>
        ${peso && html`<b class="importe">${esc(kilos(peso.kg))}</b>`}
      </div>
      <p class="hint">${esc(datos)}${!edad && esc(' · sin fecha de nacimiento')}</p>
      <p class="hint">${esc(tareasEnCasa(m))}</p>
      <div class="acciones">
        ${boton('Sus tareas', toque('tareas-mascota', { id: m.id }), { clase: 'mini suave', de: m.nombre })}
        ${boton('Editar', toque('editar-mascota', { id: m.id }), { clase: 'mini ghost', de: m.nombre })}
      </div>
    </section>
  `;
}

function cartilla(m: Mascota): Html {
  const { sanidad, nombre } = tipoDeLaMascota(m);
  const items = sanidad
    .map(item => ({ item, e: nucleo.estadoSanidad(item, m, hoyISO()) }))
    .sort((a, b) => (a.e.dias ?? 1e9) - (b.e.dias ?? 1e9));
  const apuntadas = items.filter(({ e }) => e.ultimo).length;
  return html`
    <section class="pila">
      <h3 class="grupo">
        Cartilla de ${esc(m.nombre)}
        ${items.length > 0 && html` · ${apuntadas} de ${items.length} apuntadas`}
      </h3>
      <div class="card">
        ${
          items.length
            ? lista(
                items.map(({ item, e }) =>
                  fila(esc(item.nombre), {
                    guia: ico('salud', { tam: 20 }),
                    detalle: html`<span class="${claseVence(e)}">${esc(textoSanidad(e))}</span>`,
                    ...(e.ultimo === hoyISO()
                      ? { fin: html`<span class="pill verde">hecho hoy</span>` }
                      : {
                          mandos: boton('Ya está hecho', toque('hecho-sanidad', { id: m.id, k: item.id }), {
                            clase: 'mini suave',
                            de: `${item.nombre}, ${m.nombre}`,
                          }),
                        }),
                  }),
                ),
              )
            : html`
              <p class="hint">
                ${esc(unArticulo(nombre))} no lleva cartilla: para esta especie el catálogo no trae ninguna vacuna ni revisión periódica, y no es que falte el dato. Lo que haga falta, apúntalo en las notas.
              </p>
            `
        }
      </div>
    </section>
  `;
}

function cuantoPesa(m: Mascota): Html {
  const peso = nucleo.pesoDe(m);
  const cambio =
    peso &&
    (peso.dif === null
      ? 'con una sola pesada no se puede decir hacia dónde va'
      : `${peso.dif > 0 ? '+' : ''}${kilos(peso.dif, peso.kg)} desde la anterior`);
  return html`
    <section class="pila">
      <h3 class="grupo">Peso</h3>
      <div class="card">
        ${fila(esc(peso ? kilos(peso.kg) : 'Sin pesadas.'), {
          detalle: peso ? esc(`${fechaClara(peso.iso, hoyISO(), { larga: true })} · ${cambio}`) : '',
        })}
        ${boton('Apuntar el peso', toque('pesar-mascota', { id: m.id }), { clase: 'mini suave', de: m.nombre })}
      </div>
    </section>
  `;
}

function otrosDatos({ vet, chip, notas }: Mascota): Html {
  const datos = [
    ['salud', vet],
    ['info', chip && `Chip ${chip}`],
    ['lapiz', notas],
  ] as const;
  return datos.some(([, texto]) => texto)
    ? html`
      <div class="card">
        ${lista(datos.map(([icono, texto]) => texto && fila(esc(texto), { guia: ico(icono, { tam: 20 }) })))}
      </div>
    `
    : NADA;
}

export function renderMascotas() {
  pon(
    'mascotas-cuerpo',
    mascotas().length
      ? html`
        ${mascotas().map(
          m => html`<div class="tablero">${quienEs(m)}${cartilla(m)}${cuantoPesa(m)}${otrosDatos(m)}</div>`,
        )}
        ${boton('Añadir otro animal', toque('nueva-mascota'), { clase: 'suave ancho' })}
      `
      : vacio(
          'pata',
          'Todavía no hay ninguna',
          html`
            Da de alta a tus animales y elige qué tareas tienen. Esas tareas entran en Casa junto a fregar y tender: cuentan en los minutos del día, se pueden posponer y se reparten si tienes casa compartida.
          `,
          boton('Añadir un animal', toque('nueva-mascota')),
        ),
  );
}
