// Everything an area uses of the shell: import it from '../../cascara'.

export * from './area';
export { AUN_NO, hayAccion, todasLasAreas } from './areas';
export { arrancar, empiezaLimpio, sembrarDespensa } from './arranque';
export { lineaAvance, porMarcar } from './avance';
export * from './avisos';
export { abrirCapa, cerrarCapa } from './capas';
export {
  equipoDe,
  producto,
  productos,
  receta,
  recetas,
  refrescarProductos,
  semanaTipo,
} from './catalogo';
export { basePuente } from './datos';
export { rehacerDerivados } from './derivados';
export { hayFallo, ocultarFallo } from './fallo';
export * from './ficheros';
export * from './guardado';
export { cerrarHoja, cuandoHojaLibre, hayHoja, hoja, rehacerHoja, seVeHoja } from './hoja';
export { type Juntas, pantallaConSubtabs, parteQueSale, type Subtab } from './juntas';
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
export { type Clave, type PasoDeshacer, PILA, recordar, recordarJunto } from './pila';
export {
  acomodar,
  enFinanzas,
  enSalud,
  invalidar,
  marcarDesborde,
  pintaSeccion,
  protegida,
  protegido,
  renderTodo,
  trasRepintar,
} from './pintar';
export { comoSeLee, costura, FIBRA_COSTURA, type Plegable, plegable, pliegues, subtabs } from './pliegues';
export { pulsa, seguro } from './pulsar';
export { adoptar, fundir, relevar } from './relevo';
export { subActual } from './subtabs';
export { barrerSueltos, esRutaNuestra, quedarseFicheros, soltarFichero } from './sueltos';
export { aplicarTema } from './tema';
export { grave, ocultarToast, quitarToast, toast } from './toast';
export { type Usuario, type Vecinos, vecinos } from './vecinos';
export * from './vence';
