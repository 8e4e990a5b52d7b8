// A household with five years of use: about 2 MB of document, 10,000 movements and 40 things to buy.

import datos from '../public/data/productos.json';
import { type Documento, S_VACIO } from '../src/estado/documento';
import { azarDemo, enriquecerDemo, semillaDemo } from '../src/nucleo/demo';
import { hoyISO, sumaDias } from '../src/nucleo/fechas';
import { MODULO_IDS } from '../src/nucleo/modulos';
import { centimos } from '../src/nucleo/tipos/dinero';

const DIAS = 5 * 365;
const MOVIMIENTOS = 10_000;

export function hogarGrande(hoy = hoyISO()): Documento {
  const azar = azarDemo(7);
  const S: Documento = { ...S_VACIO(), ...semillaDemo() };
  Object.assign(S, enriquecerDemo(S, hoy, azar));
  delete S.demoDe;
  S.despensaSembrada = true;
  for (const id of MODULO_IDS) S.perfil.modulos[id] = true;
  const dias = Array.from({ length: DIAS }, (_, i) => sumaDias(hoy, -i - 1));

  // What five years leave: the recent days repeat themselves backwards.
  const plan = Object.values(S.plan);
  const compras = S.compras;
  const tareas = Object.values(S.tareas);
  dias.forEach((iso, i) => {
    const dia = plan[i % (plan.length || 1)];
    if (dia) S.plan[iso] ??= dia;
    const compra = compras[i % (compras.length || 1)];
    if (compra && i % 7 === 0) compras.push({ ...compra, iso });
    tareas.forEach((tarea, j) => {
      if ((i + j) % 9 === 0) (tarea.hechas ??= []).push(iso);
    });
    S.salud.agua[iso] = i % 9;
    S.salud.energiaManual[iso] = 40 + (i % 60);
    if (i % 3 === 0)
      S.diario[iso] = {
        texto: 'Un día como otro, con su paseo y su cena. '.repeat(3),
      };
    const evento = S.eventos[0];
    if (evento && i % 3 === 0) S.eventos.push({ ...evento, id: `ev${i}`, fecha: iso });
  });

  S.compra = datos.productos
    .filter((_, i) => i % 9 === 0)
    .slice(0, 40)
    .map(({ id: p, nombre, pasillo, tienda, formato, unidad }) => ({
      p,
      nombre,
      pasillo,
      tienda,
      cant: formato,
      u: unidad,
      hecho: false,
      manual: true as const,
    }));

  const modelos = S.fin.movimientos;
  for (let i = modelos.length; i < MOVIMIENTOS; i++) {
    const modelo = modelos[i % Math.max(1, Math.min(modelos.length, 200))];
    S.fin.movimientos.push({
      concepto: 'Compra en el súper',
      sub: 'super',
      ...modelo,
      id: `m${i}`,
      fecha: dias[i % DIAS]!,
      cents: centimos(modelo?.cents ?? -1000 - (i % 9000)),
    });
  }
  return S;
}
