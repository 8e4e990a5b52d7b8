export { armarZip, crc32 } from './xlsx/archivo';
export { crearXlsx, type HojaNueva, nombreHoja, type ValorCelda } from './xlsx/escribe';
export { fechaDeSerie } from './xlsx/estilos';
export { aTabulado, columnaDe, type Hoja, type Libro, leerXlsx } from './xlsx/lee';
