import { describe, expect, it } from 'vitest';
import { type Html, marcado } from '../html';
import {
  areasApiladas,
  areasConEjes,
  barrasHSVG,
  barrasSVG,
  cascadaSVG,
  donutSVG,
  ejeX,
  ejeY,
  etiquetaCorta,
  leyenda,
  leyendaAreas,
  lineaConEjes,
  lineaSVG,
  marcasDe,
  type SerieArea,
} from './graficos';
import type { Valor } from './trazo';

const puntos = (...valores: Valor[]) => valores.map((v, i) => [`m${i}`, v] as const);
const serie = (...valores: Valor[]) => ({ puntos: puntos(...valores) });
const frio = (...valores: Valor[]): SerieArea => ({ ...serie(...valores), familia: 'frio' });
const calido = (...valores: Valor[]): SerieArea => ({ ...serie(...valores), familia: 'calido' });
/** All the values of one attribute, or of one style property, in order. */
const todos = (dibujo: Html, que: RegExp) => [...dibujo.matchAll(new RegExp(que, 'g'))].map(m => m[1]);
const textos = (bloque: Html) => todos(bloque, />([^<>]+)</);

it('many bars give up every second word on a narrow screen, and those with a figure keep theirs', () => {
  const meses = [1, null, 1, 1, 1, null, 1, null, 1, null];
  const dibujo = barrasSVG(
    meses.map((v, i) => ({
      etiqueta: marcado(`m${i}`),
      valores: [v],
      valorTexto: marcado(v ? `v${i}` : ''),
    })),
  );
  expect(todos(dibujo, /<small>(\w+)/)).toEqual(['m0', 'm2', 'm4', 'm6', 'm8']);
  expect(todos(dibujo, /<b>(\w+)/)).toEqual(['v0', 'v2', 'v4', 'v6', 'v8']);
  const cadaTres = barrasSVG(
    meses.map((v, i) => ({ etiqueta: i % 3 ? '' : marcado(`m${i}`), valores: [v] })),
  );
  expect(todos(cadaTres, /<small>(\w+)/)).toEqual(['m0', 'm3', 'm6', 'm9']);
});

