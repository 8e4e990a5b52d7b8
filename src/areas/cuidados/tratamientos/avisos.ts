// The doses of a treatment ring at their moment, each notice with what is still to be taken.

import { type FamiliaAvisos, modulo, S } from '../../../cascara';
import { ENSEGUIDA } from '../../../nucleo/avisos/cola';
import { luegoDe } from '../../../nucleo/avisos/luego';
import { sumaDias } from '../../../nucleo/fechas';
import { alternarToma, tomasDeHoy } from '../../../nucleo/salud/botiquin';
import { insisteHasta, type TomaDebida, tocaOtraVez } from '../../../nucleo/salud/insistir';
import { esDeLaNoche, MOMENTOS_SUPL } from '../../../nucleo/salud/tomas';
import type { Tratamiento } from '../../../nucleo/tipos/cuidados';
import { otraHora } from '../../viajes/servicios';
import { SECCIONES } from '../botiquin/acciones';
import { botiquin, destelloDeToma, OTRA_HORA, porTomar, tratamientoDe } from '../botiquin/estado';

/** Two weeks ahead: who answers from the lock screen may not open the app until the box is empty. */
const DIAS = 14;
/** Those of the second week only where the phone has room: an appointment rings once. */
const SEGUROS = 7;

interface Toma {
  id: string;
  momento: string;
}

export const avisosDeTratamientos: FamiliaAvisos = {
  tipo: 'trat',
  botones: 'TOMA',
  // Folded into the notice of the morning, only "Con el desayuno" would be left of an antibiotic.
  fundible: false,
  insiste: true,
  suenan({ ahora, hoy, noches, en }) {
    if (!modulo('botiquin')) return [];
    const seguros = sumaDias(hoy, SEGUROS);
    const { tratamientos } = botiquin();
    const conAviso = tratamientos.filter(t => t.aviso);
    /** Before this one rings, or would ring again. Whoever is asked for two of the same may take them at once. */
    const tocaLaSiguiente = (una: TomaDebida) => {
      const otraVez = luegoDe(S.avisos.luego, `trat:${una.m.id}`, new Date(ahora + ENSEGUIDA));
      // On the day of a flight, breakfast there and lunch at home may be due at the same minute.
      return tocaOtraVez(una, tratamientos, en) <= Math.max(Number(otraVez), Number(en(una.iso, una.m.hora)));
    };
    return noches(DIAS).flatMap(iso =>
      tomasDeHoy(conAviso, iso, MOMENTOS_SUPL).flatMap(grupo => {
        const { m } = grupo;
        if (iso < hoy && !esDeLaNoche(m.id)) return [];
        const pendientes = porTomar({ ...grupo, iso }).map(({ t }) => t);
        const faltan = pendientes.filter(t => !tocaLaSiguiente({ t, iso, m }));
        if (!faltan.length) return [];
        const sigue = faltan.some(({ hasta }) => !hasta || hasta > iso);
        const cambio = otraHora(iso, m.hora) ? `. ${OTRA_HORA}` : '';
        const pide = (unos: readonly Tratamiento[]) => unos.map(({ que }) => que).join(' · ') + cambio;
        return {
          title: m.nombre,
          body: pide(faltan),
          siYaSono: pide(pendientes),
          ...(sigue && { siEsElUltimo: 'Abre Olva para que siga avisándote' }),
          siSobra: iso >= seguros,
          insisteHasta: insisteHasta(
            faltan.map(t => ({ t, iso, m })),
            tratamientos,
            en,
          ),
          at: en(iso, m.hora),
          extra: {
            clave: `trat:${m.id}`,
            iso,
            trat: faltan.map(({ id }) => ({ id, momento: m.id })),
            ir: {
              pantalla: 'mod-botiquin',
              tab: 'tratamientos',
              destello: destelloDeToma(faltan[0]!.id, m.id),
            },
          },
        };
      }),
    );
  },
  alPulsar({ accion, extra, iso }) {
    if (accion !== 'tomado' || !Array.isArray(extra.trat)) return null;
    const tomadas = (extra.trat as Toma[]).flatMap(({ id, momento }) => {
      const t = tratamientoDe(id);
      return t && !t.hecho?.[iso]?.includes(momento) ? [{ t, momento }] : [];
    });
    const [primera] = tomadas;
    if (!primera) return null;
    return {
      etiqueta: 'las tomas del tratamiento',
      claves: ['botiquin'],
      secciones: SECCIONES,
      hace() {
        for (const { t, momento } of tomadas) t.hecho = alternarToma(t.hecho, iso, momento);
      },
      texto: tomadas.length > 1 ? `${tomadas.length} tomas del tratamiento` : `${primera.t.que}: tomado`,
      destello: destelloDeToma(primera.t.id, primera.momento),
    };
  },
};
