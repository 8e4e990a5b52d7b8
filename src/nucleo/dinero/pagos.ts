// The payment that a phone notification tells of, and the bank movement in which it arrives days later.

import { difDias } from '../fechas';
import { palabras } from '../palabras';
import { type Centimos, centimos, type Movimiento } from '../tipos/dinero';
import { normaliza } from './finanzas/concepto';

export interface Captura {
  texto?: string | null;
  paquete?: string | null;
  /** Milliseconds. */
  cuando?: number | null;
}

export interface PagoLeido {
  /** Negative: money that left. */
  cents: Centimos;
  comercio: string | null;
  paquete: string | null;
  cuando: number | null;
  texto: string;
}

/** The apps that may be listened to. */
export const PAQUETES = [
  { id: 'com.samsung.android.spay', nombre: 'Samsung Wallet / Pay' },
  { id: 'com.bbva.bbvacontigo', nombre: 'BBVA' },
  { id: 'es.lacaixa.mobile.android.newwapicon', nombre: 'CaixaBank' },
  { id: 'es.bancosantander.apps', nombre: 'Santander' },
  { id: 'com.bankinter.launcher', nombre: 'Bankinter' },
  { id: 'com.rsi', nombre: 'Openbank' },
  { id: 'com.imaginbank.app', nombre: 'imagin' },
  { id: 'com.revolut.revolut', nombre: 'Revolut' },
  { id: 'de.number26.android', nombre: 'N26' },
  { id: 'com.traderepublic.app', nombre: 'Trade Republic' },
] as const;

export const nombreDePaquete = (id: string | null | undefined): string =>
  PAQUETES.find(paquete => paquete.id === id)?.nombre ?? (id || 'una app');

const EUR = '(?:€|(?<!\\p{L})(?:EUR(?:OS?)?|[Ee]uros?)(?!\\p{L}))';
const EN_EUROS = new RegExp(EUR, 'iu');
const CENTIMOS = '(\\d{2})(?!\\d|[.,]\\d)';
/** A phone in English groups by commas. */
const ENTEROS = '(\\d{1,3}(?:[.\\s]\\d{3}){1,4}|\\d{1,3}(?:,\\d{3}){1,4}(?=\\.\\d\\d(?!\\d))|\\d+)';
const NUMERO = `${ENTEROS}(?:[.,](\\d{1,2}))?(?![.,]?\\d)`;
/** An amount never starts inside another number, a date or another currency. */
const ANTES = "(?<!\\d|\\d[.,/’']|(?!€)\\p{Sc}\\s?)";
const DE_OTRA_COSA = `(?!\\s?(?:[%\\p{Sc}]|(?:h|kr|zł|Kč|Ft|lei|[A-Z]{3})(?!\\p{L})))`;
/** With its currency on either side. What is taken off, or asked for each month, is an offer. */
const EN_SU_MONEDA = [
  `${ANTES}${NUMERO}(?=\\s?${EUR}(?!\\s?(?:de descuento|al mes|/)))`,
  `(?<=${EUR}\\s?)${NUMERO}`,
].map(patron => new RegExp(patron, 'u'));
/** Without it: "23.05" may be a day, so that a comma goes before. */
const SUELTOS = [',', '[.,]'].map(
  separador => new RegExp(`${ANTES}${ENTEROS}${separador}${CENTIMOS}${DE_OTRA_COSA}`, 'u'),
);

function primerImporte(texto: string): RegExpExecArray | null {
  const [primero] = EN_SU_MONEDA.map(patron => patron.exec(texto))
    .filter(hallado => hallado !== null)
    .sort((a, b) => a.index - b.index);
  return primero ?? SUELTOS.map(patron => patron.exec(texto)).find(hallado => hallado) ?? null;
}

/** What is asked, and the balance that is left, up to the last figure of its sentence. */
const SIN_PAGAR = /¿[^?]*\?|(?<!\p{L})(?:saldo|disponible|te quedan?)(?!\p{L})(?:(?!\.\s).)*\d/giu;
const soloLoPagado = (texto: string): string => texto.replace(SIN_PAGAR, '');

