// What a document of the cloud changes in this device's, and what this device has to tell it.

export { huellaDe, mismo, vacio } from './fusion/contenido';
export { olvidaHuella } from './fusion/entradas';
export * from './fusion/hogar';
export * from './fusion/perfil';
export { fusionarPlan } from './fusion/plan';
export * from './fusion/reglas';
