export { cumplesDeMano } from './estado';
