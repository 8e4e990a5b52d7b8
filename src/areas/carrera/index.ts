import { type Area, basePuente, type Ctx, compartirTexto, mutar, toast } from '../../cascara';
import { fechaClara } from '../../nucleo/fechas';
import { num } from '../../nucleo/formato';
import { sesionTexto } from '../../nucleo/salud/carrera';
import { depCarrera } from '../deporte/servicios';
import { accionesAjustes, gruposAjustes } from './ajustes';
import { carreraDe, nombreTipo, tramosDeSesion } from './estado';
import { accionesGuia, pararGuia, sesionDe } from './guia';
import { usarBase } from './red';
import { hojaSalida, hojaTodasLasSalidas } from './salidas';
import { accionesStrava, refrescarStrava, tarjetaStrava } from './strava';
import { accionesTraer } from './traer';

function aplicarNivel({ b }: Ctx) {
  const vdot = Number(b.dataset.v) || null;
  mutar('el ritmo de trabajo', ['deporte'], ['hoy', 'mod-cuerpo'], () => {
    depCarrera().vdot = vdot;
  });
  toast(`Ritmos recalculados con VDOT ${num(vdot ?? 0, 1)}`, { conDeshacer: true });
}

async function compartir(ctx: Ctx) {
  const sesion = sesionDe(ctx);
  if (!sesion) return;
  const nombre = nombreTipo(sesion.tipo);
  const texto = sesionTexto(nombre, tramosDeSesion(sesion), { fecha: fechaClara(sesion.iso) });
  await compartirTexto(texto, `Sesión · ${nombre}`);
}

export const carrera: Area = {
  nombre: 'carrera',
  acciones: {
    ...accionesAjustes,
    ...accionesGuia,
    ...accionesStrava,
    ...accionesTraer,
    'dep-ver-salida': ({ id }) => hojaSalida(id),
    'dep-todas-salidas': hojaTodasLasSalidas,
    'dep-compartir-sesion': compartir,
    'dep-vdot-aplicar': aplicarNivel,
  },
  grupos: gruposAjustes,
  alCargarDatos: () => usarBase(basePuente()),
  alArrancar: () => refrescarStrava(),
  alVolver: () => refrescarStrava(),
  vecinos: { carreraDe, pararGuia, tarjetaStrava },
};
