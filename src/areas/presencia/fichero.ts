// What the phone says on coming home: worked out here, for it cannot ask the app then.

import { modulo, receta, S } from '../../cascara';
import { type ContextoLlegada, type Franja, ficheroPresencia } from '../../nucleo/avisos/presencia';
import { hoyISO } from '../../nucleo/fechas';
import { anotar } from '../../nucleo/registro';
import { movil } from '../../plataforma';
import { notaPorQueNo } from '../comida/servicios';
import { porGastar } from '../despensa/servicios';
import { energia } from '../salud/servicios';
import { tareasDeHoy } from '../tareas/servicios';

function platoDe(iso: string, { hueco }: Franja): ContextoLlegada {
  const celda = hueco && S.plan[iso]?.[hueco];
  const plato = celda && !celda.comido && !celda.fuera && receta(celda.r);
  if (!plato) return {};
  const nombre = plato.nombre + notaPorQueNo(iso, hueco);
  // What is cooked already only has to be warmed up.
  if (celda.sobras || celda.cocinado) return { plato: nombre };
  return { plato: nombre, minutos: plato.minutos, base: !!celda.bases?.length, sesion: S.sesion?.dia };
}

function loDeCasa(iso: string): ContextoLlegada {
  return {
    tareas: tareasDeHoy(iso)
      .filter(({ hecha }) => !hecha)
      .map(({ t }) => t),
    caducan: porGastar(2),
    compra: S.compra.filter(linea => !linea.hecho).length,
    energia: energia(iso)?.valor,
  };
}

/** Leaves the messages of today for the phone's watcher. With arrivals off the file stays as it is. */
export function avisarAPresencia() {
  if (!movil.archivos || !modulo('presencia') || !S.avisos.llegada) return;
  try {
    const iso = hoyISO();
    const casa = loDeCasa(iso);
    const data = JSON.stringify(
      ficheroPresencia(iso, franja => (franja.hueco ? platoDe(iso, franja) : casa)),
    );
    movil.archivos
      .writeFile({ path: 'presencia.json', directory: 'DATA', encoding: 'utf8', data })
      .catch((error: unknown) => anotar('presencia', error));
  } catch (error) {
    anotar('presencia', error);
  }
}
