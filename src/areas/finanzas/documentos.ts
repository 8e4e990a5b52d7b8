import { type Ctx, mutar, S, soltarFichero, toast } from '../../cascara';
import { abrirDocumento } from './servicios';

function quitar({ id }: Ctx) {
  const doc = S.fin.documentos.find(uno => uno.id === id);
  mutar('el documento', ['fin'], ['mod-finanzas'], () => {
    S.fin.documentos = S.fin.documentos.filter(uno => uno.id !== id);
  });
  soltarFichero(doc?.ruta);
  toast('Ficha quitada', { conDeshacer: true });
}

export const acciones = { 'abrir-doc': ({ id }: Ctx) => abrirDocumento(id), 'quitar-doc': quitar };
