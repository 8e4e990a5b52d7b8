import { type Area, S } from '../../cascara';
import { casarTicket, leerTicket } from '../../nucleo/compra/ticket';
import { acciones } from './acciones';
import { hojaTicket } from './revision';
import './vista';

export const tickets: Area = {
  nombre: 'tickets',
  acciones,
  inspeccion: { hojaTicket, casarTicket, leerTicket, aprendidasTicket: () => S.ticketAprendidas ?? {} },
};
