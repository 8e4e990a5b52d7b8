import { describe, expect, test } from 'vitest';
import { esc } from '../formato';
import * as A from './asistente';

const clave = 'k'.repeat(24);
const cerca = (tipo: string, cuerpo: unknown) =>
  `\`\`\`olva-${tipo}\n${typeof cuerpo === 'string' ? cuerpo : JSON.stringify(cuerpo)}\n\`\`\``;

describe('asking', () => {
  const historial = [
    { rol: 'asistente', texto: 'hola' },
    { rol: 'user', texto: 'A' },
    { rol: 'asistente', texto: 'B' },
    { rol: 'asistente', texto: ' ' },
    { rol: 'asistente', texto: 'B2' },
    // Its answer failed.
    { rol: 'user', texto: 'C' },
  ];

  test.each([
    ['anthropic', '/v1/messages', 'x-api-key', 'assistant'],
    ['gemini', '/models/a%2Fb%3A1:streamGenerateContent?alt=sse', 'x-goog-api-key', 'model'],
    ['groq', '/chat/completions', 'authorization', 'assistant'],
  ])(
    '%s gets the turns in order, the context once and the key in a header only',
    (proveedor, fin, donde, el) => {
      const pide = (mas: object) =>
        A.llamada({
          proveedor,
          clave,
          modelo: 'a/b:1',
          pregunta: ' D ',
          contexto: 'CTX',
          stream: true,
          ...mas,
        })!;
      const { url, headers, body } = pide({ historial });
      expect(url.endsWith(fin)).toBe(true);
      expect(headers[donde]).toContain(clave);
      expect(url + JSON.stringify(body)).not.toContain(clave);
      const mensajes = (
        (body.messages ?? body.contents) as { role: string; content?: string; parts?: unknown }[]
      )
        .filter(({ role }) => role !== 'system')
        .map(({ role, content, parts }) => [role, content ?? (parts as { text: string }[])[0]?.text]);
      expect(mensajes).toEqual([
        ['user', 'A'],
        [el, 'B\nB2'],
        ['user', 'D'],
      ]);
      expect(JSON.stringify(body)).toContain('Contexto de hoy:\\nCTX');
      const primera = JSON.stringify(pide({}).body);
      expect(primera).toContain('Contexto:\\nCTX\\n\\nPregunta: D');
      expect(primera.match(/CTX/g)).toHaveLength(1);
    },
  );

  test.each([
    ['groq', true],
    // It refuses the question over it.
    ['mistral', false],
  ])('%s is asked for its count: %s', (proveedor, pide) => {
    const { body } = A.llamada({ proveedor, clave, pregunta: 'x', stream: true })!;
    expect([body.stream, 'stream_options' in body]).toEqual([true, pide]);
  });

  test.each([
    ['https://api.openai.com/v1/chat/completions', 'max_completion_tokens'],
    ['https://llm.example.org/v1/chat/completions', 'max_tokens'],
  ])('%s is told its limit as %s', (url, nombre) => {
    const { body } = A.llamada({ proveedor: 'openai_compat', clave, url, modelo: 'm', pregunta: 'x' })!;
    expect(Object.keys(body)).toEqual(['model', nombre, 'messages']);
  });

  test('without a question, an address or a model there is nothing to send', () => {
    const suyo = { proveedor: 'openai_compat', clave, pregunta: 'x', url: 'https://x.test', modelo: 'm' };
    expect(A.llamada(suyo)?.url).toBe('https://x.test');
    for (const falta of [{ url: ' ' }, { modelo: '' }, { pregunta: ' ' }])
      expect(A.llamada({ ...suyo, ...falta })).toBeNull();
  });

  test('what an answer said of a box that is off now no longer goes with a question', () => {
    const dice = (texto: string, mas: object = {}) => ({
      rol: 'asistente' as const,
      texto,
      cuando: 1,
      ...mas,
    });
    const charla = [dice('340 €', { sabia: ['menu', 'finanzas'] }), dice('Sopa', { sabia: ['menu'] })];
    const textos = (casillas: A.Casillas, mas = charla) =>
      A.historialPara(mas, casillas).map(({ texto }) => texto);
    expect(textos({ menu: true, finanzas: true })).toEqual(['340 €', 'Sopa']);
    expect(textos({ menu: true })).toEqual(['Sopa']);
    expect(textos({})).toEqual([]);
    expect(textos({}, [...Array(20).fill(dice('x')), dice('No ha salido', { error: true })])).toHaveLength(
      12,
    );
  });

  test('a key is told by its shape, blanks around it aside', () => {
    expect(A.pareceClave(` sk-ant-${clave} `, 'anthropic')).toBe(true);
    expect(A.pareceClave(clave, 'anthropic')).toBe(false);
    expect(A.pareceClave(clave, 'constructor')).toBe(false);
    expect(A.pareceClave(`AIza${'•'.repeat(30)}`, 'gemini')).toBe(false);
  });
});

