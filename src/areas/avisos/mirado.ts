// Notices that only want to be seen: "Ya lo he mirado" silences them until there is something new. And the first
// of them, the month of the home.

import { type CambioDeAviso, type FamiliaAvisos, type Pulsacion, S } from '../../cascara';
import { tocaRecordar } from '../../nucleo/dinero/cierre';
import { mesDeISO } from '../../nucleo/dinero/finanzas';
import { cifrasDelMes, hayMes } from '../hogar/servicios';

/** What seeing a notice writes down: a field of money, a key given up, or the month of the home. */
export interface Visto {
  raiz?: 'vistoMes';
  fin?: (typeof CAMPOS)[number];
  ignorar?: string;
  valor?: string;
}
const CAMPOS = ['vistoFalta', 'vistoCierre', 'vistoNomina', 'vistoRenovacion', 'vistoSubida'] as const;

/** A notice names no other place of the document. */
const esSitio = ({ raiz, fin, ignorar }: Visto): boolean =>
  raiz === 'vistoMes' || !!ignorar || (!!fin && CAMPOS.includes(fin));
const loAnotado = ({ raiz, fin, ignorar }: Visto): string | undefined => {
  if (raiz) return S.vistoMes;
  return ignorar ? S.fin.ignorados?.[ignorar] : fin && S.fin[fin];
};
function anotar({ raiz, fin, ignorar, valor = '' }: Visto, hoy: string) {
  if (raiz) S.vistoMes = valor;
  else if (ignorar) S.fin.ignorados = { ...S.fin.ignorados, [ignorar]: hoy };
  else if (fin) S.fin[fin] = valor;
}

export function mirar({ accion, extra, pulsado }: Pulsacion): CambioDeAviso | null {
  const visto = (extra.visto ?? {}) as Visto;
  if (accion !== 'mirado' || !esSitio(visto)) return null;
  const antes = loAnotado(visto);
  if (visto.ignorar ? antes : antes === visto.valor) return null;
  return {
    etiqueta: 'ya lo he mirado',
    claves: [visto.raiz ?? 'fin'],
    secciones: visto.raiz ? ['hoy'] : ['hoy', 'mod-finanzas'],
    hace: () => anotar(visto, pulsado),
    texto: 'Anotado: ya lo has mirado',
  };
}

export const avisoDelMesDeCasa: FamiliaAvisos = {
  tipo: 'mirado',
  botones: 'MIRADO',
  suenan: ({ hoy, en }) => {
    const mes = tocaRecordar(hoy, { vistoCierre: S.vistoMes });
    // A home that began this month has no month to look back on.
    const vivido = !!mes && Object.keys(S.plan).some(iso => mesDeISO(iso) <= mes);
    const cifras = vivido && hayMes() ? cifrasDelMes() : [];
    if (!mes || !cifras.length) return [];
    return [
      {
        title: 'El mes de la casa',
        body: cifras
          .slice(0, 2)
          .map(({ que, cifra }) => `${que}: ${cifra}`)
          .join(' · '),
        at: en(hoy, '19:00'),
        extra: {
          clave: `mes:${mes}`,
          iso: hoy,
          visto: { raiz: 'vistoMes', valor: mes } satisfies Visto,
          ir: { pantalla: 'mod-hogar', tab: 'mes' },
        },
      },
    ];
  },
  alPulsar: mirar,
};
