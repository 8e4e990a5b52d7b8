import { type Area, invalidar, V } from '../../cascara';
import { acciones, elegir } from './acciones';
import { moverColada, resumenArmario } from './estado';
import { renderArmario } from './pantalla';

export const armario: Area = {
  nombre: 'armario',
  acciones,
  pantallas: { 'mod-armario': renderArmario },
  grupos: [
    {
      caja: 'arm-tabs',
      atributo: 'data-t',
      al: tab => {
        V.armTab = tab;
        invalidar('mod-armario');
      },
    },
    { caja: 'arm-formal', atributo: 'data-f', al: elegir('formalidad') },
    { caja: 'arm-temp', atributo: 'data-temp', al: elegir('temperatura') },
  ],
  vecinos: { moverColada, resumenArmario },
};
