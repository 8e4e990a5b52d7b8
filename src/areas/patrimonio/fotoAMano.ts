import { toast } from '../../cascara';
import { reparto } from '../../nucleo/dinero/cartera';
import { hoyISO } from '../../nucleo/fechas';
import { ctsCorto } from '../../nucleo/formato';
import { cambiar, clasesActivo } from '../finanzas/servicios';
import { abiertas, cotiz } from './comun';
import { fotoDe, fotoDePatrimonio } from './fotos';
import { hojaPosicion } from './posiciones/hoja';

/** A snapshot on purpose: what lacks its value is asked for first. */
function fotoAMano() {
  const hoy = hoyISO();
  if (!fotoDe(hoy, false)) {
    // What lacks its value is at hand: it can be said right there.
    const [falta] = reparto(abiertas(), cotiz(), clasesActivo(), hoy).sinValor;
    hojaPosicion(falta?.id);
    return toast('Apunta primero dónde tienes el dinero', { campo: falta && 'po-cents' });
  }
  const foto = cambiar('guardar la foto del patrimonio', () => fotoDePatrimonio(hoy));
  toast(`Foto guardada: ${ctsCorto(foto?.total ?? 0)}`, { conDeshacer: true });
}

export const acciones = { 'foto-patrimonio': fotoAMano };
