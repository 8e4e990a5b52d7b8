import { afterEach, expect, it, vi } from 'vitest';
import { ponerS, S } from '../../cascara';
import { S_VACIO } from '../../estado';
import { ponMovilFalso, quitaMovilFalso } from '../../plataforma/movilFalso';
import { escucharAvisos } from './escuchar';

let disco = S_VACIO();
vi.mock('../../cascara/guardado', async suyo => ({
  ...(await suyo<object>()),
  guardarSinSubir() {
    disco = structuredClone(S);
  },
}));
vi.mock('./destino', () => ({ irADestino() {} }));
afterEach(quitaMovilFalso);

it('a notice that was opened no longer waits in the tray, though the app is closed at once', () => {
  const puesto = { id: 650, title: 'Con la cena', body: 'Enalapril', at: Date.now() - 60_000 };
  ponerS({ ...S_VACIO(), avisos: { ...S_VACIO().avisos, puestos: [puesto] } });
  disco = structuredClone(S);
  const movil = ponMovilFalso();
  escucharAvisos();
  movil.emite('avisos', 'localNotificationActionPerformed', { actionId: 'tap', notification: puesto });
  expect(disco.avisos).toMatchObject({ puestos: [], ultimos: [puesto] });
});
