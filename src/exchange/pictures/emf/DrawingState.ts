import type { Matrix } from './matrices';

/** Components from 0 to 1. */
export type Rgb = [red: number, green: number, blue: number];

export interface Paint {
  color: Rgb;
  alpha: number;
}

/**
 * Letters, each followed by so many numbers in `crds`: M 2 (move), L 2 (line), C 6 (cubic curve), Q 4 (quadratic
 * curve), Z none (close).
 */
export interface Path {
  cmds: string[];
  crds: number[];
}

/** The pen, brush, font, place and mode with which a metafile draws. */
export interface DrawingState {
  font: {
    /** Spacing of characters and of words. */
    Tc: number;
    Tw: number;
    /** Name, with "Bold" and "Italic" in it, and size in pixels. */
    Tf: string;
    Tfs: number;
    /** Knockout. */
    Tk: number;
    /** The given point is the text's left end (0), right end (1) or centre (2). */
    Tal: number;
    /** 1 underlines. */
    Tun: number;
    /** Where the text goes, with y counted upwards. */
    Tm: Matrix;
  };
  fill: Paint;
  stroke: Paint;
  lineCap: CanvasLineCap;
  lineJoin: CanvasLineJoin;
  /** In logical units. */
  lineWidth: number;
  /** Lengths of dashes and gaps as multiples of the line's width. */
  lineDash: number[];
  miterLimit: number;
  fillRule: CanvasFillRule;
  /** Applies to points that are already mapped from the window to the viewport. */
  transformMatrix: Matrix;
  /** In logical units. */
  cpos: [number, number];
  windowOrigin: [number, number];
  windowExtent: [number, number];
  viewportOrigin: [number, number];
  viewportExtent: [number, number];
  pth: Path;
  /** Drawing is seen only inside all of these, which are in pixels of the picture. */
  clips: Path[];
}
