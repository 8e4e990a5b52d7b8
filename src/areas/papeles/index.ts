import type { Area } from '../../cascara';
import { html } from '../../nucleo/html';
import { acciones } from './acciones';
import { avisosDePapeles } from './avisos';
import { elegirPapel, renderPapeles, resumenDelChip } from './marco';
import { vence } from './vence';

export const papeles: Area = {
  nombre: 'papeles',
  modulos: {
    papeles: {
      icono: 'papeles',
      nombre: 'Papeles y contratos',
      de: 'Qué tienes firmado y hasta cuándo te ata: permanencias, renovaciones, garantías y los documentos que caducan.',
      palabras: 'facturas contratos garantias documentos seguros',
    },
  },
  acciones,
  secciones: { 'mod-papeles': renderPapeles },
  bloques: {
    'mod-papeles': html`
      <div id="contratos-cuerpo"></div>
      <div id="garantias-cuerpo"></div>
      <div id="documentos-cuerpo"></div>
    `,
  },
  grupos: [{ caja: 'papeles-tabs-seg', atributo: 'data-t', al: elegirPapel }],
  vence: [vence],
  avisos: { papeles: avisosDePapeles },
  vecinos: { resumenPapeles: resumenDelChip },
};
