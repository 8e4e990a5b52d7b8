import { type Area, S } from '../../cascara';
import { casarTicket, leerTicket } from '../../nucleo/compra/ticket';
import { acciones } from './acciones';
import { hojaTicket, rescatarFoto } from './revision';
import './vista';

export const tickets: Area = {
  nombre: 'tickets',
  acciones,
  alArrancar: rescatarFoto,
  inspeccion: { hojaTicket, casarTicket, leerTicket, aprendidasTicket: () => S.ticketAprendidas ?? {} },
};
