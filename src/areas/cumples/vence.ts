import { type GrupoVence, modulo, toque, type Vence } from '../../cascara';
import { cuando, elCuando } from '../../nucleo/fechas';
import { ctsCorto, cuantos } from '../../nucleo/formato';
import { comoSeLlama, ideaPara } from '../../nucleo/hogar/cumples';
import { disponibleDelMes } from '../finanzas/servicios';
import { cumplesQueAvisan, regalosPendientes } from './estado';

const cumples = (): Vence[] =>
  cumplesQueAvisan().map(({ p, fecha, dias, edad }) => {
    const nombre = comoSeLlama(p);
    const anios = edad === null || p.festivo ? '' : ` · ${edad}`;
    const deCumple = dias ? `${p.nombre} cumple ${elCuando(fecha)}` : `Hoy cumple ${p.nombre}`;
    return {
      nombre,
      icono: 'campana',
      lleno: !dias,
      dias,
      estado: dias ? 'pronto' : 'urgente',
      plazo: !dias
        ? `Es hoy${anios}`
        : p.festivo
          ? `Es ${elCuando(fecha)}`
          : `Cumple ${elCuando(fecha)}${anios}`,
      nota: ideaPara(p, fecha),
      urge: p.festivo ? `${nombre}: ${cuando(fecha)}` : deCumple,
    };
  });

function regalos(): Vence[] {
  const pendientes = regalosPendientes();
  // It reads the whole ledger.
  const queda = pendientes.length && modulo('finanzas') ? disponibleDelMes() : null;
  return pendientes.map(({ p, fecha, dias, clave }) => ({
    nombre: p.nombre,
    icono: 'estrella',
    dias,
    estado: 'pronto',
    plazo: `${p.origen === 'festivo' ? p.que : 'Cumple'} ${elCuando(fecha)} · ${dias === 1 ? 'queda' : 'quedan'} ${cuantos(dias, 'día', 'días')}`,
    nota: queda === null ? '' : `Este mes te quedan unos ${ctsCorto(queda)} de lo que sueles tener.`,
    botones: [
      ['Apuntar una idea', toque('regalo-idea', { k: clave })],
      ['No hace falta', toque('regalo-no', { k: clave })],
    ],
  }));
}

export const vence: readonly GrupoVence[] = [
  { grupo: 'Cumpleaños', icono: 'campana', cosas: cumples },
  { grupo: '¿Le compras algo?', icono: 'estrella', cosas: regalos },
];
