/** Key-value storage in memory, for tests. `tope` is its room in characters, as browsers have a quota. */
export class AlmacenFalso implements Storage {
  private readonly datos = new Map<string, string>();
  constructor(public tope = Number.POSITIVE_INFINITY) {}

  get length() {
    return this.datos.size;
  }
  key(i: number) {
    return [...this.datos.keys()][i] ?? null;
  }
  getItem(clave: string) {
    return this.datos.get(clave) ?? null;
  }
  setItem(clave: string, valor: string) {
    const suyo = this.datos.has(clave) ? clave.length + this.datos.get(clave)!.length : 0;
    if (this.ocupado() - suyo + clave.length + valor.length > this.tope)
      throw new DOMException('No cabe', 'QuotaExceededError');
    this.datos.set(clave, valor);
  }
  ocupado() {
    let total = 0;
    for (const [clave, valor] of this.datos) total += clave.length + valor.length;
    return total;
  }
  removeItem(clave: string) {
    this.datos.delete(clave);
  }
  clear() {
    this.datos.clear();
  }
}

export function ponAlmacenFalso(tope?: number): AlmacenFalso {
  const almacen = new AlmacenFalso(tope);
  Object.defineProperty(globalThis, 'localStorage', { value: almacen, configurable: true, writable: true });
  return almacen;
}
