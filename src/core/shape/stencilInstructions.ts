/*
 * Turns the XML elements of a stencil's description into functions that paint them. Reading
 * happens once: a reader takes the attributes from its element and returns an instruction that
 * keeps them in its closure. Painting calls the instructions in document order with a pen, which
 * supplies the canvas, the shape and the scaling, so one list can serve shapes of different sizes.
 * What depends on the shape, such as colours, texts and image sources, is evaluated only while
 * painting.
 */
import type { qzAbstractCanvas2D } from '../canvas/qzAbstractCanvas2D';
import { qzConstants } from '../util/qzConstants';
import { qzPoint } from '../util/qzPoint';
import type { qzRectangle } from '../util/qzRectangle';
import type { qzShape } from './qzShape';
import type { qzStencil } from './qzStencil';
import { qzStencilRegistry } from './qzStencilRegistry';

/** What a stencil paints with: `aspect` holds the figure's origin (x, y) and its two scale factors. */
export interface Pen {
  canvas: qzAbstractCanvas2D;
  shape: qzShape;
  stencil: qzStencil;
  aspect: qzRectangle;
  /** The smaller of the scale factors, for lengths that have no direction. */
  scale: number;
}

export type Instruction = (pen: Pen) => void;

/** Reads the attributes of an element once, so that painting needs no XML. */
type Reader = (node: Element) => Instruction;

/**
 * The fallback stands in for a missing attribute only; one that is present but not numeric gives
 * NaN.
 */
const number = (node: Element, name: string, fallback = 0): number => Number(node.getAttribute(name) ?? fallback);
const text = (node: Element, name: string): string | null => node.getAttribute(name);
const flag = (node: Element, name: string): boolean => node.getAttribute(name) === '1';

/**
 * Values without an entry, such as a centred alignment, look the same from both sides, so the
 * lookup falls back to the value itself.
 */
const OPPOSITE: Record<string, string> = { left: 'right', right: 'left', top: 'bottom', bottom: 'top' };

/**
 * With the origin at 10 and a factor of 2, an x of 5 lands at 10 + 5 * 2 = 20.
 */
const toX = ({ aspect }: Pen, x: number): number => aspect.x + x * aspect.width;
const toY = ({ aspect }: Pen, y: number): number => aspect.y + y * aspect.height;

type Box = [x: number, y: number, w: number, h: number];

/**
 * The origin is added to the position only. Width and height are lengths and just take the factor
 * of their own direction.
 */
const readBox = (node: Element): ((pen: Pen) => Box) => {
  const [x, y, w, h] = ['x', 'y', 'w', 'h'].map(name => number(node, name));
  return pen => [toX(pen, x), toY(pen, y), w * pen.aspect.width, h * pen.aspect.height];
};

/** The element's points in the canvas's coordinates; their attributes end in the numbers from 1 upwards. */
const readPoints = (node: Element, count: number): ((pen: Pen) => number[]) => {
  // A count of 2 reads x1, y1, x2 and y2, in the order that the canvas takes them once they are
  // flattened.
  const values = Array.from({ length: count }, (_, i) => [number(node, `x${i + 1}`), number(node, `y${i + 1}`)]);
  return pen => values.flatMap(([x, y]) => [toX(pen, x), toY(pen, y)]);
};

const segments: Record<string, Reader> = {
  move: node => {
    const [x, y] = [number(node, 'x'), number(node, 'y')];
    return pen => pen.canvas.moveTo(toX(pen, x), toY(pen, y));
  },
  line: node => {
    const [x, y] = [number(node, 'x'), number(node, 'y')];
    return pen => pen.canvas.lineTo(toX(pen, x), toY(pen, y));
  },
  quad: node => {
    const points = readPoints(node, 2);
    return pen => pen.canvas.quadTo(...(points(pen) as [number, number, number, number]));
  },
  curve: node => {
    const points = readPoints(node, 3);
    return pen => pen.canvas.curveTo(...(points(pen) as [number, number, number, number, number, number]));
  },
  // Each radius is scaled along its own axis, while the rotation and the two flags are handed on
  // as they are.
  arc: node => {
    const [rx, ry, rotation, x, y] = ['rx', 'ry', 'x-axis-rotation', 'x', 'y'].map(name => number(node, name));
    const [large, sweep] = [flag(node, 'large-arc-flag'), flag(node, 'sweep-flag')];
    return pen => {
      const { canvas, aspect } = pen;
      canvas.arcTo(rx * aspect.width, ry * aspect.height, rotation, large, sweep, toX(pen, x), toY(pen, y));
    };
  },
  close:
    () =>
    ({ canvas }) =>
      canvas.close(),
};

