// Three phones of one home, edited in any order and for a while without network, with writes refused and answers lost.

import { expect, test } from 'vitest';
import { azarDe } from '../azar';
import type { DelHogar, HuellasDelHogar } from '../tipos/hogar';
import { fusionarHogar, paraElHogar } from './fusion';
import { DOMINIOS } from './hogar';
import { aCampos, deCampos } from './valores';

const HOY = '2026-10-06';
const CLAVES = DOMINIOS.flatMap(({ claves }) => claves);
const TODO = { dominios: Object.fromEntries(DOMINIOS.map(({ id }) => [id, true])) };

const delHogar = (): DelHogar =>
  ({
    tareas: {},
    hechasPor: {},
    reparto: { partes: {}, cuando: '' },
    semana: '',
    ramitas: { apuntes: [] },
    asignaciones: { bano: '0' },
    compra: [
      { p: 'pan', cant: 1, u: '0', tienda: '0' },
      { p: 'leche', cant: 1, u: '0' },
    ],
    despensa: { arroz: { n: 1, desde: HOY, caduca: '0' } },
    congelador: [{ id: 'c', r: '0', raciones: 2 }],
    plan: { [HOY]: { comida: { r: '0' }, cena: { r: '0' } } },
    plantas: [{ id: 'p', notas: '0', riegos: [], abonos: [] }],
    mascotas: [{ id: 'm', vet: '0', raza: '0' }],
    cumples: { personas: [{ id: 'q', notas: '0', regalo: '' }] },
    bote: { apuntes: [{ id: 'g', iso: HOY, que: '0' }] },
    vehiculos: [{ id: 'v', compartido: true, nombre: '0', hitos: [] }],
  }) as never;

type Registro = Record<string, string>;
/** Where in the document a text stands that people change. What can be taken away is taken away once. */
type Sitio = [
  de: (S: DelHogar) => Registro | null | undefined,
  campo: string,
  quita?: (S: DelHogar) => unknown,
];
const de = (uno: unknown) => uno as Registro;
const SITIOS: Record<string, Sitio> = {
  duenio: [S => S.asignaciones, 'bano'],
  pan: [S => de(S.compra.find(({ p }) => p === 'pan')), 'u'],
  leche: [
    S => de(S.compra.find(({ p }) => p === 'leche')),
    'u',
    S =>
      S.compra.splice(
        S.compra.findIndex(({ p }) => p === 'leche'),
        1,
      ),
  ],
  tienda: [S => de(S.compra.find(({ p }) => p === 'pan')), 'tienda'],
  arroz: [S => de(S.despensa.arroz), 'caduca', S => delete S.despensa.arroz],
  racion: [S => de(S.congelador[0]), 'r', S => S.congelador.pop()],
  comida: [S => de(S.plan[HOY]?.comida), 'r', S => delete S.plan[HOY]?.comida],
  cena: [S => de(S.plan[HOY]?.cena), 'r', S => Object.assign(S.plan[HOY]!, { cena: null })],
  planta: [S => de(S.plantas[0]), 'notas', S => S.plantas.pop()],
  vet: [S => de(S.mascotas[0]), 'vet'],
  raza: [S => de(S.mascotas[0]), 'raza'],
  persona: [S => de(S.cumples.personas[0]), 'notas'],
  gasto: [S => de(S.bote.apuntes[0]), 'que', S => S.bote.apuntes.pop()],
  coche: [S => de(S.vehiculos[0]), 'nombre'],
};

interface Telefono {
  S: DelHogar;
  acordado: HuellasDelHogar;
  visto: number;
  /** The last write, and whether the document says that it has arrived: its answer may get lost. */
  enviado?: HuellasDelHogar;
  llegado?: boolean;
}

function vive(semilla: number) {
  const azar = azarDe(semilla);
  const uno = <T>(de: readonly T[]): T => de[Math.floor(azar() * de.length)]!;
  const nube = { datos: {} as Record<string, unknown>, version: 0 };
  const telefonos: Telefono[] = [0, 1, 2].map(n => ({
    S: n ? ({ ...delHogar(), asignaciones: {} } as DelHogar) : delHogar(),
    acordado: {},
    visto: -1,
  }));

  /** `entre` happens between reading and writing. */
  function pasa(telefono: Telefono, entre = () => {}, red = 'bien'): string[] {
    const { datos: leido, version } = nube;
    const { llegado, enviado, visto } = telefono;
    const { cambios, acordado } = fusionarHogar(telefono.S, leido, CLAVES, {
      hoy: HOY,
      remotoGana: version !== visto,
      acordado: { ...telefono.acordado, ...(llegado && enviado) },
    });
    Object.assign(telefono.S, cambios);
    const { datos, huellas } = paraElHogar(telefono.S, leido, TODO, { hoy: HOY, acordado });
    Object.assign(telefono, { acordado, visto: version, enviado: huellas, llegado: false });
    const claves = Object.keys(datos);
    const campos = JSON.parse(JSON.stringify(aCampos(datos)));
    if (claves.length) entre();
    if (!claves.length || red === 'sin red' || nube.version !== version) return claves;
    nube.datos = { ...nube.datos, ...deCampos(campos) };
    nube.version++;
    telefono.llegado = true;
    if (red === 'bien')
      Object.assign(telefono, { acordado: { ...acordado, ...huellas }, visto: nube.version });
    return claves;
  }

  for (const telefono of telefonos) pasa(telefono);

  // Each text, and the one that whoever wrote it was looking at. Taking something away writes ''.
  const escritos = Object.fromEntries(Object.keys(SITIOS).map(sitio => [sitio, [] as [string, string][]]));
  for (let paso = 1; paso < 40; paso++) {
    const telefono = uno(telefonos);
    if (azar() < 0.4) {
      pasa(
        telefono,
        azar() < 0.3 ? () => pasa(uno(telefonos)) : undefined,
        uno(['bien', 'bien', 'sin red', 'sin respuesta']),
      );
      continue;
    }
    const nombre = uno(Object.keys(SITIOS));
    const [donde, campo, quita] = SITIOS[nombre]!;
    const antes = donde(telefono.S)?.[campo];
    if (antes === undefined) continue;
    const seQuita = quita && azar() < 0.2 && !escritos[nombre]!.some(([texto]) => !texto);
    if (seQuita) quita(telefono.S);
    else donde(telefono.S)![campo] = String(paso);
    escritos[nombre]!.push([seQuita ? '' : String(paso), antes]);
  }
  for (const telefono of [...telefonos, ...telefonos]) pasa(telefono);
  return { telefonos, escritos, escriben: telefonos.flatMap(telefono => pasa(telefono)) };
}

test.each(Array.from({ length: 50 }, (_, n) => n))(
  'life %i ends with all equal and nobody undone',
  semilla => {
    const { telefonos, escritos, escriben } = vive(semilla);
    expect(escriben).toEqual([]);
    for (const { S } of telefonos.slice(1)) expect(S).toEqual(telefonos[0]!.S);
    for (const [nombre, suyos] of Object.entries(escritos)) {
      const [donde, campo] = SITIOS[nombre]!;
      const queda = donde(telefonos[0]!.S)?.[campo] ?? '';
      // What somebody has seen and changed is gone; of what was written side by side, something stays.
      const ultimos = suyos
        .map(([texto]) => texto)
        .filter(texto => !suyos.some(([, antes]) => antes === texto));
      if (suyos.length) expect([nombre, ultimos]).toEqual([nombre, expect.arrayContaining([queda])]);
    }
  },
);
