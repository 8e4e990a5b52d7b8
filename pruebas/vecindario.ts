// The settings and the map alone, among neighbours that say what was asked of them.

import { ajustes } from '../src/areas/ajustes';
import { mapa } from '../src/areas/mapa';
import { novedades } from '../src/areas/novedades';
import type { Area, Vecinos } from '../src/cascara';
import { empezar } from '../src/cascara/inicio';
import { RESTO } from '../src/resto';

const pedido: string[] = [];
const apunta =
  (que: string) =>
  (...con: unknown[]) =>
    void pedido.push([que, ...con].join(' '));

const vecindario: Area = {
  nombre: 'vecindario',
  inspeccion: { pedido: () => pedido.splice(0) },
  acciones: { 'escribir-diario': apunta('escribir-diario') },
  alGuardar: apunta('programarAvisos'),
  vecinos: {
    hayBote: () => true,
    hojaReceta: apunta('hojaReceta'),
    hojaTarea: apunta('hojaTarea'),
    irAFin: apunta('irAFin'),
    refrescarTareas: apunta('refrescarTareas'),
    programarAvisos: apunta('programarAvisos') as unknown as Vecinos['programarAvisos'],
    renderMascotas: apunta('renderMascotas'),
    renderBote: apunta('renderBote'),
    platosDelPlanCon: () => 2,
    tareasDeHoy: () => [{ hecha: true }, { hecha: false }],
    destinoDeTexto: texto => (texto ? { panel: 'casa' } : null),
    irADestino: apunta('irADestino'),
  },
};

/** The modules as the app offers them. */
const modulos = RESTO.map(
  ({ nombre, modulos = {} }): Area => ({
    nombre: `módulos de ${nombre}`,
    modulos: Object.fromEntries(
      Object.entries(modulos).map(([id, suyo]) => [
        id,
        { ...suyo, ...(suyo.alCambiar && { alCambiar: apunta(`alCambiar ${id}`) }) },
      ]),
    ),
  }),
);

void empezar([vecindario], async () => [...modulos, mapa, ajustes, novedades]);
