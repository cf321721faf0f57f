/**
 * Turns the bytes of a bitmap into RGBA pixels while the decoder is being constructed. The
 * constructor checks the signature, reads the header and, below 15 bits per pixel, the palette,
 * then runs the method for the bit depth. Such a method says how one pixel is found in a row, and
 * `readRows` walks the rows and stores the results. Header and palette are read through the shared
 * `pos`, so the order of the reads follows the layout of the file. A wrong signature throws, while
 * a failure in decoding is only logged.
 */
interface PaletteColor {
  red: number;
  green: number;
  blue: number;
  quad: number;
}

const fileHeaderSize = 14;

/** A pixel as one number, in which image data holds it: bitmaps have millions. */
const pack = (red: number, green: number, blue: number, alpha: number): number =>
  red | (green << 8) | (blue << 16) | (alpha << 24);

const white = pack(255, 255, 255, 255);

/** A component of 5 bits as one of 8. */
const widen = (component: number): number => Math.trunc(((component & 31) / 31) * 255);

const paint = ({ red, green, blue }: PaletteColor): number => pack(red, green, blue, 255);

/** Decodes a Windows bitmap into `imageData`, with its first row at the top. */
export class BmpDecoder {
  pos = 0;
  readonly is_with_alpha: boolean;

  fileSize = 0;
  reserved = 0;
  /** Where the pixels start. */
  offset = 0;
  headerSize = 0;
  width = 0;
  /** Negative when the top row is stored first. */
  height = 0;
  planes = 0;
  /** Bits for each pixel; 15 when the sixteenth bit is the pixel's alpha. */
  bitPP = 0;
  compress = 0;
  rawSize = 0;
  hr = 0;
  vr = 0;
  colors = 0;
  importantColors = 0;

  palette: PaletteColor[] = [];
  imageData: ImageData | null = null;
  data: Uint8ClampedArray | null = null;

  constructor(
    readonly buffer: Uint8Array,
    is_with_alpha?: boolean,
  ) {
    this.is_with_alpha = !!is_with_alpha;
    // Both reads advance `pos`, so the header's fields are read from byte 2 on.
    if (this.readByte() !== 0x42 || this.readByte() !== 0x4d) throw new Error('Invalid BMP File');
    this.parseHeader();
    this.parseBGR();
  }

  getData(): Uint8ClampedArray | null {
    return this.data;
  }

  parseHeader(): void {
    this.fileSize = this.readInt32();
    this.reserved = this.readInt32();
    this.offset = this.readInt32();
    this.headerSize = this.readInt32();
    this.width = this.readInt32();
    this.height = this.readInt32();
    this.planes = this.readUint16();
    this.bitPP = this.readUint16();
    this.compress = this.readInt32();
    this.rawSize = this.readInt32();
    this.hr = this.readInt32();
    this.vr = this.readInt32();
    this.colors = this.readInt32();
    this.importantColors = this.readInt32();
    // Must come before a decoder is chosen: 15 selects `bit15`, which takes alpha from the top
    // bit, where `bit16` makes each pixel opaque.
    if (this.bitPP === 16 && this.is_with_alpha) this.bitPP = 15;
    if (this.bitPP < 15) this.readPalette();
  }

  /** Pixels that cannot be decoded stay transparent. */
  parseBGR(): void {
    this.pos = this.offset;
    try {
      // A width or height of 0 makes `createImageData` throw, so `data` stays null and `getData`
      // returns null.
      const context = new OffscreenCanvas(1, 1).getContext('2d')!;
      this.imageData = context.createImageData(Math.abs(this.width), Math.abs(this.height));
      this.data = this.imageData.data;
      const decoders: Record<number, () => void> = {
        1: this.bit1,
        4: this.bit4,
        8: this.bit8,
        15: this.bit15,
        16: this.bit16,
        24: this.bit24,
        32: this.bit32,
      };
      const decode = decoders[this.bitPP];
      if (!decode) throw new Error(`${this.bitPP} bits for each pixel`);
      decode.call(this);
    } catch (error) {
      console.error(`bit decode error:${error}`);
    }
  }