/** A path of straight lines whose corners are rounded, or null when it has curves of its own. */
const readRoundedPath = (node: Element): Instruction | null => {
  // One entry for each "move", since every subpath is rounded and closed separately.
  const parts: { points: [number, number][]; close: boolean }[] = [];
  for (const child of node.children) {
    const name = child.localName;
    if (name === 'move') parts.push({ points: [], close: false });
    const part = parts[parts.length - 1];
    // A curve, an arc or an element before the first "move" can't be expressed as a list of
    // corners. Null tells the caller to read the path the ordinary way.
    if (!part || !['move', 'line', 'close'].includes(name)) return null;
    if (name === 'close') part.close = true;
    else part.points.push([number(child, 'x'), number(child, 'y')]);
  }
  const arcSize = number(node, 'arcSize');
  return pen => {
    pen.canvas.begin();
    for (const { points, close } of parts) {
      const scaled = points.map(([x, y]) => new qzPoint(toX(pen, x), toY(pen, y)));
      // The points are already in the canvas's coordinates, so the arc size has to be scaled to
      // match. It has no direction and takes the smaller factor.
      pen.shape.addPoints(pen.canvas, scaled, true, arcSize * pen.scale, close);
    }
  };
};

/** An element that hands one attribute to an operation of the canvas. */
const setter =
  (attribute: string, set: (canvas: qzAbstractCanvas2D, value: string | null) => void): Reader =>
  node => {
    // Read outside the returned function, so the instruction keeps the string and doesn't go back
    // to the element.
    const value = text(node, attribute);
    return ({ canvas }) => set(canvas, value);
  };

const colorSetter =
  (set: (canvas: qzAbstractCanvas2D, value: string | null) => void): Reader =>
  node => {
    const value = text(node, 'color');
    // The colour is resolved on every painting because parseColor is given the shape and the
    // canvas, which are known only then.
    return ({ canvas, shape, stencil }) => set(canvas, stencil.parseColor(canvas, shape, node, value));
  };

const action =
  (run: (canvas: qzAbstractCanvas2D) => void): Reader =>
  () =>
  ({ canvas }) =>
    run(canvas);

