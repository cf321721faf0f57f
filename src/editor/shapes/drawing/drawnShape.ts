import type { qzAbstractCanvas2D } from '../../../core/canvas/qzAbstractCanvas2D';
import { type CustomProperty, qzShape } from '../../../core/shape/qzShape';
import type { StyleMap } from '../../../core/types';
import { isOn } from '../../../core/util/isOn';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzCellRenderer, type ShapeClass } from '../../../core/view/qzCellRenderer';
import type { ShapeHandle } from '../handles/shapeHandles';
import { type Lengths, measureCorners, measurePlaces } from './outline';
import { fillAndStrokeCorners, type Pen, type Step } from './steps';
import { toConstant } from './toConstant';

type Defaults = Record<string, number | string | boolean>;

type Widen<T> = T extends number ? number : T extends boolean ? boolean : string;

/** The defaults as fields of the class. */
type Fields<D> = { [K in keyof D]: Widen<D[K]> };

/** What the style says, with the default for a missing key. "fixedSize" tells whether "size" is a length. */
type Values<D> = { readonly [K in keyof D]: K extends 'fixedSize' ? boolean : Widen<D[K]> };

/**
 * A vertex shape as data. The figure is drawn for the unturned shape in a box from (0, 0) to (w, h).
 */
export interface ShapeTable<D extends Defaults, L extends Lengths> {
  /**
   * The style keys that the shape reads, with the values that apply where a style lacks them. They become fields of
   * the class. With a "fixedSize" here, "size" is a fraction by default and a length where the style sets "fixedSize";
   * the two defaults are those of "size" in either case.
   */
  defaults?: D;
  /** The lengths that the outlines name; handles, perimeters and connection points read them too. */
  lengths?: (values: Values<D>, w: number, h: number, shape: qzShape) => L;
  /** The figure as one closed polygon whose corners the style may round, save the `sharp` ones. */
  corners?: string;
  sharp?: number[];
  /** The figure as steps. */
  paint?: readonly Step[];
  /** What is drawn, without a shadow, over the background that the base class paints. */
  foreground?: readonly Step[];
  /** What is drawn, without a shadow, over all that the base class paints. */
  overlay?: readonly Step[];
  /**
   * The space around the label, clockwise from the top, where the style sets "boundedLbl". It grows with the zoom, so
   * that labels keep their place and their lines.
   */
  label?: (lengths: L & Size, values: Values<D>) => [top: number, right: number, bottom: number, left: number];
  /** The connection points in the order in which edges are offered them: see `parsePlaces`. */
  points?: string | ((lengths: L & Size, values: Values<D>) => string);
  /** The handles with which users change style values; a later one lies on top of an earlier one. */
  handles?: readonly ShapeHandle<Values<D> & L & Size>[];
  /** Rows of the format panel: a label for a style key, or the further fields of its row. */
  properties?: { readonly [K in keyof D]?: string | Partial<CustomProperty> };
}

type Size = { w: number; h: number };

/** What perimeters, handles and connection points read too; without a style that of the shape. */
interface Drawn<D, L> {
  getValues(style?: StyleMap | null): Values<D>;
  getLengths(w: number, h: number, style?: StyleMap | null): L & Size;
  /** The corners of a figure that is a polygon. */
  getCorners(w: number, h: number, style?: StyleMap | null): [x: number, y: number][];
}

interface ShapeConstructor<S> {
  new (...args: ConstructorParameters<typeof qzShape>): S;
  handles?: readonly ShapeHandle<any>[];
}

const read = (value: unknown, fallback: unknown): unknown => {
  if (value == null) return fallback;
  if (typeof fallback === 'boolean') return isOn(value);
  if (typeof fallback !== 'number') return String(value);
  const number = Number.parseFloat(String(value));
  return Number.isNaN(number) ? fallback : number;
};

const readValues = (shape: any, defaults: Defaults, style: StyleMap | null): any => {
  const values: Record<string, unknown> = {};
  for (const key in defaults) values[key] = read(style?.[key], shape[key]);
  if ('fixedSize' in defaults) {
    values.fixedSize = isOn(style?.fixedSize ?? 0);
    if (values.fixedSize) values.size = read(style?.size, shape.fixedSize);
  }
  return values;
};

const propertyTypes: Record<string, string> = { number: 'float', boolean: 'bool', string: 'string' };

const propertyRows = (defaults: Defaults, rows: Record<string, string | Partial<CustomProperty>>): CustomProperty[] =>
  Object.entries(rows).map(([name, row]) => ({
    name,
    dispName: name,
    type: name === 'fixedSize' ? 'bool' : propertyTypes[typeof defaults[name]],
    defVal: name === 'fixedSize' ? false : defaults[name],
    ...(typeof row === 'string' ? { dispName: row } : row),
  }));

