import { qzEdgeHandler } from '../../../core/handler/qzEdgeHandler';
import { qzGraphHandler } from '../../../core/handler/qzGraphHandler';
import { qzVertexHandler } from '../../../core/handler/qzVertexHandler';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzGraph } from '../../../core/view/qzGraph';
import { drawingSettings } from '../drawingSettings';

/** Whatever shows a hint beside what its gesture changes. */
interface HintOwner {
  graph: qzGraph;
  hint?: HTMLElement | null;
}

declare module '../../../core/handler/qzGraphHandler/qzGraphHandler' {
  interface qzGraphHandler {
    hint?: HTMLElement | null;
  }
}
declare module '../../../core/handler/qzVertexHandler/qzVertexHandler' {
  interface qzVertexHandler {
    hint?: HTMLElement | null;
  }
}
declare module '../../../core/handler/qzEdgeHandler/qzEdgeHandler' {
  interface qzEdgeHandler {
    hint?: HTMLElement | null;
  }
}

/** A length in pixels as a number of the unit that the diagram is measured in. */
export const formatHintText = (pixels: number, unit: number): string => {
  const { POINTS, MILLIMETERS, METERS, INCHES, PIXELS_PER_MM, PIXELS_PER_INCH } = qzConstants;
  if (unit === POINTS) return String(pixels);
  if (unit === MILLIMETERS) return (pixels / PIXELS_PER_MM).toFixed(1);
  if (unit === METERS) return (pixels / (PIXELS_PER_MM * 1000)).toFixed(4);
  return unit === INCHES ? (pixels / PIXELS_PER_INCH).toFixed(3) : String(pixels);
};

/** The element of a hint: a small text that takes no pointer events. */
export const createHint = (): HTMLElement => {
  const hint = document.createElement('div');
  hint.className = 'geHint';
  // Centred without reading its width, which would lay out the page at each step of a drag
  hint.style.translate = '-50%';
  return hint;
};

/** Shows a text centred below a point of the container. */
const showHint = (owner: HintOwner, text: string, x: number, y: number): void => {
  owner.hint ??= createHint();
  const { hint } = owner;
  if (!hint.parentNode) owner.graph.container?.append(hint);
  hint.textContent = text;
  hint.style.visibility = '';
  hint.style.left = `${Math.round(x)}px`;
  hint.style.top = `${Math.round(y + drawingSettings.hintOffset)}px`;
};

function removeHint(this: HintOwner): void {
  this.hint?.remove();
  this.hint = null;
}

const formatFor = (owner: HintOwner): ((pixels: number) => string) => {
  const { unit } = owner.graph.view;
  return pixels => formatHintText(pixels, unit);
};

// Moving: the new position

qzGraphHandler.prototype.updateHint = function () {
  const { bounds, pBounds, currentDx, currentDy } = this;
  if (!pBounds || !bounds || !(this.shape || this.livePreviewActive)) return;
  const { view } = this.graph;
  const { scale, translate } = view;
  const [dx, dy] = [currentDx ?? 0, currentDy ?? 0];
  // Containers hold cells back that are dragged beyond their borders
  const shown = this.livePreviewActive ? view.getBounds(this.cells!) : null;
  const { x, y } = shown ?? { x: bounds.x + dx, y: bounds.y + dy };
  const format = formatFor(this);
  const place = [x / scale - translate.x, y / scale - translate.y].map(length => format(this.roundLength(length)));
  const [left, top] = [x - bounds.x, y - bounds.y];
  showHint(this, place.join(', '), pBounds.getCenterX() + left, pBounds.y + pBounds.height + top);
};

// Resizing and turning: the new size or angle

qzVertexHandler.prototype.updateHint = function () {
  const { bounds, index, state } = this;
  if (index === qzEvent.LABEL_HANDLE) return;
  const { scale } = this.graph.view;
  const format = formatFor(this);
  const rotation = this.currentAlpha ?? qzUtils.getNumber(state.style, qzConstants.STYLE_ROTATION, 0);
  const size = [bounds.width, bounds.height].map(length => format(this.roundLength(length / scale)));
  const text = index === qzEvent.ROTATION_HANDLE ? `${rotation}°` : size.join(' x ');
  const box: qzRectangle = qzUtils.getBoundingBox(bounds, rotation) ?? bounds;
  showHint(this, text, box.getCenterX(), box.y + box.height);
};

// Edges: the position of the handle with the length of the edge, or the connection point

qzEdgeHandler.prototype.updateHint = function (me, point, edge) {
  const { scale, translate, unit } = this.graph.view;
  const format = formatFor(this);
  const x = this.roundLength(point.x / scale - translate.x);
  const y = this.roundLength(point.y / scale - translate.y);
  let text = `${format(x)}, ${format(y)}`;
  if (edge) {
    this.graph.view.updateEdgeBounds(edge);
    const length = edge.length / scale;
    text += ` (${format(unit === qzConstants.POINTS ? Math.round(length) : length)})`;
  }

  const isEnd = this.isSource || this.isTarget;
  const { currentConstraint, currentFocus } = this.constraintHandler ?? {};
  const fixed = isEnd && currentFocus ? currentConstraint?.point : null;
  if (fixed) text = `[${Math.round(fixed.x * 100)}%, ${Math.round(fixed.y * 100)}%]`;
  showHint(this, text, me.getGraphX(), Math.max(me.getGraphY(), point.y));
  // The highlighted shape says enough
  if (isEnd && !fixed && this.marker?.hasValidState()) this.hint!.style.visibility = 'hidden';
};

qzGraphHandler.prototype.removeHint = removeHint;
qzVertexHandler.prototype.removeHint = removeHint;
qzEdgeHandler.prototype.removeHint = removeHint;