/** What was paid, in positive cents: the first amount that is neither asked about nor the balance. */
export function importeDe(texto: string | null | undefined): Centimos | null {
  if (!texto || !EN_EUROS.test(texto)) return null;
  const [, enteros = '', decimales = ''] = primerImporte(soloLoPagado(texto)) ?? primerImporte(texto) ?? [];
  const cents = Number(enteros.replace(/\D/g, '') + decimales.padEnd(2, '0'));
  return enteros && cents > 0 ? centimos(cents) : null;
}

/** In Catalan, "rebut" alone is a bill. */
const INGRESO = palabras(
  'recibid[oa]s?|recibiste|te (?:l[oa]s? )?han? (?:enviado|mandado|pagado|reembolsado|hecho un bizum)|' +
    'se han? abonado|abono|ingreso|(?<!enviad[^]{0,99})ingresad[oa]s?|ingresad[oa]s? en tu cuenta|a tu favor|' +
    'devoluci[oó]n|devuelt[oa]s?|reembolso|n[oó]mina|' +
    "(?:has|bizum) rebut|rebuda|t['’]han? (?:enviat|fet un bizum)|ingressa(?:t|da)|abonament|ingrés|devolució|nòmina|" +
    'received|sent you|refund(?:ed)?',
);
export const esIngreso = (texto: string | null | undefined): boolean => INGRESO(texto);

/** Nothing was paid: it may be yet, it failed, or it is an offer. The payment that one confirms has a notice of its own. */
const NO_ES_PAGO = palabras(
  '(?:saldo disponible|saldo actual|te quedan|venc(?:e(?!\\p{L})|imiento)|pendiente de pago|recordatorio|' +
    // A shop may be called so, too.
    '(?<!\\b(?:en|at) |compra\\s[^]{0,99}\\ben .{0,99})liquidaci[oó]n' +
    '(?!(?: \\p{L}{2,3})* (?:impuesto|tribut|tasa|plusval[ií]a|IBI|IVA|IVTM|IRPF|comisi[oó]n))|' +
    '(?:cargar|carregar|cobrar|adeudar|renovar)(?:[aáà]|em)|presupuesto|promoci[oó]n|oferta|preconcedid|' +
    'rechaza|denegad|declin(?:ad|ed)|cancelad|bloquead|fallid|anulad|anulaci[oó]n|insuficiente|' +
    'no autorizad|no se (?:pudo|ha (?:podido|realizado|completado))|no hemos podido|' +
    'retenid|retenci[oó]n temporal|liberad|pre-?autorizaci[oó]n|solicitud|te han? (?:pedido|solicitado)|clave:? \\d|' +
    'autorice|(?:autorit?za|confirm[ae]?|firm[ae]|verifi(?:ca|que))(?:r| (?:el|la|su|tu|your)))[\\p{L}\\p{M}\\p{N}_]*',
);

/** What leads to an amount that nobody paid: it came in, was put aside, is a sum of many, is asked for or offered. */
const LLEVA_A_OTRO_IMPORTE = palabras(
  'ha habido un movimiento|te ha llegado|te llegar[aá]|te hemos abonado|tu pensi[oó]n|\\+\\s?$|' +
    '(?:tus |(?<!\\p{L} ))intereses(?!.* (?:demora|descubierto))|' +
    '(?:has|hemos|se ha) (?:añadido|ganado|ahorrado|guardado|superado|cambiado|traspasado|movido)|traspaso|' +
    '(?:orden|plan)(?: de (?:compra|venta|ahorro))? ejecutad[oa]|' +
    'invertido|inversi[oó]n|1 acci[oó]n|acciones|del fondo|plan de pensiones|savings plan|este mes|resumen|extracto|' +
    'quieres|pide|demana|solicita|requested|fracciona|aplazar?|en \\d+ (?:meses|plazos)|' +
    'gana|earn|consigue|ll[eé]vate|invita|(?<!cuota de(?:l| tu| su) )pr[eé]stamo|hasta|' +
    'pr[oó]ximo (?:cargo|pago|recibo)|upcoming|previsto|podr[ií]as|recibir(?:[aá]s)?',
);

