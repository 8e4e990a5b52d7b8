// What the widgets of the phone's home screen show, in words: they only paint texts. Lists are lines of one text.

import { modulo, producto, receta, S } from '../../cascara';
import { enCuanto, type Proximo, proximoConHora } from '../../nucleo/avisos/proximo';
import { ET_HUECO, HUECOS } from '../../nucleo/comida/huecos';
import { fechaLarga, hoyISO, minutosAhora } from '../../nucleo/fechas';
import { ctsCorto, cuantos, enEuros, listar } from '../../nucleo/formato';
import { anotar } from '../../nucleo/registro';
import type { HuecoId, HuecoPlan } from '../../nucleo/tipos/comida';
import { nombresMas, notaPorQueNo } from '../comida/servicios';
import { costeLista } from '../compra/servicios';
import { porGastar } from '../despensa/servicios';
import { disponibleDelMes } from '../finanzas/servicios';
import { eventosDe } from '../mes/servicios';
import { horaDeAviso, tareasDeHoy } from '../tareas/servicios';
import { viajeDe } from '../viajes/servicios';
import { loQueUrgeHoy } from './urge';

/** From here on what comes next is no alert yet. */
const PRONTO = 180;

const pendientesDe = (iso: string) => tareasDeHoy(iso).filter(({ hecha }) => !hecha);
const agendaDe = (iso: string) => eventosDe(iso).filter(({ fijo }) => !fijo);

/** The next event or task of a day, by now's clock. Meals have no hour. */
export function loProximoConHora(iso = hoyISO()): Proximo | null {
  try {
    const cosas = [
      ...agendaDe(iso).map(({ hora, que }) => ({ hora, que })),
      ...pendientesDe(iso).map(({ t }) => ({ hora: horaDeAviso(t.id, iso), que: t.nombre })),
    ].flatMap(({ hora, que }) => (hora && que ? [{ hora, que }] : []));
    return proximoConHora(cosas, minutosAhora());
  } catch (error) {
    anotar('widget-prox', error);
    return null;
  }
}

const conSusMas = (nombre: string, celda: HuecoPlan): string =>
  [nombre, ...nombresMas(celda).map(mas => mas.toLowerCase())].join(' · ');

function textoPlato(celda: HuecoPlan | null | undefined): string {
  const plato = receta(celda?.r);
  if (celda?.fuera) {
    const nombre = celda.porHabitual && (celda.nombre || plato?.nombre);
    return nombre ? `${nombre} · en el trabajo` : 'Fuera';
  }
  return celda && plato ? conSusMas(plato.nombre, celda) : 'Sin plan';
}

function laCompra(): { compra: string; compra_total: string } {
  const lineas = S.compra.filter(({ hecho }) => !hecho);
  const { euros, contadas } = costeLista();
  const precio = contadas ? ` · ${enEuros(Math.round(euros), 0)}` : '';
  return {
    compra: lineas
      .slice(0, 4)
      .map(({ nombre, p }) => nombre || (p ? producto(p).nombre : ''))
      .join('\n'),
    compra_total: lineas.length
      ? cuantos(lineas.length, 'cosa', 'cosas') + precio
      : 'Nada pendiente de comprar',
  };
}

/** The meals, tasks and events are those of `dia`; what presses, the shopping and the money are always now's. */
export function datosDelWidget(dia = hoyISO()) {
  const celda = (hueco: HuecoId) => S.plan[dia]?.[hueco];
  const platoDe = (hueco: HuecoId) => receta(celda(hueco)?.r);
  const texto = (hueco: HuecoId) => textoPlato(celda(hueco)) + notaPorQueNo(dia, hueco);
  // Whatever the hour: a breakfast that nobody marked is still to come.
  const toca = HUECOS.find(hueco => platoDe(hueco) && !celda(hueco)?.comido && !celda(hueco)?.fuera);
  const plato = toca && platoDe(toca);

  const tareas = tareasDeHoy(dia);
  const pendientes = pendientesDe(dia);
  const proximo = loProximoConHora(dia);
  const enBreve = proximo && proximo.min <= PRONTO;
  const urge = loQueUrgeHoy();
  const queda = modulo('finanzas') ? disponibleDelMes() : null;

  return {
    saludo: toca ? ET_HUECO[toca] : 'Hoy',
    comida: toca ? texto(toca) : 'Nada pendiente de comer',
    tareas: pendientes
      .slice(0, 3)
      .map(({ t }) => t.nombre)
      .join(' · '),
    fecha: fechaLarga(dia),
    casa_resto: tareas.length ? `Quedan ${pendientes.length} de ${tareas.length}` : 'Hoy no toca nada',
    desayuno: texto('desayuno'),
    // Lunch: the widgets call it so.
    almuerzo: texto('comida'),
    cena: texto('cena'),
    ...laCompra(),
    agenda: agendaDe(dia)
      .slice(0, 4)
      .map(({ hora, que }) => (hora ? `${hora} ${que}` : que))
      .join('\n'),
    dinero: queda === null ? '—' : `Quedan ${ctsCorto(queda)}`,
    dinero_detalle: queda === null ? '' : 'hasta fin de mes',
    caduca: viajeDe() ? '' : listar(porGastar(3)),
    urge,
    linea:
      (proximo && `${proximo.hora} ${proximo.que}`) ||
      (toca && plato && `${ET_HUECO[toca]} · ${plato.nombre}${notaPorQueNo(dia, toca)}`) ||
      urge ||
      'Hoy no queda nada',
    prox_hora: proximo?.hora ?? '',
    prox_que: proximo ? `${proximo.que} · ${enCuanto(proximo.min)}` : '',
    alerta: enBreve ? `${proximo.hora} · ${proximo.que}` : urge,
    urge_extra: enBreve ? urge : '',
    otros: HUECOS.filter(hueco => hueco !== toca)
      .map(hueco => `${ET_HUECO[hueco]}: ${textoPlato(celda(hueco))}`)
      .join('\n'),
    cuando: Date.now(),
  };
}
