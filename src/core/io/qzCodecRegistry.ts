import type { qzObjectCodec } from './qzObjectCodec';

const codecs = new Map<string, qzObjectCodec>();
const names = new Map<unknown, string>();

/**
 * The codecs by the name of their elements.
 *
 * Only what is registered can be written or read: the names come out of documents, which must not be able to
 * make objects of other classes.
 */
export const qzCodecRegistry = {
  register<T extends qzObjectCodec>(codec: T): T {
    codecs.set(codec.getName(), codec);
    names.set(codec.template.constructor, codec.getName());
    return codec;
  },

  /** The codec for an element name or for a class or the nearest of its bases; null when there is none. */
  getCodec(type: unknown): qzObjectCodec | null {
    if (typeof type === 'string') return codecs.get(type) ?? null;
    for (let base = type; typeof base === 'function'; base = Object.getPrototypeOf(base)) {
      const name = names.get(base);
      if (name !== undefined) return codecs.get(name)!;
    }
    return null;
  },
};
