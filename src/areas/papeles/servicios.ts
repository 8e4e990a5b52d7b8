export { filaDocumento } from './adjuntos';
export { papeles, textoVencePapel, venceDePapeles } from './estado';