/** The elements of a description's background and foreground. */
const readers: Record<string, Reader> = {
  save: action(c => c.save()),
  restore: action(c => c.restore()),
  fill: action(c => c.fill()),
  stroke: action(c => c.stroke()),
  fillstroke: action(c => c.fillAndStroke()),

  // Only builds the path. Nothing is visible until a later element such as "fill" or "stroke"
  // paints it.
  path: node => {
    const rounded = flag(node, 'rounded') ? readRoundedPath(node) : null;
    if (rounded) return rounded;
    // readWith is a constant defined further down. That works because readers run only after the
    // whole module has been evaluated.
    const steps = readWith(segments, node);
    return pen => {
      pen.canvas.begin();
      for (const step of steps) step(pen);
    };
  },
  rect: node => {
    const box = readBox(node);
    return pen => pen.canvas.rect(...box(pen));
  },
  roundrect: node => {
    const box = readBox(node);
    const percent = number(node, 'arcsize', qzConstants.RECTANGLE_ROUNDING_FACTOR * 100);
    return pen => {
      const [x, y, w, h] = box(pen);
      // The radius is a percentage of the shorter side after scaling: 10 percent of a box of 100
      // by 40 gives 4.
      const r = (Math.min(w, h) * percent) / 100;
      pen.canvas.roundrect(x, y, w, h, r, r);
    };
  },
  ellipse: node => {
    const box = readBox(node);
    return pen => pen.canvas.ellipse(...box(pen));
  },

  image: node => {
    const box = readBox(node);
    const [flipH, flipV] = [flag(node, 'flipH'), flag(node, 'flipV')];
    return pen => {
      // The source is evaluated for the shape being painted, and without one no image is drawn.
      const src = pen.stencil.evaluateTextAttribute(node, 'src', pen.shape);
      if (src) pen.canvas.image(...box(pen), src, false, flipH, flipV);
    };
  },
  text: node => {
    const [x, y, rotation] = ['x', 'y', 'rotation'].map(name => number(node, name));
    const align = text(node, 'align') ?? 'left';
    const valign = text(node, 'valign') ?? 'top';
    return pen => {
      const { canvas, shape, stencil } = pen;
      const str = stencil.evaluateTextAttribute(node, 'str', shape);
      if (!str) return;
      const [left, top] = [toX(pen, x), toY(pen, y)];
      const { flipH, flipV } = shape;
      // The flip around the anchor must affect this text alone; without the save and restore it
      // would carry over to everything painted later.
      canvas.save();
      // A flipped figure has its text at the mirrored place, but still readable.
      canvas.rotate(0, flipH, flipV, left, top);
      // Flipping the text back around its anchor makes it extend to the other side, so a left
      // alignment has to become a right one to keep the text in its mirrored place.
      const [h, v] = [flipH ? (OPPOSITE[align] ?? align) : align, flipV ? (OPPOSITE[valign] ?? valign) : valign];
      canvas.text(left, top, 0, 0, str, h, v, false, null, null, false, rotation);
      canvas.restore();
    };
  },
  /** Another stencil within this one. */
  'include-shape': node => {
    const box = readBox(node);
    const name = text(node, 'name') ?? '';
    // The name is looked up while painting, so the other stencil may be registered after this one
    // was read.
    return pen => {
      const stencil = qzStencilRegistry.getStencil(name);
      // A stencil that names itself would draw itself without end. It is skipped, as is a name
      // that isn't registered.
      if (!stencil || stencil === pen.stencil) return;
      // Colours, widths and other settings made by the inner stencil end with it.
      pen.canvas.save();
      stencil.drawShape(pen.canvas, pen.shape, ...box(pen));
      pen.canvas.restore();
    };
  },

  strokecolor: colorSetter((c, value) => c.setStrokeColor(value)),
  fillcolor: colorSetter((c, value) => c.setFillColor(value)),
  fontcolor: colorSetter((c, value) => c.setFontColor(value)),
  strokewidth: node => {
    const width = number(node, 'width', 1);
    const fixed = flag(node, 'fixed');
    // With a scale of 3 a width of 2 is painted as 6, or as 2 when it is fixed.
    return ({ canvas, scale }) => canvas.setStrokeWidth(fixed ? width : width * scale);
  },
  fontsize: node => {
    const size = number(node, 'size', qzConstants.DEFAULT_FONTSIZE);
    return ({ canvas, scale }) => canvas.setFontSize(size * scale);
  },
  fontstyle: setter('style', (c, value) => c.setFontStyle(Number(value))),
  fontfamily: setter('family', (c, value) => c.setFontFamily(value ?? qzConstants.DEFAULT_FONTFAMILY)),
  dashed: setter('dashed', (c, value) => c.setDashed(value === '1')),
  dashpattern: setter('pattern', (c, value) => c.setDashPattern(value ?? '3 3')),
  linecap: setter('cap', (c, value) => c.setLineCap(value)),
  linejoin: setter('join', (c, value) => c.setLineJoin(value)),
  miterlimit: setter('limit', (c, value) => c.setMiterLimit(Number(value ?? 10))),
  alpha: setter('alpha', (c, value) => c.setAlpha(Number(value ?? 1))),
  fillalpha: setter('alpha', (c, value) => c.setFillAlpha(Number(value ?? 1))),
  strokealpha: setter('alpha', (c, value) => c.setStrokeAlpha(Number(value ?? 1))),
};

/** Elements with other names are left out. */
const readWith = (known: Record<string, Reader>, node: Element): Instruction[] =>
  Array.from(node.children)
    .filter(child => Object.hasOwn(known, child.localName))
    .map(child => known[child.localName](child));

/**
 * The order of the elements is kept, which matters because settings apply to what is painted after
 * them.
 */
export const readInstructions = (node: Element): Instruction[] => readWith(readers, node);
