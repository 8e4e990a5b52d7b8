// What other areas may ask of the household tasks. Each file tells what it holds in its first lines.

export { hojaTarea } from './ficha';
export { pintaTareas } from './fila';
export * from './servicios/avisos';
export * from './servicios/cambios';
export * from './servicios/dia';
export * from './servicios/duenios';
export * from './servicios/estado';
export * from './servicios/lista';