  bit1(): void {
    // The leftmost pixel is the highest bit: x = 10 reads byte 1 and shifts it by 5.
    this.readRows(Math.ceil(this.width / 8), (row, x) =>
      paint(this.palette[(this.byteAt(row + (x >> 3)) >> (7 - (x & 7))) & 1]),
    );
  }

  bit4(): void {
    // The left pixel of a pair is the upper half of the byte: x = 5 reads the lower half of byte
    // 2.
    this.readRows(Math.ceil(this.width / 2), (row, x) =>
      paint(this.palette[(this.byteAt(row + (x >> 1)) >> (x & 1 ? 0 : 4)) & 15]),
    );
  }

  bit8(): void {
    this.readRows(this.width, (row, x) => {
      // Reads the buffer without `byteAt`, so a position past the end gives undefined, finds no
      // colour and becomes white, as does an index beyond the palette.
      const color = this.palette[this.buffer[row + x]];
      return color ? paint(color) : white;
    });
  }

  bit15(): void {
    this.readWords(word => (word >> 15 ? 255 : 0));
  }

  bit16(): void {
    this.readWords(() => 255);
  }

  bit24(): void {
    this.readRows(this.width * 3, (row, x) => {
      const at = row + x * 3;
      return pack(this.byteAt(at + 2), this.byteAt(at + 1), this.byteAt(at), 255);
    });
  }

  bit32(): void {
    this.readRows(this.width * 4, (row, x) => {
      const at = row + x * 4;
      return pack(this.byteAt(at + 2), this.byteAt(at + 1), this.byteAt(at), this.byteAt(at + 3));
    });
  }

  /** The colours follow the header, whose later versions are longer. */
  private readPalette(): void {
    const possible = 2 ** this.bitPP;
    const count = this.colors === 0 ? possible : Math.min(this.colors, possible);
    // A header of 40 bytes puts the palette at 54; a smaller stated size counts as 40, since that
    // many bytes have been read as header.
    this.pos = fileHeaderSize + Math.max(this.headerSize, 40);
    for (let i = 0; i < count; i++) {
      const [blue, green, red, quad] = [this.readByte(), this.readByte(), this.readByte(), this.readByte()];
      this.palette.push({ red, green, blue, quad });
    }
  }

  private readWords(getAlpha: (word: number) => number): void {
    this.readRows(this.width * 2, (row, x) => {
      const at = row + x * 2;
      const word = this.byteAt(at) | (this.byteAt(at + 1) << 8);
      // `widen` keeps the lowest 5 bits, so the top bit does not leak into red: 0xfc00 >> 10 is
      // 63, masked to 31, which gives 255.
      return pack(widen(word >> 10), widen(word >> 5), widen(word), getAlpha(word));
    });
  }

  /** Rows fill whole words of 4 bytes. */
  private readRows(byteCount: number, readPixel: (row: number, x: number) => number): void {
    // Shares its memory with `data`, so each store writes the four bytes of one pixel; negative
    // numbers from `pack` wrap to the same bits.
    const pixels = new Uint32Array(this.data!.buffer);
    // Three pixels of 24 bits take 9 bytes, but the next row starts after 12.
    const rowLength = Math.ceil(byteCount / 4) * 4;
    const rowCount = Math.abs(this.height);
    for (let stored = 0; stored < rowCount; stored++, this.pos += rowLength) {
      // With a height of 2, the first stored row goes to y = 1; with -2 it goes to y = 0.
      const y = this.height < 0 ? stored : rowCount - 1 - stored;
      for (let x = 0; x < this.width; x++) pixels[y * this.width + x] = readPixel(this.pos, x);
    }
  }

  /** What lies beyond the end of a damaged file counts as 0. */
  private byteAt(position: number): number {
    return this.buffer[position] ?? 0;
  }

  private readByte(): number {
    return this.byteAt(this.pos++);
  }

  private readUint16(): number {
    return this.readByte() | (this.readByte() << 8);
  }

  /**
   * The shift carries the top bit into the sign, which is how a negative height is recognised.
   */
  private readInt32(): number {
    return this.readUint16() | (this.readUint16() << 16);
  }
}
