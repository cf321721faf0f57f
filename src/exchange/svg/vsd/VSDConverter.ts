import { qzResources } from '../../../core/util/qzResources';
import { joinShapes } from './joinShapes';

/** Gives the SVG documents of a drawing's pages, one behind the other; an empty text for what is no drawing. */
export type VSDLibrary = (bytes: Uint8Array) => Promise<string>;

/** Turns old drawings into SVG pages. The platform brings the library that can read them. */
export class VSDConverter {
  /** Loads the library; null where there is none. */
  static loadLibrary: (() => Promise<VSDLibrary>) | null = null;

  private library: VSDLibrary | null = null;

  async init(): Promise<void> {
    if (!VSDConverter.loadLibrary) throw new Error(qzResources.get('formatNotSupported'));
    this.library = await VSDConverter.loadLibrary();
  }

  /** The SVG documents of all pages with blank lines between them. */
  async toSVGString(bytes: Uint8Array): Promise<string> {
    if (!this.library) throw new Error('VSDConverter is not initialized.');
    const pages = (await this.library(bytes)).match(/<svg\b[\s\S]*?<\/svg>/g);
    if (!pages) throw new Error('Failed to parse VSD data.');
    return pages.map(page => `${joinShapes(page)}\n\n`).join('');
  }
}
