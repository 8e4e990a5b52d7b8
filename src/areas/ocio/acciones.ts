import {
  $,
  type Acciones,
  botonGuardar,
  botonQuitar,
  type Ctx,
  campoLista,
  campoNumero,
  campoSegmentos,
  campoTexto,
  cerrarHoja,
  conDestello,
  escrito,
  grave,
  hoja,
  mutar,
  numeroDe,
  S,
  toast,
  toque,
  type Valor,
} from '../../cascara';
import { hoyISO } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { ESTADOS, minutosDe, normaliza, TIPOS } from '../../nucleo/hogar/ocio';
import { html } from '../../nucleo/html';
import { idNuevo } from '../../nucleo/ids';
import type { TituloOcio } from '../../nucleo/tipos/modulos';
import { tituloOcio, titulosOcio } from './estado';

const opciones = (de: readonly { id: string; nombre: string }[]) =>
  de.map(({ id, nombre }): Valor => [id, nombre]);
const NOTAS: readonly Valor[] = [['', 'sin nota'], ...[1, 2, 3, 4, 5].map((n): Valor => [n, '★'.repeat(n)])];

const cambiar = (etiqueta: string, nuevos: () => TituloOcio[]) =>
  mutar(etiqueta, ['ocio'], ['mod-ocio', 'todo'], () => {
    S.ocio = { ...S.ocio, titulos: nuevos() };
  });

export function hojaTitulo(id = '') {
  const t = tituloOcio(id);
  const tipo = t?.tipo ?? 'peli';
  hoja(
    t?.nombre ?? 'Apuntar algo',
    t ? 'Lo que cambies vale desde ya' : 'Con el nombre y el tipo basta',
    html`
      <input type="hidden" id="oc-id" value="${esc(t?.id)}">
      ${campoTexto('oc-nombre', 'Cómo se llama', t?.nombre, 'Severance')}
      ${campoSegmentos('oc-tipo', 'Qué es', 'data-tipo', opciones(TIPOS), tipo)}
      ${campoSegmentos('oc-estado', 'Cómo va', 'data-estado', opciones(ESTADOS), t?.estado ?? 'quiero')}
      ${campoTexto('oc-progreso', 'Por dónde vas', t?.progreso, 'T2E4 · pág. 120')}
      <div class="campos">
        ${campoNumero({
          id: 'oc-min',
          etiqueta: 'Cuánto dura (min)',
          entero: true,
          valor: t?.minutos,
          ejemplo: String(minutosDe({ tipo, minutos: null })),
        })}
        ${campoLista('oc-nota', 'Nota, de 1 a 5', NOTAS, t?.nota ?? '')}
      </div>
      ${campoTexto('oc-notas', 'Notas', t?.notas, 'Me la recomendó Marta')}
      ${t && botonQuitar('Quitarlo', toque('oc-borrar', { id }))}
      ${botonGuardar(toque('oc-guardar'))}
    `,
  );
}

/** An empty duration shows what that kind usually takes. */
export function elegirTipo(tipo: string) {
  const campo = $<HTMLInputElement>('#oc-min');
  if (campo) campo.placeholder = String(minutosDe({ tipo: tipo as TituloOcio['tipo'], minutos: null }));
}

function guardarTitulo() {
  const nombre = escrito('oc-nombre');
  if (!nombre) return grave('¿Cómo se llama?', 'oc-nombre');
  const viejo = tituloOcio(escrito('oc-id'));
  const nuevo = normaliza({
    ...viejo,
    id: viejo?.id ?? idNuevo('oc'),
    nombre,
    tipo: escrito('oc-tipo'),
    estado: escrito('oc-estado'),
    progreso: escrito('oc-progreso'),
    minutos: numeroDe('oc-min'),
    nota: escrito('oc-nota'),
    notas: escrito('oc-notas'),
    desde: viejo?.desde || hoyISO(),
    quien: viejo?.quien || S.cuenta?.uid,
  });
  const acabado = nuevo.estado === 'visto' || nuevo.estado === 'dejado';
  nuevo.hasta = acabado ? nuevo.hasta || hoyISO() : '';
  conDestello(`oc:${nuevo.id}`);
  cambiar(viejo ? 'lo de antes' : 'lo apuntado', () =>
    viejo ? titulosOcio().map(t => (t.id === viejo.id ? { ...t, ...nuevo } : t)) : [...titulosOcio(), nuevo],
  );
  cerrarHoja();
  toast(viejo ? 'Guardado' : `«${nombre}» apuntado`, { conDeshacer: true });
}

function borrar({ id }: Ctx) {
  if (!tituloOcio(id)) return;
  cambiar('quitarlo', () => titulosOcio().filter(t => t.id !== id));
  cerrarHoja();
  toast('Quitado', { conDeshacer: true });
}

export const acciones: Acciones = {
  'oc-nuevo': () => hojaTitulo(),
  'oc-ver': ({ id }) => hojaTitulo(id),
  'oc-guardar': guardarTitulo,
  'oc-borrar': borrar,
};
