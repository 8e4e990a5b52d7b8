// The assistant without its screen: who may be asked and how, what is told, and what an answer holds. Everything that
// comes back was written by somebody else: it is shown, never obeyed.

export * from './bloques';
export * from './charla';
export * from './contexto';
export * from './flujo';
export * from './graficoValido';
export * from './imagenes';
export * from './llamada';
export * from './marcas';
export * from './parada';
export * from './propuestas';
export * from './proveedores';
export * from './sistema';
export * from './uso';
