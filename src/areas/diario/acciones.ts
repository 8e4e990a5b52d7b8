import {
  $,
  type Acciones,
  type Ctx,
  cerrarHoja,
  guardar,
  invalidar,
  mutar,
  pon,
  recordar,
  S,
  soltarFichero,
  toast,
  V,
} from '../../cascara';
import { tieneAlgo } from '../../nucleo/hogar/cuaderno';
import type { EntradaDiario } from '../../nucleo/tipos/modulos';
import { CARPETA_FOTOS, cargarFotos, hazFoto } from '../fotos/servicios';
import { cuadernoPDF, fechasDeLaHoja, hojaCuaderno } from './cuaderno';
import { esqueletoDe } from './hechos';
import { animoElegido, campoTexto, diaDeLaHoja, diaPorEscribir, hojaDiario, pintaFotos } from './hoja';
import { cuadernoHTML } from './impreso';
import './vista';

const ponEntrada = (iso: string, cambio: EntradaDiario) => {
  const entrada = {
    texto: '',
    animo: '',
    fotos: [],
    ...S.diario[iso],
    ...cambio,
    cuando: new Date().toISOString(),
  };
  S.diario = { ...S.diario, [iso]: entrada };
};

/** Closing the sheet any way but with «Guardar» loses nothing of it. */
export function apuntarBorrador() {
  const iso = diaDeLaHoja();
  if (iso) V.diario = { ...V.diario, [iso]: { texto: campoTexto()?.value ?? '', animo: animoElegido() } };
}

function ofrecerHechos({ id = '' }: Ctx) {
  const [campo, hechos] = [campoTexto(), esqueletoDe(id)];
  if (!campo || !hechos) return;
  const escrito = campo.value.trim();
  campo.value = escrito ? `${escrito}\n\n${hechos}` : `${hechos}\n\n`;
  $('#di-hechos')?.remove();
  campo.focus();
  campo.setSelectionRange(campo.value.length, campo.value.length);
}

function guardarDiario() {
  const iso = diaDeLaHoja();
  if (!iso) return;
  const [texto, animo] = [campoTexto()?.value.trim() ?? '', animoElegido()];
  mutar('escribir el diario', ['diario'], ['hoy', 'todo'], () => {
    ponEntrada(iso, { texto, animo });
    if (tieneAlgo(S.diario[iso]) || animo) return;
    const { [iso]: _, ...quedan } = S.diario;
    S.diario = quedan;
  });
  const { [iso]: _, ...otros } = V.diario ?? {};
  V.diario = otros;
  cerrarHoja();
  toast('Guardado', { conDeshacer: true });
}

/** The text that is being written stays as it is. */
function repintaFotos(iso: string) {
  if (diaDeLaHoja() !== iso) return;
  pon('di-fotos', pintaFotos(iso));
  void cargarFotos($('#di-fotos'));
}

async function anadirFoto({ id: iso = '' }: Ctx) {
  const nombre = await hazFoto(CARPETA_FOTOS, iso, 'anadir-foto');
  if (!nombre) return;
  ponEntrada(iso, { fotos: [...(S.diario[iso]?.fotos ?? []), nombre] });
  guardar();
  invalidar('hoy', 'todo');
  repintaFotos(iso);
}

function quitarFoto({ id: iso = '', k: nombre = '' }: Ctx) {
  const entrada = S.diario[iso];
  if (!entrada) return;
  const paso = recordar('quitar una foto', ['diario'], ['hoy']);
  paso.alDeshacer = () => repintaFotos(iso);
  S.diario = { ...S.diario, [iso]: { ...entrada, fotos: entrada.fotos?.filter(foto => foto !== nombre) } };
  soltarFichero(`${CARPETA_FOTOS}/${nombre}`);
  guardar();
  invalidar('hoy', 'todo');
  repintaFotos(iso);
  toast('Quitada', { conDeshacer: paso });
}

export const acciones: Acciones = {
  'escribir-diario': () => hojaDiario(diaPorEscribir()),
  'esqueleto-diario': ofrecerHechos,
  'guardar-diario': guardarDiario,
  'foto-diario': anadirFoto,
  'quitar-foto': quitarFoto,
  cuaderno: hojaCuaderno,
  'cuaderno-pdf': () => cuadernoPDF(...fechasDeLaHoja()),
  'cuaderno-html': () => cuadernoHTML(...fechasDeLaHoja()),
};
