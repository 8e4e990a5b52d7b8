// The controls of Frecuencias: how often, how long after, at what hour.

import { type Campo, guardar, hayHoja, invalidar, mutar, rehacerHoja, S, toast } from '../../../cascara';
import { textoEspera, textoFrec } from '../../../nucleo/casa/tareas';
import { hojaTarea } from '../ficha';
import { ponerFrecuencia } from '../servicios/cambios';
import { estadoTarea, tareaDe } from '../servicios/estado';
import { refrescarTareas } from '../servicios/lista';
import { enFrase, textoPlazo } from '../textos';
import { alDia, SECCIONES } from './comun';

const nombreDe = (id: string) => tareaDe(id)?.nombre ?? 'La tarea';

function cambiarFrecuencia({ dataset, value }: HTMLInputElement) {
  const { frec: id = '' } = dataset;
  const dias = Number(value);
  mutar('la frecuencia', ['frec', 'tareas'], SECCIONES, () => {
    ponerFrecuencia(id, dias);
    refrescarTareas();
  });
  alDia();
  const t = tareaDe(id);
  const e = t && estadoTarea(t);
  const toca = e && !e.dormida ? ` · ${textoPlazo(e)}` : '';
  toast(`${nombreDe(id)}: ${textoFrec(dias)}${toca}`, { conDeshacer: true });
}

function cambiarEspera({ dataset, value }: HTMLInputElement) {
  const { espera: hijo = '', padre = '' } = dataset;
  const minutos = Math.max(0, Math.round(Number(value)));
  mutar('la espera', ['cadenasProp'], ['casa'], () => {
    const { [hijo]: _, ...otras } = S.cadenasProp[padre] ?? {};
    const esperas = value === '' ? otras : { ...otras, [hijo]: minutos };
    if (Object.keys(esperas).length) S.cadenasProp[padre] = esperas;
    else delete S.cadenasProp[padre];
    refrescarTareas();
  });
  // The sheet says how long after in words too.
  if (hayHoja()) rehacerHoja(() => hojaTarea(hijo));
  const espera = value === '' ? 'como viene' : textoEspera(minutos);
  toast(`${nombreDe(hijo)}: ${espera} de ${enFrase(padre)}`, { conDeshacer: true });
}

function cambiarHora({ dataset, value }: HTMLInputElement) {
  const { horaTarea: id = '' } = dataset;
  if (value) S.horasTarea[id] = value;
  else delete S.horasTarea[id];
  guardar();
  invalidar('casa', 'hoy');
}

export const cambiosFrecuencias: readonly Campo[] = [
  { campo: 'select[data-frec]', al: cambiarFrecuencia },
  { campo: 'select[data-espera]', al: cambiarEspera },
  { campo: 'input[data-hora-tarea]', al: cambiarHora },
];