/** «Si no has sido tú, solicita su anulación»: many a payment ends so. */
const SI_FUE_OTRO = /(?<!\p{L})si no (?:l[ao] )?(?:eres|ha|reconoce)(?:(?!\.\s).)*/giu;

const FRONTERA = '(?<![\\p{L}\\p{N}])';
const TRAS_EL_COMERCIO = [
  ' con (?:tu |su |(?:la )?tarj|visa|mastercard|bizum|\\p{L}+ pay)| with (?:your|visa|mastercard)',
  ' por (?:un )?(?:importe|\\d)|(?: de| -)? \\d+[.,]\\d',
  ' (?:el |a las )?\\d+[/:]\\d',
  ' (?:se ha|ha sido|was) ',
  ' [·|]|[,;:(]|$',
  // No end: "SOL.COM", "E.S. SOL".
  '(?<![ .]\\p{L})\\.(?!\\p{L})',
].join('|');
/** Neither "terminada en 1234" nor "en tu app" names one; some banks leave it out: "en con tu tarjeta". */
const COMERCIO = new RegExp(
  `${FRONTERA}(?<!(?:termin|acab|finaliz)ad[ao] )(?:en|at) (?!con tu |(?:internet|comercio electr[oó]nico|(?:tu|su|la) (?:app|banca)|(?:(?:tu|su|la) )?(?:cuenta|tarjeta))(?!\\p{L}))(.+?)(?:${TRAS_EL_COMERCIO})`,
  'iu',
);
const RELLENO = new RegExp(
  `${FRONTERA}(?:tarjeta|cr[eé]dito|d[eé]bito|contactless|m[oó]vil|nfc|comercio|terminal)(?![\\p{L}\\p{N}])|[·|…\\p{Extended_Pictographic}\\uFE0F\\u200D]+`,
  'giu',
);
const enUnaLinea = (texto: string): string => texto.normalize('NFC').replace(/\s+/g, ' ').trim();

/** Null when it cannot be read: a merchant is never made up. */
export function comercioDe(texto: string | null | undefined): string | null {
  const trozo = COMERCIO.exec(enUnaLinea((texto ?? '').replace(/\n/g, ' · ')))?.[1];
  const comercio = enUnaLinea((trozo ?? '').replace(RELLENO, ' '));
  return comercio.length < 3 ? null : comercio;
}

/** Null for a notification that is no payment. */
export function interpretar(captura: Captura | null | undefined): PagoLeido | null {
  const texto = captura?.texto;
  if (!texto) return null;
  const dicho = soloLoPagado(texto.replace(/[^\S\n]/g, ' '));
  const antes = primerImporte(dicho)?.index;
  const importe = importeDe(texto);
  const loOcurrido = dicho.replace(SI_FUE_OTRO, '');
  if (antes === undefined || importe === null || NO_ES_PAGO(loOcurrido) || esIngreso(loOcurrido)) return null;
  if (LLEVA_A_OTRO_IMPORTE(dicho.slice(0, antes))) return null;
  return {
    cents: centimos(-importe),
    comercio: comercioDe(dicho),
    paquete: captura.paquete ?? null,
    cuando: captura.cuando ?? null,
    texto,
  };
}

export const conceptoDe = (pago: Pick<PagoLeido, 'comercio'>): string => pago.comercio || 'Pago con tarjeta';

// ---------------------------------------------------------------- the bank movement of a payment

export interface OpcionesCasado {
  /** How many days after the payment the bank may date it. */
  dias?: number;
  /** By what share a shop that the bank names may have changed it: a tip, a taxi, food by its weight. */
  tolerancia?: number;
}

const distancia = (captura: Movimiento, mov: Movimiento): number =>
  difDias(captura.fecha.slice(0, 10), mov.fecha.slice(0, 10));

const nombraSuComercio = (captura: Movimiento, mov: Movimiento): boolean => {
  const comercio = normaliza(captura.comercio);
  return comercio.length >= 4 && normaliza(mov.concepto).includes(comercio);
};

