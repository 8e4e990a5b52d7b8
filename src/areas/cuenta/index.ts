import { type Area, D, guardar, invalidar, S, toast } from '../../cascara';
import { entrarConGoogle, juntar, noEntrar, volverDeEntrar } from './entrada';
import { alGuardar, alIrse, pasar } from './pasada';
import { borrarCuenta, hojaBorrar, salirDeGoogle } from './salida';
import { haySesion, tokenActual, usarConfig } from './sesion';

function replicarLoIntimo() {
  const on = !S.perfil.nubeSensible;
  S.perfil.nubeSensible = on;
  if (S.cuenta) S.cuenta.intimoAqui = on ? undefined : true;
  guardar();
  invalidar('todo', 'ajustes');
  const yaEsta = S.cuenta?.espejo?.diario ? '. Lo que ya subió sigue en tu cuenta' : '';
  toast(
    on
      ? 'El diario y el ciclo se replicarán en tu cuenta, con el armario, los papeles y el botiquín'
      : `El diario y el ciclo se quedan en este móvil${yaEsta}`,
  );
}

export const cuenta: Area = {
  nombre: 'cuenta',
  acciones: {
    'entrar-google': entrarConGoogle,
    'entrar-juntar': juntar,
    'entrar-no': noEntrar,
    'salir-google': salirDeGoogle,
    'borrar-cuenta': hojaBorrar,
    'borrar-cuenta-ok': borrarCuenta,
    'nube-sensible': replicarLoIntimo,
  },
  alCargarDatos: () => usarConfig(D.nube),
  alArrancar: () => Promise.all([pasar(), volverDeEntrar()]),
  alVolver: pasar,
  alGuardar,
  alIrse,
  inspeccion: { pasar },
  vecinos: {
    haySesion,
    tokenActual,
  },
};