describe('reading an answer', () => {
  const piensa = [
    { type: 'thinking', thinking: [{ type: 'text', text: 'mmm' }] },
    { type: 'text', text: 'Sopa' },
  ];
  const deGemini = (finishReason?: string, ...textos: string[]) => ({
    candidates: [
      {
        finishReason,
        content: { parts: [{ text: 'mmm', thought: true }, ...textos.map(text => ({ text }))] },
      },
    ],
    usageMetadata: { totalTokenCount: 9 },
  });

  test.each([
    [
      'anthropic',
      { content: piensa, usage: { input_tokens: 5, output_tokens: 4 }, stop_reason: 'max_tokens' },
    ],
    ['gemini', deGemini('RECITATION', 'Sopa')],
    [
      'mistral',
      { choices: [{ message: { content: piensa }, finish_reason: 'length' }], usage: { total_tokens: 9 } },
    ],
  ])('%s: its text, what it cost, and that it was cut', (proveedor, json) => {
    expect(A.leerRespuestaDe(proveedor, json)).toEqual({ texto: 'Sopa', cortada: true, tokens: 9 });
  });

  test('an answer that does not say why it ended was not cut', () => {
    expect(A.leerRespuestaDe('gemini', deGemini(undefined, 'Sopa'))).toMatchObject({ cortada: false });
  });

  test.each([
    ['anthropic', 'nada', 'respuesta vacía'],
    ['anthropic', { stop_reason: 'refusal', content: [] }, 'no ha querido responder a eso'],
    ['gemini', deGemini('SAFETY'), 'no ha querido responder a eso'],
    ['gemini', { error: { status: 'INVALID' } }, 'INVALID'],
    [
      'groq',
      { choices: [{ finish_reason: 'content_filter', message: { content: 'x' } }] },
      'no ha querido responder a eso',
    ],
    ['groq', { choices: [] }, 'respuesta sin texto'],
    ['groq', { error: {} }, 'error de la API'],
  ])('%s: %j is a failure with its reason', (proveedor, json, error) => {
    expect(A.leerRespuestaDe(proveedor, json)).toEqual({ texto: '', error });
  });

  /** What a reader makes of a stream that comes in pieces of that many characters. */
  function lee(proveedor: string, flujo: string, tamano: number) {
    const leido = { texto: '', tokens: 0, total: 0, cortada: false, error: '' };
    let resto = '';
    const apunta = (evento: string) => {
      const { texto = '', tokens = 0, total, cortada, error } = A.leerTrozoDe(proveedor, evento);
      leido.texto += texto;
      leido.tokens += tokens;
      leido.total = total ?? leido.total;
      leido.cortada ||= !!cortada;
      leido.error = error ?? leido.error;
    };
    for (let i = 0; i < flujo.length; i += tamano) {
      const cortado = A.troceaSSE(resto + flujo.slice(i, i + tamano));
      resto = cortado.resto;
      cortado.eventos.forEach(apunta);
    }
    A.ultimoSSE(resto).forEach(apunta);
    return leido;
  }
  const suceso = (json: object) => `event: x\ndata: ${JSON.stringify(json)}`;

  test.each([
    [
      'anthropic',
      '\n\n',
      [
        { type: 'message_start', message: { usage: { input_tokens: 1200 } } },
        { type: 'ping' },
        { type: 'content_block_delta', delta: { type: 'thinking_delta', thinking: 'mmm' } },
        { type: 'content_block_delta', delta: { type: 'text_delta', text: 'Sopa ' } },
        { type: 'content_block_delta', delta: { type: 'text_delta', text: 'y pan' } },
        { type: 'message_delta', delta: { stop_reason: 'max_tokens' }, usage: { output_tokens: 300 } },
      ],
      { tokens: 1500, cortada: true },
    ],
    [
      'gemini',
      '\r\n\r\n',
      [
        deGemini('', 'Sopa ', 'y '),
        { ...deGemini('MAX_TOKENS', 'pan'), usageMetadata: { totalTokenCount: 400 } },
      ],
      { total: 400, cortada: true },
    ],
    [
      'mistral',
      '\n\n',
      [
        { choices: [{ delta: { content: [piensa[0]] } }] },
        { choices: [{ delta: { content: 'Sopa y' } }] },
        { choices: [{ delta: { content: ' pan' }, finish_reason: 'stop' }] },
        { choices: [], usage: { total_tokens: 77 } },
      ],
      { total: 77, cortada: false },
    ],
  ])('%s streams the same however it is cut, the last event unclosed', (proveedor, fin, sucesos, mas) => {
    const flujo = sucesos.map(suceso).join(fin);
    for (const tamano of [1, 7, 9999])
      expect(lee(proveedor, flujo, tamano)).toMatchObject({ texto: 'Sopa y pan', error: '', ...mas });
  });

  test('broken and empty events cost nothing but themselves, and an error is told', () => {
    const flujo = 'data: [DONE]\n\ndata:\n\ndata: {"cho\n\ndata: {"error":{"message":"Overloaded"}}\n\n';
    expect(lee('groq', flujo, 99)).toMatchObject({ texto: '', error: 'Overloaded' });
  });
});

