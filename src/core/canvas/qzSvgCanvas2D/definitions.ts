/*
 * Supplies the SVG canvas with the gradients and patterns that its figures refer to by identifier.
 * A request first becomes a key that describes the look; getDefinition then searches the canvas's
 * own record and the drawing for it, and has the element made when neither holds it. The makers
 * return a detached element without an identifier, since getDefinition sets that and attaches it.
 * The methods call one another through the canvas, so a replacement of one takes effect in the
 * others.
 */
import { extend, feature } from '../../compose';
import { qzConstants } from '../../util/qzConstants';
import { qzUtils } from '../../util/qzUtils';
import { qzSvgCanvas2D } from './qzSvgCanvas2D';

type Attributes = Record<string, string | number>;

const setAttributes = <T extends Element>(element: T, attributes: Attributes): T => {
  for (const [name, value] of Object.entries(attributes)) element.setAttribute(name, String(value));
  return element;
};

/** Characters that an identifier can carry through "url(#…)" as they are. */
const toIdentifier = (text: string): string => text.replace(/[^\w.-]+/g, '-');

/**
 * Drops the "#" and the case, so that "#FF0000" and "#ff0000" share a key. A colour that can't be
 * converted to hex is used as it is written.
 */
const toColorKey = (color: string): string =>
  toIdentifier((qzUtils.rgba2hex(color) ?? color).replace(/^#/, '').toLowerCase());

/** The corner of the figure at which the second colour of a gradient lies. */
const gradientEnds: Record<string, string> = { south: 'y2', east: 'x2', north: 'y1', west: 'x1' };

/** Gradients, fill patterns and references to definitions. */
const definitions = feature<qzSvgCanvas2D>()({
  /** How an attribute refers to a definition by its identifier. */
  getReference(id: string, absolute?: boolean): string {
    // An explicit false also wins over the canvas's setting. Parentheses and quotes in the page's
    // address are escaped, since they could otherwise end the url() early.
    return (absolute ?? (this.isOnPage() && this.useAbsoluteIds))
      ? `url(${this.getBaseUrl().replace(/[()'"]/g, '\\$&')}#${id})`
      : `url(#${id})`;
  },

  /**
   * The identifier of the definition with a key. The figures of one drawing share their definitions; the same
   * key in another drawing on the page gets another number.
   */
  getDefinition(used: Record<string, Element>, key: string, create: () => Element): string {
    if (used[key]) return used[key].id;
    // Null when the root is itself the outermost svg element or lies in none.
    const svg = (this.root as SVGElement).ownerSVGElement;
    let element: Element | null = null;
    let id: string;
    if (svg) {
      let number = 0;
      // Ends at a free identifier or at one in this very drawing. If key-0 belongs to another
      // drawing and key-1 to nobody, the result is key-1; an element found in this drawing,
      // perhaps from an earlier canvas, is reused.
      do {
        id = `${key}-${number++}`;
        element = svg.ownerDocument.getElementById(id);
      } while (element && (element as SVGElement).ownerSVGElement !== svg);
    } else {
      // With no drawing to search, a counter keeps the identifiers of this canvas apart.
      id = 'id' + ++this.refCount;
    }
    if (!element) {
      element = create();
      element.setAttribute('id', id);
      (this.defs ?? svg ?? this.root).appendChild(element);
    }
    used[key] = element;
    return id;
  },

  /** Gradients that look the same have the same key, whichever way they are described. */
  createGradientId(start: string, end: string, alpha1: number, alpha2: number, direction: string | null): string {
    const parts = [`${toColorKey(start)}-${alpha1}`, `${toColorKey(end)}-${alpha2}`];
    const { DIRECTION_SOUTH, DIRECTION_EAST, DIRECTION_NORTH, DIRECTION_RADIAL } = qzConstants;
    let letter = 's';
    if (direction === DIRECTION_EAST) letter = 'e';
    else if (direction === DIRECTION_RADIAL) letter = 'r';
    else if (direction != null && direction !== DIRECTION_SOUTH) {
      // North is south with its ends swapped, and west is east likewise: north from red to blue
      // gets the key of south from blue to red. Each alpha moves along with its colour.
      parts.reverse();
      letter = direction === DIRECTION_NORTH ? 's' : 'e';
    }
    return `qz-gradient-${parts.join('-')}-${letter}`;
  },

  getSvgGradient(start: string, end: string, alpha1: number, alpha2: number, direction: string | null): string {
    const key = this.createGradientId(start, end, alpha1, alpha2, direction);
    return this.getDefinition(this.gradients, key, () => this.createSvgGradient(start, end, alpha1, alpha2, direction));
  },

  createSvgGradient(start: string, end: string, alpha1: number, alpha2: number, direction: string | null): Element {
    const radial = direction === qzConstants.DIRECTION_RADIAL;
    const gradient = this.createElement(radial ? 'radialGradient' : 'linearGradient');
    // All four start at 0% and one then moves to 100%: y2 for south runs from top to bottom, y1
    // for north from bottom to top. The percentages refer to the figure's box, so figures of
    // different sizes can share a gradient. A radial gradient ignores these attributes and runs
    // from the centre outwards.
    setAttributes(gradient, { x1: '0%', y1: '0%', x2: '0%', y2: '0%' });
    if (!radial) gradient.setAttribute(gradientEnds[direction ?? 'south'] ?? 'y2', '100%');
    const stops = [
      { offset: '0%', color: start, alpha: alpha1 },
      { offset: '100%', color: end, alpha: alpha2 },
    ];
    for (const { offset, color, alpha } of stops) {
      const stop = setAttributes(this.createElement('stop'), { offset });
      this.setCssText(stop, `stop-color: ${color}; stop-opacity: ${alpha};`);
      gradient.appendChild(stop);
    }
    return gradient;
  },

  /**
   * The identifier of a pattern, or null for an unknown type. The pattern grows with the scale as the figure does.
   * @param strokeSize the stroke width of the figure before scaling
   */
  getFillPattern(type: string, strokeSize: number, color: string, scale: number): string | null {
    // The check for an own property keeps a type such as "constructor" from finding an inherited
    // function.
    const create = Object.hasOwn(patternMakers, type) ? patternMakers[type] : null;
    if (!create) return null;
    // The scale belongs in the key because the makers build it into their measures. A colour like
    // "rgb(1, 2, 3)" becomes "rgb-1-2-3-".
    const key = `qz-pattern-${type}-${strokeSize}-${toIdentifier(color.replace(/^#/, ''))}-${scale}`;
    return this.getDefinition(this.fillPatterns, key, () => create.call(this, strokeSize, color, scale));
  },

  createPattern(size: number, turned: boolean, tagName: string, attributes: Attributes): Element {
    // The tile is measured in user units from the origin of the drawing, not of the figure, so
    // size has to be scaled already.
    const pattern = setAttributes(this.createElement('pattern'), {
      patternUnits: 'userSpaceOnUse',
      width: size,
      height: size,
      x: '0',
      y: '0',
    });
    if (turned) pattern.setAttribute('patternTransform', 'rotate(45)');
    pattern.appendChild(setAttributes(this.createElement(tagName), attributes));
    return pattern;
  },

  createHatchPattern(strokeSize: number, color: string, scale: number): Element {
    // With stroke size 2 and scale 1 the line is 3 wide and the tile 13. The line lies on the
    // tile's left edge, which cuts off half of its width.
    const width = strokeSize * 1.5 * scale;
    const size = this.format(10 * scale + width);
    return this.createPattern(size, true, 'line', {
      x1: '0',
      y1: '0',
      x2: '0',
      y2: size,
      stroke: color,
      'stroke-width': width,
    });
  },

  createDashedPattern(strokeSize: number, color: string, scale: number): Element {
    const width = strokeSize * 1.5 * scale;
    const size = this.format(10 * scale + width);
    // The dash covers the middle half of the tile, so dashes and gaps are equally long: from 3.25
    // to 9.75 in a tile of 13.
    return this.createPattern(size, true, 'line', {
      x1: '0',
      y1: size / 4,
      x2: '0',
      y2: (3 * size) / 4,
      stroke: color,
      'stroke-width': width,
    });
  },

  createZigZagLinePattern(strokeSize: number, color: string, scale: number): Element {
    const width = strokeSize * 1.5 * scale;
    const size = this.format(10 * scale + width);
    const [a, b] = [size / 4, (3 * size) / 4];
    // A "Z" whose bars lie on the top and bottom edges. Each tile shows half the thickness of a
    // bar, and the tile next to it adds the other half.
    return this.createPattern(size, true, 'path', {
      d: `M ${a} 0 L ${b} 0 L ${a} ${size} L ${b} ${size}`,
      stroke: color,
      'stroke-width': width,
      fill: 'none',
    });
  },

  createCrossHatchPattern(strokeSize: number, color: string, scale: number): Element {
    const width = strokeSize * 0.5 * scale;
    const size = this.format(1.5 * (10 * scale + width));
    return this.createPattern(size, true, 'rect', {
      x: 0,
      y: 0,
      width: size,
      height: size,
      stroke: color,
      'stroke-width': width,
      fill: 'none',
    });
  },

  createDotsPattern(strokeSize: number, color: string, scale: number): Element {
    // The stroke size widens the tile and so the dot too: 2 at scale 1 gives a tile of 12 with a
    // dot of radius 3.
    const size = this.format((10 + strokeSize) * scale);
    return this.createPattern(size, false, 'circle', {
      cx: size / 2,
      cy: size / 2,
      r: size / 4,
      stroke: 'none',
      fill: color,
    });
  },
});

/**
 * The canvas arrives as `this`, so makers have to be invoked with call, as getFillPattern does.
 */
type PatternMaker = (this: qzSvgCanvas2D, strokeSize: number, color: string, scale: number) => Element;

/** Calls through the canvas, whose operations may have been replaced. */
const patternMakers: Record<string, PatternMaker> = {
  hatch(...args) {
    return this.createHatchPattern(...args);
  },
  dots(...args) {
    return this.createDotsPattern(...args);
  },
  'cross-hatch'(...args) {
    return this.createCrossHatchPattern(...args);
  },
  dashed(...args) {
    return this.createDashedPattern(...args);
  },
  // Draws the same as "zigzag-line", but the type is part of the key, so each name gets its own
  // definition.
  zigzag(...args) {
    return this.createZigZagLinePattern(...args);
  },
  'zigzag-line'(...args) {
    return this.createZigZagLinePattern(...args);
  },
};

type Definitions = typeof definitions;
/**
 * Only tells the compiler about the methods; at run time they depend on the extend call below,
 * which runs when this module is loaded.
 */
declare module './qzSvgCanvas2D' {
  interface qzSvgCanvas2D extends Definitions {}
}
extend(qzSvgCanvas2D, definitions);
