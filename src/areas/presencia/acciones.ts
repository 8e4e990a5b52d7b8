import { type Acciones, type Ctx, grave, guardar, invalidar, S, toast } from '../../cascara';
import { conTiempo } from '../../nucleo/conTiempo';
import { anotar } from '../../nucleo/registro';
import { movil, type Presencia } from '../../plataforma';
import { leerAlarma, samsungVigilarDespertar } from '../salud/servicios';
import { avisarAPresencia } from './fichero';
import { motivoDe, recordarRed } from './pantalla';
import { anadirRed, MS_MOVIL, redesDeCasa, sincronizarPresencia, vigilarCasa } from './redes';

function ponerLlegada(on: boolean) {
  S.avisos.llegada = on;
  guardar();
  invalidar('aj-presencia', 'ajustes');
}

async function alternarLlegada() {
  const on = !S.avisos.llegada;
  if (on && !redesDeCasa().length) {
    toast('Primero dime cuál es la red de casa');
    return;
  }
  ponerLlegada(on);
  const vigila = await vigilarCasa();
  // Switched again meanwhile: that tap has the word.
  if (S.avisos.llegada !== on) return;
  if (on && !vigila) {
    ponerLlegada(false);
    grave('No he podido empezar a vigilar el wifi');
    return;
  }
  if (on && S.avisos.despertar) void samsungVigilarDespertar(true);
  avisarAPresencia();
  toast(on ? 'Te avisaré al llegar a casa' : 'Avisos al llegar, apagados');
}

async function alternarDespertar() {
  const on = !S.avisos.despertar;
  S.avisos.despertar = on;
  guardar();
  invalidar('aj-presencia', 'ajustes');
  if (on) void leerAlarma();
  const conSamsung = await conTiempo(samsungVigilarDespertar(on), MS_MOVIL, false);
  if (S.avisos.despertar !== on) return;
  if (!on) toast('Vuelve a la hora fija de Avisos');
  else toast(conSamsung ? 'Te avisaré cuando Samsung cierre la noche' : 'Te avisaré a tu hora de levantarte');
}

function cambiarRedes() {
  guardar();
  invalidar('aj-presencia', 'ajustes');
  void sincronizarPresencia();
}

function quitarRed({ id = '' }: Ctx) {
  S.avisos.ssids = redesDeCasa().filter(red => red !== id);
  if (!S.avisos.ssids.length) S.avisos.llegada = false;
  cambiarRedes();
  toast(`Quitada «${id}»`);
}

async function anadirEstaRed() {
  const { presencia } = movil;
  if (!presencia) {
    toast('Esto solo funciona en la app instalada');
    return;
  }
  try {
    const leida = await conTiempo(presencia.ssidActual(), MS_MOVIL);
    if (!leida) throw new Error('el móvil no ha contestado');
    const { ssid: nombre = '', motivo = 'no-legible' } = leida;
    recordarRed({ nombre, motivo });
    if (!nombre) {
      invalidar('aj-presencia');
      grave(motivoDe(motivo).corto);
      return;
    }
    const nueva = anadirRed(nombre);
    cambiarRedes();
    toast(nueva ? `«${nombre}» añadida a las redes de casa` : `«${nombre}» ya estaba en la lista`);
  } catch (error) {
    anotar('presencia:ssid', error);
    grave('No he podido leer la red');
  }
}

/** Opens a settings screen of the phone, or says how to get there. */
const abrir =
  (cual: keyof Pick<Presencia, 'abrirAjustesApp' | 'abrirAjustesUbicacion'>, donde: string) => async () => {
    try {
      if (!movil.presencia) throw new Error('sin la app instalada');
      await conTiempo(movil.presencia[cual](), MS_MOVIL);
    } catch {
      toast(`Ábrelo en Ajustes de Android → ${donde}`);
    }
  };

export const acciones: Acciones = {
  'presencia-on': alternarLlegada,
  'presencia-despertar': alternarDespertar,
  'quitar-red': quitarRed,
  'anadir-esta-red': anadirEstaRed,
  'abrir-ajustes-app': abrir('abrirAjustesApp', 'Aplicaciones → Olva'),
  'abrir-ajustes-ubicacion': abrir('abrirAjustesUbicacion', 'Ubicación'),
};
