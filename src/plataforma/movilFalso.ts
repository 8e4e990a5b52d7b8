// A phone in memory, for tests and for developing without one. It takes the place of the native
// bridge, keeps files and notices like the real one, records every call, and can be told to answer
// otherwise, to fail, to be late or to lack a facility.

import { type Aviso, type Facilidades, PLUGINS, type ToqueAviso } from './facilidades';

type Metodo = (datos?: never) => unknown;
type Nombre<F extends keyof Facilidades> = Extract<keyof Facilidades[F], string>;
type Respuesta<F extends keyof Facilidades, M extends keyof Facilidades[F]> =
  NonNullable<Facilidades[F][M]> extends (...datos: infer D) => Promise<infer R>
    ? R | ((...datos: D) => R | Promise<R>)
    : never;

export interface Llamada {
  facilidad: keyof Facilidades;
  metodo: string;
  datos: unknown;
}

interface Guion {
  responde?: unknown;
  falla?: Error;
  tarda?: number;
}

/** All that crosses the bridge is text: dates become texts, and what is undefined is not there. */
const cruza = (datos: unknown) => (datos === undefined ? datos : JSON.parse(JSON.stringify(datos)));

/** What its camera sees: a field under the sky. */
const FOTO = [
  '/9j/4AAQSkZJRgABAQAAAQABAAD/4gHYSUNDX1BST0ZJTEUAAQEAAAHIAAAAAAQwAABtbnRyUkdCIFhZWiAH4AABAAEAAAAA',
  'AABhY3NwAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAQAA9tYAAQAAAADTLQAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAA',
  'AAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAlkZXNjAAAA8AAAACRyWFlaAAABFAAAABRnWFlaAAABKAAAABRiWFlaAAABPAAA',
  'ABR3dHB0AAABUAAAABRyVFJDAAABZAAAAChnVFJDAAABZAAAAChiVFJDAAABZAAAAChjcHJ0AAABjAAAADxtbHVjAAAAAAAA',
  'AAEAAAAMZW5VUwAAAAgAAAAcAHMAUgBHAEJYWVogAAAAAAAAb6IAADj1AAADkFhZWiAAAAAAAABimQAAt4UAABjaWFlaIAAA',
  'AAAAACSgAAAPhAAAts9YWVogAAAAAAAA9tYAAQAAAADTLXBhcmEAAAAAAAQAAAACZmYAAPKnAAANWQAAE9AAAApbAAAAAAAA',
  'AABtbHVjAAAAAAAAAAEAAAAMZW5VUwAAACAAAAAcAEcAbwBvAGcAbABlACAASQBuAGMALgAgADIAMAAxADb/2wBDABsSFBcU',
  'ERsXFhceHBsgKEIrKCUlKFE6PTBCYFVlZF9VXVtqeJmBanGQc1tdhbWGkJ6jq62rZ4C8ybqmx5moq6T/2wBDARweHigjKE4r',
  'K06kbl1upKSkpKSkpKSkpKSkpKSkpKSkpKSkpKSkpKSkpKSkpKSkpKSkpKSkpKSkpKSkpKSkpKT/wAARCAAYACADASIAAhEB',
  'AxEB/8QAFgABAQEAAAAAAAAAAAAAAAAAAAQF/8QAFBABAAAAAAAAAAAAAAAAAAAAAP/EABcBAQEBAQAAAAAAAAAAAAAAAAAD',
  'AgT/xAAUEQEAAAAAAAAAAAAAAAAAAAAA/9oADAMBAAIRAxEAPwC0BdEABkAOdoAB/9k=',
].join('');

type Repite = NonNullable<NonNullable<Aviso['schedule']>['on']>;
/** When a repeating notice is due after that, by the clock of the phone. */
function proximaVez({ weekday, hour, minute }: Repite, desde: Date): Date {
  const vez = new Date(desde);
  vez.setHours(hour, minute, 0, 0);
  while (vez <= desde || (weekday && vez.getDay() + 1 !== weekday)) vez.setDate(vez.getDate() + 1);
  return vez;
}

export class MovilFalso {
  readonly llamadas: Llamada[] = [];
  /** Path with its folder ("DATA/copias/x.json") → content. */
  readonly ficheros = new Map<string, string>();
  readonly carpetas = new Set<string>();
  /** Left by an earlier installation. */
  private ajenos = new Set<string>();
  readonly pendientes = new Map<number, Aviso>();
  /** When each of them rings. One that has lost its alarm goes on being listed. */
  private readonly alarmas = new Map<number, Date>();
  /** How many milliseconds late they ring, where exact ones are not allowed. */
  retraso = 0;
  private readonly sonados = new Map<number, Aviso>();
  private avisa = true;
  /** Of who is signed in with Google. */
  private identidad = 'identidad';
  /** Whether Google has asked for what the app may read. */
  private preguntado = false;
  private readonly guiones = new Map<string, Guion>();
  private readonly oyentes = new Map<string, Set<(datos: unknown) => void>>();
  readonly puente = { isNativePlatform: () => true, Plugins: {} as Record<string, unknown> };

