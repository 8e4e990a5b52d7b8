// What other areas ask of the cares: what a day holds, the cycle, what travels, and the cards of Today.

export * from './botiquin/estado';
export * from './ciclo/estado';
export * from './habitos/estado';
export * from './suplementos/estado';
