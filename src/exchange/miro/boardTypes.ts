/** A board as the service puts it on the clipboard. Only what the importer reads; any of it may be missing. */
export interface Board {
  version?: number;
  data: { objects: BoardObject[] };
}

export interface BoardObject {
  type: number;
  color?: number;
  text?: string;
  widgetData?: { type: string; json: WidgetRecord & LineRecord };
}

interface Position {
  x: number;
  y: number;
}

export interface WidgetRecord {
  text?: string;
  position: Position;
  size: { width: number; height: number };
  scale: { scale: number };
  shape?: string;
  points?: Position[];
  /** The looks, as an object or as its JSON text. */
  style?: unknown;
  /** The texts of its tags, or their positions among all tags. */
  tags?: unknown;
  [field: string]: unknown;
}

export interface LineEnd {
  widgetIndex: number;
  point: Position;
}

export interface LineRecord {
  primary: LineEnd;
  secondary: LineEnd;
  line?: { captions?: { text: string; position?: Position; fontSize?: number; color?: number }[] };
  style?: unknown;
  [field: string]: unknown;
}

export interface Tag {
  color: string;
  text: string;
}
