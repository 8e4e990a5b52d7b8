// Draws the exercises: node herramientas/gestos/dibuja.mjs [SHEET.html]
// Writes one SVG for each into public/dibujos/ejercicios, and a sheet with all of them, large and as in a row.

import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { POSES } from './poses.mjs';

const [TRONCO, MUSLO, PIERNA, BRAZO, ANTEBRAZO, PIE, CUELLO, CABEZA] = [25, 20, 19, 13, 13, 7, 10.5, 6.2];
const DESTINO = 'public/dibujos/ejercicios';

const rad = grados => (grados * Math.PI) / 180;
const r = n => Math.round(n * 10) / 10;
/** From a point, that far at a lean from upright. */
const hacia = ([x, y], largo, lado) => [x + largo * Math.sin(rad(lado)), y - largo * Math.cos(rad(lado))];
/** How far left and right the posture in hand reaches: what is drawn lies close together. */
let ancho = [];
const ocupa = (x, radio) => ancho.push(x - radio, x + radio);
const trazo = puntos => {
  for (const [x] of puntos) ocupa(x, 3);
  return `M${puntos.map(([x, y]) => `${r(x)} ${r(y)}`).join('L')}`;
};

/** Joint and end of a limb of two bones that reaches for a point, or as near as it gets. */
function miembro([x, y], [mx, my], a, b, lado) {
  const d = Math.hypot(mx - x, my - y) || 0.1;
  const [ux, uy] = [(mx - x) / d, (my - y) / d];
  const alcance = Math.min(d, a + b - 0.01);
  const medio = (a * a - b * b + alcance * alcance) / (2 * alcance);
  const alto = Math.sqrt(Math.max(0, a * a - medio * medio)) * lado;
  return [
    [x, y],
    [x + ux * medio - uy * alto, y + uy * medio + ux * alto],
    [x + ux * alcance, y + uy * alcance],
  ];
}

const circulo = (x, y, radio, clase) => {
  ocupa(x, radio + 1);
  return `<circle class="${clase}" cx="${r(x)}" cy="${r(y)}" r="${radio}"/>`;
};
const COSAS = {
  linea: (...puntos) =>
    `<path class="e" d="${trazo(Array.from({ length: puntos.length / 2 }, (_, i) => [puntos[2 * i], puntos[2 * i + 1]]))}"/>`,
  punto: (x, y, radio) => circulo(x, y, radio, 'f'),
  /** A bar with its plates, and a dumbbell, seen from their end */
  disco: (x, y) => circulo(x, y, 10, 'e') + circulo(x, y, 2.4, 'f'),
  pesa: (x, y) => circulo(x, y, 5.2, 'f'),
  /** A dumbbell from its side: lying, upright */
  pesaL: (x, y) =>
    `<path class="g" d="M${r(x - 7)} ${r(y - 3)}v6M${r(x + 7)} ${r(y - 3)}v6M${r(x - 7)} ${r(y)}h14"/>`,
  pesaV: (x, y) =>
    `<path class="g" d="M${r(x - 3)} ${r(y - 6)}h6M${r(x - 3)} ${r(y + 6)}h6M${r(x)} ${r(y - 6)}v12"/>`,
  kettlebell: (x, y) => circulo(x, y, 6.4, 'f'),
  /** A handle, and a bar to hang from, turned a little so that they show */
  barra: (x, y) => `<path class="g" d="M${r(x - 9)} ${r(y + 3)}l4-3h10l4 3"/>`,
  fija: (x, y) => `<path class="g" d="M${r(x - 14)} ${r(y)}h28"/>`,
};
const COSAS_EN_LA_MANO = new Set(['disco', 'pesa', 'pesaL', 'pesaV']);

function deLado({ c, t, m, m2, p, p2, codo = 1, rodilla = -1, cabeza = t, pie = 0, pie2 = 0, en = [] }) {
  const hombro = hacia(c, TRONCO, t);
  const pierna = (tobillo, punta) => {
    const huesos = miembro(c, tobillo, MUSLO, PIERNA, rodilla);
    return trazo([...huesos, hacia(huesos[2], PIE, punta + 90)]);
  };
  const brazo = mano => trazo(miembro(hombro, mano, BRAZO, ANTEBRAZO, codo));
  const mano = miembro(hombro, m, BRAZO, ANTEBRAZO, codo)[2];
  const cosas = en.map(cosa =>
    typeof cosa === 'string' ? COSAS[cosa](...mano) : COSAS[cosa[0]](...cosa.slice(1)),
  );
  const lejos = [p2 && pierna(p2, pie2), m2 && brazo(m2)].filter(Boolean).join('');
  const enMano = cosa => COSAS_EN_LA_MANO.has(typeof cosa === 'string' ? cosa : cosa[0]);
  return [
    ...cosas.filter((_, i) => !enMano(en[i])),
    lejos && `<path class="l" d="${lejos}"/>`,
    `<path class="t" d="${trazo([c, hombro])}"/>`,
    `<path d="${pierna(p, pie)}"/>`,
    // A rim of paper keeps the near arm apart from the trunk.
    `<path class="v" d="${brazo(m)}"/><path d="${brazo(m)}"/>`,
    circulo(...hacia(hombro, CUELLO, cabeza), CABEZA, 'h w'),
    ...cosas.filter((_, i) => enMano(en[i])),
  ].join('');
}

