import { D, memoPintado, modulo, S } from '../../cascara';
import type { Recurrente } from '../../nucleo/dinero/finanzas';
import { cadaCuanto } from '../../nucleo/dinero/suscripciones';
import { elCuando, fechaClara, hoyISO } from '../../nucleo/fechas';
import { cts, cuantos } from '../../nucleo/formato';
import * as nucleo from '../../nucleo/hogar/papeles';
import type { DocumentoGuardado, Papeles } from '../../nucleo/tipos/modulos';
import { recurrentesDeHoy } from '../finanzas/servicios';
import './vista';

export const papeles = (): Papeles =>
  S.papeles ?? { contratos: [], garantias: [], documentos: [], ignora: {} };
export const contratoDe = (id: string | undefined) => papeles().contratos.find(c => c.id === id);
export const garantiaDe = (id: string | undefined) => papeles().garantias.find(g => g.id === id);

const SIN_TIPO: nucleo.TipoContrato = {
  id: 'otro',
  nombre: 'Contrato',
  icono: 'lapiz',
  renueva: null,
  permanencia: false,
  subs: [],
};
export const tiposContrato = (): nucleo.TipoContrato[] => D.contratos_tipos?.tipos ?? [];
export const tipoContrato = (id: string | undefined): nucleo.TipoContrato =>
  [id, 'otro'].map(cual => tiposContrato().find(t => t.id === cual)).find(Boolean) ?? SIN_TIPO;

/** The standing charges that are still alive. */
export const recsVivos = (): Recurrente[] =>
  modulo('finanzas') ? recurrentesDeHoy().filter(({ signo, vigente }) => signo === '-' && vigente) : [];

export const loQueCuesta = ({ cents, periodo }: Pick<Recurrente, 'cents' | 'periodo'>): string =>
  `${cts(cents)} ${cadaCuanto(periodo) || 'cada mes'}`;

export const documentosDe = (
  ref: string | undefined,
  en: 'papeles' | 'botiquin' = 'papeles',
): DocumentoGuardado[] =>
  ref
    ? ((en === 'botiquin' ? S.botiquin?.documentos : papeles().documentos) ?? []).filter(
        doc => doc.ref === ref,
      )
    : [];

export const venceDePapeles = (dias?: number): nucleo.VencePapel[] =>
  modulo('papeles')
    ? memoPintado(`papeles:vence ${dias}`, () => nucleo.loQueVence(papeles(), hoyISO(), { dias }))
    : [];

const ACABA: Readonly<Record<nucleo.VencePapel['clase'], string>> = {
  permanencia: 'la permanencia acaba',
  garantia: 'la garantía acaba',
  renovacion: 'renueva',
};
export const textoVencePapel = ({ clase, fecha }: nucleo.VencePapel): string =>
  `${ACABA[clase]} ${elCuando(fecha)}`;

export function resumenPapeles(): string {
  const [primero] = venceDePapeles();
  if (primero) return `${primero.nombre}: ${textoVencePapel(primero)}`;
  const { contratos, garantias } = papeles();
  const [c, g] = [contratos.filter(({ baja }) => !baja).length, garantias.length];
  if (!c && !g) return 'Sin contratos ni garantías apuntados';
  const partes = [c && cuantos(c, 'contrato', 'contratos'), g && cuantos(g, 'garantía', 'garantías')];
  return `${partes.filter(Boolean).join(' · ')} · nada a la vista`;
}

export const delDia = (dia: string): string => `el ${fechaClara(dia)}`;
