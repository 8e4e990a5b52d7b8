import { ico } from '../iconos';
import { anotar, intenta } from '../nucleo/registro';
import { movil } from '../plataforma';
import { S } from './mundo';
import { $, $$, marcar, pon } from './pagina';
import { vecinos } from './vecinos';

export const TEMAS = { sistema: 'automatico', claro: 'sol', oscuro: 'luna' } as const;
export type Tema = keyof typeof TEMAS;

const prefiereOscuro = () => matchMedia('(prefers-color-scheme: dark)');

/** Applies the theme to the page, to the browser's bar and to the ink of the phone's status bar. */
export function aplicarTema() {
  const tema = S?.tema ?? 'sistema';
  const raiz = document.documentElement;
  if (tema === 'sistema') delete raiz.dataset.tema;
  else raiz.dataset.tema = tema;
  pon('tema', ico(TEMAS[tema] ?? TEMAS.sistema, { tam: 21 }));
  marcar($$('#seg-tema [data-tema]'), boton => boton.dataset.tema === S?.tema);
  const oscuro = tema === 'oscuro' || (tema === 'sistema' && prefiereOscuro().matches);
  $('meta[name="theme-color"]')?.setAttribute('content', oscuro ? '#15140F' : '#F6F3EE');
  void barraDelSistema(oscuro);
  marcarSiEstasFuera();
}

async function barraDelSistema(oscuro: boolean) {
  try {
    // The styles name the background that the ink must stand out from.
    await movil.barras?.setStyle({ style: oscuro ? 'DARK' : 'LIGHT', bar: 'StatusBar' });
  } catch (error) {
    anotar('barra-sistema', error);
  }
}

/** The watermark shows the nest empty while today lies inside a trip. */
export const marcarSiEstasFuera = () =>
  intenta('marca:fuera', () =>
    document.documentElement.toggleAttribute('data-fuera', vecinos.fueraHoy?.() ?? false),
  );

export const seguirAlSistema = () =>
  intenta('tema:sistema', () =>
    prefiereOscuro().addEventListener('change', () => {
      if ((S?.tema ?? 'sistema') === 'sistema') aplicarTema();
    }),
  );
