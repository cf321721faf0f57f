/*
 * Draws a polygon from corners stored as JSON text in "polyCoords", and gives each corner a
 * handle. Painting and handles both read the text through parseCorners, so a malformed text yields
 * neither. Class and handle factory are registered under the same NAME on import.
 */
import { qzPoint } from '../../core/util/qzPoint';
import { clamp, drawnShape, registerFamily } from '../../editor/shapes/drawing';
import { createHandle } from '../../editor/shapes/handles/createHandle';
import { handleFactory } from '../../editor/shapes/handles/handleFactory';

type Corner = [x: number, y: number];

const isCorner = (value: unknown): value is Corner =>
  Array.isArray(value) && value.length === 2 && value.every(Number.isFinite);

/** The corners as parts of the width and height; none for a text that is no list of them. */
const parseCorners = (text: string): Corner[] => {
  try {
    const corners: unknown = JSON.parse(text);
    // A single malformed corner discards the entire list.
    return Array.isArray(corners) && corners.every(isCorner) ? corners : [];
  } catch {
    return [];
  }
};

/** A polygon whose corners users place. */
export class qzShapeBasicPolygon extends drawnShape({
  defaults: { polyCoords: '[]', polyline: false },
  paint: [
    ({ c, values, lengths: { w, h } }) => {
      const corners = parseCorners(values['polyCoords']);
      if (corners.length === 0) return;
      c.begin();
      corners.forEach(([x, y], i) => {
        if (i === 0) c.moveTo(x * w, y * h);
        else c.lineTo(x * w, y * h);
      });
      if (!values['polyline']) c.close();
      c.fillAndStroke();
    },
  ],
  properties: { polyline: 'Open Line' },
}) {}

const NAME = 'polygon';
registerFamily('qzgraph.basic', { [NAME]: qzShapeBasicPolygon });

const toHundredths = (value: number): number => Math.round(value * 100) / 100;

handleFactory[`qzgraph.basic.${NAME}`] = state => {
  // The handles made in one call share this array. Each changes its own corner and then writes the
  // whole list, so moves made through the others are kept.
  const corners = parseCorners(String(state.style['polyCoords'] ?? ''));
  return corners.map(corner =>
    createHandle(
      state,
      ['polyCoords'],
      ({ x, y, width, height }) => new qzPoint(x + corner[0] * width, y + corner[1] * height),
      ({ x, y, width, height }, point) => {
        // A point at 150 in a box that starts at 100 and is 200 wide gives 0.25.
        corner[0] = toHundredths(clamp((point.x - x) / width, 0, 1));
        corner[1] = toHundredths(clamp((point.y - y) / height, 0, 1));
        state.style['polyCoords'] = JSON.stringify(corners);
      },
      false,
    ),
  );
};
