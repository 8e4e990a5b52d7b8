// What the map shares with the settings: the rows of an index and the table of optional modules.
export { type FilaIndice, filasIndice } from './filas';
export { modulosVisibles } from './modulos';
