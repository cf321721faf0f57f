/*
 * Turns drawing calls into elements appended to `root` in the order of the calls, which a reader
 * must keep, since settings apply to the figures after them. Most setters go through
 * `recordChange`, which runs the inherited setter and compares `state` before and after, so that
 * repeated settings can be dropped. Paths, figures, `save` and `restore` are recorded without a
 * comparison. Coordinates are written as given, neither moved nor scaled, because `translate` and
 * `scale` are recorded themselves.
 */
import { defaults } from '../compose';
import { qzConstants } from '../util/qzConstants';
import { qzUtils } from '../util/qzUtils';
import type { CanvasState } from './CanvasState';
import { type Flag, qzAbstractCanvas2D } from './qzAbstractCanvas2D';

type Attributes = Record<string, string | number | boolean | null | undefined>;

/**
 * Records what is drawn as XML, in the words of stencil descriptions (`move`, `line`, `fillstroke` …), so that
 * another program can paint it.
 */
export class qzXmlCanvas2D extends qzAbstractCanvas2D {
  /** Takes the recorded elements. */
  root: Element;
  textEnabled!: boolean;
  /** Leaves out calls that change nothing. */
  compressed!: boolean;

  constructor(root: Element) {
    super();
    this.root = root;
  }

  /** Rounds to two decimals; a tie goes away from zero. */
  override format(value: number): number {
    // Parsing the text again drops trailing zeros, so 1.50 is written as 1.5. A tie such as -0.125
    // becomes -0.13, where `Math.round` on hundredths would give -0.12.
    return Number.parseFloat(Number(value).toFixed(2));
  }

  /** Adds an element; missing attributes are left out, flags become 0 and 1. */
  record(name: string, attributes: Attributes = {}): void {
    // The root should belong to an XML document: an HTML document turns names into lower case, so
    // `fixDash` would be written as `fixdash`.
    const element = this.root.ownerDocument.createElement(name);
    for (const [key, value] of Object.entries(attributes)) {
      // Only null and undefined are skipped; zero, false and an empty string are written.
      if (value == null) continue;
      const text = typeof value === 'number' ? this.format(value) : typeof value === 'boolean' ? Number(value) : value;
      element.setAttribute(key, String(text));
    }
    this.root.appendChild(element);
  }

  /** Runs a setter and records it when it has changed one of the fields. */
  recordChange(fields: (keyof CanvasState)[], set: () => void, name: string, attributes: Attributes): void {
    const before = fields.map(field => this.state[field]);
    // Runs once in either case, so the state stays right when nothing is recorded. The fields are
    // compared unrounded, and the element carries the arguments of the call, not the resulting
    // state.
    set();
    if (!this.compressed || fields.some((field, index) => this.state[field] !== before[index])) {
      this.record(name, attributes);
    }
  }

  override save(): void {
    super.save();
    this.record('save');
  }

  /**
   * The inherited call comes with the record because later setters are compared with `state`,
   * which has to match what a reader holds after the same `restore`.
   */
  override restore(): void {
    super.restore();
    this.record('restore');
  }

  override translate(dx: number, dy: number): void {
    this.recordChange(['dx', 'dy'], () => super.translate(dx, dy), 'translate', { dx, dy });
  }

  /**
   * A scale of 1/3 rounded to 0.33 would put x = 300 at 99 instead of 100. As a string the value
   * passes `record` unrounded.
   */
  override scale(value: number): void {
    const set = () => super.scale(value);
    // The value isn't rounded: everything that follows is multiplied by it.
    this.recordChange(['scale'], set, 'scale', { scale: String(value) });
  }

  /**
   * Leaves `state` alone, so there is nothing to compare; a call without angle or flip is dropped
   * when compressing.
   */
  override rotate(theta: number, flipH: boolean, flipV: boolean, cx: number, cy: number): void {
    if (this.compressed && !theta && !flipH && !flipV) return;
    this.record('rotate', { theta, flipH: !!flipH, flipV: !!flipV, cx, cy });
  }

  override setAlpha(value: number): void {
    this.recordChange(['alpha'], () => super.setAlpha(value), 'alpha', { alpha: value });
  }

  override setFillAlpha(value: number): void {
    this.recordChange(['fillAlpha'], () => super.setFillAlpha(value), 'fillalpha', { alpha: value });
  }

