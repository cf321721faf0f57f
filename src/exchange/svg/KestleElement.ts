export interface Point {
  xPx: number;
  yPx: number;
}

/** Where an edge runs. */
export interface KestleGeometry {
  sourcePoint: Point;
  targetPoint: Point;
  points?: Point[];
}

/** A cell of the diagram that is about to be written. */
export interface KestleElement {
  id: string;
  /** The label with "&", "<" and ">" as character references. */
  value: string;
  style: string;
  xPx: number;
  yPx: number;
  widthPx: number;
  heightPx: number;
  /** The cells that an edge connects. */
  source?: string;
  target?: string;
  geometry?: KestleGeometry;
  children?: KestleElement[];
}

/** The cells of a page that have been converted so far, by their ids. */
export type ProcessedElements = Map<string, KestleElement>;
