// Every icon, chart and shared piece in both themes. Only served in development: the app never loads it.
import {
  boton,
  botonAnadir,
  botonGuardar,
  botonIcono,
  botonQuitar,
  CASILLA,
  campoAnadir,
  campoContador,
  campoFichero,
  campoNumero,
  cargando,
  chip,
  contador,
  diasSemana,
  eleccion,
  fila,
  filaCasilla,
  filaInterruptor,
  lista,
  periodo,
  rotulo,
  segmentos,
  toque,
  vacio,
} from './cascara/piezas';
import { acomodarTableros } from './cascara/tablero';
import { ico, nombresIcono } from './iconos';
import { esc } from './nucleo/formato';
import {
  areasConEjes,
  barrasHSVG,
  barrasSVG,
  cascadaSVG,
  donutSVG,
  leyenda,
  leyendaAreas,
  lineaConEjes,
  lineaSVG,
  sparkline,
} from './nucleo/graficos/graficos';
import { type Html, html, marcado as m } from './nucleo/html';

const tarjeta = (titulo: string, ...dentro: Html[]) =>
  html`<section class="card"><h3>${esc(titulo)}</h3>${dentro}</section>`;
const puntos = (...valores: (number | null)[]) => valores.map((v, i) => [i, v] as const);
const meses = ['ene', 'feb', 'mar', 'abr', 'may', 'jun', 'jul', 'ago', 'sep', 'oct', 'nov', 'dic'].map(esc);
const fleco = m(
  '<span class="costura-fibra" aria-hidden="true"><svg viewBox="0 0 120 8" width="100%" height="8" preserveAspectRatio="none" fill="none" stroke="currentColor" stroke-width="1.2" stroke-linecap="round"><path d="M0 1 30 3.5 64 3.3 95 4 120 7"/></svg></span>',
);
const x = toque('x');
const series = [
  {
    clave: 'nomina',
    nombre: m('Nómina'),
    familia: 'frio',
    puntos: puntos(1820, 1820, 1820, 1850, 1850, 2900, 1850, 1850, 1850, 1850, 1850, 2900),
  },
  {
    clave: 'otros',
    nombre: m('Otros ingresos'),
    familia: 'frio',
    puntos: puntos(120, 0, 90, 200, 60, 140, null, 130, 80, 220, 100, 90),
  },
  {
    clave: 'casa',
    nombre: m('Casa'),
    familia: 'calido',
    puntos: puntos(820, 835, 810, 790, 780, 800, 790, 785, 800, 820, 840, 860),
  },
  {
    clave: 'resto',
    nombre: m('Todo lo demás'),
    familia: 'calido',
    puntos: puntos(640, 480, 520, 700, 610, 980, 1240, 900, 560, 530, 610, 1180),
  },
] as const;

