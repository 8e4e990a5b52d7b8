// Between the devices of one account, what the shared home carries goes through the home alone.

import type { Documento } from '../../estado';
import { paraLaCasa } from '../../nucleo/nube/fusion';
import { conLoDeCasa } from '../cuenta/servicios';

/** What the people of a home have written down about each other. */
const DE_ELLA = ['bote', 'ramitas', 'reparto', 'hechasPor', 'asignaciones'] as const;

/**
 * What came from the copy, with the home's part as it stands in `S`. When another device has moved house, this one moves
 * with it: then that part is what `nube` holds, and counts as agreed with the home that it comes from.
 */
export function enSuCasa(doc: Documento, S: Documento, nube: Documento): Documento {
  if (!S.cuenta) return doc;
  const { acordado: _, enviados: __, ...cuenta } = S.cuenta;
  const { de, codigo = '', dentro } = doc.hogar;
  const aqui = cuenta.hogar?.codigo;
  if (de !== cuenta.uid || (dentro ? codigo === aqui : !aqui)) return conLoDeCasa(doc, S);
  const mudado = { ...doc, hogar: { ...doc.hogar, visto: '' } };
  if (!dentro) return { ...mudado, cuenta: { ...cuenta, hogar: null } };
  return {
    ...mudado,
    ...Object.fromEntries(DE_ELLA.map(clave => [clave, nube[clave]])),
    cuenta: {
      ...cuenta,
      hogar: { codigo, nombre: '', miembros: 1 },
      acordado: paraLaCasa(nube, {}, doc.hogar).huellas,
    },
  };
}
