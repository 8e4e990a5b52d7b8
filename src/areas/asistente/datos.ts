// The one place where the assistant reads the home, in plain words and by the boxes that may leave the device.

import { modulo, producto, receta, recetas, S, vecinos } from '../../cascara';
import {
  type Casillas,
  contextoDe,
  type DatosContexto,
  IDS_CASILLAS,
  type IdCasilla,
  type RecetaContexto,
  sugerenciasDe,
} from '../../nucleo/asistente/asistente';
import { textoPaso } from '../../nucleo/cocina/sesion/pasos';
import { caducidad } from '../../nucleo/comida/caducidad';
import { lasMasViejas } from '../../nucleo/comida/congelador';
import { ET_HUECO, HUECOS, yaPaso } from '../../nucleo/comida/huecos';
import { esLibre } from '../../nucleo/comida/ingredientes';
import { sePuedeComer } from '../../nucleo/comida/planificador';
import { cantidad } from '../../nucleo/compra/compra';
import {
  cuando,
  DIAS,
  diaSemana,
  elCuando,
  fechaClara,
  fechaCorta,
  fechaEntera,
  horaAhora,
  hoyISO,
  minutosAhora,
  sumaDias,
} from '../../nucleo/fechas';
import { cts, cuantos, num } from '../../nucleo/formato';
import { anotar } from '../../nucleo/registro';
import { horasMin } from '../../nucleo/salud/sueno';
import type { HuecoId, Receta } from '../../nucleo/tipos/comida';
import {
  alergenosDeProducto,
  alergiasVetadas,
  comensales,
  conMas,
  esTupper,
  objetivosDia,
} from '../comida/servicios';
import { cuantoDeLinea } from '../compra/servicios';
import { despensaSupuesta } from '../despensa/servicios';
import { disponibleDelMes } from '../finanzas/servicios';
import { sanidadDeMascotas, textoSanidad } from '../mascotas/servicios';
import { eventosDe } from '../mes/servicios';
import { plantas, riegoDe, textoRiego, tipoDeLaPlanta } from '../plantas/servicios';
import { recordatoriosActivos } from '../recordatorios/servicios';
import { pasosDe, pesoActual, saludDatos, suenoDe } from '../salud/servicios';
import { semanaDeCasa, tareasDeHoy } from '../tareas/servicios';
import { textoVence, vehiculos, venceDelCoche } from '../vehiculos/servicios';
import { asist } from './estado';

const diasDesde = (iso: string, cuantos: number) =>
  Array.from({ length: cuantos }, (_, i) => sumaDias(iso, i));

/** "hoy, lunes lun 5" */
function diaDicho(iso: string): string {
  const dicho = cuando(iso);
  const dia = `${DIAS[diaSemana(iso)]} ${fechaCorta(iso)}`;
  return ['hoy', 'mañana'].includes(dicho) ? `${dicho}, ${dia}` : dia;
}

