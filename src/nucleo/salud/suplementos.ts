// What a supplement does for someone, and what is known of having taken it.

export * from './suplementos/fases';
export * from './suplementos/recomendar';
