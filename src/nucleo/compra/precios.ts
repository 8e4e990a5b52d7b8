export * from './precios/banco';
export * from './precios/coste';
export * from './precios/hogar';
export * from './precios/precio';