  override setStrokeAlpha(value: number): void {
    this.recordChange(['strokeAlpha'], () => super.setStrokeAlpha(value), 'strokealpha', { alpha: value });
  }

  /**
   * Watches the gradient too: a call that keeps the colour but changes `gradientColor` still has
   * to be recorded. Null is written as `NONE`, since `record` would leave the attribute out, while
   * the inherited setter gets the original value.
   */
  override setFillColor(value?: string | null): void {
    const color = value ?? qzConstants.NONE;
    this.recordChange(['fillColor', 'gradientColor'], () => super.setFillColor(value), 'fillcolor', { color });
  }

  override setGradient(
    color1: string | null,
    color2: string | null,
    x: number,
    y: number,
    w: number,
    h: number,
    direction?: string | null,
    alpha1?: number | null,
    alpha2?: number | null,
  ): void {
    // Filled in first, so that the state and the record agree. An alpha of 0 is kept.
    alpha1 ??= 1;
    alpha2 ??= 1;
    super.setGradient(color1, color2, x, y, w, h, direction, alpha1, alpha2);
    // Recorded at every call, even when compressing, as the box of the gradient is not compared.
    this.record('gradient', { c1: color1, c2: color2, x, y, w, h, direction, alpha1, alpha2 });
  }

  override setFillStyle(value?: string | null): void {
    const style = value ?? qzConstants.NONE;
    this.recordChange(['fillStyle'], () => super.setFillStyle(value), 'fillstyle', { style });
  }

  override setStrokeColor(value?: string | null): void {
    const color = value ?? qzConstants.NONE;
    this.recordChange(['strokeColor'], () => super.setStrokeColor(value), 'strokecolor', { color });
  }

  override setStrokeWidth(width: number): void {
    this.recordChange(['strokeWidth'], () => super.setStrokeWidth(width), 'strokewidth', { width });
  }

  override setDashed(value: boolean, fixDash: boolean = false): void {
    const attributes = { dashed: !!value, fixDash: !!fixDash };
    this.recordChange(['dashed', 'fixDash'], () => super.setDashed(value, fixDash), 'dashed', attributes);
  }

  override setDashPattern(pattern: string): void {
    this.recordChange(['dashPattern'], () => super.setDashPattern(pattern), 'dashpattern', { pattern });
  }

  /**
   * A change to null is recorded as an element without its attribute; the same holds for the join
   * and the miter limit.
   */
  override setLineCap(cap: string | null): void {
    this.recordChange(['lineCap'], () => super.setLineCap(cap), 'linecap', { cap });
  }

  override setLineJoin(join: string | null): void {
    this.recordChange(['lineJoin'], () => super.setLineJoin(join), 'linejoin', { join });
  }

  override setMiterLimit(limit: number | null): void {
    this.recordChange(['miterLimit'], () => super.setMiterLimit(limit), 'miterlimit', { limit });
  }

  override setFontColor(color: string | null): void {
    this.recordFont(['fontColor'], () => super.setFontColor(color), 'fontcolor', { color });
  }

  override setFontBackgroundColor(value?: string | null): void {
    const color = value ?? qzConstants.NONE;
    const set = () => super.setFontBackgroundColor(value);
    this.recordFont(['fontBackgroundColor'], set, 'fontbackgroundcolor', { color });
  }

  override setFontBorderColor(value?: string | null): void {
    const color = value ?? qzConstants.NONE;
    this.recordFont(['fontBorderColor'], () => super.setFontBorderColor(value), 'fontbordercolor', { color });
  }

  override setFontSize(size: number): void {
    this.recordFont(['fontSize'], () => super.setFontSize(size), 'fontsize', { size });
  }

  override setFontFamily(family: string): void {
    this.recordFont(['fontFamily'], () => super.setFontFamily(family), 'fontfamily', { family });
  }

  override setFontStyle(value?: number | null): void {
    this.recordFont(['fontStyle'], () => super.setFontStyle(value), 'fontstyle', { style: value ?? 0 });
  }

  /** Like `recordChange`, for what matters to texts only. */
  recordFont(fields: (keyof CanvasState)[], set: () => void, name: string, attributes: Attributes): void {
    // The setter runs either way, so without texts the fonts in `state` still follow the calls and
    // only the elements are missing.
    if (this.textEnabled) this.recordChange(fields, set, name, attributes);
    else set();
  }

