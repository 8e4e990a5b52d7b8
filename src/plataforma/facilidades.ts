// What the phone offers, one interface a facility. The names and shapes are those of the native
// plugins, so that nothing stands between a call and the phone. Every call may refuse, fail or never
// answer: cap the waits with `conTiempo`.

import type { TextoReconocido } from '../nucleo/compra/ticket';
import type { EntrenoSalud, MuestraSalud, RespuestaSamsung, SumaSalud } from '../nucleo/salud/lectura';

type Escucha<Sucesos> = <S extends keyof Sucesos>(
  suceso: S,
  oir: (datos: Sucesos[S]) => void,
) => { remove(): Promise<void> };

export type Carpeta = 'DATA' | 'DOCUMENTS' | 'CACHE';
interface Ruta {
  path: string;
  directory: Carpeta;
}
/** Files of the app. Without `encoding` the data is base64. */
export interface Archivos {
  readFile(o: Ruta & { encoding?: 'utf8' }): Promise<{ data: string }>;
  writeFile(o: Ruta & { data: string; encoding?: 'utf8'; recursive?: boolean }): Promise<{ uri: string }>;
  /** Without a folder the path is a whole address, as the camera gives it. */
  deleteFile(o: Ruta | { path: string }): Promise<void>;
  mkdir(o: Ruta & { recursive?: boolean }): Promise<void>;
  readdir(o: Ruta): Promise<{ files: (string | { name: string })[] }>;
  stat(o: Ruta): Promise<{ size: number; uri: string }>;
  getUri(o: Ruta): Promise<{ uri: string }>;
}

/** Opens a stored file with another app. */
export interface Abridor {
  open(o: { filePath: string; contentType: string; openWithDefault: boolean }): Promise<void>;
}

export interface Compartir {
  share(o: { title?: string; text?: string; url?: string; dialogTitle?: string }): Promise<unknown>;
}

export interface Aviso {
  id: number;
  title: string;
  body: string;
  largeBody?: string;
  schedule?: {
    at?: Date;
    /** Every day, or on one weekday: 1 is Sunday. */
    on?: { weekday?: number; hour: number; minute: number; second: number };
    repeats?: boolean;
    allowWhileIdle?: boolean;
  };
  channelId?: string;
  group?: string;
  groupSummary?: boolean;
  actionTypeId?: string;
  extra?: Record<string, unknown>;
}
export interface Canal {
  id: string;
  name: string;
  description?: string;
  importance?: 1 | 2 | 3 | 4 | 5;
  visibility?: -1 | 0 | 1;
  vibration?: boolean;
  sound?: string;
  lights?: boolean;
}
export interface TipoDeAccion {
  id: string;
  actions: { id: string; title: string; foreground?: boolean }[];
}
export interface ToqueAviso {
  /** "tap" for the notice itself, else the id of the button. */
  actionId: string;
  notification: Aviso;
}
type Permiso = 'granted' | 'denied' | 'prompt' | 'prompt-with-rationale';
/**
 * What has rung is no longer pending: it stays in the tray until it is answered, swept away or cancelled, or until
 * another takes its id. A summary that goes takes its group with it.
 */
export interface Avisos {
  requestPermissions(): Promise<{ display: Permiso }>;
  checkPermissions(): Promise<{ display: Permiso }>;
  /** Whether notices may ring to the minute. */
  checkExactNotificationSetting?(): Promise<{ exact_alarm: Permiso }>;
  /** It tells more of them, but their hours as no program reads them. */
  getPending(): Promise<{ notifications: { id: number }[] }>;
  schedule(o: { notifications: Aviso[] }): Promise<unknown>;
  cancel(o: { notifications: { id: number }[] }): Promise<void>;
  createChannel(canal: Canal): Promise<void>;
  registerActionTypes(o: { types: TipoDeAccion[] }): Promise<void>;
  addListener: Escucha<{ localNotificationActionPerformed: ToqueAviso }>;
}

/** The app's own receiver of the buttons that are pressed without opening the app. */
export interface Botones {
  recoger(o: { vaciar: boolean }): Promise<{
    acciones: { accion: string; extra?: Record<string, unknown>; titulo?: string; cuando?: number }[];
  }>;
  /** What sounds the package carries. */
  recursos?(): Promise<Record<string, unknown>>;
  addListener: Escucha<{ accion: unknown }>;
}