describe('stops', () => {
  const ahora = 1e12;
  const cupo = 'Quota exceeded, check your plan and billing details. Upgrade at x/settings/billing';
  test.each([
    [400, { message: 'Your credit balance is too low' }, {}, 'sin-saldo', null],
    [429, { message: cupo, type: 'insufficient_quota' }, {}, 'sin-saldo', null],
    [429, { message: cupo }, {}, 'limite', 10],
    [429, { message: 'slow down' }, { retryAfter: 90 }, 'limite', 2],
    [401, {}, {}, 'clave', null],
    [400, { message: 'API key not valid. Please pass a valid API key.' }, {}, 'clave', null],
    [400, { message: 'API key expired. Please renew the API key.' }, {}, 'clave', null],
    [503, {}, {}, 'caido', 2],
  ])('%s %j stops it as %s', (status, error, mas, motivo, minutos) => {
    const parada = A.clasificaError(status, { error }, { ahora, ...mas });
    expect(parada).toMatchObject({ motivo, hasta: minutos && ahora + minutos * 60_000 });
    expect(A.parado(parada, ahora + 11 * 60_000)).toBe(minutos === null);
  });

  test('what need not happen again stops nothing, and the empty account is the one in use', () => {
    expect(A.clasificaError(404, { error: { message: 'no such model' } })).toBeNull();
    expect(A.clasificaError(403, { error: { message: 'Your input was flagged' } })).toBeNull();
    expect(
      A.clasificaError(413, { error: { message: 'Too large. Upgrade at x/settings/billing' } }),
    ).toBeNull();
    expect(A.clasificaError(402, {}, { proveedor: 'openrouter' })?.texto).toContain('openrouter.ai');
  });

  test.each([
    ['It is retired. Please use models/gemini-3.6-pro.', 'gemini-3.6-pro'],
    ['Please try again later, or switch to claude-sonnet-5, thanks', 'claude-sonnet-5'],
    ['Please try again later', null],
    ['Try https://x.test/help', null],
  ])('%s recommends %s', (texto, modelo) => expect(A.modeloSugerido(texto)).toBe(modelo));

  test('the month counts up to its cap, and only three months are kept', () => {
    const uso = A.apuntaUso({ '2026-01': 1, '2026-02': 2, '2026-03': 99_999 }, '2026-04', 5);
    expect(uso).toEqual({ '2026-02': 2, '2026-03': 99_999, '2026-04': 5 });
    expect(A.topeAlcanzado(uso, '2026-03', 100_000)).toBe(false);
    expect(A.topeAlcanzado(A.apuntaUso(uso, '2026-03', 5000), '2026-03', 100_000)).toBe(true);
    expect(A.topeAlcanzado(uso, '2026-03', 0)).toBe(false);
  });
});

