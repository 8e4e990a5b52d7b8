import type { ModuloId } from '../modulos';
import type { Ademas, Alergeno, Composicion, Dieta, HuecoId, NivelFav, VetosDia } from './comida';
import type { AjusteCompra } from './compra';

/**
 * The user, the food settings and the modules switched on. Only the first three keys are in every
 * document: the demo household has no more, and nested defaults never reach a stored profile.
 */
export interface Perfil {
  genero: string;
  comensales: number;
  /** Module id → on. One that is missing is off. */
  modulos: Partial<Record<ModuloId, boolean>>;

  nacimiento?: string;
  /** The diary and the cycle may go to the cloud. */
  nubeSensible?: boolean;
  dieta?: Dieta;
  alergias?: Alergeno[];
  /** The door to them that the first menu shows was used. */
  alergiasVistas?: boolean;
  comensalesDia?: Record<string, number>;
  vetosDia?: Record<string, VetosDia>;
  huecos?: HuecoId[];
  compra?: AjusteCompra;
  /** Cook extra and freeze what does not fit. */
  congela?: boolean;
  composicion?: Composicion;
  /** Weekdays on which a meal goes in a lunch box. */
  tupper?: Partial<Record<HuecoId, number[]>>;
  tupperDia?: Record<string, Partial<Record<HuecoId, boolean>>>;
  favoritas?: NivelFav;
  ademas?: Ademas;
  /** The menu looks at the supermarket budget. */
  menuPrecio?: boolean;
  /** Rooms that this home does not have. */
  estanciasFuera?: string[];
}
