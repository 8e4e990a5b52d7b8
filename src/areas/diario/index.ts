import { type Area, S } from '../../cascara';
import { acciones, apuntarBorrador } from './acciones';
import { alCambiarFecha, elegirRango } from './cuaderno';
import { elegirAnimo } from './hoja';
import { resumenDiario } from './tarjeta';

export const diario: Area = {
  nombre: 'diario',
  modulos: {
    diario: {
      icono: 'diario',
      nombre: 'Diario',
      de: 'Escribe cómo ha ido el día en Hoy y luego imprímelo como cuaderno.',
      palabras: 'cuaderno fotos recuerdos',
      enMapa: () => ({
        destino: { accion: 'escribir-diario' },
        icono: 'lapiz',
        familia: 'vida',
        resumen: resumenDiario(),
        vacia: !Object.keys(S.diario).length,
      }),
    },
  },
  acciones,
  grupos: [
    {
      caja: 'seg-animo',
      atributo: 'data-animo',
      al: (_, boton) => {
        elegirAnimo(boton);
        apuntarBorrador();
      },
    },
    { caja: 'seg-rango', atributo: 'data-rango', al: elegirRango },
  ],
  entradas: [
    { campo: '#di-texto', al: apuntarBorrador },
    { campo: '#cu-desde, #cu-hasta', al: alCambiarFecha },
  ],
  // The phone's date picker tells only this.
  cambios: [{ campo: '#cu-desde, #cu-hasta', al: alCambiarFecha }],
};
