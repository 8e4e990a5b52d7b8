import { expect, it } from 'vitest';
import { documentoDe } from './carga';

const mov = (fecha: string, concepto: string, cents: number, mas: object = {}) => ({
  id: `${fecha}${concepto}`,
  fecha,
  concepto,
  cents,
  ...mas,
});

it('what was stored for every "cuota" passes to the charge that it meant, once', () => {
  const guardado = {
    fin: {
      movimientos: [
        mov('2026-04-01', 'CUOTA GIMNASIO', -3490, { sub: 'deporte' }),
        mov('2026-04-05', 'CUOTA PRESTAMO', -20000, { sub: 'prestamos' }),
        mov('2026-04-08', 'ABONO PENSION INSS', 120000, { sub: 'pension' }),
        mov('2026-04-09', 'PENSIONES VIDA', -5000, { sub: 'pension' }),
      ],
      reglas: { cuota: 'deporte', pensiones: 'pension', seguro: 'coche' },
      suscripciones: [{ id: 'g', nombre: 'Gimnasio', cents: 3490, huella: 'cuota' }],
    },
    papeles: { contratos: [{ id: 'p', huella: 'cuota' }] },
  };
  const { fin, papeles } = documentoDe(guardado);
  expect(fin.reglas).toEqual({ 'cuota gimnasio': 'deporte', pensiones: 'pension', seguro: 'coche' });
  expect([fin.suscripciones?.[0]?.huella, papeles.contratos[0]?.huella]).toEqual([
    'cuota gimnasio',
    'cuota prestamo',
  ]);
  expect(fin.movimientos.map(m => m.sub)).toEqual(['deporte', 'prestamos', 'otros-ing', 'pension']);
  expect(documentoDe(structuredClone({ fin, papeles }))).toMatchObject({ fin, papeles });
});
