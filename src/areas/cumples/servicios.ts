export { cumplesDeMano, cumplesProximos, regalosPendientes, textoCumple } from './estado';
