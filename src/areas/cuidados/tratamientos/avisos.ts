// The doses of a treatment ring at their moment, each notice with what is still to be taken.

import { type FamiliaAvisos, modulo, type Pulsacion, S } from '../../../cascara';
import { ENSEGUIDA } from '../../../nucleo/avisos/cola';
import { luegoDe } from '../../../nucleo/avisos/luego';
import { cuando as enPalabras, horaMadrid, sumaDias } from '../../../nucleo/fechas';
import { alternarToma, tomasDeHoy } from '../../../nucleo/salud/botiquin';
import {
  loQuePudoPedir,
  loQueSePide,
  pedidasHasta,
  type TomaDebida,
  tomaDebida,
} from '../../../nucleo/salud/insistir';
import { diaDeLaNoche, esDeLaNoche, MOMENTOS_SUPL, type Momento } from '../../../nucleo/salud/tomas';
import { otraHora } from '../../viajes/servicios';
import { SECCIONES } from '../botiquin/acciones';
import { botiquin, destelloDeToma, OTRA_HORA, porTomar, tratamientoDe } from '../botiquin/estado';
import { ABRE_PARA_SEGUIR } from '../tomas';

/** Two weeks ahead: who answers from the lock screen may not open the app until the box is empty. */
const DIAS = 14;
/** Those of the second week only where the phone has room: an appointment rings once. */
const SEGUROS = 7;

interface Toma {
  id: string;
  momento: string;
}

/** In the tray, yesterday's notice looks like today's: whoever ticks on it is told so, and does not take two. */
const siEsDeAntes = ({ iso, pulsado, cuando }: Pulsacion): string =>
  iso < diaDeLaNoche(pulsado, horaMadrid(cuando)) ? ` (${enPalabras(iso, pulsado)})` : '';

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
    /** When the notice of a moment rings; or would ring again, once it has. */
    const suena = (iso: string, { id, hora }: Momento): number => {
      const at = Number(luegoDe(S.avisos.luego, `trat:${id}`, en(iso, hora)));
      return at >= ahora ? at : ahora + ENSEGUIDA;
    };
    return noches(DIAS).flatMap(iso =>
      tomasDeHoy(conAviso, iso, MOMENTOS_SUPL).flatMap(grupo => {
        const { m } = grupo;
        if (iso < hoy && !esDeLaNoche(m.id)) return [];
        const pendientes = porTomar({ ...grupo, iso }).map(({ t }) =>
          tomaDebida(t, iso, m, tratamientos, en),
        );
        const faltan = loQueSePide(pendientes, suena(iso, m));
        if (!faltan.length) return [];
        const sigue = faltan.some(({ t: { hasta } }) => !hasta || hasta > iso);
        const cambio = otraHora(iso, m.hora) ? `. ${OTRA_HORA}` : '';
        const pide = (unas: readonly TomaDebida[]) => unas.map(({ t }) => t.que).join(' · ') + cambio;
        return {
          title: m.nombre,
          body: pide(faltan),
          siYaSono: loQuePudoPedir(pendientes, faltan).map(pide),
          ...(sigue && { siEsElUltimo: ABRE_PARA_SEGUIR }),
          siSobra: iso >= seguros,
          insisteHasta: Math.max(...faltan.map(una => una.insisteHasta)),
          at: en(iso, m.hora),
          extra: {
            clave: `trat:${m.id}`,
            iso,
            hasta: pedidasHasta(faltan),
            trat: faltan.map(({ t }) => ({ id: t.id, momento: m.id })),
            ir: {
              pantalla: 'mod-botiquin',
              tab: 'tratamientos',
              destello: destelloDeToma(faltan[0]!.t.id, m.id),
            },
          },
        };
      }),
    );
  },
  alPulsar(pulsacion) {
    const { accion, extra, iso } = pulsacion;
    if (accion !== 'tomado' || !Array.isArray(extra.trat)) return null;
    const tomadas = (extra.trat as Toma[]).flatMap(({ id, momento }) => {
      const t = tratamientoDe(id);
      return t && !t.hecho?.[iso]?.includes(momento) ? [{ t, momento }] : [];
    });
    const [primera] = tomadas;
    if (!primera) return null;
    const que = tomadas.length > 1 ? `${tomadas.length} tomas del tratamiento` : `${primera.t.que}: tomado`;
    return {
      etiqueta: 'las tomas del tratamiento',
      claves: ['botiquin'],
      secciones: SECCIONES,
      hace() {
        for (const { t, momento } of tomadas) t.hecho = alternarToma(t.hecho, iso, momento);
      },
      texto: que + siEsDeAntes(pulsacion),
      destello: destelloDeToma(primera.t.id, primera.momento),
    };
  },
};
