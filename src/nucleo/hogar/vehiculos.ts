// Vehicles: what was done to them, what comes due, what they cost.

export * from './vehiculos/costes';
export * from './vehiculos/hitos';