  override setShadow(enabled: boolean, style?: string | null): void {
    const attributes = { enabled: !!enabled, style };
    this.recordChange(['shadow', 'shadowStyle'], () => super.setShadow(enabled, style), 'shadow', attributes);
  }

  override setShadowColor(value: string | null): void {
    const color = value ?? qzConstants.NONE;
    this.recordChange(['shadowColor'], () => super.setShadowColor(value), 'shadowcolor', { color });
  }

  override setShadowAlpha(alpha: number): void {
    this.recordChange(['shadowAlpha'], () => super.setShadowAlpha(alpha), 'shadowalpha', { alpha });
  }

  override setShadowOffset(dx: number, dy: number): void {
    this.recordChange(['shadowDx', 'shadowDy'], () => super.setShadowOffset(dx, dy), 'shadowoffset', { dx, dy });
  }

  override begin(): void {
    super.begin();
    this.record('begin');
  }

  /**
   * Path steps are recorded even when they repeat the last point, since each is a part of the
   * outline and not a setting.
   */
  override moveTo(x: number, y: number): void {
    super.moveTo(x, y);
    this.record('move', { x, y });
  }

  override lineTo(x: number, y: number): void {
    super.lineTo(x, y);
    this.record('line', { x, y });
  }

  override quadTo(x1: number, y1: number, x2: number, y2: number): void {
    super.quadTo(x1, y1, x2, y2);
    this.record('quad', { x1, y1, x2, y2 });
  }

  override curveTo(x1: number, y1: number, x2: number, y2: number, x3: number, y3: number): void {
    super.curveTo(x1, y1, x2, y2, x3, y3);
    this.record('curve', { x1, y1, x2, y2, x3, y3 });
  }

  override close(): void {
    super.close();
    this.record('close');
  }

  /**
   * Rounding happens before a reader applies the scale, so at a scale of 10 an error of 0.005
   * grows to 0.05.
   */
  override rect(x: number, y: number, w: number, h: number): void {
    this.record('rect', { x, y, w, h });
  }

  override roundrect(x: number, y: number, w: number, h: number, dx: number, dy: number): void {
    this.record('roundrect', { x, y, w, h, dx, dy });
  }

  override ellipse(x: number, y: number, w: number, h: number): void {
    this.record('ellipse', { x, y, w, h });
  }

  override fill(): void {
    this.record('fill');
  }

  override stroke(): void {
    this.record('stroke');
  }

  override fillAndStroke(): void {
    this.record('fillstroke');
  }

  override image(
    x: number,
    y: number,
    w: number,
    h: number,
    src: string,
    aspect: Flag = true,
    flipH: Flag = false,
    flipV: Flag = false,
    clipPath?: string | null,
  ): void {
    // The default of the parameter covers undefined only; `??` makes null count as true for
    // `aspect` as well, whereas a null flip becomes 0.
    const flags = { aspect: !!(aspect ?? true), flipH: !!flipH, flipV: !!flipV };
    this.record('image', { x, y, w, h, src: this.rewriteImageSource(src), ...flags, clipPath });
  }

  override text(
    x: number,
    y: number,
    w: number,
    h: number,
    str: string | Node | null,
    align?: string | null,
    valign?: string | null,
    wrap?: Flag,
    format?: string | null,
    overflow?: string | number | null,
    clip?: Flag,
    rotation?: number | null,
    dir?: string | null,
  ): void {
    // An empty string is still recorded; only a missing text is dropped.
    if (!this.textEnabled || str == null) return;
    const content = str instanceof Node ? qzUtils.getXml(str) : String(str);
    // An empty `format` becomes null and is left out, as is an `overflow` that is empty or 0,
    // while an empty `align` would be written. A missing rotation is written as 0.
    const box = { x, y, w, h, str: content, align, valign, wrap: !!wrap, format: format || null };
    this.record('text', { ...box, overflow: overflow || null, clip: !!clip, rotation: rotation ?? 0, dir });
  }

  /**
   * A null link still gives a `link` element, without `href`, so that the end of a link has its
   * place in the order.
   */
  override setLink(link: string | null, target?: string | null): void {
    this.record('link', { href: link, target });
  }

  override setTitle(title: string | null): void {
    this.record('title', { text: title });
  }
}

// Both switches start on: texts are recorded and settings that change nothing are left out.
defaults(qzXmlCanvas2D, { textEnabled: true, compressed: true });
