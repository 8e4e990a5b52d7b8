// What comes from the copy, before it takes its place in the document.

import { D } from '../../cascara';
import { type Documento, loDeSuGente } from '../../estado';
import { fusionarHogar, paraElHogar } from '../../nucleo/nube/fusion';
import { clavesDeHogar, paraSubir } from '../../nucleo/nube/hogar';
import type { EntradaDespensa } from '../../nucleo/tipos/compra';
import type { Hogar, HuellasDelHogar } from '../../nucleo/tipos/hogar';
import { conLoConocido, conLoDelHogar, viveEnOtra } from '../cuenta/servicios';
import { sincroDe } from './cliente/versiones';

/**
 * What the home knows of what came. Of the pieces that did not come `nube` holds what stands here: the home may never have
 * heard of that.
 */
function sabidoAlli(S: Documento, nube: Documento, hogar: Hogar): HuellasDelHogar {
  const { huellas } = paraElHogar(nube, {}, hogar);
  const llegan = Object.entries(huellas).filter(([clave]) => {
    const sitio = clave === 'mesa' ? 'perfil' : (clave as keyof Documento);
    return nube[sitio] !== S[sitio];
  });
  return Object.fromEntries(llegan);
}

/**
 * Between the devices of one account, what the shared home carries goes through the home alone: it stays as it stands in
 * `S`. When another device has moved home, this one moves with it: then that part is what `nube` holds, and counts as
 * agreed with the home that it comes from.
 */
function enSuHogar(doc: Documento, S: Documento, nube: Documento): Documento {
  if (!S.cuenta) return doc;
  const { acordado, enviados: _, ...cuenta } = S.cuenta;
  const comoEsta = conLoDelHogar(doc, S, nube);
  if (!viveEnOtra(S.cuenta, doc.hogar)) return comoEsta;
  const { codigo = '', dentro } = doc.hogar;
  const hogar = { ...doc.hogar, visto: '' };
  if (!dentro) {
    // What this device has left to the home to tell, nobody tells any more: it is not to count as removed here.
    const dicho = paraSubir(nube, S.hogar);
    const { cambios } = fusionarHogar(comoEsta, dicho, clavesDeHogar(S.hogar), { acordado });
    return { ...doc, ...cambios, hogar: conLoConocido(hogar, acordado), cuenta: { ...cuenta, hogar: null } };
  }
  // Back in the last home, what one has noted in its kitty meanwhile stays.
  const haVuelto = !S.cuenta.hogar && S.hogar.codigo === codigo;
  return {
    ...doc,
    ...loDeSuGente(nube),
    ...(haVuelto && { bote: doc.bote, ramitas: doc.ramitas }),
    hogar,
    cuenta: {
      ...cuenta,
      hogar: { codigo, nombre: '', miembros: 1 },
      acordado: sabidoAlli(S, nube, hogar),
    },
  };
}

const soloSupuesto = (id: string, { n, desde: _, ...mas }: EntradaDespensa): boolean =>
  !!D.iProd.get(id)?.basico && n === 1 && !Object.keys(mas).length;

/**
 * What a new home supposes is no news for one that is lived in: neither the salt, where that one has run out of it, nor
 * when each task was last done.
 */
function sinSupuestos(doc: Documento, S: Documento, nube: Documento): Documento {
  const despensa = Object.entries(doc.despensa).filter(
    ([id, entrada]) => nube.despensa[id] || !soloSupuesto(id, entrada),
  );
  const tareas = Object.entries(doc.tareas).map(([id, tarea]) => [
    id,
    S.tareas[id]?.hechas ? tarea : (nube.tareas[id] ?? tarea),
  ]);
  return { ...doc, despensa: Object.fromEntries(despensa), tareas: Object.fromEntries(tareas) };
}

export function acomodar(doc: Documento, S: Documento, nube: Documento): Documento {
  const esNuevo = !sincroDe(S).tiene.compra && nube.despensaSembrada;
  return enSuHogar(esNuevo ? sinSupuestos(doc, S, nube) : doc, S, nube);
}
