import { type GrupoVence, toque, type Vence } from '../../cascara';
import { plantasPorAbonar, plantasQueUrgen, textoRiego } from './estado';

const riegos = (): Vence[] =>
  plantasQueUrgen().map(({ p: { id, nombre }, e, tipo }) => ({
    nombre,
    icono: tipo.icono,
    dias: e.dias,
    estado: e.estado,
    plazo: textoRiego(e),
    botones: [['Regada', toque('regar', { id })]],
    urge: `Riega ${nombre.toLowerCase()}`,
  }));

const abonos = (): Vence[] =>
  plantasPorAbonar().map(({ p: { id, nombre }, tipo }) => ({
    nombre,
    icono: tipo.icono,
    dias: 7,
    plazo: 'Le toca abono',
    botones: [['Abonada', toque('abonar', { id })]],
  }));

export const vence: GrupoVence = {
  grupo: 'Plantas',
  icono: 'hoja',
  cosas: () => [...riegos(), ...abonos()],
};
