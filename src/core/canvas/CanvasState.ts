import { qzConstants } from '../util/qzConstants';

/** What a canvas draws with. Lengths are in the units of the shape, before `scale`. */
export interface CanvasState {
  dx: number;
  dy: number;
  scale: number;

  /** Opacities from 0 to 1. `alpha` holds for everything and multiplies the other two. */
  alpha: number;
  fillAlpha: number;
  strokeAlpha: number;

  fillColor: string | null;
  /** The second colour of a gradient; without one the fill is plain. */
  gradientColor: string | null;
  gradientFillAlpha: number;
  gradientAlpha: number;
  gradientDirection: string | null;
  /** The pattern of the fill, such as "hatch" or "dots". */
  fillStyle: string | null;

  strokeColor: string | null;
  strokeWidth: number;
  dashed: boolean;
  /** Dash lengths stand as they are; otherwise they are multiples of the stroke width. */
  fixDash: boolean;
  dashPattern: string;
  lineCap: string | null;
  lineJoin: string | null;
  miterLimit: number | null;

  fontColor: string | null;
  fontBackgroundColor: string | null;
  fontBorderColor: string | null;
  fontSize: number;
  fontFamily: string;
  /** The `FONT_…` bits of `qzConstants`. */
  fontStyle: number;

  shadow: boolean;
  /** The shadow as a CSS filter text. */
  shadowStyle: string | null;
  shadowColor: string | null;
  shadowAlpha: number;
  shadowDx: number;
  shadowDy: number;

  /** The rotations and flips so far, as text of the output format. */
  transform: string | null;
  /** The sum of the rotations in degrees, and the centre of the last one in output units. */
  rotation: number;
  rotationCx: number;
  rotationCy: number;
}

/** The state of a new canvas: values for which the output needs no attributes. */
export const createCanvasState = (): CanvasState => ({
  dx: 0,
  dy: 0,
  scale: 1,
  alpha: 1,
  fillAlpha: 1,
  strokeAlpha: 1,
  fillColor: null,
  gradientColor: null,
  gradientFillAlpha: 1,
  gradientAlpha: 1,
  gradientDirection: null,
  fillStyle: null,
  strokeColor: null,
  strokeWidth: 1,
  dashed: false,
  fixDash: false,
  dashPattern: '3 3',
  lineCap: 'flat',
  lineJoin: 'miter',
  miterLimit: null,
  fontColor: '#000000',
  fontBackgroundColor: null,
  fontBorderColor: null,
  fontSize: qzConstants.DEFAULT_FONTSIZE,
  fontFamily: qzConstants.DEFAULT_FONTFAMILY,
  fontStyle: 0,
  shadow: false,
  shadowStyle: null,
  shadowColor: qzConstants.SHADOWCOLOR,
  shadowAlpha: qzConstants.SHADOW_OPACITY,
  shadowDx: qzConstants.SHADOW_OFFSET_X,
  shadowDy: qzConstants.SHADOW_OFFSET_Y,
  transform: null,
  rotation: 0,
  rotationCx: 0,
  rotationCy: 0,
});
