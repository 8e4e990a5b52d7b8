import { expect, it } from 'vitest';
import datos from '../../../public/data/categorias_gasto.json';
import { ponerS, S, V } from '../../cascara';
import { enPasada } from '../../cascara/memo';
import { S_VACIO } from '../../estado';
import { mv } from '../../nucleo/dinero/finanzas/muestras';
import type { Categoria } from '../../nucleo/tipos/dinero';
import { bloqueEvolucionCategorias, bloqueTasaAhorro } from './tendencias';

it.each([
  ['of a month that spent more than came in', 1500, '-50 %', '0 % de media'],
  [
    'of one that spent thrice as much, which counts whole in the mean',
    3000,
    'menos de -100 %',
    '-75 % de media',
  ],
  ['of one to which the salary has not come', 90_000, 'menos de -100 %', undefined],
])('the savings rate %s', (_, gastado, ultimo, media) => {
  ponerS(S_VACIO());
  S.fin.movimientos = [1000, -500].map(euros => mv('2026-04-05', euros * 100, 'X'));
  S.fin.movimientos.push(...[1000, -gastado].map(euros => mv('2026-05-05', euros * 100, 'X')));
  enPasada(() => {
    const cabecera = bloqueTasaAhorro('2026-05-28', datos.categorias as Categoria[]);
    expect(/<b class="importe urge">(.+?)<\/b>/.exec(cabecera)?.[1]).toBe(ultimo);
    expect(/<small>(.+ de media)<\/small>/.exec(cabecera)?.[1]).toBe(media);
  });
});

it('whoever has noted the first expense is not told that no month has any', () => {
  ponerS(S_VACIO());
  V.finSinCat = [];
  S.fin.movimientos = [mv('2026-05-05', -1250, 'X')];
  enPasada(() => {
    const bloque = String(bloqueEvolucionCategorias('2026-05-28', datos.categorias as Categoria[]));
    expect(/<p class="hint">(.+?)<\/p>/.exec(bloque)?.[1]).toBe(
      'De momento solo hay un punto: con un mes más saldrá la línea.',
    );
  });
});
