import { boton, toque } from '../../cascara';
import { ico } from '../../iconos';
import { esc } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import { enApp } from '../../plataforma';

export const misDatos = html`
  <div class="tablero">
    <section class="card">
      <h3>Copias</h3>
      <p class="hint">
        La app guarda una copia al día por su cuenta y conserva las ${esc(enApp() ? 'siete' : 'tres')} últimas. La de exportar es para llevártela fuera.${enApp() && esc(' Las fotos y lo adjunto no van en ella.')}
      </p>
      <div class="acciones">
        <button type="button" class="btn suave ancho" data-accion="restaurar-copia">
          ${ico('reloj', { tam: 20 })}Restaurar una copia
        </button>
        <button type="button" class="btn suave ancho" data-accion="exportar">
          ${ico('compartir', { tam: 20 })}Exportar copia
        </button>
        <button type="button" class="btn suave ancho" data-accion="importar">
          ${ico('descargar', { tam: 20 })}Importar copia
        </button>
      </div>
      <p class="hint">
        La copia de arriba es un JSON: sirve para volver a meterlo en Olva. Esta otra es para leerla.
      </p>
      <button type="button" class="btn suave ancho" data-accion="copia-legible">
        ${ico('papeles', { tam: 20 })}Una copia para leer (PDF)
      </button>
    </section>
    <section class="card">
      <h3>Si algo va mal</h3>
      <div class="acciones">
        <button type="button" class="btn suave ancho" data-accion="ver-deshacer">
          ${ico('repetir', { tam: 20 })}Deshacer algo
        </button>
        <button type="button" class="btn suave ancho" data-accion="ver-registro">
          ${ico('aviso', { tam: 20 })}Registro de incidencias
        </button>
        <button type="button" class="btn suave ancho" data-accion="diagnostico">
          ${ico('info', { tam: 20 })}Diagnóstico
        </button>
      </div>
    </section>
    <section class="card">
      <h3>Empezar de cero</h3>
      <p class="hint">
        Borra todo lo tuyo y vuelve a la app recién instalada. Antes de borrar deja una copia, por si acaso.
      </p>
      ${boton('Empezar de cero', toque('borrar-todo'), { clase: 'peligro ancho' })}
      <p class="hint">
        Y si lo que está desordenado es solo el dinero, se puede vaciar ese módulo sin tocar nada más.
      </p>
      ${boton('Empezar de cero en Dinero', toque('borrar-dinero-abrir'), { clase: 'suave ancho' })}
    </section>
    <section class="card">
      <h3>${ico('campana', { tam: 20 })}Qué ha cambiado</h3>
      <p class="hint">Lo que trae la versión que tienes, en cristiano.</p>
      ${boton('Ver qué ha cambiado', toque('ver-cambios'), { clase: 'suave ancho' })}
    </section>
  </div>
`;
