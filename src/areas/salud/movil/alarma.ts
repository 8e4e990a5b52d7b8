import { movil } from '../../../plataforma';
import { pregunta } from './pregunta';

/** The instant of the phone's next alarm, 0 for none; null when the phone does not say. */
export async function proximaAlarma(): Promise<number | null> {
  if (!movil.presencia) return 0;
  const alarma = await pregunta(movil.presencia.proximaAlarma(), null);
  return alarma && (alarma.hay ? (alarma.cuando ?? 0) : 0);
}
