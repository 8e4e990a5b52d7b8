import type { Area } from '../../cascara';
import { vetarAlergeno } from './alergias';
import { creditos } from './creditos';
import { renderAjustes } from './indice';
import { alternarModulo } from './modulos';
import { alCambiarNacimiento, gruposDePerfil, renderPerfil } from './perfil';

export const ajustes: Area = {
  nombre: 'ajustes',
  acciones: { modulo: alternarModulo, alergia: vetarAlergeno },
  pantallas: { ajustes: renderAjustes, 'aj-perfil': renderPerfil },
  bloques: { 'aj-creditos': creditos },
  grupos: gruposDePerfil,
  cambios: [{ campo: '#perfil-nacimiento', al: alCambiarNacimiento }],
};
