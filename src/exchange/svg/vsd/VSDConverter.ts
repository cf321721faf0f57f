import { qzResources } from '../../../core/util/qzResources';
import { toSvgPages } from './toSvgPages';

/** What the converter of old drawings knows about one. */
export interface VSDOutput {
  /** A page with an SVG picture of each page of the drawing. */
  pictures: string;
  /** The calls that drew them, one a line. */
  calls: string;
}

/** Reads the bytes of a drawing. */
export type VSDLibrary = (bytes: Uint8Array) => Promise<VSDOutput>;

/** Turns old drawings into SVG pages. The platform brings the library that can read them. */
export class VSDConverter {
  /** Loads the library, or fails with what the user can do about it; null where there is none. */
  static loadLibrary: (() => Promise<VSDLibrary>) | null = null;

  private library: VSDLibrary | null = null;

  async init(): Promise<void> {
    if (!VSDConverter.loadLibrary) throw new Error(qzResources.get('formatNotSupported'));
    this.library = await VSDConverter.loadLibrary();
  }

  /** The SVG documents of all pages with blank lines between them. */
  async toSVGString(bytes: Uint8Array): Promise<string> {
    if (!this.library) throw new Error('VSDConverter is not initialized.');
    const pages = toSvgPages(await this.library(bytes));
    if (!pages.length) throw new Error('Failed to parse VSD data.');
    return pages.map(page => `${page}\n\n`).join('');
  }
}
