import type { Area } from '../../cascara';
import { avisosDeDinero, avisosDelUno } from './avisos';
import { alEscribir, acciones as deBorrar } from './borrar';
import { acciones as delCierre } from './cierre';
import { acciones as deLosCostes } from './costes';
import { acciones as delExcel, hojasDelExcel } from './excel/exportar';
import { acciones as deLasMetas } from './meta';
import { cambiarAviso } from './suscripciones/bloque';
import { acciones as deLaSuscripcion } from './suscripciones/hoja';
import { acciones as deLaSugerencia } from './suscripciones/sugerencia';
import { acciones as deLosTopes } from './topes';

export const fijos: Area = {
  nombre: 'fijos',
  acciones: {
    ...deLosCostes,
    ...deLaSuscripcion,
    ...deLaSugerencia,
    ...deLosTopes,
    ...deLasMetas,
    ...delCierre,
    ...delExcel,
    ...deBorrar,
  },
  grupos: [{ caja: 'seg-su-periodo', atributo: 'data-periodo', campo: 'su-periodo' }],
  cambios: [{ campo: '#su-aviso-dias', al: cambiarAviso }],
  entradas: [{ campo: '#bd-palabra', al: alEscribir }],
  avisos: { faltaDelMes: avisosDelUno, dinero: avisosDeDinero },
  inspeccion: { hojasDelExcel },
};
