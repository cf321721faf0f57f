import type { Options, ResolvedOptions } from 'roughjs/bin/core';
import type { CanvasState } from '../../../core/canvas/CanvasState';
import type { qzShape } from '../../../core/shape/qzShape';
import type { StyleMap } from '../../../core/types';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../graph';
import { drawingSettings } from '../../graph/drawingSettings';
import { isDarkLook, isLight } from '../../graph/styles/readableColors';

/** A number that follows from the id of a cell, so that the cell looks the same whenever it is drawn. */
export function getSeed(id: string): number {
  let seed = 1;
  for (let i = 0; i < id.length; i++) seed = (Math.imul(31, seed) + id.charCodeAt(i)) | 0;
  return seed;
}

/** The number of a style. "auto", like all that is no number, leaves the choice to the library. */
export function readNumber<T>(style: StyleMap | null, key: string, fallback: T): number | T {
  const value = qzUtils.getValue(style, key, '');
  return value === '' || Number.isNaN(Number(value)) ? fallback : Number(value);
}

/** Fillings in the colour of the page would hardly show as lines. */
function isPageColor(color: string, shape: qzShape): boolean {
  const graph = shape.state?.view.graph as Graph | undefined;
  const colors = ['#ffffff', graph?.shapeBackgroundColor, drawingSettings.darkMode && drawingSettings.darkColor];
  const rgb = qzUtils.hex2rgb(color);
  return colors.some(pageColor => pageColor && qzUtils.hex2rgb(pageColor) === rgb);
}

const isPainted = (color: string | null): color is string => !!color && color !== qzConstants.NONE;

/** Between lines, a label lies on the page: a dark one on a light fill is lost on a dark page, a light one on paper. */
function isLabelLost(color: string, shape: qzShape): boolean {
  const graph = shape.state?.view.graph as Graph | undefined;
  if (!graph) return false;
  if (isDarkLook(graph)) return isLight(color);
  const isPaper = !isPainted(graph.background) || isLight(graph.background);
  return isPaper && isLight(shape.style?.fontColor);
}

function getFillStyle(shape: qzShape, state: CanvasState, defaults: ResolvedOptions): string {
  const { fillColor, gradientColor, strokeColor } = state;
  const style = qzUtils.getValue(shape.style, 'fillStyle', 'auto');
  // Thousands of dots would take too long to draw.
  if (style !== 'auto' && style !== 'dots') return style;
  // Line ends and details that shapes fill with their ink are too small for lines, and hollow ones mean something else.
  const isInk = fillColor === strokeColor && (!!shape.points || fillColor !== shape.fill);
  // Nothing else shows the form of an icon.
  const isIcon = shape.stencil !== null && !isPainted(strokeColor);
  const isPlain = isPainted(fillColor) && (isPageColor(fillColor, shape) || isLabelLost(fillColor, shape));
  return isPlain || isPainted(gradientColor) || isInk || isIcon ? 'solid' : defaults.fillStyle;
}

/** How the library draws a figure with the present colours of a canvas. */
export function getSketchOptions(
  shape: qzShape,
  state: CanvasState,
  defaults: ResolvedOptions,
  isStroked: boolean,
  isFilled: boolean,
): Options {
  const { style } = shape;
  const read = <K extends keyof ResolvedOptions>(key: string, option: K): any =>
    readNumber(style, key, defaults[option]);
  const hachureGap = readNumber(style, 'hachureGap', -1);
  return {
    strokeWidth: state.strokeWidth,
    // The library takes 0 for no seed.
    seed: getSeed(shape.state?.cell?.id ?? '') || 1,
    // Edges have to meet their cells.
    preserveVertices: true,
    // An invisible outline still takes pointer events.
    stroke: isStroked ? (isPainted(state.strokeColor) ? state.strokeColor : 'transparent') : qzConstants.NONE,
    fill: isFilled && isPainted(state.fillColor) ? state.fillColor : '',
    fillStyle: getFillStyle(shape, state, defaults),
    roughness: read('jiggle', 'roughness'),
    bowing: read('bowing', 'bowing'),
    hachureAngle: read('hachureAngle', 'hachureAngle'),
    curveFitting: read('curveFitting', 'curveFitting'),
    simplification: read('simplification', 'simplification'),
    disableMultiStroke: !!read('disableMultiStroke', 'disableMultiStroke'),
    disableMultiStrokeFill: !!read('disableMultiStrokeFill', 'disableMultiStrokeFill'),
    hachureGap,
    dashGap: readNumber(style, 'dashGap', hachureGap),
    dashOffset: readNumber(style, 'dashOffset', hachureGap),
    zigzagOffset: readNumber(style, 'zigzagOffset', hachureGap),
    fillWeight: readNumber(style, 'fillWeight', -1),
  };
}
