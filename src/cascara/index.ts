// Everything an area uses of the shell: import it from '../../cascara'.

export * from './area';
export { todasLasAreas } from './areas';
export { empiezaLimpio, sembrarDespensa } from './arranque';
export { lineaAvance, porMarcar } from './avance';
export * from './avisos';
export { abrirCapa, cerrarCapa } from './capas';
export {
  equipoDe,
  memoProductos,
  producto,
  productos,
  receta,
  recetas,
  refrescarProductos,
  semanaTipo,
} from './catalogo';
export * from './compartir';
export { basePuente } from './datos';
export { rehacerDerivados } from './derivados';
export { hayFallo } from './fallo';
export * from './ficheros';
export * from './guardado';
export * from './hogar';
export { cerrarHoja, cuandoHojaLibre, hayHoja, hoja, rehacerHoja, seVeHoja } from './hoja';
export * from './juntas';
export { enMano } from './mano';
export * from './memo';
export * from './modulos';
export * from './mundo';
export * from './navegacion';
export * from './pagina';
export { PANTALLAS } from './pantallas';
export { ponPartes } from './partes';
export { ponerseAlDia } from './pestanas';
export * from './piezas';
export {
  alDeshacer,
  type Clave,
  olvidarPasos,
  type PasoDeshacer,
  PILA,
  recordar,
  recordarJunto,
} from './pila';
export {
  bloqueProtegido,
  enFinanzas,
  invalidar,
  pintaSeccion,
  protegida,
  renderTodo,
  trasRepintar,
} from './pintar';
export { comoSeLee, costura, FIBRA_COSTURA, plegable, pliegues } from './pliegues';
export { pulsa, seguro } from './pulsar';
export { adoptar, fundir } from './relevo';
export { subtabs } from './subtabs';
export { esRutaNuestra, quedarseFicheros, soltarFichero, tirarFichero } from './sueltos';
export { grave, quitarToast, toast } from './toast';
export { type SincroEnCuenta, type Usuario, vecinos } from './vecinos';
export * from './vence';
