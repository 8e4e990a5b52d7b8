// What is still to be taken rings at its hour; what is only taken when it helps never does.

import { type FamiliaAvisos, modulo } from '../../../cascara';
import { sumaDias } from '../../../nucleo/fechas';
import { cuantos } from '../../../nucleo/formato';
import { esDeLaNoche, primeraHora, trasMedianoche } from '../../../nucleo/salud/tomas';
import { ABRE_PARA_SEGUIR } from '../tomas';
import { SECCIONES } from './acciones';
import {
  alergiaA,
  apuntada,
  apuntarToma,
  nombreCorto,
  pendiente,
  suplDe,
  suplDeHoy,
  type TomaSupl,
} from './estado';

/** Today's and those of the next two days: the app may stay closed that long. */
const DIAS = 3;

/** Those of one moment ring together, at the hour of the first. */
const dicho = ({ s, hora }: TomaSupl, primera: string): string => {
  const notas = [hora !== primera && `a las ${hora}`, alergiaA(s)].filter(Boolean);
  return nombreCorto(s) + (notas.length ? ` (${notas.join('; ')})` : '');
};

export const avisosDeSuplementos: FamiliaAvisos = {
  tipo: 'supl',
  botones: 'TOMA',
  insiste: true,
  suenan: ({ hoy, noches, en }) =>
    !modulo('suplementos')
      ? []
      : noches(DIAS).flatMap(iso =>
          suplDeHoy(iso).flatMap(({ m, dentro }) => {
            const faltan = dentro.filter(pendiente);
            const hora = primeraHora(
              m.id,
              faltan.map(toma => toma.hora),
            );
            if (!hora || (iso < hoy && !esDeLaNoche(m.id))) return [];
            const nombres = faltan.map(toma => dicho(toma, hora));
            return {
              title: m.nombre,
              body: nombres.join(' · '),
              siEsElUltimo: ABRE_PARA_SEGUIR,
              enElDiario: `${m.nombre}: ${nombres.join(', ')}`,
              at: en(trasMedianoche(m.id, hora) ? sumaDias(iso, 1) : iso, hora),
              extra: {
                clave: `supl:${m.id}`,
                iso,
                supl: faltan.map(({ id }) => id),
                ir: { pantalla: 'mod-cuerpo', tab: 'suplementos', destello: `s:${faltan[0]!.id}` },
              },
            };
          }),
        ),
  alPulsar({ accion, extra, iso }) {
    if (accion !== 'tomado' || !Array.isArray(extra.supl)) return null;
    const tomados = extra.supl.flatMap(id => suplDe(String(id)) ?? []).filter(({ id }) => !apuntada(id, iso));
    const [primero] = tomados;
    if (!primero) return null;
    return {
      etiqueta: 'las tomas',
      claves: ['supl'],
      secciones: SECCIONES,
      hace() {
        for (const { id } of tomados) apuntarToma(id, iso);
      },
      texto:
        tomados.length > 1
          ? cuantos(tomados.length, 'toma apuntada', 'tomas apuntadas')
          : `${nombreCorto(primero)}: tomado`,
      destello: `s:${primero.id}`,
    };
  },
};
