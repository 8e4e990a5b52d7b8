// What comes back every few months rings as many days ahead as it says, at nine.

import { type CambioDeAviso, type FamiliaAvisos, type Pulsacion, S } from '../../cascara';
import { elCuando, instanteEn, sumaDias } from '../../nucleo/fechas';
import { compara } from '../../nucleo/orden';
import type { Recordatorio } from '../../nucleo/tipos/casa';
import { zonaDeDia } from '../viajes/servicios';
import {
  estadoRecordatorio,
  hacerRecordatorio,
  moverRecordatorio,
  recordatorioDe,
  recordatorios,
} from './estado';

const HORA = '09:00';
const claveDe = ({ id }: Recordatorio) => `rec:${id}`;

function alPulsar({ accion, extra, pulsado }: Pulsacion): CambioDeAviso | null {
  const r = recordatorioDe(String(extra.rec));
  // Done since then: an old notice has nothing more to say.
  if (!r || (!r.movida && (r.ultima ?? '') >= pulsado)) return null;
  const cambio = { claves: ['rec', 'recProp'], secciones: ['hoy', 'agenda'] } as const;
  if (accion === 'hecho')
    return {
      ...cambio,
      etiqueta: 'el recordatorio',
      hace: () => hacerRecordatorio(r.id, pulsado),
      texto: `${r.nombre}: hecho`,
      destello: `r:${r.id}`,
    };
  if (accion !== 'posponer') return null;
  const manana = sumaDias(pulsado, 1);
  const posponer = { ...cambio, etiqueta: 'posponer el recordatorio' };
  if ((estadoRecordatorio(r).vence ?? '') <= manana)
    return { ...posponer, texto: `${r.nombre}: mañana`, hace: () => moverRecordatorio(r.id, manana) };
  // Its date is still to come, and stays: only the notice comes again.
  return {
    ...posponer,
    texto: `${r.nombre}: te avisaré mañana`,
    claves: ['avisos'],
    hace: () => {
      const cuando = instanteEn(manana, HORA, zonaDeDia(manana, HORA))!.getTime();
      S.avisos.luego = { ...S.avisos.luego, [claveDe(r)]: cuando };
    },
  };
}

export const avisosDeRecordatorios: FamiliaAvisos = {
  tipo: 'rec',
  botones: 'REC',
  suenan: ({ ahora, en }) =>
    recordatorios()
      .map(r => ({ r, vence: estadoRecordatorio(r).vence ?? '' }))
      .filter(({ vence }) => vence)
      .sort((a, b) => compara(a.vence, b.vence))
      .map(({ r, vence }) => {
        const clave = claveDe(r);
        const avisa = sumaDias(vence, -r.aviso);
        const pendiente = Math.max(Number(en(avisa, HORA)), S.avisos.luego?.[clave] ?? 0) >= ahora;
        // With its warning over, or never to come, the day itself is left to ring on.
        const iso = pendiente ? avisa : vence;
        return {
          title: r.nombre,
          body: r.nota || ((dia: string) => `Toca ${elCuando(vence, dia)}`),
          at: en(iso, HORA),
          extra: {
            clave,
            iso,
            rec: r.id,
            ir: { panel: 'hoy', sub: 'mes', abrir: 'mes-recordatorios', destello: `r:${r.id}` },
          },
        };
      }),
  alPulsar,
};
