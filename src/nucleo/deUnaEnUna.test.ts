import { expect, test } from 'vitest';
import { deUnaEnUna } from './deUnaEnUna';

test('no pass overlaps another; who asks during one gets the next, and shares it', async () => {
  const hechas: string[] = [];
  let abiertas = 0;
  const pide = deUnaEnUna(async aMano => {
    const cual = `${hechas.length + 1}${aMano ? ' a mano' : ''}`;
    hechas.push(cual);
    expect(++abiertas).toBe(1);
    await new Promise(sigue => setTimeout(sigue));
    abiertas--;
    if (hechas.length === 2) throw new Error('sin red');
    return cual;
  });

  const primeras = [pide(), pide()];
  await Promise.resolve();
  const segundas = [pide(), pide(true)];
  expect(await Promise.all(primeras)).toEqual(['1', '1']);
  for (const una of segundas) await expect(una).rejects.toThrow('sin red');
  expect(await pide()).toBe('3');
  expect(hechas).toEqual(['1', '2 a mano', '3']);
  await Promise.resolve();
  expect(pide.enMarcha()).toBe(false);
});

test('after a turn that never came, who asks again gets another', async () => {
  let sinTurno = true;
  const pide = deUnaEnUna(
    async () => 'hecha',
    async pasa => {
      if (sinTurno) throw new Error('sin turno');
      return pasa();
    },
  );
  await expect(pide()).rejects.toThrow('sin turno');
  sinTurno = false;
  expect(await pide()).toBe('hecha');
});
