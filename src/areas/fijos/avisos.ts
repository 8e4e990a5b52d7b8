// What Money rings for: a handful a month, each once, at its next hour. What belongs to the 1st is made ahead.

import { type CalendarioAvisos, type FamiliaAvisos, modulo, S, type Suena } from '../../cascara';
import { tocaRecordar } from '../../nucleo/dinero/cierre';
import {
  type EstadoNomina,
  frescuraPatrimonio,
  mesDeISO,
  mesMenos,
  presupuesto,
  subidasDe,
} from '../../nucleo/dinero/finanzas';
import { cadaCuanto, renovaciones } from '../../nucleo/dinero/suscripciones';
import { aISOMadrid, elCuando, sumaDias } from '../../nucleo/fechas';
import { cts, ctsCorto } from '../../nucleo/formato';
import { mesEnFrase } from '../../nucleo/meses';
import {
  catsGasto,
  estaIgnorado,
  faltaPorVer,
  fin,
  movimientos,
  nominasTardias,
  recurrentesDeHoy,
  sinBajas,
} from '../finanzas/servicios';
import { cierreDe } from './cierre';
import { deCadaCuanto, diasDeAviso } from './suscripciones/bloque';

/** The next 1st of a month whose ten o'clock is still to come. */
function proximoPrimero({ hoy, ahora, en }: CalendarioAvisos): string {
  const deEsteMes = `${mesDeISO(hoy)}-01`;
  const at = hoy === deEsteMes && en(hoy, '10:00');
  return at && at.getTime() >= ahora ? hoy : `${mesMenos(mesDeISO(hoy), -1)}-01`;
}

/** When something rings that does so once: at the hour that it was given, or at its next one. */
function suHora(clave: string, hora: string, { hoy, ahora, en, dias }: CalendarioAvisos): Date | null {
  const dada = S.avisos.unaVez?.[clave];
  if (dada) return new Date(dada);
  const at = en(hoy, hora);
  return at && at.getTime() >= ahora ? at : en(dias(2)[1]!, hora);
}

interface Unico {
  clave: string;
  hora: string;
  title: string;
  body: string;
  /** What having seen it writes down. */
  visto: { fin: string; valor: string } | { ignorar: string };
  ir: string;
  mes?: string;
  /** The last day on which it is still true. */
  hasta?: string;
}
function unaVez(
  { clave, hora, title, body, visto, ir, mes, hasta }: Unico,
  cuando: CalendarioAvisos,
): Suena[] {
  const at = suHora(clave, hora, cuando);
  const dia = at && aISOMadrid(at);
  if (!dia || (hasta && dia > hasta)) return [];
  return [
    {
      title,
      body,
      at,
      extra: { clave, iso: cuando.hoy, visto, ir: { fin: ir, ...(mes && { mes }) }, unaVez: true },
    },
  ];
}

function deLoQueFalta(cuando: CalendarioAvisos): Suena[] {
  const dia = proximoPrimero(cuando);
  const mes = mesMenos(mesDeISO(dia), 1);
  const faltan = faltaPorVer(mes);
  if (!faltan.length) return [];
  return [
    {
      title: `Cierra ${mesEnFrase(mes)}`,
      body: `${faltan[0]?.que === 'movimientos' ? 'Faltan' : 'Falta'} ${faltan.map(({ detalle }) => detalle).join(', ')}.`,
      at: cuando.en(dia, '10:00'),
      extra: {
        clave: `falta:${mes}`,
        iso: dia,
        visto: { fin: 'vistoFalta', valor: mes },
        ir: { fin: 'cierre', mes },
      },
    },
  ];
}

function delCierre(cuando: CalendarioAvisos): Suena[] {
  const mes = tocaRecordar(cuando.hoy, { vistoCierre: fin().vistoCierre });
  const cierre = mes && cierreDe(mes);
  if (!cierre || cierre.listo || cierre.cerrado || cierre.vacio) return [];
  const cosas = [...cierre.falta, ...cierre.noCuadra].slice(0, 3).map(({ texto }) => texto);
  if (!cosas.length) return [];
  return unaVez(
    {
      clave: `cierre:${mes}`,
      hora: '19:00',
      ir: 'cierre',
      mes,
      title: `Cierra ${mesEnFrase(mes)}`,
      body: `Falta: ${cosas.join(' · ')}`,
      visto: { fin: 'vistoCierre', valor: mes },
    },
    cuando,
  );
}

function deLaFoto(cuando: CalendarioAvisos): Suena[] {
  const dia = proximoPrimero(cuando);
  const ignorar = `foto:${mesDeISO(dia)}`;
  const { instantaneas, posiciones } = fin();
  if (!posiciones?.some(p => !p.cerrada) || estaIgnorado(ignorar)) return [];
  if (!frescuraPatrimonio(instantaneas, dia).toca) return [];
  return [
    {
      title: 'La foto del mes',
      body: 'Apunta cuánto tienes en cada sitio: es un minuto',
      at: cuando.en(dia, '10:00'),
      extra: { clave: `foto:${dia}`, iso: dia, visto: { ignorar }, ir: { fin: 'patrimonio' } },
    },
  ];
}

