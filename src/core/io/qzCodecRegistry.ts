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

  /** The codec for a class or an element name; null when there is none. */
  getCodec(type: unknown): qzObjectCodec | null {
    const name = typeof type === 'string' ? type : names.get(type);
    return (name !== undefined && codecs.get(name)) || null;
  },
};
