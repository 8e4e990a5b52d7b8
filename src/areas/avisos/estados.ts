// One line each on what may keep the app from ringing or from knowing something. None of them fails.

import { modulo, S, V } from '../../cascara';
import { frescura } from '../../nucleo/agenda/calendario';
import { aISOMadrid, fechaClara, horaMadrid, hoyISO } from '../../nucleo/fechas';
import { cuantos, num } from '../../nucleo/formato';
import { deLosEventos, esCalendarioDeCumples } from '../../nucleo/hogar/cumples';
import { mensajeDe } from '../../nucleo/registro';
import { enApp, hayPluginNativo } from '../../plataforma';
import { eventosLargos } from '../calendario/servicios';
import { energia, nombreEnergia } from '../salud/servicios';
import { avisosPendientes } from './cola';
import './vista';

/** What is waiting to ring, worked out anew. */
export function resumenAvisos(): string {
  try {
    const { avisos, fallos } = avisosPendientes();
    if (fallos.length) return `falla al calcularlos: ${mensajeDe(fallos[0]).slice(0, 60)}`;
    const [primero] = avisos;
    if (!primero) return 'ninguno pendiente';
    const { title, at } = primero;
    return `${avisos.length} en cola · el primero, «${title}» el ${fechaClara(aISOMadrid(at))}, ${horaMadrid(at)}`;
  } catch (error) {
    return `falla al calcularlos: ${mensajeDe(error).slice(0, 60)}`;
  }
}

export const hayBotones = (): boolean => hayPluginNativo('Avisos');

export function estadoAccionesAviso(): string {
  if (!enApp()) return 'solo en el móvil';
  if (!hayBotones()) return 'este APK no los tiene: los botones abren la app';
  const n = V.accionesRecogidas ?? 0;
  return `en el APK${n ? ` · ${cuantos(n, 'aplicada', 'aplicadas')} desde los avisos` : ''}`;
}

const FALLOS: Readonly<Record<string, string>> = {
  caducado: ' — permiso caducado',
  red: ' — la última tanda falló',
};

export function estadoCalendario(): string {
  if (!modulo('calendario')) return 'módulo apagado';
  const { cals, eventos, visto, fallo = '' } = S.cal;
  if (!cals.length) return 'sin conectar';
  return `${cals.length} cal., ${eventos.length} eventos, ${frescura(visto) ?? 'sin mirar'}${FALLOS[fallo] ?? ''}`;
}

export function estadoCumples(): string {
  if (!modulo('cumples')) return 'módulo apagado';
  const aMano = S.cumples?.personas?.length ?? 0;
  if (!modulo('calendario')) return `${aMano} a mano · calendario apagado`;
  const { cals, todos = [], vistoCumples } = S.cal;
  const elegidos = cals.map(id => todos.find(cal => cal.id === id) ?? { id });
  const deCumples = elegidos.filter(esCalendarioDeCumples);
  const eventos = eventosLargos();
  return [
    `${deLosEventos(eventos, deCumples, hoyISO()).length} de Google + ${aMano} a mano`,
    `${eventos.length} eventos en caché`,
    `${deCumples.length} cal. de cumpleaños`,
    frescura(vistoCumples) ?? 'nunca',
  ].join(' · ');
}

/** Why the app has to work out the energy of the day by itself. */
function porQueLaCalcula(): string {
  const { samsung, samsungPermiso, samsungFallos, samsungCuentas } = S.salud;
  if (!hayPluginNativo('SamsungHealth')) return 'el SDK de Samsung no está en este APK';
  if (samsung && !samsung.ok) return `Samsung Health no responde (${samsung.motivo ?? '?'})`;
  if (!samsungPermiso) return 'falta darle permiso a Samsung';
  if (samsungFallos?.energia) return `Samsung falla: ${samsungFallos.energia}`;
  const puntos = samsungCuentas?.energia;
  if (puntos === 0) return 'Samsung no devuelve ni un punto de energía';
  return puntos
    ? `Samsung devuelve ${puntos} puntos pero sin valor`
    : 'Samsung aún no ha dado puntuación de hoy';
}

export function vialEnergia(): string {
  const hoy = energia();
  if (!hoy) return 'no hay datos todavía';
  const valor = num(hoy.valor, 2);
  if (hoy.aMano) return `la que apuntaste: ${valor} · ${nombreEnergia(hoy)}`;
  if (hoy.deSamsung) return `Samsung Health (SDK): ${valor} · ${nombreEnergia(hoy)}`;
  return `la calcula la app: ${valor} · ${porQueLaCalcula()}`;
}
