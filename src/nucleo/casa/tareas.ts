// Household chores. None stores when it is due: it follows from what was last done, how often, the season,
// the trips and, for a few, the chore done before.
export * from './tareas/cadenas';
export * from './tareas/composicion';
export * from './tareas/dia';
export * from './tareas/estado';
export * from './tareas/ritmo';
