// What the phone tells while the app runs: touches on notices, and buttons pressed without opening it.

import { guardarSinSubir, mimeDe, S, toast } from '../../cascara';
import { limpiarAccion } from '../../nucleo/avisos/botones';
import { esDe, familiaDe } from '../../nucleo/avisos/familias';
import { registrar } from '../../nucleo/avisos/luego';
import { anotar } from '../../nucleo/registro';
import { movil, type ToqueAviso } from '../../plataforma';
import { responderPago } from './pagos';
import { programarAvisos } from './programar';
import { atenderAccionAviso } from './pulsar';
import { recogerAcciones } from './recoger';

const EN_SU_SITIO = 'Está en Documentos/Olva';

/**
 * The file of a "Listo para abrir" notice, with whatever app opens such files. Any app of the phone can pretend such a
 * touch, so only the name counts: what lies in the private storage is handed to nobody.
 */
async function abrirFichero(dicho: string) {
  try {
    const { abridor, archivos } = movil;
    if (!abridor || !archivos) throw new Error('la app instalada no abre ficheros');
    const nombre = decodeURIComponent(dicho).split('/').at(-1)!;
    const { uri } = await archivos.getUri({ path: `Olva/${nombre}`, directory: 'DOCUMENTS' });
    await abridor.open({ filePath: uri, contentType: mimeDe(nombre), openWithDefault: true });
  } catch (error) {
    anotar('abrir-fichero', error);
    toast(EN_SU_SITIO);
  }
}

/**
 * A touch takes it out of the tray, and with a summary goes all of its family: a dose that nobody ticks then rings once
 * more.
 */
function yaNoEspera(id: number) {
  const { puestos = [], ultimos } = S.avisos;
  const seVa = (otro: number) => otro === id || (esDe('resumenes', id) && familiaDe(otro) === familiaDe(id));
  const tocados = puestos.filter(puesto => puesto.at <= Date.now() && seVa(puesto.id));
  if (!tocados.length) return;
  S.avisos.ultimos = [...registrar(ultimos, tocados)];
  S.avisos.puestos = puestos.filter(puesto => !tocados.includes(puesto));
  guardarSinSubir();
}

function alTocar({ actionId, notification: { id, extra = {}, title } }: ToqueAviso) {
  const accion = limpiarAccion(actionId);
  try {
    yaNoEspera(id);
    if (extra.pago) responderPago(accion, extra);
    else if (extra.abrir) void abrirFichero(String(extra.abrir));
    else {
      atenderAccionAviso({ accion, extra, titulo: title });
      void programarAvisos();
    }
  } catch (error) {
    anotar('accion-aviso', error);
  }
}

let _avisosPuesto = false;
/** Once, however often the start is tried again. */
export function escucharAvisos() {
  const { avisos, botones } = movil;
  if (_avisosPuesto || !(avisos ?? botones)) return;
  _avisosPuesto = true;
  try {
    avisos?.addListener('localNotificationActionPerformed', alTocar);
    botones?.addListener('accion', async () => {
      if (await recogerAcciones()) await programarAvisos();
    });
  } catch (error) {
    anotar('escuchar-avisos', error);
  }
}
