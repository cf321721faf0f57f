let next = 0;

/** Gives every object a text that identifies it for its lifetime, for lookup tables keyed by text. */
export const qzObjectIdentity = {
  /** The field that keeps the identity in the object. Copies never take it over. */
  FIELD_NAME: 'qzObjectId',

  get(object: object): string {
    const owner = object as Record<string, string>;
    const field = qzObjectIdentity.FIELD_NAME;
    if (!Object.hasOwn(owner, field)) {
      // Not enumerable, so that neither copies nor files ever see it
      Object.defineProperty(owner, field, { value: `${object.constructor?.name ?? 'object'}#${next++}` });
    }
    return owner[field];
  },
};