/** The same cents, from one day before. The merchant is not asked for: it only breaks ties. */
export function casaCon(
  captura: Movimiento | null | undefined,
  mov: Movimiento | null | undefined,
  { dias = 4, tolerancia = 0 }: OpcionesCasado = {},
): boolean {
  if (!captura?.fecha || !mov?.fecha) return false;
  const cambio = Math.abs(mov.cents - captura.cents);
  if (cambio && (cambio > -captura.cents * tolerancia || !nombraSuComercio(captura, mov))) return false;
  const pasados = distancia(captura, mov);
  return pasados >= -1 && pasados <= dias;
}

/** What the phone saw, as far as it was no receipt. */
const deLaApp = (m: Movimiento): boolean => !!m.deCaptura || !m.deTicket;

/** A bank movement takes in one payment that the phone saw, and one receipt. */
const cabe = (captura: Movimiento, mov: Movimiento): boolean =>
  !(mov.deCaptura && deLaApp(captura)) && !(mov.deTicket && captura.deTicket);

export function casarConMovimiento(
  captura: Movimiento,
  movimientos: readonly Movimiento[],
  opciones?: OpcionesCasado,
): Movimiento | null {
  const posibles = movimientos.filter(m => cabe(captura, m) && casaCon(captura, m, opciones));
  const delComercio = posibles.length > 1 ? posibles.filter(m => nombraSuComercio(captura, m)) : [];
  const lejos = (m: Movimiento) => Math.abs(distancia(captura, m));
  return (delComercio.length ? delComercio : posibles).sort((a, b) => lejos(a) - lejos(b))[0] ?? null;
}

/** A wallet and its bank tell of one payment within this time. */
const MISMO_PAGO = 10 * 60_000;

/** The payment that another app told of already. Each app tells of it once: two coffees are two payments. */
export function yaVisto(
  pago: Pick<PagoLeido, 'cents' | 'cuando' | 'paquete'>,
  movimientos: readonly Movimiento[],
): Movimiento | undefined {
  const { cents, cuando, paquete } = pago;
  if (!cuando || !paquete) return undefined;
  const lejos = (m: Movimiento) => Math.abs((m.cuando ?? 0) - cuando);
  return movimientos
    .filter(
      m =>
        m.cents === cents &&
        lejos(m) <= MISMO_PAGO &&
        !!m.paquete &&
        m.paquete !== paquete &&
        !m.otrasApps?.includes(paquete),
    )
    .sort((a, b) => lejos(a) - lejos(b))[0];
}

/** The receipt of a payment that the phone saw: the same cents, a day apart at most. Each belongs to one. */
export function casarConRecibos(movimientos: readonly Movimiento[]): Conciliacion['fundidas'] {
  const vivos = movimientos.filter(m => m.provisional && !m.caducada);
  const libres = new Set(vivos.filter(m => m.deTicket && !m.deCaptura));
  return vivos
    .filter(m => !m.deTicket)
    .flatMap(captura => {
      const movimiento = [...libres].find(
        recibo => recibo.cents === captura.cents && Math.abs(distancia(captura, recibo)) <= 1,
      );
      if (!movimiento) return [];
      libres.delete(movimiento);
      return [{ captura, movimiento }];
    });
}

export interface Conciliacion {
  fundidas: { captura: Movimiento; movimiento: Movimiento }[];
  pendientes: Movimiento[];
}

/** Each bank movement takes in one payment at most; the payments choose in the order given. */
export function conciliar(
  capturas: readonly Movimiento[],
  movimientos: readonly Movimiento[],
  opciones?: OpcionesCasado,
): Conciliacion {
  const fundidas: Conciliacion['fundidas'] = [];
  const pendientes: Movimiento[] = [];
  const libres = new Set(movimientos);
  for (const captura of capturas) {
    const movimiento = casarConMovimiento(captura, [...libres], opciones);
    if (movimiento) {
      libres.delete(movimiento);
      fundidas.push({ captura, movimiento });
    } else {
      pendientes.push(captura);
    }
  }
  return { fundidas, pendientes };
}
