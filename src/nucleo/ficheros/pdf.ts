export { leeCadena } from './pdf/cadenas';
export { finDeDiccionario, lineasDe } from './pdf/contenido';
export { textoDePdf } from './pdf/documento';
export { DocumentoA5, GRIS, limpioPDF, type Parrafo, TERRA } from './pdf/documentoA5';
export { EscritorPdf } from './pdf/escribe';
export {
  DemasiadoGrande,
  deASCII85,
  deASCIIHex,
  descodificar,
  filtrosDe,
  inflar,
  type Resto,
  sePuede,
  TOPE_INFLADO,
} from './pdf/filtros';
export { aTexto, CP1252, deCP1252, leeCMap } from './pdf/glifos';
export { aLatin1, objetosDeObjStm, objetosSueltos } from './pdf/objetos';