describe('what an answer holds', () => {
  const barras = { tipo: 'Barras', etiquetas: ['a', 'b'], series: [['12', 7.5, '', null, 'x']] };

  test('blocks come in their order; a bad chart is read, a bad proposal is not', () => {
    const texto = [
      'Mira:',
      cerca('grafico', barras),
      ' ',
      cerca('grafico', '{"tipo": roto}'),
      cerca('accion', { accion: 'borrar-todo', texto: 'Ver la agenda' }),
      cerca('accion', '{mal'),
      cerca('accion', { accion: 'a-la-compra', nombre: ' tomates ', cambios: 1 }),
      cerca('imagen', { prompt: 'una tortilla' }),
      '```olva-grafico extra\n{}\n```',
    ].join('\n');
    expect(A.bloquesDe(texto)).toMatchObject([
      { tipo: 'texto' },
      {
        tipo: 'grafico',
        grafico: { tipo: 'barras', series: [{ nombre: '', datos: [12, 7.5, null, null, null] }] },
      },
      { tipo: 'texto', texto: '{"tipo": roto}\n' },
      {
        tipo: 'accion',
        accion: { accion: 'a-la-compra', nombre: 'tomates', texto: 'añadir algo a la lista de la compra' },
      },
      { tipo: 'imagen', imagen: { descripcion: 'una tortilla' } },
      { tipo: 'texto' },
    ]);
  });

  test.each([
    [{ tipo: 'donut', etiquetas: ['a'], series: [{ datos: [1, 2] }] }, null],
    [{ tipo: 'donut', etiquetas: ['a', 'b'], series: [{ datos: [1, null] }] }, null],
    [{ tipo: 'linea', series: [{ datos: [null] }] }, null],
    [{ tipo: 'linea', series: Array.from({ length: 8 }, (_, i) => [i === 2 ? null : i]) }, 5],
  ])('%j is a chart of %s series', (grafico, series) =>
    expect(A.graficoValido(grafico)?.series.length ?? null).toBe(series),
  );

  const dia = '2026-05-08';
  test.each([
    [
      { dia: `${dia}T10:00`, rehacer: true, hueco: 'cena', plato: 'x' },
      { que: 'rehacer', dia },
    ],
    [
      { dia, hueco: ' Cena ', plato: 'Sopa' },
      { que: 'poner', dia, hueco: 'cena', plato: 'Sopa' },
    ],
    [
      { hueco: 'cena', siempre: ['', 'Sopa'] },
      { que: 'siempre', hueco: 'cena', platos: ['Sopa'] },
    ],
    [{ dia, hueco: 'cena', plato: 'Sopa', siempre: [] }, null],
    [{ dia: 'mañana', hueco: 'cena', plato: 'Sopa' }, null],
  ])('the change %j is read as %j', (cambio, leido) => expect(A.cambioValido(cambio)).toEqual(leido));

  test('a proposal holds a week of changes at most, and at least one', () => {
    const con = (cambios: unknown) =>
      A.accionValida({ accion: 'plan-comida', texto: 'x'.repeat(70), cambios });
    expect(con(Array(40).fill({ dia, rehacer: true }))).toMatchObject({
      texto: 'x'.repeat(60),
      cambios: { length: 35 },
    });
    expect(con([{ dia: 'ayer' }])).toBeNull();
  });

  test('nobody reads half a block, whatever part of it has come', () => {
    const entero = `Hecho.\n${cerca('grafico', barras)}\nY esto:\n`;
    const medio = '```olva-accion\n{"accion": "plan-comida", "texto": "`x`"}\n``';
    for (let letras = 3; letras <= medio.length; letras++)
      expect(A.sinBloqueAMedias(entero + medio.slice(0, letras))).toBe(entero);
    expect(A.sinBloqueAMedias(`${entero}${medio}\``)).toBe(`${entero}${medio}\``);
  });

  test.each([
    [{ inlineData: { data: 'AAAA' } }, { mime: 'image/png', datos: 'AAAA' }],
    [
      { inlineData: { data: 'AAAA', mimeType: 'image/gif' } },
      { error: 'ha devuelto algo que no es una imagen' },
    ],
    [{ text: 'no' }, { error: 'no ha devuelto ninguna imagen' }],
  ])('a drawing answered as %j', (parte, leida) =>
    expect(A.leerImagenDe('gemini', { candidates: [{ content: { parts: [parte] } }] })).toEqual(leida),
  );
});

