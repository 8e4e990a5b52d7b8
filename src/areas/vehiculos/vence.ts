import { type GrupoVence, toque, type Vence } from '../../cascara';
import { elCuando, fechaClara } from '../../nucleo/fechas';
import { cts } from '../../nucleo/formato';
import { repostajesRecientes } from './cargos';
import { concuerda, textoVence, venceDelCoche } from './estado';

const repostajes = (): Vence[] =>
  repostajesRecientes().map(({ id, vid, cents, concepto, fecha }) => ({
    nombre: `Has repostado · ${cts(cents)}`,
    icono: 'gota',
    dias: 0,
    plazo: '¿Cuántos litros? Con eso sé a cómo te salió y cuánto consume',
    estado: 'pronto',
    nota: `${concepto} · ${fechaClara(fecha)}`,
    botones: [
      ['Poner los litros', toque('litros-de', { id: vid, k: id })],
      ['No me acuerdo', toque('litros-no', { k: id })],
    ],
  }));

const hitos = (): Vence[] =>
  venceDelCoche().map(({ v, p, e, tipo }) => ({
    nombre: `${tipo.nombre} · ${v.nombre}`,
    icono: tipo.icono,
    dias: e.dias,
    plazo: textoVence(e, p),
    estado: e.estado,
    botones: [['Ya está hecho', toque('hecho-proximo', { id: v.id, k: p.tipo })]],
    urge: `${tipo.nombre}: ${(e.dias ?? 0) < 0 ? concuerda('vencid', tipo.id) : `toca ${elCuando(e.vence ?? '')}`}`,
  }));

export const vence: GrupoVence = {
  grupo: 'Vehículos',
  icono: 'coche',
  cosas: () => [...repostajes(), ...hitos()],
};