  constructor() {
    for (const facilidad of Object.keys(PLUGINS) as (keyof Facilidades)[]) {
      const metodos = Object.entries(this.deFabrica[facilidad]) as [string, Metodo][];
      this.puente.Plugins[PLUGINS[facilidad]] = Object.fromEntries([
        ...metodos.map(([metodo, normal]) => [
          metodo,
          async (datos?: unknown) => cruza(await this.atiende(facilidad, metodo, normal, cruza(datos))),
        ]),
        [
          'addListener',
          (suceso: string, oir: (datos: unknown) => void) => this.escucha(facilidad, suceso, oir),
        ],
      ]);
    }
  }

  /** From now on the method gives this value, or what this function makes of its argument. */
  responde<F extends keyof Facilidades, M extends Nombre<F>>(f: F, metodo: M, valor: Respuesta<F, M>) {
    return this.guioniza(f, metodo, { responde: valor });
  }
  falla<F extends keyof Facilidades>(f: F, metodo: Nombre<F>, mensaje = 'el móvil ha fallado') {
    return this.guioniza(f, metodo, { falla: new Error(mensaje) });
  }
  /** Answers late; with Infinity, never. */
  tarda<F extends keyof Facilidades>(f: F, metodo: Nombre<F>, ms: number) {
    return this.guioniza(f, metodo, { tarda: ms });
  }
  quita(...facilidades: (keyof Facilidades)[]) {
    for (const f of facilidades) delete this.puente.Plugins[PLUGINS[f]];
    return this;
  }
  quitaMetodo<F extends keyof Facilidades>(f: F, metodo: Nombre<F>) {
    delete (this.puente.Plugins[PLUGINS[f]] as Record<string, unknown>)[metodo];
    return this;
  }

  /** Raises an event of the phone: `emite('app', 'backButton')`. */
  emite(facilidad: keyof Facilidades, suceso: string, datos: unknown = {}) {
    const { notification } = datos as Partial<ToqueAviso>;
    if (notification) this.saleDeLaBandeja(notification.id);
    for (const oir of this.oyentes.get(`${facilidad}.${suceso}`) ?? []) oir(cruza(datos));
  }
  /** The arguments of every call of a method, in order. */
  llamado<F extends keyof Facilidades>(f: F, metodo: Nombre<F>): unknown[] {
    return this.llamadas.filter(l => l.facilidad === f && l.metodo === metodo).map(l => l.datos);
  }

  /** The private storage goes; what lies among the documents stays, and is nobody's. */
  reinstala() {
    this.ajenos = new Set([...this.ficheros.keys()].filter(ruta => ruta.startsWith('DOCUMENTS/')));
    for (const ruta of this.ficheros.keys()) if (!this.ajenos.has(ruta)) this.ficheros.delete(ruta);
  }

  private guioniza(f: string, metodo: string, cambio: Guion) {
    const clave = `${f}.${metodo}`;
    this.guiones.set(clave, { ...this.guiones.get(clave), ...cambio });
    return this;
  }

  private async atiende(facilidad: keyof Facilidades, metodo: string, normal: Metodo, datos: unknown) {
    this.llamadas.push({ facilidad, metodo, datos });
    const guion = this.guiones.get(`${facilidad}.${metodo}`) ?? {};
    if (guion.tarda === Number.POSITIVE_INFINITY) return new Promise(() => {});
    if (guion.tarda) await new Promise(listo => setTimeout(listo, guion.tarda));
    if (guion.falla) throw guion.falla;
    if (!('responde' in guion)) return normal(datos as never);
    return typeof guion.responde === 'function' ? guion.responde(datos) : guion.responde;
  }

  /** Not a promise: the bridge answers at once. */
  private escucha(facilidad: string, suceso: string, oir: (datos: unknown) => void) {
    const clave = `${facilidad}.${suceso}`;
    const todos = this.oyentes.get(clave) ?? new Set();
    this.oyentes.set(clave, todos.add(oir));
    return { remove: async () => void todos.delete(oir) };
  }