/** The dish that one is about to eat; late in the evening, what is still to be eaten. */
function siguienteComida(hoy: string): string {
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
function menuDe(iso: string): string[] {
  const dia = S.plan[iso] ?? {};
  return HUECOS.some(hueco => dia[hueco]?.fuera || receta(dia[hueco]?.r))
    ? HUECOS.map(hueco => comidaDicha(iso, hueco))
    : [];
}

function caducaDicho(dias: number): string {
  if (dias < 0) return 'caducado';
  return dias ? `caduca en ${cuantos(dias, 'día', 'días')}` : 'caduca hoy';
}

const momentosDichos = ({ momento }: Receta): string =>
  momento.map(uno => ET_HUECO[uno as HuecoId] ?? uno).join('/');

/** The dishes of the coming days whole, the others by name: what the household cannot eat is not even named. */
function recetario(hoy: string): RecetaContexto[] {
  const delMenu = new Set(
    diasDesde(hoy, 8).flatMap(iso => HUECOS.flatMap(hueco => receta(S.plan[iso]?.[hueco]?.r)?.id ?? [])),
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
      ...{ nombre: una.nombre, minutos: una.minutos, momento: momentosDichos(una) },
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

function saludDicha(hoy: string): string {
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

function dineroDicho(): string {
  if (!modulo('finanzas')) return '';
  const queda = disponibleDelMes();
  return (
    (vecinos.resumenFinanzas?.() ?? '') + (queda === null ? '' : `; te quedan unos ${cts(queda)} este mes`)
  );
}

const DATOS: { [Parte in keyof Required<DatosContexto>]: (hoy: string) => DatosContexto[Parte] } = {
  ahora: hoy => ({
    dia: fechaEntera(hoy, { larga: true }),
    hora: horaAhora(),
    siguiente: siguienteComida(hoy),
    comensales: comensales(),
  }),
  menu: hoy => diasDesde(hoy, 8).map(iso => ({ dia: diaDicho(iso), platos: menuDe(iso) })),
  despensa: hoy =>
    Object.entries(despensaSupuesta())
      .filter(([, { n }]) => n > 0)
      .map(([id, entrada]) => {
        const { nombre, formato, unidad } = producto(id);
        const dias = caducidad(entrada, producto(id), hoy)?.dias;
        return {
          nombre,
          cantidad: `${num(entrada.n, 1)} × ${num(formato || 1)} ${unidad}${entrada.congelado ? ', congelado' : ''}`,
          caduca: dias === undefined ? '' : caducaDicho(dias),
        };
      }),
  congelador: () =>
    lasMasViejas(S.congelador).map(({ r, raciones, de, desde }) => ({
      ...{ nombre: receta(r)?.nombre ?? r, raciones },
      de: fechaClara(de || desde),
    })),
  compra: hoy =>
    S.compra
      .filter(({ hecho }) => !hecho)
      .map(linea => ({
        nombre: linea.nombre || producto(linea.p ?? '').nombre,
        cantidad: cuantoDeLinea(linea),
        tanda: linea.tanda && linea.tanda !== hoy ? `para comprar el ${fechaCorta(linea.tanda)}` : '',
      })),
  tareas: hoy => tareasDeHoy(hoy).map(({ t, hecha }) => ({ nombre: t.nombre, minutos: t.minutos, hecha })),
  tareasSemana: () =>
    semanaDeCasa().map(({ iso, fuera, tareas }) => ({
      dia: diaDicho(iso),
      tareas: fuera ? ['fuera de casa'] : tareas.map(({ t }) => t.nombre),
    })),
  recordatorios: () =>
    recordatoriosActivos().map(({ r, e }) => ({
      nombre: r.nombre,
      cuando: `${e.dias < 0 ? 'tocaba' : 'toca'} ${elCuando(e.vence)}`,
    })),
  agenda: hoy =>
    diasDesde(hoy, 7).map(iso => ({
      dia: diaDicho(iso),
      eventos: eventosDe(iso).map(({ hora, que, hasta }) =>
        [hora, que, hasta && `hasta ${hasta}`].filter(Boolean).join(' '),
      ),
    })),
  recetas: recetario,
  plantas: hoy =>
    modulo('plantas')
      ? plantas().map(una => ({
          nombre: `${una.nombre} (${tipoDeLaPlanta(una).nombre})`,
          estado: textoRiego(riegoDe(una, hoy)),
        }))
      : [],
  animales: () => {
    const pendiente = sanidadDeMascotas();
    return modulo('mascotas')
      ? S.mascotas.map(({ id, nombre }) => ({
          nombre,
          estado:
            pendiente
              .filter(({ m }) => m.id === id)
              .map(({ item, e }) => `${item.nombre}: ${textoSanidad(e)}`)
              .join(', ') || 'al día',
        }))
      : [];
  },
  vehiculos: () => {
    const vence = venceDelCoche();
    return modulo('coche')
      ? vehiculos().map(({ id, nombre, marca }) => ({
          nombre: nombre || marca || 'El vehículo',
          estado:
            vence
              .filter(({ v }) => v.id === id)
              .map(({ tipo: hito, e, p }) => `${hito.nombre}: ${textoVence(e, p)}`)
              .join(', ') || 'nada a la vista',
        }))
      : [];
  },
  salud: saludDicha,
  finanzas: dineroDicho,
};
type Parte = keyof typeof DATOS;
const PARTES = Object.keys(DATOS) as Parte[];

/** Each part by itself: an odd plant never costs the menu. */
export function datosParaAsistente(partes: readonly Parte[] = PARTES): DatosContexto {
  const hoy = hoyISO();
  return Object.fromEntries(
    partes.flatMap(parte => {
      try {
        return [[parte, DATOS[parte](hoy)]];
      } catch (error) {
        anotar(`asistente:datos:${parte}`, error);
        return [];
      }
    }),
  );
}

/** The parts that a box lets out, where they are not called like it. */
const DE_CASILLA: Partial<Record<IdCasilla, Parte[]>> = {
  despensa: ['despensa', 'congelador'],
  tareas: ['tareas', 'tareasSemana', 'recordatorios'],
  casa: ['plantas', 'animales', 'vehiculos'],
};

/** What goes with the next question. Only what may leave is worked out. */
export const contextoAsistente = (casillas: Casillas = asist()): string =>
  contextoDe(
    datosParaAsistente([
      'ahora',
      ...IDS_CASILLAS.filter(id => casillas[id]).flatMap(id => DE_CASILLA[id] ?? [id as Parte]),
    ]),
    casillas,
  );

/** Questions to begin with. Today asks for them at each repaint: they need neither the recipes nor the money. */
export function sugerenciasAsistente(): string[] {
  try {
    const casillas = asist();
    const suyas = (['menu', 'despensa', 'tareas', 'compra', 'agenda'] as const).filter(id => casillas[id]);
    return sugerenciasDe(datosParaAsistente(['ahora', ...suyas]), casillas);
  } catch (error) {
    anotar('asistente:sugerencias', error);
    return [];
  }
}
