// What the assistant is told of the home, in plain words and by the boxes that may leave the device.

import { modulo, producto, receta, S } from '../../cascara';
import {
  type Casillas,
  contextoDe,
  type DatosContexto,
  IDS_CASILLAS,
  type IdCasilla,
  sugerenciasDe,
} from '../../nucleo/asistente/asistente';
import { caducidad } from '../../nucleo/comida/caducidad';
import { lasMasViejas } from '../../nucleo/comida/congelador';
import { restanDe, textoQueda } from '../../nucleo/compra/despensa';
import {
  diasSeguidos,
  elCuando,
  fechaClara,
  fechaCorta,
  fechaEntera,
  horaAhora,
  hoyISO,
} from '../../nucleo/fechas';
import { num } from '../../nucleo/formato';
import { intenta } from '../../nucleo/registro';
import { comensales } from '../comida/servicios';
import { cuantoDeLinea } from '../compra/servicios';
import { despensaSupuesta } from '../despensa/servicios';
import { sanidadDeMascotas, textoSanidad } from '../mascotas/servicios';
import { eventosDe } from '../mes/servicios';
import { plantas, riegoDe, textoRiego, tipoDeLaPlanta } from '../plantas/servicios';
import { recordatoriosActivos } from '../recordatorios/servicios';
import { semanaDeCasa, tareasDeHoy } from '../tareas/servicios';
import { textoVence, vehiculos, venceDelCoche } from '../vehiculos/servicios';
import { caducaDicho, diaDicho, dineroDicho, menuDe, recetario, saludDicha, siguienteComida } from './dicho';
import { asist } from './estado';

const DATOS: { [Parte in keyof Required<DatosContexto>]: (hoy: string) => DatosContexto[Parte] } = {
  ahora: hoy => ({
    dia: fechaEntera(hoy, { larga: true }),
    hora: horaAhora(),
    siguiente: siguienteComida(hoy),
    comensales: comensales(),
  }),
  menu: hoy => diasSeguidos(hoy, 8).map(iso => ({ dia: diaDicho(iso), platos: menuDe(iso) })),
  despensa: hoy =>
    Object.entries(despensaSupuesta())
      .filter(([, { n }]) => n > 0)
      .map(([id, entrada]) => {
        const prod = producto(id);
        const { nombre, formato, unidad } = prod;
        const dias = caducidad(entrada, prod, hoy)?.dias;
        const cuanto = entrada.usado
          ? textoQueda(restanDe(entrada, prod), prod)
          : `${num(entrada.n, 1)} × ${num(formato || 1)} ${unidad}`;
        return {
          nombre,
          cantidad: cuanto + (entrada.congelado ? ', congelado' : ''),
          caduca: dias === undefined ? '' : caducaDicho(dias),
        };
      }),
  congelador: () =>
    lasMasViejas(S.congelador).map(({ r, raciones, de, desde }) => ({
      nombre: receta(r)?.nombre ?? r,
      raciones,
      de: fechaClara(de || desde),
    })),
  compra: hoy =>
    S.compra
      .filter(({ hecho }) => !hecho)
      .map(linea => ({
        nombre: linea.nombre || producto(linea.p ?? '').nombre,
        cantidad: cuantoDeLinea(linea),
        tanda: linea.tanda && linea.tanda > hoy ? `para comprar el ${fechaCorta(linea.tanda)}` : '',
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
    diasSeguidos(hoy, 7).map(iso => ({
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
    partes.flatMap(parte => intenta(`asistente:datos:${parte}`, () => [[parte, DATOS[parte](hoy)]], [])),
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
  const casillas = asist();
  const suyas = (['menu', 'despensa', 'tareas', 'compra', 'agenda'] as const).filter(id => casillas[id]);
  const datos = datosParaAsistente(['ahora', ...suyas]);
  return intenta('asistente:sugerencias', () => sugerenciasDe(datos, casillas), []);
}
