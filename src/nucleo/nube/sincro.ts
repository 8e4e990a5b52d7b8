// The whole document on all devices of an account: what travels, in which pieces, and how the edits of several devices
// become one. Pure: values go in, and new values come out.

export { estable, huella } from './huella';
export * from './sincro/bloques';
export * from './sincro/ficheros';
export { type Contexto, fusionar3, fusionarBloque } from './sincro/fusion';
export * from './sincro/plan';
export * from './sincro/unir';
export { AUSENTE } from './sincro/valores';