/** Makes the class of a shape from its table; further operations stand in a class that extends it. */
export function drawnShape<
  D extends Defaults = Record<never, never>,
  L extends Lengths = Record<never, never>,
  B extends qzShape = qzShape,
>(table: ShapeTable<D, L>, base?: ShapeConstructor<B>): ShapeConstructor<B & Fields<D> & Drawn<D, L>> {
  const { defaults = {}, lengths, corners, foreground, overlay, label, points, properties } = table;
  const paint = corners ? [fillAndStrokeCorners(corners, table.sharp)] : table.paint;
  const parent = (base ?? qzShape) as ShapeConstructor<qzShape>;
  const inherited = parent.prototype as Partial<Drawn<D, L>>;

  class DrawnShape extends parent {
    // A shape that extends a drawn one adds to what that reads.

    getValues(style: StyleMap | null = this.style): Values<D> {
      return { ...inherited.getValues?.call(this, style), ...readValues(this, defaults, style) };
    }

    getLengths(w: number, h: number, style: StyleMap | null = this.style): L & Size {
      const own = lengths?.(readValues(this, defaults, style), w, h, this);
      return { ...inherited.getLengths?.call(this, w, h, style), w, h, ...own } as L & Size;
    }

    getCorners(w: number, h: number, style: StyleMap | null = this.style): [x: number, y: number][] {
      return corners ? measureCorners(corners, this.getLengths(w, h, style)) : [];
    }
  }
  const draw = (steps: readonly Step[], c: qzAbstractCanvas2D, shape: DrawnShape, w: number, h: number): void => {
    const values = readValues(shape, defaults, shape.style);
    const pen: Pen = { c, shape, lengths: { w, h, ...lengths?.(values, w, h, shape) }, values };
    for (const step of steps) step(pen);
  };
  const { prototype } = DrawnShape;
  if (paint) {
    prototype.paintVertexShape = function (this: DrawnShape, c, x, y, w, h) {
      c.translate(x, y);
      draw(paint, c, this, w, h);
    };
  }
  if (foreground) {
    prototype.paintForeground = function (this: DrawnShape, c, x, y, w, h) {
      if (!this.outline || !isOn(this.style?.backgroundOutline ?? 0)) {
        c.setShadow(false);
        c.translate(x, y);
        draw(foreground, c, this, w, h);
        c.translate(-x, -y);
      }
      parent.prototype.paintForeground.call(this, c, x, y, w, h);
    };
  }
  if (overlay) {
    prototype.paintVertexShape = function (this: DrawnShape, c, x, y, w, h) {
      const { dx, dy } = c.state;
      parent.prototype.paintVertexShape.call(this, c, x, y, w, h);
      if (this.outline) return;
      // Some classes leave the origin at their corner.
      c.state.dx = dx;
      c.state.dy = dy;
      c.translate(x, y);
      c.setShadow(false);
      draw(overlay, c, this, w, h);
    };
  }
  if (label) {
    prototype.getLabelMargins = function (this: DrawnShape, rect) {
      if (!isOn(this.style?.boundedLbl ?? 0)) return null;
      const { scale } = this;
      const size = this.getLengths(rect.width / scale, rect.height / scale);
      const [top, right, bottom, left] = label(size, this.getValues()).map(margin => margin * scale);
      return new qzRectangle(left, top, right, bottom);
    };
  }
  if (points !== undefined) {
    prototype.getConstraints = function (this: DrawnShape, style, w, h) {
      const size = this.getLengths(w, h, style);
      return measurePlaces(typeof points === 'string' ? points : points(size, this.getValues(style)), size);
    };
  }
  if (corners) prototype.isRoundable = () => true;
  Object.assign(prototype, defaults);
  const styleKeys = Object.keys(defaults).map(key => [toConstant(key), key]);
  prototype.cst = { ...parent.prototype.cst, ...Object.fromEntries(styleKeys) };
  if (properties) {
    const own = propertyRows(defaults, properties as Record<string, string>);
    prototype.customProperties = [...own, ...(parent.prototype.customProperties ?? [])];
  }
  if (table.handles) (DrawnShape as ShapeConstructor<DrawnShape>).handles = table.handles;
  return DrawnShape as unknown as ShapeConstructor<B & Fields<D> & Drawn<D, L>>;
}

/** Registers shape classes under the names that styles use. */
export const registerShapes = (shapes: Record<string, ShapeClass>): void => {
  for (const [name, shape] of Object.entries(shapes)) qzCellRenderer.registerShape(name, shape);
};