/** Seen from the front, both sides alike. `doblado`: the trunk leans towards whoever looks. */
function deFrente({ m: [dx, y], doblado }) {
  const [hombros, caderas] = doblado ? [46, 55] : [29, 54];
  const lados = [-1, 1].map(lado => {
    const hombro = [50 + lado * 9, hombros];
    const brazo = miembro(hombro, [50 + lado * dx, y], BRAZO, ANTEBRAZO, lado * (doblado ? -1 : 1));
    const tobillo = [50 + lado * 8, 92];
    return {
      d: trazo(brazo) + trazo([[50 + lado * 5, caderas], tobillo, [tobillo[0] + lado * 4, 93]]),
      mano: brazo[2],
    };
  });
  return [
    `<path class="t" d="M41 ${hombros}H59L55 ${caderas}H45Z"/>`,
    `<path d="${lados.map(({ d }) => d).join('')}"/>`,
    circulo(50, doblado ? hombros + 1 : hombros - 11, CABEZA, doblado ? 'h w' : 'h'),
    ...lados.map(({ mano }) => COSAS.pesa(...mano)),
  ].join('');
}

const ESTILO =
  'path,circle{fill:none;stroke:#24231c;stroke-width:5;stroke-linecap:round;stroke-linejoin:round}' +
  '.t{stroke-width:7}.h{fill:#24231c;stroke:none}.v{stroke:#fffdf9;stroke-width:9}.w{stroke:#fffdf9;stroke-width:2}.l{stroke:#aaa497}' +
  '.e,.g{stroke:#a64b2f;stroke-width:3}.g{stroke-width:4}.f{fill:#a64b2f;stroke:none}.s{stroke:#ddd6c8;stroke-width:2}' +
  '@media(prefers-color-scheme:dark){path,circle{stroke:#f2ede0}.h{fill:#f2ede0}.v,.w{stroke:#211f18}.l{stroke:#7d7666}' +
  '.e,.g{stroke:#e99b7e}.f{fill:#e99b7e}.s{stroke:#3b372c}}';

const HUECO = 10;
function dibujo(nombre, poses) {
  let x = 0;
  const figuras = poses.map(pose => {
    ancho = [];
    const figura = pose.frente ? deFrente(pose) : deLado(pose);
    const [de, a] = [Math.min(...ancho), Math.max(...ancho)];
    const en = x;
    x += a - de + HUECO;
    return `<g transform="translate(${r(en - de)})"><path class="s" d="M${r(de)} 96H${r(a)}"/>${figura}</g>`;
  });
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="-1 -9 ${r(x - HUECO + 2)} 107"><title>${nombre}</title><style>${ESTILO}</style>${figuras.join('')}</svg>\n`;
}

const { ejercicios } = JSON.parse(readFileSync('public/data/ejercicios.json', 'utf8'));
mkdirSync(DESTINO, { recursive: true });
const hoja = ejercicios.map(({ id, nombre }) => {
  if (!POSES[id]) throw new Error(`sin posturas: ${id}`);
  const svg = dibujo(nombre, POSES[id]);
  writeFileSync(`${DESTINO}/${id}.svg`, svg);
  const src = `data:image/svg+xml;base64,${Buffer.from(svg).toString('base64')}`;
  return `<figure><img src="${src}" height="110"><figcaption><img src="${src}" style="width:72px;height:48px;object-fit:contain"> ${nombre}</figcaption></figure>`;
});
if (process.argv[2])
  writeFileSync(
    process.argv[2],
    `<!doctype html><meta charset="utf-8"><meta name="color-scheme" content="light dark"><style>body{display:grid;grid-template-columns:repeat(6,1fr);gap:4px;font:13px sans-serif}figure{margin:0}figcaption{display:flex;align-items:center;gap:6px}</style>${hoja.join('')}`,
  );
