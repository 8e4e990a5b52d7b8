// The sheets of the encrypted copy.

import { boton, botonGuardar, campo, campoInterruptor, hoja, pieFijo, S, toque, V } from '../../cascara';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { enApp } from '../../plataforma';
import { sincroDe } from './cliente/versiones';

/** `para`: what a password manager makes of it. */
const campoSecreto = (id: string, etiqueta: string, para: 'new' | 'current', ejemplo = ''): Html =>
  campo(
    id,
    etiqueta,
    html`
      <input
        type="password"
        id="${esc(id)}"
        autocomplete="${esc(para)}-password"
        autocapitalize="none"
        spellcheck="false"
        placeholder="${esc(ejemplo)}"
      >
    `,
  );

const dosVeces = (etiqueta: string): Html =>
  html`
    ${campoSecreto('si-frase', etiqueta, 'new', 'Al menos ocho caracteres')}
    ${campoSecreto('si-otra', 'Otra vez', 'new')}
  `;

export const HOJA_ACTIVAR = 'Sincronizar todo, cifrado';
export const hojaActivar = () =>
  hoja(
    HOJA_ACTIVAR,
    'Elige una frase. Cifra todo antes de que salga de aquí, y es lo que te pedirá otro dispositivo.',
    html`
      ${dosVeces('Frase')}
      ${campoInterruptor(
        'si-sin-perfil',
        true,
        'Borrar la copia sin cifrar de tus preferencias',
        'La que hay en Firebase desde que entraste. A partir de ahora van dentro de lo cifrado.',
      )}
      <p class="hint">
        Si olvidas la frase, te queda el código de rescate que sale en el paso siguiente. Sin ninguno de los dos, lo de la nube no se puede abrir — lo de este móvil sigue aquí.
      </p>
      ${botonGuardar(toque('sincro-activar-ok'), 'Encender')}
    `,
  );

/** In a browser the key is kept only for who says that the computer is theirs. */
export const hojaRecuperar = () =>
  hoja(
    'Recuperar mis datos',
    'Tu frase, o el código de rescate de veinticuatro letras.',
    html`
      ${campoSecreto('si-frase', 'Frase o código', 'current')}
      ${
        !enApp() &&
        campoInterruptor(
          'si-recordar',
          false,
          'Recordar en este ordenador',
          'Apagado, la frase se pide cada vez que abras el navegador. Enciéndelo solo si el ordenador es tuyo.',
        )
      }
      <p class="hint">Antes de juntar nada se hace una copia de lo que hay aquí.</p>
      ${botonGuardar(toque('sincro-recuperar-ok'), 'Traer mis datos')}
    `,
  );

export const HOJA_FRASE = 'Cambiar la frase';
export const hojaFrase = () =>
  hoja(
    HOJA_FRASE,
    'La clave no cambia: lo que hay en la nube sigue valiendo y nada se vuelve a subir.',
    html`
      ${dosVeces('Frase nueva')}
      ${campoInterruptor(
        'si-rescate',
        !!sincroDe(S).codigoSinGuardar,
        'Y un código de rescate nuevo',
        'El viejo deja de valer. Hazlo si crees que alguien lo ha visto.',
      )}
      ${botonGuardar(toque('sincro-frase-ok'), 'Cambiarla')}
    `,
  );

/** The code is written nowhere: it stays at hand until one says that it is kept. */
export function hojaCodigoRescate(codigo: string) {
  V.codigoRescate = codigo;
  hoja(
    'Tu código de rescate',
    'Guárdalo fuera de este móvil: en papel o en tu gestor de contraseñas.',
    html`
      <p class="codigo">${codigo.split('-').map(grupo => html`<span>${esc(grupo)}</span> `)}</p>
      <p class="hint">
        Abre tus datos igual que tu frase. Es la única salida si la olvidas: sin la frase ni este código, lo de la nube no lo puede abrir nadie, tampoco quien hizo la app. No se vuelve a enseñar.
      </p>
      ${pieFijo(
        html`
          ${boton('Copiarlo', toque('sincro-copiar-codigo'), { clase: 'suave' })}
          ${boton('Lo he guardado', toque('sincro-codigo-ok'))}
        `,
      )}
    `,
  );
}
