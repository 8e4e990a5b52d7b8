import { expect, it } from 'vitest';
import { type Aviso, type AvisoDiario, montarCola, numerar } from './cola';
import { resumenDeGrupo } from './grupos';

const HOY = '2026-03-02';
const a = (hora: string, dia = HOY) => new Date(`${dia}T${hora}:00+01:00`);
const ahora = a('07:00').getTime();
const suena = (title: string, at: Date | null, clave?: string) => ({
  title,
  at,
  extra: { clave },
  body: (dia: string) => `desde el ${dia}`,
});
const diario: AvisoDiario = {
  id: 1,
  title: 'Olva',
  body: 'Comida: Paella',
  hora: '08:30',
  extra: { tipo: '' },
};

it('numbers what is still to ring, put off or not, and stops where its ids end', () => {
  const luego = { a: a('07:10').getTime(), b: a('06:00').getTime() };
  const suenan = [
    suena('puesto para luego', a('06:10'), 'a'),
    suena('no se adelanta', a('09:00', '2026-03-03'), 'b'),
    suena('pasado', a('06:59')),
    suena('sin hora', null),
    suena('justo ahora', a('07:00')),
  ];
  const opciones = { tipo: 'x', luego, ahora };
  expect(numerar('tareas', suenan, opciones).map(({ id, title, at, body }) => [id, title, at, body])).toEqual(
    [
      [500, 'puesto para luego', a('07:10'), `desde el ${HOY}`],
      [501, 'no se adelanta', a('09:00', '2026-03-03'), 'desde el 2026-03-03'],
      [502, 'justo ahora', a('07:00'), `desde el ${HOY}`],
    ],
  );
  const muchos = Array.from({ length: 120 }, () => suena('', a('10:00')));
  expect(numerar('google', muchos, opciones).at(-1)?.id).toBe(499);
});

const avisosA = (clase: 'tareas' | 'eventos', ...ats: Date[]): Aviso[] =>
  numerar(
    clase,
    ats.map(at => suena(`a las ${at.getHours()}`, at)),
    { tipo: '', ahora },
  );

it('the notice of the morning takes in what falls within ten minutes of it on its day', () => {
  const suelta = { ...avisosA('eventos', a('08:32'))[0]!, fundible: false as const };
  const toma = { ...suena('Con el desayuno', a('08:40')), enElDiario: 'Con el desayuno: Creatina' };
  const tareas = numerar(
    'tareas',
    [toma, suena('Tarde', a('08:41')), suena('Mañana', a('08:30', '2026-03-03'))],
    { tipo: '', ahora },
  );
  const cola = montarCola(diario, [...tareas, suelta], { hoy: HOY });
  expect(cola.diario).toMatchObject({ body: 'Con el desayuno: Creatina · Comida: Paella', fundidos: [500] });
  expect(cola.avisos.map(({ id }) => id)).toEqual([300, 501, 502]);
});

it('folds each family by days, for a week', () => {
  const dias = Array.from({ length: 8 }, (_, i) => `2026-03-0${i + 2}`);
  const tareas = dias.flatMap(dia => [a('10:00', dia), a('11:00', dia)]);
  const grupos = resumenDeGrupo(avisosA('tareas', ...tareas));
  expect(grupos.map(({ id }) => id)).toEqual([51, 58, 65, 72, 79, 86, 93]);
  expect(grupos[0]).toMatchObject({ title: 'La casa', body: '2 avisos', at: a('10:00') });

  // A tap leads to the dose that lies among them, or waits there already.
  const entrenos = [800, 801].map(id => ({ id, at: a('10:00') }));
  const [dormir, toma] = [600, 650].map(id => ({ id, at: a('21:00') }));
  const lleva = [
    resumenDeGrupo([...entrenos, dormir!]),
    resumenDeGrupo([...entrenos, toma!]),
    resumenDeGrupo(entrenos, [toma!.id]),
  ];
  const tratamientos = { pantalla: 'mod-botiquin', tab: 'tratamientos' };
  expect(lleva.map(([uno]) => uno?.ir)).toEqual([
    { panel: 'salud', sub: 'cuerpo' },
    tratamientos,
    tratamientos,
  ]);
});

it('holds no more than the phone keeps, and gives up what lies furthest ahead', () => {
  const sesenta = Array.from({ length: 60 }, (_, i) => a('10:00', `2026-0${3 + (i % 2)}-${10 + (i % 20)}`));
  for (const [temporizadores, tope] of [
    [0, 50],
    [20, 30],
    [50, 5],
  ] as const) {
    const { avisos, grupos } = montarCola(diario, avisosA('tareas', ...sesenta), {
      hoy: HOY,
      temporizadores,
    });
    expect(1 + avisos.length + grupos.length).toBeLessThanOrEqual(tope);
    expect(avisos.every(({ at }) => at.getMonth() === 2)).toBe(tope < 40);
    expect(avisos[0]?.at).toEqual(a('10:00', '2026-03-10'));
  }
});

