import { D, modulo, S, V } from '../../cascara';
import { azarDelDia } from '../../nucleo/azar';
import { hoyISO, sumaDias } from '../../nucleo/fechas';
import { cuantos, enPlural } from '../../nucleo/formato';
import * as nucleo from '../../nucleo/hogar/armario';
import type { EventoDia } from '../../nucleo/tipos/casa';
import type { Prenda } from '../../nucleo/tipos/modulos';
import { eventosDe } from '../mes/servicios';
import './vista';

export const CARPETA_ROPA = 'armario';

export const prendas = (): Prenda[] => S.armario?.prendas ?? [];
export const prenda = (id: string | undefined): Prenda | undefined => prendas().find(p => p.id === id);
export const tiposPrenda = (): nucleo.TipoPrenda[] => D.prendas_tipos?.tipos ?? [];
export const coloresPrenda = (): nucleo.ColorPrenda[] => D.prendas_tipos?.colores ?? [];
export const tipoDeLaPrenda = ({ tipo }: Prenda): nucleo.TipoPrenda =>
  nucleo.tipoDePrenda(tipo, tiposPrenda());
export const nombreColor = (id: string): string =>
  coloresPrenda().find(color => color.id === id)?.nombre ?? id;

export const PALABRAS_FORMALES =
  /(?<![\p{L}\d_])(reuni[oó]n|entrevista|boda|bautizo|comuni[oó]n|cena|junta|comit[eé]|presentaci[oó]n|cliente|notar[ií][oa]s?|m[eé]dico|juicio|graduaci[oó]n|funeral|misa|conferencia)(?![\p{L}\d_])/iu;

export const TEMP_MES = [10, 11, 14, 16, 20, 25, 29, 28, 24, 18, 13, 10];
export const tempDelMes = (dia: string): number => TEMP_MES[Number(dia.slice(5, 7)) - 1] ?? 18;

export const formalDe = (dia: string): EventoDia | undefined =>
  eventosDe(dia).find(({ que }) => PALABRAS_FORMALES.test(que));

/** The day that the screen proposes for. */
export function diaDelArmario(hoy = hoyISO()): string {
  const manana = sumaDias(hoy, 1);
  return V.armDia === manana ? manana : hoy;
}

export const contextoDeHoy = (hoy = hoyISO()) => ({
  hoy,
  lluvia: !!V.armLluvia,
  colores: coloresPrenda(),
  formalidad: V.armFormal ?? (formalDe(hoy) ? 4 : 2),
  temperatura: V.armTemp ?? tempDelMes(hoy),
});

const hechas = new Map<string, nucleo.Propuestas>();

/** The outfits of a day. They stay the same while nothing changes: Today paints at every tap. */
export function propuestas(dia: string, cuantas: number): nucleo.Propuestas {
  const contexto = { ...contextoDeHoy(dia), repiten: nucleo.AGUANTAN };
  const vez = V.armOtra?.dia === dia ? V.armOtra.veces : 0;
  const clave = JSON.stringify([prendas(), tiposPrenda().length, contexto, vez, cuantas]);
  const ya = hechas.get(clave);
  if (ya) return ya;
  const nuevas = nucleo.conjuntos(prendas(), tiposPrenda(), contexto, azarDelDia(dia, vez), cuantas);
  if (hechas.size >= 6) hechas.clear();
  hechas.set(clave, nuevas);
  return nuevas;
}

export function resumenArmario(): string {
  const { total, limpia, sucia, lavando } = nucleo.cuentas(prendas());
  if (!total) return 'Sin prendas';
  if (sucia + lavando >= total * 0.6) return `${limpia} de ${total} limpias`;
  const [falta] = nucleo.huecos(prendas(), tiposPrenda());
  return `${cuantos(total, 'prenda', 'prendas')} · ${falta ? `${enPlural(falta.que) ? 'faltan' : 'falta'} ${falta.que}` : cuantos(limpia, 'limpia', 'limpias')}`;
}

/** What the household's laundry does to the clothes; how many it moved. Whoever calls saves. */
export function moverColada(tarea: 'lavadora' | 'recoger-ropa'): number {
  if (!modulo('armario')) return 0;
  const { prendas: nuevas, cambiadas } = (tarea === 'lavadora' ? nucleo.alLavar : nucleo.alRecoger)(
    prendas(),
  );
  if (cambiadas) S.armario = { ...S.armario, prendas: nuevas };
  return cambiadas;
}
