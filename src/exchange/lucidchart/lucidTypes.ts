import type { qzCell } from '../../core/model/qzCell';
import type { qzGeometry } from '../../core/model/qzGeometry';

/** What an object says of itself. There are hundreds of properties; readers take what they know. */
export type Properties = Record<string, any>;

export interface Action {
  Class?: string;
  Properties?: Properties;
}

/** A shape, a line or a group on a page. The class and the properties stand on it or in its action. */
export interface LucidObject extends Action {
  id: string;
  Action?: Action;
  [field: string]: any;
}

export interface Run {
  n: string;
  v?: any;
  s?: number;
  e?: number;
}

export interface Link {
  tp?: string;
  url?: string;
  eml?: string;
  id?: string;
  ccid?: string;
}

/** What an import remembers of a cell; nothing of it is written out. */
export type LucidCell = qzCell & {
  zOrder?: number;
  lucidchartObject?: Properties;
  lucidLayerInfo?: { name: string; visible: boolean; locked: boolean };
};
export type TurnedGeometry = qzGeometry & { isRotated?: boolean };

/** A shape that the user has drawn. */
export interface CustomShape {
  BoundingBox: { x: number; y: number; w: number; h: number };
  Shapes: Outline[];
  Text?: Properties;
}
export interface Outline {
  FillColor?: unknown;
  StrokeColor?: unknown;
  LineWidth?: number;
  Points: { x: number; y: number }[];
  Lines: { p1: number; p2: number; n1?: { x: number; y: number }; n2?: { x: number; y: number } }[];
}
export interface StencilRecord {
  text?: Properties;
  x: number;
  y: number;
  w: number;
  h: number;
  stencils: { shapeStencil: string; FillColor?: unknown; LineColor?: unknown; LineWidth?: number }[];
}

/** Pixels for a unit of the document. */
export const SCALE = 0.75;

export const isObject = (value: unknown): value is Properties => typeof value === 'object' && value !== null;

/** To whole pixels. */
export const toPixels = (value: unknown): number => Math.round((Number(value) || 0) * SCALE);

/** A length in pixels, with one digit behind the point. */
export const fix1Digit = (value: number): number => Math.round(value * 10) / 10;

export const toDegrees = (radians: unknown): number => {
  const degrees = (Number(radians) * 180) / Math.PI;
  return Math.round(degrees * 100) / 100;
};

/** Text of the document as it can stand in a style. */
export const toStyleValue = (value: unknown): string => String(value).replaceAll(';', '');

/** The properties of an object wherever it has them. */
export const getHolder = (object: LucidObject): Properties => object.Action?.Properties ?? object.Properties ?? object;
