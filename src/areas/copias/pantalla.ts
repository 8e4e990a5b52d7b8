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
        ${boton('Restaurar una copia', toque('restaurar-copia'), { clase: 'suave ancho', icono: 'reloj' })}
        ${boton('Exportar copia', toque('exportar'), { clase: 'suave ancho', icono: 'compartir' })}
        ${boton('Importar copia', toque('importar'), { clase: 'suave ancho', icono: 'descargar' })}
      </div>
      <p class="hint">
        La copia de arriba es un JSON: sirve para volver a meterlo en Olva. Esta otra es para leerla.
      </p>
      ${boton('Una copia para leer (PDF)', toque('copia-legible'), { clase: 'suave ancho', icono: 'papeles' })}
    </section>
    <section class="card">
      <h3>Si algo va mal</h3>
      <div class="acciones">
        ${boton('Deshacer algo', toque('ver-deshacer'), { clase: 'suave ancho', icono: 'repetir' })}
        ${boton('Registro de incidencias', toque('ver-registro'), { clase: 'suave ancho', icono: 'aviso' })}
        ${boton('Diagnóstico', toque('diagnostico'), { clase: 'suave ancho', icono: 'info' })}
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