describe('axes', () => {
  it.each([
    [0, 1237, [0, 500, 1000]],
    [-120, 1000, [-500, 0, 500, 1000]],
    [1.45, 1.55, [1.45, 1.5, 1.55]],
    [0, 90, [0, 50]],
    [2, 98, [50]],
    [-50, -10, [-40, -20]],
    [0.3, 0.6, [0.3, 0.4, 0.5, 0.6]],
    [7, 7, [7]],
    [Number.NaN, 4, [0]],
  ])('the marks from %d to %d are round', (min, max, marcas) => expect(marcasDe(min, max)).toEqual(marcas));

  it.each([
    [12_400, undefined, '12,4k'],
    [1_500_000, undefined, '1,5M'],
    [-2000, undefined, '-2k'],
    [850, undefined, '850'],
    [999_950, undefined, '1.000k'],
    [2.5, 2.5, '2,5'],
    [1.45, 0.05, '1,45'],
    [12_420, 20, '12,42k'],
    [1_002_500, 2500, '1,0025M'],
  ])('%d with step %s reads %s', (v, paso, texto) => expect(etiquetaCorta(v, paso)).toBe(texto));

  it('number the grid lines of the drawing they stand over', () => {
    const series = [serie(-120, 1000)];
    const alturas = todos(lineaSVG(series, { ejes: true, alto: 100 }), /graf-eje".*?y1="([\d.]+)"/);
    expect(todos(ejeY(series, { alto: 100 }), /top:([\d.]+)%/)).toEqual(alturas);
    expect(alturas).toEqual(['98', '66', '34', '2']);
  });

  it('always label the last point', () => {
    const etiquetas = Array.from({ length: 14 }, (_, i) => marcado(`m${i}`));
    expect(textos(ejeX(etiquetas))).toEqual(['m0', 'm3', 'm6', 'm9', 'm12', 'm13']);
    expect(ejeX(etiquetas.slice(0, 1))).toBe('');
  });
});

describe('lines', () => {
  it('stop at a gap: a lone value is a dot and nothing crosses to the next run', () => {
    const dibujo = lineaSVG([serie(5, null, 7, 8)], { ancho: 90 });
    expect(todos(dibujo, /cx="([\d.]+)"/)).toEqual(['0']);
    expect(todos(dibujo, /points="([^"]+)"/)).toEqual(['60,20.67 90,2']);
  });

  it.each([
    ['equal values cross the middle', [4, 4], {}, '0,30 100,30'],
    ['zero is brought into view', [45, 90], { ceroVisible: true }, '0,30 100,2'],
  ])('%s', (_, valores, opciones, linea) =>
    expect(todos(lineaSVG([serie(...valores)], opciones), /points="([^"]+)"/)).toEqual([linea]),
  );

  it('close the fill against the edge nearest to zero', () => {
    const relleno = (...v: Valor[]) =>
      todos(lineaSVG([serie(...v)], { relleno: true }), /graf-area" points="([^"]+)"/)[0];
    expect(relleno(-10, -5)).toBe('0,2 0,58 100,2 100,2');
    expect(relleno(5, 10)).toBe('0,58 0,58 100,2 100,58');
  });

  it('keep a band inside the drawing, and draw it only where both sides are known', () => {
    const banda = { baja: puntos(0, null), alta: puntos(20, 20) };
    const dibujo = lineaSVG([serie(10, 10)], { banda });
    expect(dibujo).not.toContain('graf-ic');
    expect(todos(dibujo, /points="([^"]+)"/)).toEqual(['0,30 100,30']);
    expect(lineaSVG([serie(10, 10)], { banda: { ...banda, baja: puntos(0, 0) } })).toContain(
      'points="0,2 100,2 100,58 0,58"',
    );
  });

  it('draw nothing when there is nothing to see', () => {
    for (const series of [[], [serie()], [serie(3)], [serie(3, null)], [serie(null, Number.NaN)]]) {
      expect(lineaConEjes(series)).toBe('');
    }
    expect(todos(lineaSVG([serie(1, null), serie(null, 2)]), /<(circle)/)).toHaveLength(2);
  });
});

describe('a screen reader', () => {
  const titulo = marcado('Peso');
  const dicho = (dibujo: Html) => /role="(\w+)" aria-label="([^"]+)"/.exec(dibujo)?.slice(1);

  it('hears the title, and nothing of a drawing without one', () => {
    expect(dicho(lineaSVG([serie(71.5, 74)], { titulo }))).toEqual(['img', 'Peso']);
    expect(dicho(barrasSVG([{ valores: [3] }], { titulo }))).toEqual(['img', 'Peso']);
    expect(lineaSVG([serie(71.5, 74)])).toContain('aria-hidden="true"');
  });

  it('reaches the months of a chart that is tapped, each by its name', () => {
    const nombres = ['Enero', 'Febrero'].map(marcado);
    const areas = areasApiladas([frio(5, 7), calido(1, 10)], { titulo, accion: 'mes', nombres });
    expect(dicho(areas)).toEqual(['group', 'Peso']);
    expect(areas).toMatch(/tabindex="0" role="button" aria-label="Febrero"/);
  });
});

describe('bars', () => {
  it('hang below the zero line when negative', () => {
    const bloque = barrasSVG([{ valores: [30] }, { valores: [-20] }], { negativo: true, tope: 100 });
    expect(bloque).toContain('--graf-cero:16.67%');
    expect(todos(bloque, /height:([\d.]+)%/)).toEqual(['25', '16.67']);
    expect(todos(bloque, /graf-b graf-s0( neg)?"/)).toEqual([undefined, ' neg']);
  });

  it('tell a gap from a zero', () => {
    const bloque = barrasSVG([{ valores: [null, undefined] }, { valores: [0] }]);
    expect(todos(bloque, /graf-g( vacia)?"/)).toEqual([' vacia', undefined]);
    expect(textos(bloque)).toEqual(['–']);
    expect(todos(bloque, /height:([\d.]+)%/)).toEqual(['0']);
  });

  it('stack against the tallest column', () =>
    expect(
      todos(
        barrasSVG([{ valores: [10, 30] }, { valores: [20, null] }], { apiladas: true }),
        /height:([\d.]+)%/,
      ),
    ).toEqual(['25', '75', '50', '0']));

  it('leave out the rows without a value, and colour the rest by their place', () => {
    const bloque = barrasHSVG([{ valor: 4 }, { valor: null }, { valor: -2 }, { valor: 1, serie: 5 }]);
    expect(todos(bloque, /(graf-s\d" style="width:[\d.]+%)/)).toEqual([
      'graf-s0" style="width:100%',
      'graf-s1" style="width:50%',
      'graf-s5" style="width:25%',
    ]);
  });

  it('walk a waterfall by kind and not by sign', () => {
    const tramos = [
      { cents: 2000, tipo: 'base' },
      { cents: -300 },
      { cents: 200, tipo: 'resta' },
      { cents: null },
      { cents: 1500, tipo: 'total' },
    ] as const;
    expect(todos(cascadaSVG(tramos), /bottom:([\d.]+%;height:[\d.]+%)/)).toEqual([
      '0%;height:100%',
      '85%;height:15%',
      '75%;height:10%',
      '0%;height:75%',
    ]);
  });
});

describe('stacked areas', () => {
  const bandas = (series: SerieArea[], opciones = {}) =>
    todos(areasApiladas(series, { alto: 104, ancho: 104, ...opciones }), /graf-apilada".*?points="([^"]+)"/);

  it('stack cold upward and warm downward, and skip a gap without shifting what lies above', () => {
    expect(bandas([frio(30, 30, null, 30), frio(20, 20, 20, 20), calido(50, 50, 50, 50)])).toEqual([
      '0,22 30,22 30,52 0,52',
      '0,2 30,2 60,32 90,2 90,22 60,52 30,22 0,22',
      '0,102 30,102 60,102 90,102 90,52 60,52 30,52 0,52',
    ]);
  });

  it('fade the colours that come round again', () => {
    const dibujo = areasApiladas(Array.from({ length: 10 }, () => frio(1, 1)));
    expect(todos(dibujo, /fill:var\(([^)]+)\)/).slice(2, 5)).toEqual([
      '--salvia-deep',
      '--salvia',
      '--pizarra',
    ]);
    expect(todos(dibujo, / opacity="([\d.]+)"/)).toEqual([
      '0.85',
      '0.85',
      '0.85',
      '0.6',
      '0.6',
      '0.6',
      '0.35',
      '0.35',
      '0.35',
      '0.25',
    ]);
  });

  it('hold the net line inside, with the axis numbered like the grid', () => {
    const bloque = areasConEjes([frio(100, 100), calido(10, 10)], { linea: serie(1900, -90), alto: 100 });
    expect(textos(bloque)).toEqual(['-1k', '0', '1k']);
    expect(todos(bloque, /graf-neto" points="([^"]+)"/)).toEqual(['0,2 86,67.88']);
    expect(areasApiladas([frio(100, 100, 100)], { linea: serie(null, 50, null) })).not.toContain('graf-neto');
  });

  it('offer a tap zone for every point and mark the open one', () => {
    const trece = frio(...Array.from({ length: 13 }, () => 1));
    const dibujo = areasApiladas([trece], {
      accion: 'ver',
      rango: 'super',
      desde: 4,
      marcado: 0,
      ancho: 134,
    });
    expect(dibujo).toContain(
      'data-rango="super" data-n="13" data-margen="14" data-ancho="134" data-desde="4"',
    );
    expect(todos(dibujo, /data-i="(\d+)"/)).toHaveLength(13);
    expect(todos(dibujo, /graf-marca" x="([\d.]+" y="0" width="[\d.]+)"/)).toEqual(['0" y="0" width="10']);
    for (const fuera of [13, 1.5, -1])
      expect(areasApiladas([trece], { marcado: fuera })).not.toContain('graf-marca');
  });

  it('draw nothing without a value above zero', () => {
    for (const series of [[], [frio(3)], [frio(0, 0), calido(null, 0)]])
      expect(areasConEjes(series)).toBe('');
  });

  it('keep a series that is switched off in the legend, ready to come back', () => {
    const series = ['a', 'b'].map(clave => ({ ...frio(1, 1), clave, nombre: marcado(clave) }));
    const conLista = leyendaAreas(series, { accion: 'apagar', apagadas: ['b'] });
    expect(leyendaAreas(series, { accion: 'apagar', apagadas: new Set('b') })).toBe(conLista);
    expect(todos(conLista, /aria-pressed="(\w+)"/)).toEqual(['true', 'false']);
    expect(todos(conLista, /opacity:([\d.]+)/)).toEqual(['0.85', '0.2']);
  });
});

describe('donut and legend', () => {
  const trozos = (...cents: number[]) => cents.map((c, i) => ({ nombre: marcado(`t${i}`), cents: c }));

  it('adds up the small slices into one', () => {
    const bloque = donutSVG(trozos(30, 20, 15, 10, 10, 5, 6, 4), { etiqueta: marcado('Gasto') });
    expect(bloque).toContain(
      'aria-label="Gasto: t0 30 %, t1 20 %, t2 15 %, t3 10 %, t4 10 %, t5 5 %, Lo demás 10 %"',
    );
    const colores = todos(bloque, /stroke:var\(([^)]+)\)/);
    expect([colores.length, colores[6]]).toEqual([7, colores[0]]);
  });

  it('places the arcs one after another', () =>
    expect(todos(donutSVG(trozos(1, 1, 2)), /dashoffset="([-\d.]+)"/)).toEqual(['0', '-94.25', '-188.5']));

  it('says nothing with a single slice', () => expect(donutSVG(trozos(5, 0, -3))).toBe(''));

  it('counts the colours of a legend among the names there are', () =>
    expect(todos(leyenda(['', marcado('a'), null, marcado('b')]), /(graf-s\d)/)).toEqual([
      'graf-s0',
      'graf-s1',
    ]));
});
