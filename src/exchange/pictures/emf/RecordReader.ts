/*
 * Gives typed access to the fields of one metafile record, with numbers in little-endian order. No
 * position is kept: each call names its place, so fields can be read in whatever order a record
 * needs. Numbers that lie outside the view throw a RangeError.
 */
import type { Rgb } from './DrawingState';
import type { Matrix } from './matrices';

/** Reads one record of a metafile. Places count from the start of its header. */
export class RecordReader {
  constructor(
    private readonly view: DataView,
    readonly start: number,
    readonly type: number,
    readonly size: number,
  ) {}

  int16(at: number): number {
    return this.view.getInt16(this.start + at, true);
  }

  int32(at: number): number {
    return this.view.getInt32(this.start + at, true);
  }

  uint32(at: number): number {
    return this.view.getUint32(this.start + at, true);
  }

  uint8(at: number): number {
    return this.view.getUint8(this.start + at);
  }

  int32s(at: number, count: number): number[] {
    return Array.from({ length: count }, (_, i) => this.int32(at + i * 4));
  }

  matrix(at: number): Matrix {
    return Array.from({ length: 6 }, (_, i) => this.view.getFloat32(this.start + at + i * 4, true)) as Matrix;
  }

  color(at: number): Rgb {
    return [this.uint8(at) / 255, this.uint8(at + 1) / 255, this.uint8(at + 2) / 255];
  }

  bytes(at: number, length: number): Uint8Array {
    // A view of the same memory, not a copy. The view's own offset is added because it may begin
    // inside a larger buffer.
    return new Uint8Array(this.view.buffer, this.view.byteOffset + this.start + at, length);
  }

  /** Points as flat coordinates, stored in 2 or in 4 bytes each. */
  points(at: number, count: number, isShort: boolean): number[] {
    // The methods are taken off the object here, so `call` has to give them `this` again.
    const [size, read] = isShort ? [2, this.int16] : [4, this.int32];
    return Array.from({ length: count * 2 }, (_, i) => read.call(this, at + i * size));
  }

  text(at: number, length: number, encoding: string): string {
    return new TextDecoder(encoding).decode(this.bytes(at, length));
  }
}
