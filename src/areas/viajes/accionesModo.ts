import {
  type Acciones,
  type Campo,
  type Ctx,
  cerrarHoja,
  escrito,
  guardar,
  invalidar,
  mutar,
  S,
  toast,
  V,
} from '../../cascara';
import { diasDeRango } from '../../nucleo/agenda/jornada';
import { fechaClara, hoyISO } from '../../nucleo/fechas';
import { cuantos, leerNumero } from '../../nucleo/formato';
import type { MarcaDia, ModoId } from '../../nucleo/tipos/casa';
import { etModo, porRehacer } from '../comida/servicios';
import { ponerModo } from './menu';
import { hojaModoDia } from './modos';
import { sugerenciasModo } from './propuestas';
import { hojaMinutosModo } from './trabajo';

const marcar = (dias: readonly string[], modo: MarcaDia) =>
  mutar('qué día es', ['tipoDia'], ['hoy', 'comida', 'casa', 'agenda'], () => ponerModo(dias, modo));

function marcarDias({ iso = hoyISO(), id }: Ctx) {
  const modo = id as MarcaDia;
  const hasta = escrito('md-hasta');
  const dias = hasta > iso ? diasDeRango(iso, hasta) : [iso];
  marcar(dias, modo);
  cerrarHoja();
  const que = modo === 'normal' ? 'un día de los de siempre' : etModo(modo).toLowerCase();
  const uno = dias.length === 1;
  toast(`${uno ? fechaClara(iso) : cuantos(dias.length, 'día', 'días')}: ${que}`, {
    conDeshacer: true,
    ...(uno &&
      porRehacer(iso).length > 0 && {
        boton: { accion: 'rehacer-dia', texto: 'Rehacer ese día', iso },
      }),
  });
}

function aceptar({ id }: Ctx) {
  const sug = sugerenciasModo().find(({ clave }) => clave === id);
  if (!sug) return;
  const dias = diasDeRango(sug.desde, sug.hasta);
  // Answered it stays, whatever is undone.
  S.fueraIgnora[sug.clave] = true;
  marcar(dias, sug.modo);
  const n = dias.length === 1 ? 'Un día' : `${dias.length} días`;
  const libre = dias.length === 1 ? 'libre' : 'libres';
  toast(`${n} ${sug.modo === 'libre' ? libre : `de ${etModo(sug.modo).toLowerCase()}`}`, {
    conDeshacer: true,
  });
}

function ignorar({ id }: Ctx) {
  S.fueraIgnora[id!] = true;
  guardar();
  invalidar('agenda');
}

function ponerMinutos({ id, n }: Ctx) {
  const modo = id as ModoId;
  S.modos = { ...S.modos, [modo]: { ...S.modos?.[modo], minutos_cocina: Number(n) } };
  guardar();
  cerrarHoja();
  invalidar('agenda', 'hoy', 'comida');
  toast('Ajustado');
}

export const accionesModo: Acciones = {
  'abrir-modo-dia': ({ iso }) => hojaModoDia(iso || V.diaSel || hoyISO()),
  'modo-dia': marcarDias,
  'modo-minutos': ({ id }) => hojaMinutosModo(id as ModoId),
  'set-minutos-modo': ponerMinutos,
  'modo-aceptar': aceptar,
  'modo-ignorar': ignorar,
};

export const cambiosModo: readonly Campo[] = [
  {
    campo: '#tr-dias',
    al: ({ value }) => {
      const dias = Math.min(90, Math.round(leerNumero(value) ?? 0));
      S.trabajo.diasAnuales = dias > 0 ? dias : null;
      guardar();
      invalidar('agenda');
    },
  },
];