it('asks for nothing twice, and the last dose that fits says how to hear of the next', () => {
  const dias = [HOY, '2026-03-03', '2026-03-04'];
  const de = (title: string, hora: string, mas = {}) =>
    dias.map(dia => ({ ...suena(title, a(hora, dia), title), body: title, ...mas }));
  const suplementos = numerar('suplementos', de('Creatina', '08:30'), { tipo: '', ahora });
  const pastillas = numerar('tratamientos', de('Enalapril', '21:00', { siEsElUltimo: 'Abre Olva' }), {
    tipo: '',
    ahora,
    fundible: false,
  });
  const despues = [
    { iso: '2026-03-03', hora: '08:30', body: 'Comida: Arroz' },
    { iso: '2026-03-04', hora: '08:30', body: '' },
  ];
  const cola = montarCola(diario, [...suplementos, ...pastillas], { hoy: HOY, despues });
  const mananas = ['Creatina · Comida: Paella', 'Creatina · Comida: Arroz', 'Creatina'];
  expect(cola.mananas.map(({ body }) => body)).toEqual(mananas);
  expect(cola.avisos.map(({ body }) => body)).toEqual(['Enalapril', 'Enalapril', 'Enalapril. Abre Olva']);
});

it('weeks of doses leave room for the appointment that rings once', () => {
  const dia = (n: number) => `2026-03-${String(2 + n).padStart(2, '0')}`;
  const tomas = Array.from({ length: 14 }, (_, n) =>
    ['09:00', '14:30', '21:00', '23:00'].map(hora => ({
      ...suena(hora, a(hora, dia(n)), hora),
      siSobra: n >= 7,
    })),
  );
  const cita = numerar('eventos', [suena('Cirujano', a('11:45', dia(13)))], { tipo: '', ahora });
  const pastillas = numerar('tratamientos', tomas.flat(), { tipo: '', ahora });
  const { avisos } = montarCola(diario, [...pastillas, ...cita], { hoy: HOY });
  expect(avisos.at(-1)?.title).toBe('Cirujano');
  expect(avisos.filter(({ siSobra }) => !siSobra)).toHaveLength(29);
});

it('what rang and was not answered keeps its place in the tray, and no other takes its id', () => {
  const puesto = (id: number, title: string, at: Date) => ({
    id,
    title,
    body: 'Amoxicilina',
    at: at.getTime(),
  });
  const sonados = [
    ...[puesto(650, 'desayuno', a('08:30')), puesto(651, 'comida', a('14:30'))],
    ...[puesto(56, 'El cuerpo', a('08:30')), puesto(51, 'La casa', a('08:30'))],
  ];
  const pastilla = (title: string, at: Date) => ({ ...suena(title, at), body: 'Amoxicilina' });
  const suenan = [
    pastilla('comida', a('14:30')),
    pastilla('cena', a('21:00')),
    pastilla('noche', a('23:00')),
  ];
  const pastillas = numerar('tratamientos', suenan, {
    tipo: '',
    botones: 'TOMA',
    ahora: a('15:00').getTime(),
    sonados,
  });
  const cola = montarCola(diario, pastillas, { hoy: HOY, sonados });
  expect(cola.enBandeja).toEqual([651, 56]);
  expect(cola.avisos.map(({ id, title }) => [id, title])).toEqual([
    [650, 'cena'],
    [652, 'noche'],
  ]);
  expect(cola.grupos.map(({ id }) => id)).toEqual([63]);
});

it('what rang and is left undone rings once more, but not what the morning told nor what is long past', () => {
  const puesto = { id: 650, title: 'Con la cena', body: 'Enalapril · Hierro', at: a('21:00').getTime() };
  const suenan = [{ ...suena('Con la cena', a('21:00'), 'cena'), body: 'Hierro' }];
  const vuelve = (hora: string, mas = {}) =>
    numerar('tratamientos', suenan, {
      ...{ tipo: '', botones: 'TOMA', insiste: true, sonados: [puesto], ahora: a(hora).getTime() },
      ...mas,
    }).map(({ at }) => at);
  expect(vuelve('21:10')).toEqual([a('21:25')]);
  expect(vuelve('21:12', { luego: { cena: a('21:25').getTime() } })).toEqual([a('21:25')]);
  expect(vuelve('21:10', { sonados: [] })).toEqual([]);
  expect(vuelve('21:10', { sonados: [], ultimos: [puesto] })).toEqual([a('21:25')]);
  expect(vuelve('21:10', { sonados: [], fundible: false })).toEqual([a('21:25')]);
  expect(vuelve('00:10', { ahora: a('00:10', '2026-03-03').getTime() })).toEqual([]);
});
