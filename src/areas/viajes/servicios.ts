// What other areas may ask of trips and kinds of day. Each file tells what it holds in its first lines.

export { tarjetaViaje } from './hoy';
export { lineaModoHoy } from './modos';
export { resumenFuera } from './pantalla';
export * from './propuestas';
export { daPara, MINUTOS_COCINA, tarjetaTrabajo } from './trabajo';
export * from './zona';