/** The style names the background that the bar sits on. It outlasts a turn of the phone. */
export interface Barras {
  setStyle(o: { style: 'DARK' | 'LIGHT'; bar: 'StatusBar' }): Promise<void>;
}

/**
 * Short of memory, the phone ends the app while its camera is open. What was asked for comes with the next start, to
 * whoever listens.
 */
interface Rescatado {
  pluginId: string;
  data?: Foto | null;
}
export interface AppMovil {
  addListener?: Escucha<{ backButton: unknown; appRestoredResult: Rescatado }>;
  exitApp?(): Promise<void>;
}

/** Replaces the web bundle over the air, and rolls it back unless told that it started. */
export interface Actualizador {
  notifyAppReady(): Promise<unknown>;
  current(): Promise<{ bundle?: { version?: string }; native?: string }>;
}

export interface Foto {
  path?: string;
  webPath?: string;
  base64String?: string;
  format?: string;
}
export interface Camara {
  /** A photograph given as a file stays on the phone until somebody deletes it. */
  getPhoto(o: {
    quality: number;
    allowEditing: boolean;
    resultType: 'uri' | 'base64';
    source?: 'PROMPT' | 'CAMERA' | 'PHOTOS';
    correctOrientation?: boolean;
    width?: number;
    promptLabelHeader?: string;
    promptLabelPhoto?: string;
    promptLabelPicture?: string;
  }): Promise<Foto>;
}

/** What the phone asks before it takes a photograph; in English, unless told. */
export const CAMARA_O_GALERIA = {
  promptLabelHeader: 'Foto',
  promptLabelPhoto: 'Elegir de la galería',
  promptLabelPicture: 'Hacer una foto',
} as const;

export interface LectorTexto {
  /** Older packages lack it. */
  processImage?(o: { path: string; script: 'LATIN' }): Promise<TextoReconocido>;
}

export interface Escaner {
  isSupported?(): Promise<{ supported: boolean }>;
  isGoogleBarcodeScannerModuleAvailable?(): Promise<{ available: boolean }>;
  installGoogleBarcodeScannerModule?(): Promise<void>;
  scan(): Promise<{ barcodes: { rawValue?: string }[] }>;
}

export type TipoLectura =
  | 'weight'
  | 'sleep'
  | 'workouts'
  | 'steps'
  | 'calories'
  | 'totalCalories'
  | 'heartRate'
  | 'restingHeartRate'
  | 'bloodPressure'
  | 'oxygenSaturation'
  | 'heartRateVariability';
/** What the app writes, each in its unit. */
export interface Escritura {
  dietaryEnergyConsumed: 'kilocalorie';
  dietaryWater: 'liter';
  weight: 'kilogram';
}
interface TiposSalud {
  read: (TipoLectura | 'distance')[];
  write: (keyof Escritura)[];
}
interface EstadoPermisos {
  readAuthorized: string[];
  readDenied: string[];
  writeAuthorized: string[];
  /** Whether this phone lets anybody read what is older than 30 days. */
  historyAccessAvailable?: boolean;
}
export interface RegistrosSalud {
  isAvailable(): Promise<{ available: boolean; reason?: string }>;
  requestAuthorization(o: TiposSalud & { requestHistoryAccess?: boolean }): Promise<EstadoPermisos>;
  checkAuthorization(o: TiposSalud): Promise<EstadoPermisos>;
  /** A limit would keep the oldest ones, whatever the order; 0 is none. */
  readSamples(o: {
    dataType: TipoLectura;
    startDate: string;
    /** Now, when it is not told. */
    endDate?: string;
    limit: 0;
  }): Promise<{ samples: MuestraSalud[] }>;
  queryAggregated(o: {
    dataType: TipoLectura;
    startDate: string;
    bucket: 'day';
    aggregation: 'sum';
  }): Promise<{ samples: SumaSalud[] }>;
  queryWorkouts?(o: { startDate: string; limit: 0 }): Promise<{ workouts: EntrenoSalud[] }>;
  saveSample(o: {
    dataType: keyof Escritura;
    value: number;
    unit: Escritura[keyof Escritura];
    startDate: string;
    endDate: string;
  }): Promise<void>;
  openHealthConnectSettings(): Promise<void>;
  showPrivacyPolicy(): Promise<void>;
}

