// The home in words, as the model is told.

import { modulo, producto, receta, recetas, S, vecinos } from '../../cascara';
import type { RecetaContexto } from '../../nucleo/asistente/asistente';
import { textoPaso } from '../../nucleo/cocina/sesion/pasos';
import { ET_HUECO, HUECOS, yaPaso } from '../../nucleo/comida/huecos';
import { esLibre } from '../../nucleo/comida/ingredientes';
import { sePuedeComer } from '../../nucleo/comida/planificador';
import { cantidad } from '../../nucleo/compra/compra';
import {
  cuando,
  DIAS,
  diaSemana,
  diasSeguidos,
  fechaCorta,
  minutosAhora,
  sumaDias,
} from '../../nucleo/fechas';
import { cts, cuantos, num } from '../../nucleo/formato';
import { mesDeISO } from '../../nucleo/meses';
import { horasMin } from '../../nucleo/salud/sueno';
import type { HuecoId, Receta } from '../../nucleo/tipos/comida';
import { alergenosDeProducto, alergiasVetadas, conMas, esTupper, objetivosDia } from '../comida/servicios';
import { disponibleDelMes } from '../finanzas/servicios';
import { pasosDe, pesoActual, saludDatos, suenoDe } from '../salud/servicios';

/** "hoy, lunes lun 5" */
export function diaDicho(iso: string): string {
  const dicho = cuando(iso);
  const dia = `${DIAS[diaSemana(iso)]} ${fechaCorta(iso)}`;
  return ['hoy', 'mañana'].includes(dicho) ? `${dicho}, ${dia}` : dia;
}

/** The dish that one is about to eat; late in the evening, what is still to be eaten. */
export function siguienteComida(hoy: string): string {
  const dia = S.plan[hoy] ?? {};
  const pendientes = HUECOS.flatMap(hueco => {
    const celda = dia[hueco];
    const plato = !celda?.comido && !celda?.fuera && receta(celda?.r);
    return plato ? [{ hueco, nombre: plato.nombre }] : [];
  });
  const minutos = minutosAhora();
  const una = pendientes.find(({ hueco }) => !yaPaso(hueco, minutos)) ?? pendientes[0];
  return una ? `${ET_HUECO[una.hueco].toLowerCase()} (${una.nombre})` : '';
}

function comidaDicha(iso: string, hueco: HuecoId): string {
  const [celda, etiqueta] = [S.plan[iso]?.[hueco], ET_HUECO[hueco]];
  if (celda?.fuera) return `${etiqueta}: fuera de casa${celda.nombre ? ` (${celda.nombre})` : ''}`;
  const plato = receta(celda?.r);
  if (!plato) return `${etiqueta}: sin plan`;
  const notas = [
    celda?.congelada ? '(del congelador)' : celda?.sobras && '(sobras)',
    conMas(celda),
    celda?.comido && '(ya comido)',
    esTupper(iso, hueco) && '(de tupper)',
  ];
  return [`${etiqueta}: ${plato.nombre}`, ...notas.filter(Boolean)].join(' ');
}

/** A day on which nothing is planned says so once. */
export function menuDe(iso: string): string[] {
  const dia = S.plan[iso] ?? {};
  return HUECOS.some(hueco => dia[hueco]?.fuera || receta(dia[hueco]?.r))
    ? HUECOS.map(hueco => comidaDicha(iso, hueco))
    : [];
}

export function caducaDicho(dias: number): string {
  if (dias < 0) return 'caducado';
  return dias ? `caduca en ${cuantos(dias, 'día', 'días')}` : 'caduca hoy';
}

const momentosDichos = ({ momento }: Receta): string =>
  momento.map(uno => ET_HUECO[uno as HuecoId] ?? uno).join('/');

/** The dishes of the coming days whole, the others by name: what the household cannot eat is not even named. */
export function recetario(hoy: string): RecetaContexto[] {
  const delMenu = new Set(
    diasSeguidos(hoy, 8).flatMap(iso => HUECOS.flatMap(hueco => receta(S.plan[iso]?.[hueco]?.r)?.id ?? [])),
  );
  for (const id of [...delMenu]) for (const base of receta(id)?.usa_base ?? []) delMenu.add(base);
  const comensal = {
    dieta: S.perfil.dieta ?? '',
    vetados: alergiasVetadas(),
    alergenosDe: alergenosDeProducto,
  };
  return recetas()
    .filter(una => delMenu.has(una.id) || (!una.base && sePuedeComer(una, comensal)))
    .map(una => ({
      nombre: una.nombre,
      minutos: una.minutos,
      momento: momentosDichos(una),
      ...(delMenu.has(una.id) && {
        raciones: una.raciones,
        ingredientes: una.ingredientes.map(
          // One that is only text says how much it is.
          ({ p, c, u }) => producto(p).nombre + (esLibre(p) ? '' : `: ${cantidad({ cant: c, u }) || c}`),
        ),
        pasos: (una.pasos ?? []).map(textoPaso),
      }),
    }));
}

export function saludDicha(hoy: string): string {
  if (!saludDatos()) return '';
  const [noche, pasos, peso] = [suenoDe(hoy), pasosDe(sumaDias(hoy, -1)), pesoActual()];
  const { kcal, proteina } = objetivosDia(hoy);
  const partes = [
    noche?.min && `dormiste ${horasMin(noche.min)}`,
    pasos !== null && `${num(pasos)} pasos ayer`,
    peso !== null && `pesas ${num(peso, 1)} kg`,
    `objetivos de hoy ${num(kcal)} kcal y ${num(proteina)} g de proteína`,
  ];
  return partes.filter(Boolean).join('; ');
}

export function dineroDicho(hoy: string): string {
  if (!modulo('finanzas')) return '';
  const queda = disponibleDelMes();
  const resumen = vecinos.resumenFinanzas?.(mesDeISO(hoy)) ?? '';
  return resumen + (queda === null ? '' : `; te quedan unos ${cts(queda)} este mes`);
}
