import { $, type Area, S } from '../../cascara';
import { acciones } from './acciones';
import { olvidarLlaves } from './cliente/llavero';
import { barrerFicheros, ficheroDeLaNube } from './disco';
import { enCuenta } from './enCuenta';
import { cadaRato } from './pasada';

export const sincro: Area = {
  nombre: 'sincro',
  acciones,
  intros: [{ campo: '#si-frase, #si-otra', al: () => $('#hoja .pie-fijo .btn')?.click() }],
  alArrancar: barrerFicheros,
  // Another tab may have signed out: what this one had been told to forget on closing goes now.
  alRehacer: () => S.cuenta || olvidarLlaves(() => [sessionStorage]),
  trasPintar: cadaRato,
  vecinos: { sincro: enCuenta, ficheroDeLaNube },
};
