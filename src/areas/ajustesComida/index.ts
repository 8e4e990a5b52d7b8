import type { Area } from '../../cascara';
import { acciones, ponerObjetivos } from './acciones';
import { accionesHabituales, alEscribirPrecio } from './habituales';
import { ajustesFijos, renderAjustesComida } from './pantalla';

export const ajustesComida: Area = {
  nombre: 'ajustesComida',
  acciones: { ...acciones, ...accionesHabituales },
  bloques: { 'aj-comida': ajustesFijos },
  pantallas: { 'aj-comida': renderAjustesComida },
  cambios: [{ campo: '#obj-kcal, #obj-prot, #obj-carb, #obj-gras', al: ponerObjetivos }],
  entradas: [{ campo: '[data-hab-cents]', al: alEscribirPrecio }],
};
