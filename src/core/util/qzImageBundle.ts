interface ImageEntry {
  value: string;
  fallback: string;
}

/** Images that styles name by a key. Values are addresses or data URIs, which may leave out ";base64". */
export class qzImageBundle {
  images: Record<string, ImageEntry> = {};
  /** Gives out the fallbacks in place of the values. */
  alt: boolean;

  constructor(alt = false) {
    this.alt = alt;
  }

  putImage(key: string, value: string, fallback: string): void {
    this.images[key] = { value, fallback };
  }

  getImage(key: string): string | null {
    if (!Object.hasOwn(this.images, key)) return null;
    const { value, fallback } = this.images[key];
    return this.alt ? fallback : value;
  }
}
