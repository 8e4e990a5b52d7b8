// Who may answer. Each is called straight from the app, with the user's own key.

export type Forma = 'anthropic' | 'gemini' | 'openai';

export interface Proveedor {
  nombre: string;
  /** How it is asked, and how it answers. */
  forma: Forma;
  url: string;
  modelo: string;
  modelos: readonly string[];
  /** In letters that a header can carry: pages that show a key by half put dots in the place of the rest. */
  clave: RegExp;
  /** What a key looks like, in words. */
  pista: string;
  gratis: string;
  /** Where its account is topped up. */
  consola: string;
}

const CONSOLA_ANTHROPIC = 'console.anthropic.com';

export const PROVEEDORES = {
  anthropic: {
    nombre: 'Anthropic (Claude)',
    forma: 'anthropic',
    url: 'https://api.anthropic.com/v1/messages',
    modelo: 'claude-opus-5',
    modelos: ['claude-opus-5', 'claude-sonnet-5'],
    clave: /^sk-ant-[\w-]{20,}$/,
    pista: 'sk-ant-…',
    gratis: 'De pago: cobra del saldo de la cuenta de API, no del plan de Claude',
    consola: CONSOLA_ANTHROPIC,
  },
  gemini: {
    nombre: 'Google Gemini',
    forma: 'gemini',
    url: 'https://generativelanguage.googleapis.com/v1beta/models/{modelo}:generateContent',
    modelo: 'gemini-3.6-flash',
    modelos: ['gemini-3.6-flash', 'gemini-3.6-flash-lite', 'gemini-3.6-pro'],
    clave: /^[!-~]{20,}$/,
    pista: 'suele empezar por AIza…',
    gratis: 'Capa gratuita con cupo diario (aistudio.google.com)',
    consola: 'aistudio.google.com',
  },
  groq: {
    nombre: 'Groq',
    forma: 'openai',
    url: 'https://api.groq.com/openai/v1/chat/completions',
    modelo: 'llama-3.3-70b-versatile',
    modelos: ['llama-3.3-70b-versatile', 'llama-3.1-8b-instant', 'openai/gpt-oss-120b'],
    clave: /^gsk_[a-zA-Z0-9]{20,}$/,
    pista: 'gsk_…',
    gratis: 'Capa gratuita con cupo por minuto y por día (console.groq.com)',
    consola: 'console.groq.com',
  },
  openrouter: {
    nombre: 'OpenRouter',
    forma: 'openai',
    url: 'https://openrouter.ai/api/v1/chat/completions',
    modelo: 'meta-llama/llama-3.3-70b-instruct:free',
    modelos: [
      'meta-llama/llama-3.3-70b-instruct:free',
      'google/gemma-3-27b-it:free',
      'deepseek/deepseek-chat-v3-0324:free',
    ],
    clave: /^sk-or-[\w-]{20,}$/,
    pista: 'sk-or-…',
    gratis: 'Los modelos con «:free» no cobran; los demás, del saldo (openrouter.ai)',
    consola: 'openrouter.ai',
  },
  mistral: {
    nombre: 'Mistral',
    forma: 'openai',
    url: 'https://api.mistral.ai/v1/chat/completions',
    modelo: 'mistral-small-latest',
    modelos: ['mistral-small-latest', 'open-mistral-nemo', 'mistral-large-latest'],
    clave: /^[!-~]{20,}$/,
    pista: 'clave de console.mistral.ai',
    gratis: 'Capa gratuita «experiment» con cupo (console.mistral.ai)',
    consola: 'console.mistral.ai',
  },
  openai_compat: {
    nombre: 'Compatible con OpenAI (URL propia)',
    forma: 'openai',
    url: '',
    modelo: '',
    modelos: [],
    clave: /^[!-~]{8,}$/,
    pista: 'la clave del servicio',
    gratis: 'Cualquier API con /v1/chat/completions: la URL y el modelo los pones tú',
    consola: 'la web del servicio',
  },
} as const satisfies Record<string, Proveedor>;

export type IdProveedor = keyof typeof PROVEEDORES;
export const PROVEEDOR_DEFECTO: IdProveedor = 'anthropic';

export const proveedorDe = (id: unknown): IdProveedor =>
  typeof id === 'string' && Object.hasOwn(PROVEEDORES, id) ? (id as IdProveedor) : PROVEEDOR_DEFECTO;

export const fichaDe = (id: unknown): Proveedor => PROVEEDORES[proveedorDe(id)];

export const pareceClave = (clave: string, proveedor?: string): boolean =>
  fichaDe(proveedor).clave.test(clave.trim());
