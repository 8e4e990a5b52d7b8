import { memoPintado, modulo, S } from '../../cascara';
import { combinaDietas, unionVetos } from '../../nucleo/comida/dieta';
import { cuando, difDias, elCuando, hoyISO } from '../../nucleo/fechas';
import * as nucleo from '../../nucleo/hogar/cumples';
import { porFecha } from '../../nucleo/listas';
import type { Alergeno, Dieta, VetosDia } from '../../nucleo/tipos/comida';
import type { Cumples, Persona } from '../../nucleo/tipos/modulos';

/** Guests are chosen from it with the module off too. */
export const cumplesDeMano = (): Persona[] => S.cumples?.personas ?? [];
export const deMano = (id: string | undefined): Persona | undefined => cumplesDeMano().find(p => p.id === id);
export const ajustesRegalos = (): Cumples['regalos'] => S.cumples?.regalos ?? { on: false, dias: 10 };

export const cumplesDeGoogle = (): nucleo.Cumple[] =>
  modulo('calendario') && modulo('cumples') && S.cal
    ? memoPintado('cumples:google', () => {
        const { cals, todos = [], cumples, eventos } = S.cal;
        const elegidos = cals
          .map(id => todos.find(cal => cal.id === id) ?? id)
          .filter(nucleo.esCalendarioDeCumples);
        return nucleo.deLosEventos([...cumples, ...eventos], elegidos, hoyISO());
      })
    : [];

export const todosLosCumples = (): nucleo.Cumple[] =>
  modulo('cumples')
    ? memoPintado('cumples:todos', () => nucleo.fusionar(cumplesDeMano(), cumplesDeGoogle()))
    : [];
export const cumplesProximos = (cuantos = 0): nucleo.Proximo[] =>
  nucleo.proximos(todosLosCumples(), hoyISO(), cuantos);

/** Those near enough to be told of, each as long before as was asked for. */
export const cumplesQueAvisan = (): nucleo.Proximo[] =>
  cumplesProximos().filter(({ p, dias }) => dias <= (p.avisoDias ?? S.cumples?.avisoDias ?? 3));

export const idDe = ({ id, idMano }: nucleo.Cumple): string => idMano ?? id;
export const proximoDe = (id: string | undefined): nucleo.Proximo | undefined =>
  cumplesProximos().find(({ p }) => idDe(p) === id);

export const textoCumple = ({ p, fecha, edad }: nucleo.Proximo): string =>
  `${cuando(fecha)}${edad === null || p.festivo ? '' : ` · cumple ${edad}`}`;

export function resumenCumples(): string {
  const [primero] = cumplesProximos(1);
  if (!primero) return 'Sin cumpleaños apuntados';
  const { nombre } = primero.p;
  return primero.dias ? `${nombre}, ${elCuando(primero.fecha)}` : `Hoy: ${nombre}`;
}

/** The presents to think of, the nearest first; birthdays before what falls on the same day. */
export function regalosPendientes(): nucleo.PreguntaRegalo[] {
  const { on, dias } = ajustesRegalos();
  if (!modulo('cumples') || !on) return [];
  const opciones = { dias: dias || 10, resueltos: S.cumples.resueltos };
  const hoy = hoyISO();
  const festivos =
    modulo('calendario') && S.cal
      ? nucleo.festivosQuePidenRegalo([...S.cal.eventos, ...S.cal.cumples], hoy, opciones)
      : [];
  return [...nucleo.necesitanRegalo(todosLosCumples(), hoy, opciones), ...festivos].sort(
    (a, b) => a.dias - b.dias,
  );
}

/** Ideas for occasions that are still to come. */
export const ideasFestivas = () =>
  Object.values(S.cumples?.ideas ?? {})
    .filter(({ fecha }) => difDias(hoyISO(), fecha) >= 0)
    .sort(porFecha);

/** What somebody cannot eat counts for the meals that they are invited to already, too. The caller saves. */
export function contarEnSuMesa({ id, alergias = [], dieta = '' }: Persona) {
  if (!alergias.length && !dieta) return;
  const junta = (vetos?: VetosDia): VetosDia => ({
    alergias: unionVetos(vetos?.alergias, alergias as Alergeno[]),
    dieta: combinaDietas(vetos?.dieta, dieta as Dieta),
  });
  for (const { fecha, invitados } of S.eventos) {
    if (fecha < hoyISO() || !invitados?.personas?.includes(id)) continue;
    Object.assign(invitados, junta(invitados));
    S.perfil.vetosDia = { ...S.perfil.vetosDia, [fecha]: junta(S.perfil.vetosDia?.[fecha]) };
  }
}
