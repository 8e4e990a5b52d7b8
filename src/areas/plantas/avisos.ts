import { type FamiliaAvisos, modulo } from '../../cascara';
import { avisosDeRiego } from '../../nucleo/avisos/hogar';
import { porRegar } from '../../nucleo/hogar/plantas';
import { fueraHoy } from '../viajes/servicios';
import { regarla } from './acciones';
import { planta, plantas, tiposPlanta } from './estado';

export const avisosDePlantas: FamiliaAvisos = {
  tipo: 'riego',
  botones: 'RIEGO',
  suenan: calendario =>
    modulo('plantas')
      ? avisosDeRiego(iso => (fueraHoy(iso) ? [] : porRegar(plantas(), tiposPlanta(), iso)), calendario)
      : [],
  alPulsar: ({ accion, extra, iso }) => {
    const secas = ((extra.plantas ?? []) as string[]).flatMap(id => {
      const p = planta(id);
      return p && !p.riegos.includes(iso) ? [p] : [];
    });
    if (accion !== 'regadas' || !secas.length) return null;
    return {
      etiqueta: 'regarlas',
      claves: ['plantas'],
      secciones: ['hoy', 'mod-seres', 'todo'],
      hace: () => {
        for (const { id } of secas) regarla(id, iso);
      },
      texto: secas.length === 1 ? `${secas[0]!.nombre}: regada` : `${secas.length} plantas regadas`,
      destello: `p:${secas[0]!.id}`,
    };
  },
};
