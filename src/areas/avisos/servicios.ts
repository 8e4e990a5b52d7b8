// What other areas ask of the phone's notices. To make something ring, hand over `avisos`: see src/areas/LEEME.md.

export { horaDeAlarma } from './despertar';
export { irADestino } from './destino';
export { prepararAvisos } from './preparar';
export { porQueNoSuena } from './suena';
