import type { Area } from '../../cascara';
import { conservar, escucharInstalacion, instalarApp, noInstalar } from './servicios';

// The browser makes its offer when it likes, maybe before the app has started.
escucharInstalacion();

export const instalar: Area = {
  nombre: 'instalar',
  acciones: { 'instalar-app': instalarApp, 'instalar-no': noInstalar },
  alArrancar: conservar,
  // A worker that the browser may answer from its own cache would keep an old app alive.
  vecinos: { guardarSinRed: () => navigator.serviceWorker.register('./sw.js', { updateViaCache: 'none' }) },
};
