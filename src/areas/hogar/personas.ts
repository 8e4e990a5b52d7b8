// How the screens of the home write its people.

import { nombreMiembro, S, uids } from '../../cascara';
import { mayuscula } from '../../nucleo/formato';

export const yo = (): string => S.cuenta?.uid ?? '';
/** As a row begins: "Tú", "La otra persona", a name. */
export const persona = (uid: string): string => mayuscula(nombreMiembro(uid));
/** The members as they are offered to choose from. */
export const personas = (): [uid: string, nombre: string][] => uids().map(uid => [uid, persona(uid)]);
