export { plantas, riegoDe, textoRiego, tipoDeLaPlanta } from './estado';
export { renderPlantas } from './lista';
