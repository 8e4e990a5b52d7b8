export { titulosOcio } from './estado';
