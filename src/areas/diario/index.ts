import type { Area } from '../../cascara';
import { acciones, apuntarBorrador } from './acciones';
import { alCambiarFecha, elegirRango } from './cuaderno';
import { elegirAnimo } from './hoja';
import { tarjetaDiario } from './tarjeta';

export const diario: Area = {
  nombre: 'diario',
  acciones,
  grupos: [
    {
      caja: 'di-animos',
      atributo: 'data-animo',
      al: (_, boton) => {
        elegirAnimo(boton);
        apuntarBorrador();
      },
    },
    { caja: 'cu-rangos', atributo: 'data-cuaderno', al: elegirRango },
  ],
  entradas: [
    { campo: '#di-texto', al: apuntarBorrador },
    { campo: '#cu-desde, #cu-hasta', al: alCambiarFecha },
  ],
  // The phone's date picker tells only this.
  cambios: [{ campo: '#cu-desde, #cu-hasta', al: alCambiarFecha }],
  vecinos: { tarjetaDiario },
};
