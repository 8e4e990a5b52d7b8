// Who eats at home on a day, and what was eaten out.

import {
  $,
  boton,
  botonGuardar,
  campoContador,
  campoNumero,
  chip,
  D,
  hoja,
  icoSeguro,
  pieFijo,
  S,
  toque,
  V,
} from '../../cascara';
import { ET_CAMPO, MACROS } from '../../nucleo/comida/macros';
import { ET_HUECO } from '../../nucleo/comida/planificador';
import { MAX_COMENSALES } from '../../nucleo/comida/raciones';
import { DIAS, diaSemana } from '../../nucleo/fechas';
import { cts, esc } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import type { HuecoId } from '../../nucleo/tipos/comida';
import { enApp, movil } from '../../plataforma';
import { cargoDeFuera } from '../compra/servicios';
import { cargarFotos, olvidarFotoFuera, pintaFotoFuera } from '../fotos/servicios';
import { comensales, comensalesDelDia } from './hogar';
import { notaMesa } from './mesa';

export const hojaQuienCome = (iso: string) =>
  hoja(
    `¿Cuántos coméis el ${DIAS[diaSemana(iso)]}?`,
    [
      `Lo de siempre ${comensales() === 1 ? 'es uno' : `son ${comensales()}`}.`,
      'Esto vale solo para ese día.',
      notaMesa(iso) && `${notaMesa(iso)}.`,
    ]
      .filter(Boolean)
      .join(' '),
    html`
      ${campoContador({ id: 'qc-n', etiqueta: 'A la mesa', valor: comensalesDelDia(iso), max: MAX_COMENSALES })}
      <p class="hint">
        El plan cocina una ración por comensal, así que con más gente sube lo que hay que comprar. Los objetivos del día no se multiplican: son de una persona.
      </p>
      ${botonGuardar(toque('quien-come-ok', { iso }))}
    `,
  );

export const tituloFuera = (h: HuecoId): string => `${ET_HUECO[h]} fuera de casa`;
export const claveFoto = (iso: string, h: string): string => `${iso}:${h}`;

export function hojaFuera(iso: string, h: HuecoId) {
  if (V.fotoFuera && V.fotoFuera.k !== claveFoto(iso, h)) olvidarFotoFuera();
  const { tipo, nutricion, cents } = S.plan[iso]?.[h] ?? {};
  const cargo = cents === undefined ? cargoDeFuera(iso) : undefined;
  const pagado = cents ?? (cargo && -cargo.cents);
  const aqui = { iso, h };
  // In a browser the button explains itself; on the phone it waits for someone who takes the photograph.
  const conFoto = movil.archivos || !enApp();
  hoja(
    tituloFuera(h),
    'Elige lo que más se parezca y ajusta si quieres. Son estimaciones, no una báscula.',
    html`
      <div class="chips" id="fuera-tipos">
        ${(D.fuera?.tipos ?? []).map(({ id, nombre, icono }) =>
          chip(
            html`${icoSeguro(icono, { tam: 18 })}${esc(nombre)}`,
            toque('fuera-tipo', { id }),
            id === tipo,
          ),
        )}
      </div>
      <div class="campos">
        ${MACROS.map(macro =>
          campoNumero({
            id: `fuera-${macro}`,
            etiqueta: ET_CAMPO[macro],
            valor: nutricion?.[macro],
            unidad: macro === 'kcal' ? 'kcal' : 'g',
            entero: true,
            ejemplo: '0',
          }),
        )}
      </div>
      ${campoNumero({
        id: 'fuera-eur',
        etiqueta: 'Lo que costó (si lo sabes)',
        valor: pagado === undefined ? null : pagado / 100,
        unidad: '€',
        decimales: 2,
        ejemplo: '—',
        ayuda:
          cargo &&
          html`
            Ese día pagaste ${cts(-cargo.cents)} en ${esc(cargo.comercio || cargo.concepto)}. Lo he puesto ahí; bórralo si no era esto.
          `,
      })}
      <div id="fuera-foto" data-de="${esc(claveFoto(iso, h))}">${pintaFotoFuera(iso, h)}</div>
      ${conFoto && boton('Una foto de lo que comiste', toque('foto-fuera', aqui), { clase: 'suave ancho' })}
      ${pieFijo(html`
  ${boton('No lo apunto', toque('fuera-nada', aqui), { clase: 'ghost' })}
  ${boton('Apuntarlo', toque('fuera-ok', aqui))}
`)}
    `,
  );
  void cargarFotos($('#fuera-foto'));
}
