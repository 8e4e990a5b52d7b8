import { expect, it } from 'vitest';
import { estable, huella } from './huella';

it('reads the same whatever order the fields came in', () => {
  expect(estable({ b: 1, a: [2, null, { d: undefined, c: 'ñ"' }] })).toBe(
    '{"a":[2,null,{"c":"ñ\\""}],"b":1}',
  );
  expect(huella({ b: 1, a: 2 })).toBe(huella({ a: 2, b: 1 }));
  expect(huella({ a: null })).not.toBe(huella({}));
});
