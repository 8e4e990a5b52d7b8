// A phone without a screen: its document, its disk, and its passes over the cloud.

import { documentosDe } from '../src/areas/cuenta/firestore';
import type { Aparato } from '../src/areas/cuenta/pasada/aparato';
import { pasarPorHogar } from '../src/areas/cuenta/pasada/hogar';
import { pasarPorPerfil } from '../src/areas/cuenta/pasada/perfil';
import { type Documento, documentoDe, S_VACIO } from '../src/estado';

export const HOY = '2026-10-05';

/** It lives in the home CASA22 and shares nearly all. */
export class Telefono {
  S: Documento;
  private disco = '';
  private vida = 0;
  private turno: Promise<unknown> = Promise.resolve();
  constructor(
    readonly uid: string,
    private readonly nube: { pedidos: readonly unknown[] },
    /** By how much its clock is fast. */
    private readonly adelanta = 0,
  ) {
    const hogar = { codigo: 'CASA22', nombre: 'Casa', miembros: 1 };
    this.S = { ...S_VACIO(), cuenta: { uid, email: '', nombre: uid, foto: '', hogar } };
    this.S.hogar.dominios = { tareas: true, compra: true, menu: true, bote: true, cuidados: true };
    this.guarda();
  }
  /** What one has been told is saved. */
  guarda() {
    this.disco = JSON.stringify(this.S);
  }
  /** Killed, and opened again. */
  muere() {
    this.vida++;
    this.turno = Promise.resolve();
    this.S = documentoDe(JSON.parse(this.disco));
  }
  /** It never fails. */
  pasa(): Promise<unknown> {
    const { vida } = this;
    const vivo = () => vida === this.vida;
    const aparato: Aparato = {
      doc: () => this.S,
      fundir: une => {
        if (!vivo()) return false;
        const unido = une(this.S);
        if (unido !== this.S) this.S = documentoDe(unido);
        this.guarda();
        return true;
      },
      nube: documentosDe(async () => `de:${this.uid}`),
      hoy: () => HOY,
      ahora: () =>
        new Date(Date.UTC(2026, 9, 5) + this.nube.pedidos.length * 1000 + this.adelanta).toISOString(),
    };
    const pasada = async () => {
      if (vivo()) await pasarPorHogar(aparato).catch(() => {});
      if (vivo()) await pasarPorPerfil(aparato).catch(() => {});
    };
    this.turno = this.turno.then(pasada);
    return this.turno;
  }
}
