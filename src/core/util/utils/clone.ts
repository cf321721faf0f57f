import { qzObjectIdentity } from '../qzObjectIdentity';

/**
 * Copies an object by way of its class, without the identity and the fields listed in `transients`.
 * Objects in its fields are copied too unless `shallow`. Nodes of a document are copied as nodes.
 *
 * Points and cells use this when they are loaded, so this file imports nothing that depends on them.
 */
export function clone<T>(object: T, transients: string[] | null = null, shallow = false): T {
  const source = object as any;
  if (source == null || typeof source !== 'object') return null as T;
  if (typeof source.nodeType === 'number' && typeof source.cloneNode === 'function') return source.cloneNode(!shallow);

  const type = source.constructor;
  const copy = typeof type === 'function' ? new type() : Object.create(null);
  for (const field in source) {
    if (field === qzObjectIdentity.FIELD_NAME || transients?.includes(field)) continue;
    const value = source[field];
    if (!shallow && value !== null && typeof value === 'object') copy[field] = clone(value);
    // What most objects of a class have alike stands on their prototype
    else if (value !== copy[field]) copy[field] = value;
  }
  return copy;
}
