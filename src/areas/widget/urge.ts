// The one thing with a date that presses most. The order of the areas decides, not the days left.

import { cuando, elCuando } from '../../nucleo/fechas';
import { comoSeLlama } from '../../nucleo/hogar/cumples';
import { anotar } from '../../nucleo/registro';
import { cumplesQueAvisan } from '../cumples/servicios';
import { sanidadDeMascotas } from '../mascotas/servicios';
import { plantasQueUrgen } from '../plantas/servicios';
import { recordatoriosActivos } from '../recordatorios/servicios';
import { venceDelCoche } from '../vehiculos/servicios';
import { viajeDe } from '../viajes/servicios';

const toca = ({ vence, dias }: { vence: string | null; dias: number | null }): string =>
  `${(dias ?? 0) < 0 ? 'tocaba' : 'toca'} ${elCuando(vence ?? '')}`;

const FUENTES: readonly (() => string | undefined)[] = [
  () => recordatoriosActivos().map(({ r, e }) => `${r.nombre}: ${toca(e)}`)[0],
  () =>
    venceDelCoche().map(
      ({ tipo, e }) => `${tipo?.nombre ?? 'El coche'}: ${(e.dias ?? 0) < 0 ? 'vencida' : toca(e)}`,
    )[0],
  () => (viajeDe() ? [] : plantasQueUrgen()).map(({ p }) => `Riega ${p.nombre.toLowerCase()}`)[0],
  () => sanidadDeMascotas().map(({ item, m }) => `${item.nombre || 'Cartilla'} · ${m.nombre}`.trim())[0],
  () =>
    cumplesQueAvisan().map(({ p, fecha, dias }) =>
      p.festivo
        ? `${comoSeLlama(p)}: ${cuando(fecha)}`
        : dias
          ? `${p.nombre} cumple ${elCuando(fecha)}`
          : `Hoy cumple ${p.nombre}`,
    )[0],
];

export function loQueUrgeHoy(): string {
  try {
    for (const fuente of FUENTES) {
      const urge = fuente();
      if (urge) return urge;
    }
  } catch (error) {
    anotar('widget-urge', error);
  }
  return '';
}