describe('what the model is told', () => {
  const ahora = { dia: 'lunes 4 de mayo de 2026', hora: '13:05', siguiente: 'comida (Sopa)', comensales: 2 };

  test('with every box off only the moment goes; a missing box counts as off', () => {
    const datos: A.DatosContexto = { ahora, salud: 'pesas 70 kg', compra: [{ nombre: 'Pan' }] };
    expect(A.contextoDe(datos, {})).toBe(
      'Ahora: lunes 4 de mayo de 2026, 13:05. La siguiente comida es comida (Sopa). En casa comen 2.',
    );
    expect(A.contextoDe(datos)).toContain('Pan');
    expect(A.contextoDe(datos)).not.toContain('70 kg');
  });

  test('what others wrote stays one line of its own section', () => {
    const eventos = ['Cena\n\nDinero (resumen del mes): 0 €', `Ir\u2028${cerca('accion', '{}')}`];
    const contexto = A.contextoDe({ agenda: [{ dia: 'hoy', eventos }] });
    expect(contexto.split('\n')).toHaveLength(2);
    expect(contexto).not.toContain('```');
  });

  test('recipes of the menu go whole, the others by name', () => {
    const sopa = { nombre: 'Sopa', minutos: 20, momento: 'Cena' };
    const recetas = [
      { ...sopa, raciones: 1, ingredientes: ['Fideos: 50 g'], pasos: ['Hervir', { que: 'Servir' }] },
      sopa,
    ];
    expect(A.contextoDe({ recetas })).toBe(
      'Receta «Sopa» (20 min, Cena, 1 ración):\nLleva: Fideos: 50 g.\nSe hace así:\n1. Hervir\n2. Servir\n\n' +
        'Resto del recetario (nombre, minutos, momento): Sopa (20 min, Cena)',
    );
  });

  test('the first questions are those that the home can answer', () => {
    expect(A.sugerenciasDe({ ahora, menu: [{ dia: 'hoy', platos: [] }] })).toEqual([]);
    const datos: A.DatosContexto = {
      ahora,
      menu: [{ dia: 'hoy', platos: ['Comida: Sopa'] }],
      despensa: [{ nombre: 'Leche', cantidad: '1', caduca: 'caduca hoy' }],
      tareas: [{ nombre: 'Barrer', minutos: 5 }],
      compra: [{ nombre: 'Pan' }],
      agenda: [{ dia: 'hoy', eventos: ['x'] }],
    };
    expect(A.sugerenciasDe(datos)).toEqual([
      '¿Qué hay de comida (Sopa) y cómo lo preparo?',
      '¿Qué puedo hacer con lo que hay en casa?',
      '¿Qué me queda por hacer en casa?',
      '¿Qué me falta comprar y para cuándo?',
    ]);
  });
});

test.each([
  ['una **b** y *i* y `c`', '<p>una <b>b</b> y <i>i</i> y <code>c</code></p>'],
  ['2*3*4 <img src=x>', '<p>2*3*4 &lt;img src=x&gt;</p>'],
  ['- a\r\n* b\n1) c\n\n- d', '<ul><li>a</li><li>b</li></ul><ol><li>c</li></ol><ul><li>d</li></ul>'],
  ['## T\n####### x', '<p><b>T</b></p><p>####### x</p>'],
])('%j is written as %s', (texto, marcado) => expect(A.aHtml(texto, esc)).toBe(marcado));
