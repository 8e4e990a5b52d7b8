export { cumplesDeMano, cumplesProximos, cumplesQueAvisan, regalosPendientes, textoCumple } from './estado';
