export { cumplesDeMano, todosLosCumples } from './estado';