function deLosTopes(cuando: CalendarioAvisos): Suena[] {
  const mes = mesDeISO(cuando.hoy);
  return presupuesto(fin().presupuesto, movimientos(), mes, catsGasto())
    .filter(({ pasado, id }) => pasado && !estaIgnorado(`tope:${id}:${mes}`))
    .flatMap(({ id, nombre, usado, tope }) => {
      const clave = `tope:${id}:${mes}`;
      return unaVez(
        {
          clave,
          hora: '20:00',
          ir: 'presupuesto',
          visto: { ignorar: clave },
          hasta: `${mes}-31`,
          title: `${nombre}: te has pasado del tope`,
          body: `Llevas ${ctsCorto(usado)} de ${ctsCorto(tope)} este mes`,
        },
        cuando,
      );
    });
}

function deLaNomina(cuando: CalendarioAvisos): Suena[] {
  const { tardan, mes } = nominasTardias(cuando.hoy);
  const [primera, segunda] = tardan;
  if (!primera || mes <= (fin().vistoNomina ?? '')) return [];
  const deQuien = ({ concepto, dia, normal }: EstadoNomina) => `${concepto}: día ${dia}, ${ctsCorto(normal)}`;
  return unaVez(
    {
      clave: `nomina:${mes}`,
      hora: '19:00',
      ir: 'nomina',
      title: segunda ? 'Las nóminas no han llegado' : 'La nómina no ha llegado',
      body: segunda
        ? tardan.map(deQuien).join(' · ')
        : `Sueles cobrar el día ${primera.dia} · ${ctsCorto(primera.normal)}`,
      visto: { fin: 'vistoNomina', valor: mes },
    },
    cuando,
  );
}

/** Made ahead: the app may stay closed until a trial is over. One a day, while there is a day for each. */
function deRenovaciones({ hoy, ahora, en }: CalendarioAvisos): Suena[] {
  const { suscripciones, vistoRenovacion: visto } = fin();
  const { unaVez: dichas = {} } = S.avisos;
  let libre = Number(en(hoy, '10:00')) >= ahora ? hoy : sumaDias(hoy, 1);
  return renovaciones(suscripciones, hoy).flatMap(({ s, iso }) => {
    const valor = `${s.id}|${iso}`;
    const clave = `renov:${valor}`;
    if (valor === visto || dichas[clave]! < ahora) return [];
    const avisa = sumaDias(iso, -diasDeAviso());
    const dia = avisa > libre ? avisa : libre < iso ? libre : iso;
    if (dia >= libre) libre = sumaDias(dia, 1);
    return {
      title: `${s.nombre} se renueva ${elCuando(iso, dia)}`,
      body: `${ctsCorto(s.cents)} · ${deCadaCuanto(s)}`,
      at: en(dia, '10:00'),
      extra: {
        clave,
        iso: dia,
        visto: { fin: 'vistoRenovacion', valor },
        ir: { fin: 'suscripciones' },
        unaVez: true,
      },
    };
  });
}

function deSubidas(cuando: CalendarioAvisos): Suena[] {
  const [mayor] = subidasDe(sinBajas(recurrentesDeHoy()), movimientos());
  if (!mayor || mayor.huella === fin().vistoSubida) return [];
  const { huella, concepto, antes, ahora, alAnio, periodo } = mayor;
  const cada = !periodo || periodo === 'mes' ? 'al mes' : cadaCuanto(periodo);
  // A small one hides in whole euros.
  const precio = ctsCorto(antes) === ctsCorto(ahora) ? cts : ctsCorto;
  return unaVez(
    {
      clave: `subida:${huella}`,
      hora: '20:00',
      ir: 'fijos',
      title: `${concepto} ha subido de precio`,
      body: `De ${precio(antes)} a ${precio(ahora)} ${cada} · ${ctsCorto(alAnio)} más al año`,
      visto: { fin: 'vistoSubida', valor: huella },
    },
    cuando,
  );
}

const conDinero =
  (...partes: ((cuando: CalendarioAvisos) => Suena[])[]): FamiliaAvisos['suenan'] =>
  cuando =>
    modulo('finanzas') ? partes.flatMap(parte => parte(cuando)) : [];

const familia = { tipo: 'mirado', botones: 'MIRADO' } as const;
export const avisosDelUno: FamiliaAvisos = { ...familia, suenan: conDinero(deLoQueFalta) };
export const avisosDeDinero: FamiliaAvisos = {
  ...familia,
  suenan: conDinero(delCierre, deLaFoto, deLosTopes, deLaNomina, deRenovaciones, deSubidas),
};
