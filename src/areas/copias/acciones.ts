import {
  $,
  adoptar,
  boton,
  type Ctx,
  empiezaLimpio,
  grave,
  guardarFichero,
  hayFallo,
  hoja,
  quedarseFicheros,
  S,
  seguro,
  toast,
  toque,
} from '../../cascara';
import {
  aceptar,
  borrarEstado,
  hacerCopia,
  leerCopia,
  listarCopias,
  olvidarIlegible,
  paraCopia,
} from '../../estado';
import { aISOMadrid, fechaClara, horaMadrid, hoyISO } from '../../nucleo/fechas';
import { mayuscula } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import { anotar } from '../../nucleo/registro';
import { olvidarCuenta } from '../cuenta/servicios';
import { sincroActiva } from '../sincro/servicios';

export function exportar() {
  return guardarFichero(
    new Blob([JSON.stringify(paraCopia(S), null, 1)], { type: 'application/json' }),
    `olva-${hoyISO()}.json`,
  );
}

export const importar = () => $<HTMLInputElement>('#pickjson')?.click();

export async function alElegirFichero(campo: HTMLInputElement) {
  const fichero = campo.files?.[0];
  if (!fichero) return;
  try {
    const texto = fichero.text();
    // Emptied, so that choosing the same file again is a new change.
    campo.value = '';
    const doc = aceptar(JSON.parse(await texto));
    if (!doc) throw new Error('la copia no tiene la forma esperada');
    // After a failed start what is in memory may be empty, and would push out a good copy.
    if (!hayFallo()) await hacerCopia(S);
    if (await adoptar(doc, 'Copia importada')) olvidarIlegible();
  } catch (error) {
    anotar('importar', error);
    grave('Ese fichero no vale');
  }
}

/** The time of a copy as people say it. Both forms of it are in universal time. */
export function deCuando(cuando: string): string {
  const instante = Date.parse(
    /^\d{4}-\d\d-\d\d \d\d:\d\d$/.test(cuando) ? `${cuando.replace(' ', 'T')}Z` : cuando,
  );
  if (Number.isNaN(instante)) return cuando;
  const fecha = fechaClara(aISOMadrid(instante), hoyISO(), { larga: true });
  return `${fecha}, ${horaMadrid(instante)}`;
}

export async function ofrecerCopias() {
  const copias = await listarCopias();
  if (!copias.length) {
    toast('Aún no hay copias automáticas; busca la que exportaste');
    importar();
    return;
  }
  // What other devices have done since comes back at once.
  const seJunta = sincroActiva()
    ? 'Lo hecho desde esa fecha se queda, porque está en la nube, y lo que borraste vuelve.'
    : 'Al restaurar se pierde lo hecho desde esa fecha.';
  const conservadas = copias.length === 1 ? 'conserva la última' : `conservan las últimas ${copias.length}`;
  hoja(
    'Restaurar una copia',
    `Se guarda una al día y se ${conservadas}. ${seJunta}`,
    html`
      <div class="acciones">
        ${copias.map(({ id, cuando }) =>
          boton(mayuscula(deCuando(cuando)), toque('restaurar-esta', { id }), { clase: 'suave ancho' }),
        )}
        ${boton('Buscar un fichero', toque('importar'), { clase: 'ghost ancho' })}
      </div>
    `,
  );
}

/** The copy restored last, as it stood then: who looks for the right one would push out the old ones with the same again. */
let restaurada = '';
const igual = () => JSON.stringify(paraCopia(S));

export async function restaurar({ id = '' }: Ctx) {
  const leida = await leerCopia(id);
  if (leida === null) return grave('No he podido leer esa copia');
  try {
    const doc = aceptar(leida);
    if (!doc) throw new Error('la copia no tiene la forma esperada');
    if (!hayFallo() && !empiezaLimpio() && igual() !== restaurada) await hacerCopia(S);
    if (!(await adoptar(doc, 'Copia restaurada'))) return;
    olvidarIlegible();
    restaurada = igual();
  } catch (error) {
    anotar('restaurar', error);
    grave('Esa copia no se sostiene');
  }
}

export async function empezarDeCero({ b }: Ctx) {
  if (!seguro(b, 'Toca otra vez para borrarlo todo')) return;
  if (!(await hacerCopia(S))) return grave('No he podido guardar la copia, así que no borro nada');
  await olvidarCuenta();
  quedarseFicheros();
  await borrarEstado();
  location.reload();
}
