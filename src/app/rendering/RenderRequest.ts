type Flag = '0' | '1' | null;
/** Requests may have travelled through a form, in which every value is a text. */
type Numeric = string | number | null;

/** An export as windows ask for it. Pages count from 0. */
export interface RenderRequest {
  format: string;
  /** The text of the document. */
  xml: string;
  /** The background; "none" for a transparent one. */
  bg?: string | null;
  /** The size of the diagram in the picture, in pixels, in place of a scale. */
  w?: Numeric;
  h?: Numeric;
  scale?: Numeric;
  /** Free space around the diagram, in pixels of the picture. */
  border?: Numeric;
  /** The same on the paper of a PDF file. */
  pageMargin?: Numeric;
  from?: Numeric;
  to?: Numeric;
  allPages?: Flag;
  /** The paper of a PDF file takes the size of the diagram. */
  crop?: Flag;
  /** Spreads each page of the document over the given sheets. */
  fit?: Flag;
  sheetsAcross?: Numeric;
  sheetsDown?: Numeric;
  embedXml?: Flag;
  /** JSON text of `RenderExtras`. */
  extras?: string | null;
  theme?: string | null;
  linkTarget?: string | null;
  embedImages?: Flag;
}

export interface RenderExtras {
  globalVars?: Record<string, unknown> | null;
  /** What the user doesn't see of each page, by its tags. */
  hiddenTags?: string[][];
  grid?: { size: number; steps: number; color: string };
  diagramLanguage?: string | null;
}

/** Missing and senseless values give the fallback. */
export function toNumber(value: Numeric | undefined, fallback: number): number {
  const number = Number.parseFloat(String(value ?? ''));
  return Number.isFinite(number) && number >= 0 ? number : fallback;
}