/** The app's own layer over Samsung's readings. */
export interface Samsung {
  disponible(): Promise<{ ok: boolean; motivo?: string }>;
  permisosDados(): Promise<{ ok: boolean }>;
  pedirPermisos(): Promise<{ ok: boolean }>;
  vigilarDespertar(o: { on: boolean }): Promise<{ ok: boolean }>;
  leerTodo(o: { dias: number }): Promise<RespuestaSamsung>;
}

/** The app's own watcher of the home's Wi-Fi. */
export interface Presencia {
  arrancar(o: { ssids: string[] }): Promise<unknown>;
  parar(): Promise<unknown>;
  ssidActual(): Promise<{ ssid?: string; motivo?: string }>;
  abrirAjustesApp(): Promise<unknown>;
  abrirAjustesUbicacion(): Promise<unknown>;
  proximaAlarma(): Promise<{ hay: boolean; cuando?: number }>;
}

/** The app's own listener of card payments. */
export interface Pagos {
  estado(): Promise<{ permiso: boolean; activo: boolean; paquetes: string[]; pendientes: number }>;
  pedirPermiso(): Promise<unknown>;
  configurar(o: { paquetes: string[]; activo: boolean }): Promise<unknown>;
  recoger(o: { vaciar: boolean }): Promise<{
    capturas: { texto: string; paquete: string; cuando: number | string }[];
  }>;
  intencion?(): Promise<{ pago?: unknown }>;
}

/** The app's own dictation. */
export interface Dictado {
  disponible(): Promise<{ hay: boolean; permiso: boolean }>;
  pedirPermiso(): Promise<{ permiso: boolean }>;
  escuchar(o: { idioma: string }): Promise<unknown>;
  parar(): Promise<unknown>;
  addListener: Escucha<{ parcial: { texto: string }; final: { texto: string }; fallo: { motivo: string } }>;
}

/** Speaking ends with the text. */
export interface Lectura {
  speak(o: { text: string; lang: string; rate?: number }): Promise<void>;
  stop(): Promise<void>;
}

/** Opens an address or another app. */
export interface Lanzador {
  canOpenUrl(o: { url: string }): Promise<{ value: boolean }>;
  openUrl(o: { url: string }): Promise<{ completed: boolean }>;
}

/**
 * Google's own sign-in. With scopes it also asks for what they allow; the answer lacks it where nobody had to be asked,
 * unless the older window is used (`useCredentialManager: false`). `skipNativeAuth` leaves alone who is signed in to the
 * app.
 */
export interface EntradaGoogle {
  signInWithGoogle(o?: {
    scopes?: string[];
    skipNativeAuth?: boolean;
    useCredentialManager?: boolean;
  }): Promise<{
    user?: {
      uid: string;
      email?: string | null;
      displayName?: string | null;
      photoUrl?: string | null;
    } | null;
    credential?: { accessToken?: string; serverAuthCode?: string } | null;
  }>;
  getIdToken(): Promise<{ token: string }>;
  signOut?(): Promise<void>;
  deleteUser?(): Promise<void>;
}

export interface Facilidades {
  archivos: Archivos;
  abridor: Abridor;
  compartir: Compartir;
  avisos: Avisos;
  botones: Botones;
  barras: Barras;
  app: AppMovil;
  actualizador: Actualizador;
  camara: Camara;
  lectorTexto: LectorTexto;
  escaner: Escaner;
  salud: RegistrosSalud;
  samsung: Samsung;
  presencia: Presencia;
  pagos: Pagos;
  dictado: Dictado;
  lectura: Lectura;
  lanzador: Lanzador;
  google: EntradaGoogle;
}

/** The name under which the native bridge registers each. */
export const PLUGINS: Record<keyof Facilidades, string> = {
  archivos: 'Filesystem',
  abridor: 'FileOpener',
  compartir: 'Share',
  avisos: 'LocalNotifications',
  botones: 'Avisos',
  barras: 'SystemBars',
  app: 'App',
  actualizador: 'CapacitorUpdater',
  camara: 'Camera',
  lectorTexto: 'TextRecognition',
  escaner: 'BarcodeScanner',
  salud: 'Health',
  samsung: 'SamsungHealth',
  presencia: 'Presencia',
  pagos: 'Pagos',
  dictado: 'Voz',
  lectura: 'TextToSpeech',
  lanzador: 'AppLauncher',
  google: 'FirebaseAuthentication',
};
