import { qzObjectIdentity } from './qzObjectIdentity';

/** A map keyed by object identity: cells, cell states, edges. */
export class qzDictionary<V = any> {
  map = new Map<object, V>();

  get(key: object): V | null {
    return this.map.get(key) ?? null;
  }

  put(key: object, value: V): void {
    this.map.set(key, value);
  }

  /** Deletes the entry and gives the value it held. */
  remove(key: object): V | null {
    const previous = this.get(key);
    this.map.delete(key);
    return previous;
  }

  /** Calls the visitor with the identity text and the value of every entry. */
  visit(visitor: (identity: string, value: V) => void): void {
    for (const [key, value] of this.map) visitor(qzObjectIdentity.get(key), value);
  }
}
