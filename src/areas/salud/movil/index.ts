// The only place that talks to the phone's health records. It keeps nothing and knows nothing of the document; each
// question is answered in time, also where the phone refuses, fails or stays silent.

export * from './alarma';
export * from './escribir';
export * from './leer';
export * from './permisos';
export * from './samsung';