const piezas = () => html`
  <h1>Buenos días</h1>
  <p class="hint">Lunes 3 de marzo</p>
  <div class="subtabs" role="tablist">
    <button class="on">Cocina</button>
    <button>Compra</button>
    <button>Tareas</button>
  </div>
  <div class="subtabs nivel-2" role="tablist">
    <button class="on">La semana</button>
    <button>Recetario</button>
    <button>Sesión de cocina</button>
  </div>
  <div class="avance-dia">
    <p class="hint">Llevas 5 de 8: casa 3 de 5, hábitos 2 de 3</p>
    <div class="barra"><i style="width:62%"></i></div>
  </div>
  ${periodo(m('Esta semana · lun 2 – dom 8'), { de: 'semana', despues: x })}
  ${campoAnadir({ id: 'anade', texto: 'Añadir un producto', accion: 'x', otros: botonIcono('codigo', 'Escanear', x, 22) })}
  <div class="tablero">
    ${tarjeta(
      'Hoy se come',
      html`
        <div class="lista platos">
          ${fila(m('Lentejas estofadas con verduras'), {
            guia: rotulo('Comida'),
            detalle: m('35 min · 28 g de proteína · sobra para el martes'),
            bajo: html`
              <button class="btn mini suave">${CASILLA}Lo comí</button>
              ${botonIcono('info', 'Ver la receta', x)}
              ${botonIcono('repetir', 'Cambiar de plato', x)}
            `,
            clase: 'comida toca',
          })}
          ${fila(m('Una manzana'), { tap: x, guia: rotulo('Merienda'), fin: ico('abajo', { tam: 18 }), clase: 'comida' })}
          ${fila(m('Tortilla de calabacín'), {
            guia: rotulo('Cena'),
            mandos: html`<button class="btn-ico" aria-pressed="true">${CASILLA}</button>`,
            clase: 'comida hecha',
          })}
        </div>
      `,
      html`
        <div class="datos">
          <div class="dato">
            <b>1.640</b>
            <small>kcal de 2.100</small>
            <span class="barra terracota"><i style="width:78%"></i></span>
          </div>
          <div class="dato">
            <b>92 g</b>
            <small>proteína</small>
            <span class="barra"><i style="width:84%"></i></span>
          </div>
          <div class="dato">
            <b>21 g</b>
            <small>fibra</small>
            <span class="barra ocre"><i style="width:60%"></i></span>
          </div>
        </div>
      `,
    )}
    ${tarjeta(
      'Filas que se tachan',
      lista([
        fila(m('Poner la lavadora'), {
          tap: html`${x} aria-pressed="true"`,
          guia: CASILLA,
          detalle: m('Cada 3 días'),
          clase: 'hecha',
        }),
        fila(m('Tender'), {
          tap: html`${x} aria-pressed="false"`,
          guia: CASILLA,
          detalle: m('Tras la lavadora'),
          fin: m('<span class="pill ambar">Hoy</span>'),
        }),
        fila(m('Tomates <span class="pill">×4</span>'), {
          tap: html`${x} aria-pressed="false"`,
          guia: CASILLA,
          detalle: m('mié, ensalada de tomate y 2 más'),
          mandos: html`<button class="precio">1,40 €</button>${botonIcono('puntos', 'Más de tomates', x)}`,
        }),
        fila(m('Arroz'), {
          tap: x,
          detalle: m('caduca en mayo'),
          mandos: contador(2, { etiqueta: 'Menos', tap: x }, { etiqueta: 'Más', tap: x }),
        }),
      ]),
    )}
    <section>
      <h3 class="grupo">Filas que llevan a otro sitio</h3>
      <div class="card">
        ${lista([
          fila(m('Plantas y animales'), {
            tap: x,
            guia: ico('hoja', { tam: 20 }),
            detalle: m('<i class="punto ambar"></i>2 por regar'),
            abre: true,
            clase: 'casa',
          }),
          fila(m('Entretenimiento'), {
            tap: x,
            guia: ico('entreno', { tam: 20 }),
            detalle: m('3 a medias'),
            abre: true,
            clase: 'vida',
          }),
          fila(m('Armario'), {
            tap: x,
            guia: ico('llave', { tam: 20 }),
            detalle: m('Sin prendas'),
            clase: 'vacia',
          }),
        ])}
      </div>
    </section>
    ${tarjeta(
      'Filas que eligen',
      lista([
        eleccion('El día de la compra', [['Los sábados', true, x]], { nota: 'La próxima, mañana.' }),
        filaInterruptor(x, true, 'Avisar antes', 'La víspera, para descongelar'),
        filaCasilla(x, true, 'Horno', 'Con grill', ico('horno', { tam: 20 })),
        fila(m('Días de tupper'), {
          bajo: diasSemana(
            'Días de tupper',
            d => d === 1 || d === 4,
            () => x,
          ),
        }),
      ]),
    )}
    ${tarjeta(
      'Marzo',
      html`
        <p class="cifra">1.240,50 € <small>de 1.600 €</small></p>
        <div class="barra ocre"><i style="width:77%"></i></div>
        ${lista([
          fila(m('Mercado de la plaza'), {
            tap: x,
            detalle: m('Comida · ayer'),
            fin: m('<b class="importe sale">−34,20 €</b>'),
          }),
          fila(m('Nómina'), {
            tap: x,
            detalle: m('28 de febrero'),
            fin: m('<b class="importe entra">+1.850,00 €</b>'),
          }),
        ])}
        <dl class="pares">
          <dt>Luz</dt>
          <dd>42,10 €</dd>
          <dt>Agua</dt>
          <dd>18,00 €</dd>
          <dt class="total">Suministros</dt>
          <dd class="total">60,10 €</dd>
        </dl>
      `,
    )}
    ${tarjeta(
      'Una receta propia',
      html`
        <div class="campo"><label>Nombre</label><input value="Arroz con lo que haya"></div>
        <div class="campos">
          ${campoNumero({ id: 'minutos', etiqueta: 'Minutos', valor: 30, unidad: 'min', entero: true })}
        </div>
        ${campoContador({ id: 'raciones', etiqueta: 'Raciones', valor: 2 })}
        <div class="campo">
          <span class="et">Cuándo</span>
          ${segmentos('Cuándo', [
            ['Comida', true, x],
            ['Cena', false, x],
            ['Las dos', false, x],
          ])}
        </div>
        <div class="campo"><label>Pasos</label><textarea placeholder="Uno por línea"></textarea></div>
        <label><input type="checkbox" checked> Se congela bien</label>
        <div class="chips">
          ${chip(m('Rápida'), x, true)}
          ${chip(m('De cuchara'), x, false)}
          ${chip(m('Añadir'), x)}
        </div>
        ${campoFichero({ id: 'foto', texto: 'Adjuntar una foto', acepta: 'image/*' })}
        ${botonQuitar('Quitar esta receta', x)}
        <div class="acciones">${boton('Guardar', x)}${boton('Cancelar', x, { clase: 'suave' })}</div>
        <div class="acciones">
          ${boton('Borrar la receta', x, { clase: 'peligro' })}
          ${boton('Toca otra vez', x, { clase: 'armado' })}
          ${boton('Ahora no', x, { clase: 'ghost' })}
          ${boton('Pequeño', x, { clase: 'mini suave' })}
        </div>
      `,
    )}
    <section class="card">
      <button class="hoy-costura" aria-expanded="true">
        <span class="et">${ico('reloj', { tam: 16 })}Lo que viene</span>
        ${fleco}
        <span class="ch abierta">${ico('adelante', { tam: 16 })}</span>
        <span class="que">El dentista el jueves y dos recibos antes del día cinco de abril</span>
      </button>
      <ol class="pasos">
        <li>Pica la cebolla y póchala a fuego lento diez minutos.</li>
        <li>Añade las lentejas, el laurel y el doble de agua.</li>
      </ol>
    </section>
    <div class="nota">
      ${ico('info', { tam: 20 })}
      <span>Es una estimación con tus tres últimas facturas.</span>
      <button class="btn mini ghost">Cambiar</button>
    </div>
    <div class="card alerta">
      <h3>${ico('aviso', { tam: 20 })}No he podido pintar la compra</h3>
      <p class="hint">El resto de la app sigue funcionando.</p>
      <button class="btn mini ghost">Reintentar</button>
    </div>
    <section class="card">
      ${vacio(
        'tupper',
        'El congelador está vacío',
        m('Lo que guardes al cocinar de más aparecerá aquí con su fecha.'),
        m('<button class="btn suave">Apuntar algo</button>'),
      )}
    </section>
    ${tarjeta('Lo que aún no está', cargando('Leyendo el ticket…'), botonGuardar(x))}
    ${tarjeta('El «añadir» de la pantalla', botonAnadir('Añadir un gasto', x))}
    ${tarjeta(
      'Charla',
      html`
        <div class="charla">
          <div class="burbuja mia">¿Qué ceno hoy?</div>
          <div class="burbuja">
            <p>Hoy toca <b>sopa</b>.</p>
            ${fila(m('Añadir fideos a la compra'), { tap: x, guia: ico('compra', { tam: 20 }), detalle: m('Añadir a la lista: Fideos'), abre: true, clase: 'propuesta' })}
          </div>
          <div class="burbuja fallo">No ha salido: sin red.</div>
        </div>
      `,
    )}
    ${tarjeta(
      'Mes',
      html`
        <div class="calendario">
          ${['L', 'M', 'X', 'J', 'V', 'S', 'D'].map(d => html`<small>${esc(d)}</small>`)}
          ${Array.from(
            { length: 21 },
            (_, i) =>
              html`
                <button
                  class="${esc([i === 2 && 'hoy', i === 9 && 'on', i > 13 && i < 18 && 'viaje'].filter(Boolean).join(' '))}"
                >
                  ${((i + 27) % 28) + 1}
                  <span class="puntos">
                    ${i % 3 === 0 && m('<i class="punto verde"></i>')}
                    ${i % 4 === 1 && m('<i class="punto rojo"></i>')}
                  </span>
                </button>
              `,
          )}
        </div>
      `,
      html`
        <div class="juntos">
          <div class="anillo" style="--v:64"><span>64<small>min</small></span></div>
          <div class="anillo terracota" style="--v:82"><span>7,4<small>horas</small></span></div>
        </div>
        <div class="acciones">
          <span class="pill verde">${ico('hoja', { tam: 12 })}</span>
          <span class="pill azul">Viaje</span>
          <span class="pill">Opcional</span>
        </div>
      `,
    )}
    ${tarjeta(
      'Peso',
      html`
        ${lineaConEjes([{ puntos: puntos(74.2, 74, 73.8, null, 73.9, 73.4, 73.1, 73.2, 72.8, 72.9, 72.5, 72.4) }], { etiquetas: meses, relleno: true })}
        <p>Esta semana ${sparkline(puntos(3, 5, 4, 6, 5, 8))} <b class="importe">72,4 kg</b></p>
      `,
    )}
    ${tarjeta(
      'Sueño y reposo',
      html`
        <div class="graf-caja">
          ${lineaSVG([{ puntos: puntos(7, 6.5, 7.2, 8, 7.4, 6.9, 7.6) }, { puntos: puntos(6, 5.8, 6.6, null, 6.2, 6.4, 6.1) }], { banda: { baja: puntos(6.5, 6.5, 6.5, 6.5, 6.5, 6.5, 6.5), alta: puntos(8, 8, 8, 8, 8, 8, 8) } })}
        </div>
        ${leyenda([m('Sueño'), m('Profundo')])}
      `,
    )}
    ${tarjeta(
      'Entra y sale',
      html`
        ${areasConEjes(series, { etiquetas: meses, accion: 'x', marcado: 5, linea: { puntos: puntos(480, 505, 580, 560, 520, 1260, -180, 295, 570, 720, 500, 950) } })}
        ${leyendaAreas(series, { accion: 'x', apagadas: ['otros'] })}
      `,
    )}
    ${tarjeta('Kilómetros', barrasSVG(['L', 'M', 'X', 'J', 'V', 'S', 'D'].map((d, i) => ({ etiqueta: esc(d), valores: [[5, null, 6.2, 0, null, 12, 3][i]], valorTexto: esc([5, '', '6,2', 0, '', 12, 3][i]) }))))}
    ${tarjeta(
      'Ahorro del mes',
      barrasSVG(
        [320, -180, 210, 90, -40, 260].map((v, i) => ({ etiqueta: meses[i], valores: [v] })),
        { negativo: true },
      ),
      barrasSVG(
        [1, 2, 3, 4].map(v => ({ etiqueta: esc(`S${v}`), valores: [v * 3, 8 - v, 4] })),
        { apiladas: true },
      ),
    )}
    ${tarjeta(
      'Del bruto al neto',
      cascadaSVG([
        { etiqueta: m('Bruto'), cents: 2400, tipo: 'base', valorTexto: m('2.400') },
        { etiqueta: m('IRPF'), cents: 380, valorTexto: m('380') },
        { etiqueta: m('Seg. Social'), cents: 155, valorTexto: m('155') },
        { etiqueta: m('Dietas'), cents: 90, tipo: 'suma', valorTexto: m('90') },
        { etiqueta: m('Neto'), cents: 1955, tipo: 'total', valorTexto: m('1.955') },
      ]),
    )}
    ${tarjeta(
      'En qué se va',
      donutSVG(
        [
          ['Casa', 820],
          ['Comida', 410],
          ['Transporte', 160],
          ['Ocio', 120],
          ['Ropa', 80],
          ['Salud', 60],
          ['Regalos', 40],
          ['Otros', 30],
        ].map(([n, c]) => ({ nombre: esc(n), cents: Number(c) })),
      ),
    )}
    ${tarjeta(
      'Por categoría',
      barrasHSVG(
        [
          ['Supermercado y mercado de barrio', 410],
          ['Restaurantes', 180],
          ['Café', 42],
        ].map(([n, c]) => ({ etiqueta: esc(n), valor: Number(c), valorTexto: html`${Number(c)} €` })),
      ),
    )}
    ${tarjeta(
      'Tintas',
      html`
        <div class="muestras">
          ${['salvia', 'salvia-deep', 'terracota', 'ocre', 'pizarra', 'rojo', 'muted', 'ink'].map(
            t => html`<div style="background:var(--${esc(t)})">${esc(t)}</div>`,
          )}
        </div>
      `,
    )}
  </div>
  <section class="card">
    <h3>${nombresIcono().length} iconos</h3>
    <div class="iconos">
      ${nombresIcono().map(n => html`<span>${ico(n, { tam: 24 })}${ico(n, { tam: 19 })}${esc(n)}</span>`)}
    </div>
  </section>
`;

const pedido = new URLSearchParams(location.search).get('tema');
document.body.innerHTML = html`
  ${(pedido ? [pedido] : ['claro', 'oscuro']).map(
    tema => html`<div class="tema pila ${esc(tema)}">${piezas()}</div>`,
  )}
`;
acomodarTableros();
