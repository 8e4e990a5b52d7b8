import type { Datos } from '../../../cascara';

export type Config = Partial<Datos['nube']>;

/** Where the cloud is: deployment settings, each empty where its feature is off. */
export let config: Config = {};
export const usarConfig = (nueva: Config) => {
  config = nueva;
};
export const configurada = (): boolean => !!config.projectId;

/** Nobody is signed in any more, whatever the document says: only signing in again helps. */
export class SinSesion extends Error {}
