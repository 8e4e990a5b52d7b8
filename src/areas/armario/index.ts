import { type Area, invalidar, V } from '../../cascara';
import { acciones, elegir } from './acciones';
import { moverColada, prendas, resumenArmario } from './estado';
import { renderArmario } from './pantalla';

export const armario: Area = {
  nombre: 'armario',
  modulos: {
    armario: {
      icono: 'armario',
      nombre: 'Armario',
      de: 'Qué ponerte según el plan y el tiempo, qué falta y qué llevas sin usar un año.',
      palabras: 'ropa prendas vestir que me pongo',
      enMapa: () => ({
        destino: 'mod-armario',
        familia: 'casa',
        resumen: resumenArmario(),
        vacia: !prendas().length,
      }),
    },
  },
  acciones,
  pantallas: { 'mod-armario': renderArmario },
  vecinos: { moverColada },
  grupos: [
    {
      caja: 'arm-tabs',
      atributo: 'data-t',
      al: tab => {
        V.armTab = tab;
        invalidar('mod-armario');
      },
    },
    { caja: 'arm-formal', atributo: 'data-f', al: elegir('armFormal') },
    { caja: 'arm-temp', atributo: 'data-temp', al: elegir('armTemp') },
  ],
};
