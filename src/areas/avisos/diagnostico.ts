// The sheet that says what works and what does not, to be read or to be sent to somebody.

import { boton, compartirOCopiar, fila, hoja, lista, modulo, S, toque } from '../../cascara';
import { ico } from '../../iconos';
import { conTiempo } from '../../nucleo/conTiempo';
import { esc } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import { mensajeDe } from '../../nucleo/registro';
import { movil } from '../../plataforma';
import { tokenVivo } from '../calendario/servicios';
import { estadoCuenta } from '../cuenta/servicios';
import { estadoPagos } from '../pagos/servicios';
import { estadoSincro } from '../sincro/servicios';
import { estadoTemporizadores } from '../temporizadores/servicios';
import { estadoZona } from '../viajes/servicios';
import {
  estadoAccionesAviso,
  estadoCalendario,
  estadoCumples,
  hayBotones,
  resumenAvisos,
  vialEnergia,
} from './estados';

async function estadoWidget(): Promise<string> {
  if (!movil.archivos) return 'no escrito';
  try {
    const leido = await conTiempo(
      movil.archivos.readFile({ path: 'widget.json', directory: 'DATA', encoding: 'utf8' }),
      4000,
    );
    return leido ? `${leido.data.length} bytes` : 'el disco no ha contestado';
  } catch (error) {
    const porQue = mensajeDe(error);
    return /exist/i.test(porQue) ? 'no escrito' : `no se puede leer (${porQue.slice(0, 40)})`;
  }
}

type Linea = readonly [nombre: string, texto: string, bien: boolean];

async function lineas(): Promise<Linea[]> {
  const [temporizadores, widget] = await Promise.all([estadoTemporizadores(), estadoWidget()]);
  const [avisos, energia, cumples] = [resumenAvisos(), vialEnergia(), estadoCumples()];
  const cuenta = estadoCuenta();
  const sincro = estadoSincro();
  const pagos = estadoPagos();
  return [
    ['Avisos a la hora concreta', avisos, !avisos.startsWith('falla')],
    ['Botones de los avisos', estadoAccionesAviso(), hayBotones()],
    ['Temporizadores', temporizadores, !temporizadores.includes('no permitidas')],
    ['Energía: de dónde sale', energia, !energia.startsWith('no')],
    ['Calendario de Google', estadoCalendario(), modulo('calendario') && tokenVivo(S.cal)],
    ['Cumpleaños', cumples, !cumples.startsWith('0 de Google + 0')],
    ['Pagos con tarjeta', pagos.texto, pagos.bien],
    ['Cuenta', cuenta, cuenta === 'con sesión'],
    ['Sincronización completa', sincro.texto, sincro.bien],
    ['Fichero del widget', widget, widget.endsWith('bytes')],
    ['Zona horaria', estadoZona(), true],
  ];
}

export async function diagnostico() {
  const filas = await lineas();
  hoja(
    'Diagnóstico',
    'Qué funciona en este móvil y qué no',
    html`
      ${lista(
        filas.map(([nombre, texto, bien]) =>
          fila(esc(nombre), { guia: ico(bien ? 'check' : 'aviso', { tam: 20 }), detalle: esc(texto) }),
        ),
      )}
      ${boton('Compartir', toque('compartir-diagnostico'), { clase: 'suave ancho', icono: 'compartir' })}
    `,
  );
}

export const compartirDiagnostico = async () =>
  compartirOCopiar(
    (await lineas()).map(([nombre, texto, bien]) => `${bien ? 'sí' : 'no'} · ${nombre}: ${texto}`).join('\n'),
    'olva-diagnostico.txt',
  );
