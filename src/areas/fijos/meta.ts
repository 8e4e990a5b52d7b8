// The sheets of a goal: what it is for, and what is put into it.

import {
  boton,
  botonGuardar,
  botonQuitar,
  type Ctx,
  campoMes,
  campoNumero,
  campoTexto,
  cerrarHoja,
  escrito,
  grave,
  hoja,
  numeroDe,
  S,
  toast,
  toque,
} from '../../cascara';
import { aCents, aEuros, enCents, estadoObjetivo } from '../../nucleo/dinero/finanzas';
import { hoyISO } from '../../nucleo/fechas';
import { cts, num } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import { idNuevo } from '../../nucleo/ids';
import { centimos, type Objetivo } from '../../nucleo/tipos/dinero';
import { cambiar, fin } from '../finanzas/servicios';

const metaPorId = (id: string | undefined): Objetivo | undefined => fin().objetivos?.find(m => m.id === id);

function hojaMeta({ id }: Pick<Ctx, 'id'>) {
  const meta = metaPorId(id);
  hoja(
    meta?.nombre ?? 'Nueva meta',
    'Una cifra y, si quieres, una fecha',
    html`
      ${campoTexto('me-nombre', 'Para qué', meta?.nombre, 'El viaje de verano')}
      ${campoNumero({ id: 'me-cuanto', etiqueta: 'Cuánto (€)', valor: meta ? aEuros(meta.cents) : null })}
      <div class="campos">
        ${campoMes('me-para', 'Para cuándo', meta?.para)}
        ${campoNumero({
          id: 'me-aporte',
          etiqueta: 'Cuánto metes al mes (€)',
          valor: meta?.aporteMes ? aEuros(meta.aporteMes) : null,
        })}
      </div>
      <p class="hint">
        Sin fecha no puedo decirte si llegas, y sin aporte mensual no puedo estimar cuándo. Los dos son opcionales: la app prefiere callarse a inventar.
      </p>
      ${meta && botonQuitar('Quitar la meta', toque('quitar-meta', { id: meta.id }))}
      ${botonGuardar(toque('guardar-meta', { id: meta?.id }))}
    `,
  );
}

function guardarMeta({ id }: Ctx) {
  const nombre = escrito('me-nombre');
  if (!nombre) return grave('Ponle nombre', 'me-nombre');
  const cents = aCents(numeroDe('me-cuanto'));
  if (!(cents > 0)) return grave('¿Cuánto quieres juntar?', 'me-cuanto');
  const para = escrito('me-para');
  // Some browsers show a plain text field for a month.
  if (para && !/^\d{4}-(0[1-9]|1[0-2])$/.test(para)) return grave('Pon el mes así: 2030-06', 'me-para');
  const datos = {
    nombre,
    cents,
    aporteMes: aCents(numeroDe('me-aporte')),
    para,
  };
  const estaba = cambiar('la meta de antes', () => {
    const meta = S.fin.objetivos?.find(m => m.id === id);
    if (meta) Object.assign(meta, datos);
    else {
      const nueva = { id: idNuevo('ob'), lleva: centimos(0), ...datos };
      S.fin.objetivos = [...(S.fin.objetivos ?? []), nueva];
    }
    return !!meta;
  });
  cerrarHoja();
  toast(estaba ? 'Meta cambiada' : 'Meta creada', { conDeshacer: true });
}

function quitarMeta({ id }: Ctx) {
  cambiar('la meta de antes', () => {
    S.fin.objetivos = S.fin.objetivos.filter(m => m.id !== id);
  });
  cerrarHoja();
  toast('Meta quitada', { conDeshacer: true });
}

function hojaAportar({ id }: Ctx) {
  const meta = metaPorId(id);
  if (!meta) return;
  hoja(
    meta.nombre,
    `Llevas ${cts(enCents(meta.lleva))} de ${cts(meta.cents)}`,
    html`
      ${campoNumero({
        id: 'me-mete',
        etiqueta: 'Cuánto metes (€)',
        conSigno: true,
        valor: meta.aporteMes ? aEuros(meta.aporteMes) : null,
      })}
      <p class="hint">
        En negativo si lo que has hecho es sacarlo. Haber tenido que echar mano del ahorro también es información.
      </p>
      ${boton('Apuntarlo', toque('guardar-aporte', { id: meta.id }), { clase: 'ancho' })}
    `,
  );
}

function guardarAporte({ id }: Ctx) {
  const meta = metaPorId(id);
  if (!meta) return;
  const cents = aCents(numeroDe('me-mete'));
  if (!cents) return grave('¿Cuánto metes?', 'me-mete');
  cambiar('el aporte', () => {
    meta.lleva = centimos(Math.max(0, enCents(meta.lleva) + cents));
  });
  cerrarHoja();
  const { listo, parte } = estadoObjetivo(meta, hoyISO());
  toast(`${meta.nombre}: ${listo ? 'ya está' : `${num(parte, 1)} %`}`, { conDeshacer: true });
}

export const acciones = {
  'meta-nueva': () => hojaMeta({}),
  'meta-editar': hojaMeta,
  'guardar-meta': guardarMeta,
  'quitar-meta': quitarMeta,
  'meta-aportar': hojaAportar,
  'guardar-aporte': guardarAporte,
};