  /** Whatever rings takes the place of what its id left in the tray; what repeats goes on waiting. */
  private suenan() {
    const ahora = new Date();
    for (const [id, aviso] of this.pendientes) {
      const { on } = aviso.schedule ?? {};
      for (let hora = this.alarmas.get(id); hora && hora <= ahora; hora = this.alarmas.get(id)) {
        if (this.avisa) this.sonados.set(id, aviso);
        if (on) this.alarmas.set(id, proximaVez(on, hora));
        else this.quitaPendiente(id);
      }
    }
  }
  private ponAlarma({ id, schedule: { at, on } = {} }: Aviso, siPaso?: Date) {
    const ahora = new Date();
    const hora = on ? proximaVez(on, ahora) : new Date(at!);
    const suena = hora < ahora ? siPaso : hora;
    if (suena) this.alarmas.set(id, new Date(Number(suena) + this.retraso));
  }
  /** Neither the tray nor an alarm outlives that, nor that somebody stops the app by force. */
  apaga() {
    this.suenan();
    this.sonados.clear();
    this.alarmas.clear();
  }
  /** What it has slept through rings a moment later, unless it is too late for that. */
  enciende() {
    const enseguida = new Date(Date.now() + 15_000);
    for (const aviso of this.pendientes.values())
      this.ponAlarma(aviso, Number(aviso.extra?.hasta ?? enseguida) < Date.now() ? undefined : enseguida);
  }
  /** While notices are not allowed, what rings is lost. */
  permite(avisa: boolean) {
    this.suenan();
    this.avisa = avisa;
    if (!avisa) this.sonados.clear();
  }
  /** What has rung and nobody has answered. */
  get bandeja(): Aviso[] {
    this.suenan();
    return [...this.sonados.values()];
  }
  /** What one sees of it: a group is one line once it has a summary. */
  get lineas(): Aviso[] {
    const { bandeja } = this;
    const plegados = new Set(bandeja.flatMap(({ groupSummary, group }) => (groupSummary && group) || []));
    return bandeja.filter(({ groupSummary, group = '' }) => groupSummary || !plegados.has(group));
  }
  /** With a summary goes all that it folds. */
  private saleDeLaBandeja(id: number) {
    const { groupSummary, group } = this.sonados.get(id) ?? {};
    for (const [otro, aviso] of this.sonados)
      if (otro === id || (groupSummary && aviso.group === group)) this.sonados.delete(otro);
  }
  private quitaPendiente(id: number) {
    this.pendientes.delete(id);
    this.alarmas.delete(id);
  }
  private quitaAviso(id: number) {
    this.suenan();
    this.saleDeLaBandeja(id);
    this.quitaPendiente(id);
  }

  private leer(ruta: string): string {
    const datos = this.ficheros.get(ruta);
    if (datos === undefined) throw new Error('File does not exist.');
    return datos;
  }
  private hazCarpeta(ruta: string) {
    let carpeta = '';
    for (const parte of ruta.split('/')) {
      carpeta += carpeta ? `/${parte}` : parte;
      this.carpetas.add(carpeta);
    }
  }

