// What others share with the settings: the rows of an index, the table of optional modules and its switch.
export { type FilaIndice, filasIndice } from './filas';
export { alternarModulo, modulosVisibles } from './modulos';
