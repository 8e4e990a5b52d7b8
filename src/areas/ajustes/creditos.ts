import { html } from '../../nucleo/html';

export const creditos = html`
  <section class="card">
    <h3>La letra</h3>
    <p>
      Los titulares y las cifras van en Alegreya, de Juan Pablo del Peral para Huerta Tipográfica, con la licencia libre SIL Open Font License 1.1. Los documentos PDF van en Figtree, de Erik Kennedy, con la misma licencia.
    </p>
    <a class="btn mini ghost" href="./fuentes/LICENCIA.txt" target="_blank" rel="noopener">
      Leer la licencia
    </a>
  </section>
  <section class="card">
    <h3>Los datos</h3>
    <p>
      Las recetas, las tareas de casa y sus tiempos son de la propia app. Los precios y los valores nutricionales son orientativos: manda lo que ponga en la etiqueta.
    </p>
    <p class="hint">
      Cuando escaneas un código de barras, el producto se busca en Open Food Facts, una base de datos libre que hacen sus usuarios.
    </p>
  </section>
  <section class="card">
    <h3>Tu privacidad</h3>
    <p>
      Lo que apuntas se queda en este dispositivo, salvo lo que tú compartas o lleves a tu cuenta. Si sincronizas todo, sale cifrado y solo lo abres tú.
    </p>
    <a class="btn mini ghost" href="./privacypolicy.html" target="_blank" rel="noopener">
      Leer la política de privacidad
    </a>
  </section>
`;