  private get deFabrica(): { [F in keyof Facilidades]: Omit<Required<Facilidades[F]>, 'addListener'> } {
    const ruta = (o: { path: string; directory?: string }) =>
      o.directory ? `${o.directory}/${o.path}` : decodeURI(o.path.replace('file:///', ''));
    const uri = (r: string) => `file:///${encodeURI(r)}`;
    const madre = (r: string) => r.slice(0, r.lastIndexOf('/'));
    const nada = async () => {};
    const ok = async () => ({ ok: true });
    const permiso = async () => ({ display: this.avisa ? ('granted' as const) : ('denied' as const) });
    const permisos = async (o: { read: string[]; write: string[] }) => ({
      readAuthorized: o.read,
      readDenied: [],
      writeAuthorized: o.write,
      historyAccessAvailable: true,
    });
    return {
      archivos: {
        readFile: async o => ({ data: this.leer(ruta(o)) }),
        writeFile: async o => {
          const destino = ruta(o);
          if (o.recursive) this.hazCarpeta(madre(destino));
          else if (o.path.includes('/') && !this.carpetas.has(madre(destino)))
            throw new Error("Parent folder doesn't exist.");
          if (this.ajenos.has(destino))
            throw new Error(`${destino}: open failed: EACCES (Permission denied)`);
          this.ficheros.set(destino, o.data);
          return { uri: uri(destino) };
        },
        deleteFile: async o => {
          this.leer(ruta(o));
          this.ficheros.delete(ruta(o));
        },
        mkdir: async o => {
          if (this.carpetas.has(ruta(o))) throw new Error('Directory exists');
          this.hazCarpeta(ruta(o));
        },
        readdir: async o => {
          if (!this.carpetas.has(ruta(o))) throw new Error('Folder does not exist.');
          const dentro = [...this.ficheros.keys()].filter(f => madre(f) === ruta(o));
          return { files: dentro.map(f => ({ name: f.slice(ruta(o).length + 1) })) };
        },
        stat: async o => ({ size: this.leer(ruta(o)).length, uri: uri(ruta(o)) }),
        getUri: async o => ({ uri: uri(ruta(o)) }),
      },
      abridor: { open: async o => void this.leer(ruta({ path: o.filePath })) },
      compartir: { share: async () => ({}) },
      avisos: {
        requestPermissions: permiso,
        checkPermissions: permiso,
        checkExactNotificationSetting: async () => ({ exact_alarm: 'granted' }),
        getPending: async () => {
          this.suenan();
          return { notifications: [...this.pendientes.keys()].map(id => ({ id })) };
        },
        schedule: async o => {
          if (!this.avisa) throw new Error('Notifications not enabled on this device');
          for (const aviso of o.notifications) {
            this.quitaAviso(aviso.id);
            (aviso.schedule ? this.pendientes : this.sonados).set(aviso.id, aviso);
            // What is past never rings, without a word.
            if (aviso.schedule) this.ponAlarma(aviso);
          }
        },
        cancel: async o => {
          if (!o.notifications.length)
            throw new Error('Must provide notifications array as notifications option');
          for (const { id } of o.notifications) this.quitaAviso(id);
        },
        createChannel: nada,
        registerActionTypes: nada,
      },
      botones: { recoger: async () => ({ acciones: [] }), recursos: async () => ({}) },
      barras: { setStyle: nada },
      app: { exitApp: nada },
      actualizador: {
        notifyAppReady: nada,
        current: async () => ({ bundle: { version: 'builtin' }, native: '1.0.0' }),
      },
      camara: {
        getPhoto: async ({ resultType }) => {
          if (resultType === 'base64') return { base64String: FOTO, format: 'jpeg' };
          this.ficheros.set('CACHE/foto.jpg', FOTO);
          return { path: 'file:///CACHE/foto.jpg', webPath: '', format: 'jpeg' };
        },
      },
      lectorTexto: { processImage: async () => ({ text: '', blocks: [] }) },
      escaner: {
        isSupported: async () => ({ supported: true }),
        isGoogleBarcodeScannerModuleAvailable: async () => ({ available: true }),
        installGoogleBarcodeScannerModule: nada,
        scan: async () => {
          throw new Error('scan canceled.');
        },
      },
      salud: {
        isAvailable: async () => ({ available: true }),
        requestAuthorization: permisos,
        checkAuthorization: permisos,
        readSamples: async () => ({ samples: [] }),
        queryAggregated: async () => ({ samples: [] }),
        queryWorkouts: async () => ({ workouts: [] }),
        saveSample: nada,
        openHealthConnectSettings: nada,
        showPrivacyPolicy: nada,
      },
      samsung: {
        disponible: ok,
        permisosDados: ok,
        pedirPermisos: ok,
        vigilarDespertar: ok,
        leerTodo: async () => ({ datos: {}, cuentas: {}, fallos: {} }),
      },
      presencia: {
        arrancar: nada,
        parar: nada,
        ssidActual: async () => ({ ssid: 'Casa' }),
        abrirAjustesApp: nada,
        abrirAjustesUbicacion: nada,
        proximaAlarma: async () => ({ hay: false }),
      },
      pagos: {
        estado: async () => ({ permiso: true, activo: true, paquetes: [], pendientes: 0 }),
        pedirPermiso: nada,
        configurar: nada,
        recoger: async () => ({ capturas: [] }),
        intencion: async () => ({}),
      },
      dictado: {
        disponible: async () => ({ hay: true, permiso: true }),
        pedirPermiso: async () => ({ permiso: true }),
        escuchar: nada,
        parar: nada,
      },
      lectura: { speak: nada, stop: nada },
      lanzador: {
        canOpenUrl: async () => ({ value: true }),
        openUrl: async () => ({ completed: true }),
      },
      google: {
        signInWithGoogle: async o => {
          const ana = { uid: 'u1', email: 'ana@example.com', displayName: 'Ana', photoUrl: null };
          if (!o?.skipNativeAuth) this.identidad = 'identidad';
          const calla = !o?.scopes?.length || (this.preguntado && o.useCredentialManager !== false);
          this.preguntado ||= !!o?.scopes?.length;
          return {
            user: o?.skipNativeAuth ? null : ana,
            credential: calla ? {} : { accessToken: 'permiso', serverAuthCode: 'codigo' },
          };
        },
        getIdToken: async () => {
          if (!this.identidad) throw new Error('No user is signed in.');
          return { token: this.identidad };
        },
        signOut: async () => void (this.identidad = ''),
        deleteUser: async () => void (this.identidad = ''),
      },
    };
  }
}

/** Puts a pretend phone in the place of the native bridge. */
export function ponMovilFalso(): MovilFalso {
  const falso = new MovilFalso();
  Object.assign(globalThis, { Capacitor: falso.puente });
  return falso;
}
export const quitaMovilFalso = () => void Reflect.deleteProperty(globalThis, 'Capacitor');
