import {
  type Acciones,
  type Ctx,
  cerrarHoja,
  mutar,
  producto,
  refrescarProductos,
  S,
  toast,
  V,
} from '../../cascara';
import { aprender, productoDeCodigo } from '../../nucleo/compra/codigos';
import { CLAVES_COMPRA } from '../compra/servicios';
import { otroPaquete } from './cantidad';
import { avisoDeCodigo, escanear, meterCodigo, SECCIONES } from './escaner';

const conDeshacer = { conDeshacer: true };

function meterPaquetes(): boolean {
  if (!V.escaneo) return false;
  const { pid, n } = V.escaneo;
  const cuanto = n * (producto(pid).formato || 1);
  const hecho = mutar('lo escaneado', CLAVES_COMPRA, SECCIONES, () => meterCodigo(pid, { cuanto }));
  V.escaneo = undefined;
  cerrarHoja();
  toast(`${n > 1 ? `${n} paquetes · ` : ''}${avisoDeCodigo(hecho)}`, conDeshacer);
  return true;
}

function esEsto({ id = '', n: codigo }: Ctx) {
  if (!codigo) return;
  const hecho = mutar('aprender el código', ['codigos', ...CLAVES_COMPRA], SECCIONES, () => {
    aprender(S.codigos, codigo, id);
    return meterCodigo(id);
  });
  cerrarHoja();
  V.escaneado = undefined;
  toast(`Aprendido · ${avisoDeCodigo(hecho)}`, conDeshacer);
}

function meterTalCual() {
  const ficha = V.escaneado;
  if (!ficha?.nombre) return;
  const claves = ['prodProp', 'codigos', ...CLAVES_COMPRA] as const;
  const hecho = mutar('meter un producto escaneado', claves, SECCIONES, () => {
    const p = productoDeCodigo(ficha, ficha.codigo);
    S.prodProp.push(p);
    refrescarProductos();
    aprender(S.codigos, ficha.codigo, p.id);
    return meterCodigo(p.id);
  });
  cerrarHoja();
  V.escaneado = undefined;
  toast(`${avisoDeCodigo(hecho)} · di si lleva alérgenos cuando puedas`, conDeshacer);
}

export const acciones: Acciones = {
  escanear,
  'esc-mas': otroPaquete(1),
  'esc-menos': otroPaquete(-1),
  'esc-ok': meterPaquetes,
  'esc-otro': () => meterPaquetes() && escanear(),
  'es-esto': esEsto,
  'producto-de-codigo': meterTalCual,
};
