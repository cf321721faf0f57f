/*
 * Translates the drawing calls of the abstract canvas into calls of a 2D context. Setters mostly
 * store values in the state of the base class, and these become context styles when something is
 * filled, stroked or written; shadows are the exception and reach the context at once. Paths go
 * straight to the context, while the last point is noted here for arcs. Each save needs its
 * restore, because the state, the gradient and the context are stacked side by side.
 */
import { type Flag, qzAbstractCanvas2D } from '../core/canvas/qzAbstractCanvas2D';
import { qzConstants } from '../core/util/qzConstants';
import { qzUtils } from '../core/util/qzUtils';
import { parseColor } from '../core/util/utils/parseColor';
import { Editor } from '../editor/ui/Editor';

interface Rgb {
  r: number;
  g: number;
  b: number;
}

const TRANSPARENT = 'rgba(0, 0, 0, 0)';
const LINE_HEIGHT = qzConstants.LINE_HEIGHT;

/** Where a label begins, as a part of the room that it leaves. */
const anchors: Record<string, number> = { center: 0.5, middle: 0.5, right: 1, bottom: 1 };
/**
 * Only own keys count, so that a name such as "constructor" finds nothing inherited. Left, top,
 * unknown and missing values all give 0.
 */
const getAnchor = (align: string | null | undefined): number =>
  align && Object.hasOwn(anchors, align) ? anchors[align] : 0;

/**
 * Paints onto a bitmap. Nothing is loaded while it paints: whoever uses it puts the pictures that the diagram shows into
 * `images` before.
 */
export class qzJsCanvas extends qzAbstractCanvas2D {
  ctx: CanvasRenderingContext2D;
  readonly M_RAD_PER_DEG = Math.PI / 180;
  /** Loaded pictures by their addresses. */
  images!: Record<string, HTMLImageElement>;
  subCanvas!: HTMLCanvasElement[];
  /** The current point of the path. */
  lastMoveX = 0;
  lastMoveY = 0;
  /**
   * Set by setGradient and dropped by setFillColor; fill() uses it only while the state also has a
   * gradient colour.
   */
  private gradient: CanvasGradient | null = null;
  /** The gradients of the saved states. */
  private gradients: (CanvasGradient | null)[] = [];

  constructor(canvas: HTMLCanvasElement) {
    super();
    this.ctx = canvas.getContext('2d')!;
    this.ctx.textBaseline = 'top';
    this.ctx.fillStyle = 'rgba(255, 255, 255, 0)';
    this.ctx.strokeStyle = TRANSPARENT;
    // Without a prototype, no address can hit an inherited property.
    this.images ??= Object.create(null);
    this.subCanvas ??= [];
  }

  /**
   * Reads three or six hex digits with or without "#", and gives null for anything else, colour
   * names included. In the short form each digit is doubled: "f80" becomes "ff8800", which is 255,
   * 136, 0.
   */
  hexToRgb(hex: string | null | undefined): Rgb | null {
    const digits = /^#?([a-f\d]{3}|[a-f\d]{6})$/i.exec(hex ?? '')?.[1];
    if (!digits) return null;
    const full = digits.length === 3 ? digits.replace(/./g, '$&$&') : digits;
    const [r, g, b] = [0, 2, 4].map(start => Number.parseInt(full.slice(start, start + 2), 16));
    return { r, g, b };
  }

  private toRgba(hex: string | null, alpha: number): string | null {
    const rgb = this.hexToRgb(hex);
    return rgb && `rgba(${rgb.r}, ${rgb.g}, ${rgb.b}, ${alpha})`;
  }

  /**
   * Three stacks grow together here and shrink together in restore(); a gradient left out of them
   * would leak from one shape into the next.
   */
  override save(): void {
    super.save();
    this.gradients.push(this.gradient);
    this.ctx.save();
  }

  override restore(): void {
    super.restore();
    this.gradient = this.gradients.pop() ?? null;
    this.ctx.restore();
  }

  override translate(dx: number, dy: number): void {
    super.translate(dx, dy);
    this.ctx.translate(dx, dy);
  }

  override scale(value: number): void {
    super.scale(value);
    this.ctx.scale(value, value);
  }

  /** The context is where the shape is: the centre counts from there. */
  override rotate(theta: number, flipH: boolean, flipV: boolean, cx: number, cy: number): void {
    // The context applies the last call to a point first: the centre moves to the origin, the
    // shape is turned, then mirrored, then moved back. A point at the centre therefore stays where
    // it is.
    const { ctx } = this;
    ctx.translate(cx, cy);
    if (flipH || flipV) ctx.scale(flipH ? -1 : 1, flipV ? -1 : 1);
    ctx.rotate(theta * this.M_RAD_PER_DEG);
    ctx.translate(-cx, -cy);
  }

  /** Applies colours when something is painted, since their opacity may be set after them. */
  private getPaint(color: string | null, alpha: number): string {
    // A missing or unreadable colour paints nothing visible. Otherwise the opacities multiply: a
    // colour of 0.5 with a fill opacity of 0.5 and a state opacity of 1 gives 0.25.
    const parts = parseColor(color);
    if (!parts) return TRANSPARENT;
    const [r, g, b, own] = parts;
    return `rgba(${r}, ${g}, ${b}, ${own * alpha * this.state.alpha})`;
  }

  override setFillColor(value?: string | null): void {
    super.setFillColor(value);
    // A flat colour replaces the gradient, which fill() could otherwise still prefer.
    this.gradient = null;
  }

  override setGradient(
    color1: string | null,
    color2: string | null,
    _x: number,
    y: number,
    _w: number,
    h: number,
    direction?: string | null,
    alpha1 = 1,
    alpha2 = 1,
  ): void {
    const gradient = this.ctx.createLinearGradient(0, y, 0, y + h);
    const { state } = this;
    Object.assign(state, { fillColor: color1, fillAlpha: alpha1, gradientColor: color2, gradientAlpha: alpha2 });
    state.gradientDirection = direction ?? null;
    const stops = [this.toRgba(color1, alpha1), this.toRgba(color2, alpha2)];
    // The index serves as the offset, so the first colour stands at 0 and the second at 1. Colours
    // that are not hex give null and are left out, since addColorStop throws on what it can't
    // parse.
    for (const [offset, color] of stops.entries()) if (color) gradient.addColorStop(offset, color);
    this.gradient = gradient;
    this.ctx.fillStyle = gradient;
  }

  override setShadow(enabled: boolean, style?: string | null): void {
    // The state has to change first, because the setters below touch the context only while
    // state.shadow is set.
    super.setShadow(enabled, style);
    if (enabled) {
      this.setShadowOffset(this.state.shadowDx, this.state.shadowDy);
      this.setShadowAlpha(this.state.shadowAlpha);
    } else {
      Object.assign(this.ctx, { shadowColor: TRANSPARENT, shadowBlur: 0, shadowOffsetX: 0, shadowOffsetY: 0 });
    }
  }

  override setShadowColor(value: string | null): void {
    const isNone = !value || value === qzConstants.NONE;
    super.setShadowColor(isNone ? null : value);
    // Taking the colour away works at once, even without a shadow; a new colour waits until the
    // shadow is on.
    if (isNone) this.ctx.shadowColor = TRANSPARENT;
    else if (this.state.shadow) this.applyShadowColor();
  }

  override setShadowAlpha(value: number): void {
    super.setShadowAlpha(value);
    if (this.state.shadow) this.applyShadowColor();
  }

  private applyShadowColor(): void {
    // A colour that is not hex leaves the context's shadow colour as it was.
    const color = this.toRgba(this.state.shadowColor, this.state.shadowAlpha ?? 1);
    if (color) this.ctx.shadowColor = color;
  }

  /** Contexts don't scale shadows. */
  override setShadowOffset(dx: number, dy: number): void {
    super.setShadowOffset(dx, dy);
    if (!this.state.shadow) return;
    // At a scale of 2, an offset of 3 becomes 6 pixels.
    this.ctx.shadowOffsetX = dx * this.state.scale;
    this.ctx.shadowOffsetY = dy * this.state.scale;
  }

  override begin(): void {
    this.ctx.beginPath();
  }

  /**
   * Contexts don't tell their current point, but arcTo() needs it as its start, so each method
   * that draws a piece of the path reports its end here.
   */
  private setCurrentPoint(x: number, y: number): void {
    this.lastMoveX = x;
    this.lastMoveY = y;
  }

  override moveTo(x: number, y: number): void {
    this.ctx.moveTo(x, y);
    this.setCurrentPoint(x, y);
  }

  override lineTo(x: number, y: number): void {
    this.ctx.lineTo(x, y);
    this.setCurrentPoint(x, y);
  }

  override quadTo(x1: number, y1: number, x2: number, y2: number): void {
    this.ctx.quadraticCurveTo(x1, y1, x2, y2);
    this.setCurrentPoint(x2, y2);
  }

  override curveTo(x1: number, y1: number, x2: number, y2: number, x3: number, y3: number): void {
    this.ctx.bezierCurveTo(x1, y1, x2, y2, x3, y3);
    this.setCurrentPoint(x3, y3);
  }

  override arcTo(
    rx: number,
    ry: number,
    angle: number,
    largeArcFlag: boolean | number,
    sweepFlag: boolean | number,
    x: number,
    y: number,
  ): void {
    const { lastMoveX, lastMoveY } = this;
    // The arc becomes Bézier curves of six numbers each: two control points and an end. Twelve
    // numbers give two curves; an incomplete rest is skipped, and no result adds nothing to the
    // path.
    const curves = qzUtils.arcToCurves(lastMoveX, lastMoveY, rx, ry, angle, largeArcFlag, sweepFlag, x, y) ?? [];
    for (let i = 0; i + 5 < curves.length; i += 6) {
      this.curveTo(curves[i], curves[i + 1], curves[i + 2], curves[i + 3], curves[i + 4], curves[i + 5]);
    }
  }

  override close(): void {
    this.ctx.closePath();
  }

  override rect(x: number, y: number, w: number, h: number): void {
    // Like the other closed shapes, a rectangle starts a new path, or earlier shapes would be
    // painted again with it.
    this.begin();
    this.ctx.rect(x, y, w, h);
  }

  /**
   * Runs clockwise from the end of the upper left corner back to the same point. The corners are
   * quadratic curves pulled towards the true corner, and dx and dy say how much of each side they
   * take.
   */
  override roundrect(x: number, y: number, w: number, h: number, dx: number, dy: number): void {
    this.begin();
    this.moveTo(x + dx, y);
    this.lineTo(x + w - dx, y);
    this.quadTo(x + w, y, x + w, y + dy);
    this.lineTo(x + w, y + h - dy);
    this.quadTo(x + w, y + h, x + w - dx, y + h);
    this.lineTo(x + dx, y + h);
    this.quadTo(x, y + h, x, y + h - dy);
    this.lineTo(x, y + dy);
    this.quadTo(x, y, x + dx, y);
  }

  override ellipse(x: number, y: number, w: number, h: number): void {
    this.begin();
    this.ctx.ellipse(x + w / 2, y + h / 2, w / 2, h / 2, 0, 0, 2 * Math.PI);
  }

  private applyLineStyle(): void {
    const { ctx, state } = this;
    ctx.strokeStyle = this.getPaint(state.strokeColor, state.strokeAlpha);
    ctx.lineWidth = state.strokeWidth;
    // Contexts ignore unknown values and would keep the style of the line before, hence the
    // explicit fallbacks here and below.
    ctx.lineCap = state.lineCap === 'round' || state.lineCap === 'square' ? state.lineCap : 'butt';
    ctx.lineJoin = state.lineJoin === 'round' || state.lineJoin === 'bevel' ? state.lineJoin : 'miter';
    ctx.miterLimit = state.miterLimit ?? 10;
    // Dashes grow with the line unless fixDash is set: "3 3" at a width of 2 gives 6 and 6. Lines
    // thinner than 1 don't shrink them.
    const unit = state.fixDash ? 1 : Math.max(1, state.strokeWidth);
    // An empty list makes the line solid again.
    ctx.setLineDash(state.dashed ? state.dashPattern.split(' ').map(length => Number(length) * unit) : []);
  }

  override fill(): void {
    const { ctx, state } = this;
    ctx.fillStyle =
      this.gradient && state.gradientColor ? this.gradient : this.getPaint(state.fillColor, state.fillAlpha);
    ctx.fill();
  }

  override stroke(): void {
    if (!this.state.strokeColor) return;
    this.applyLineStyle();
    this.ctx.stroke();
  }

  /** The outline's shadow would fall onto the fill, so the outline is painted once more without it. */
  override fillAndStroke(): void {
    if (!this.state.shadow) {
      this.fill();
      this.stroke();
      return;
    }
    // The fill covers the inner half of this first outline together with the shadow on it; the
    // last stroke then paints the whole outline on top.
    this.stroke();
    this.fill();
    const { ctx } = this;
    const { shadowColor, shadowOffsetX, shadowOffsetY } = ctx;
    Object.assign(ctx, { shadowColor: TRANSPARENT, shadowOffsetX: 0, shadowOffsetY: 0 });
    this.stroke();
    Object.assign(ctx, { shadowColor, shadowOffsetX, shadowOffsetY });
  }

  override image(
    x: number,
    y: number,
    w: number,
    h: number,
    src: string,
    aspect?: Flag,
    flipH?: Flag,
    flipV?: Flag,
  ): void {
    const { ctx } = this;
    // Whoever fills `images` has to use the rewritten address as the key.
    const source = this.rewriteImageSource(src);
    const image = Object.hasOwn(this.images, source) ? this.images[source] : null;
    // Missing and empty pictures are skipped, which also keeps the division below from one by
    // zero.
    if (!image?.width || !image.height) return;
    ctx.save();
    // A picture of 200 by 50 in a room of 100 by 100 gets the scale 0.5 and is drawn 100 by 25,
    // with 37.5 left above and below.
    const scale = Math.min(w / image.width, h / image.height);
    const width = aspect ? image.width * scale : w;
    const height = aspect ? image.height * scale : h;
    const left = x + (w - width) / 2;
    const top = y + (h - height) / 2;
    // Mirrors around the picture's own middle: with a left edge of 10 and a width of 30, 10 and 40
    // change places.
    if (flipH) {
      ctx.translate(2 * left + width, 0);
      ctx.scale(-1, 1);
    }
    if (flipV) {
      ctx.translate(0, 2 * top + height);
      ctx.scale(1, -1);
    }
    ctx.drawImage(image, left, top, width, height);
    ctx.restore();
  }

  /**
   * The context takes its font as one string, so a change of size, family or style builds it anew.
   */
  updateFont(): void {
    const { fontStyle, fontSize, fontFamily } = this.state;
    const bold = fontStyle & qzConstants.FONT_BOLD ? 'bold ' : '';
    const italic = fontStyle & qzConstants.FONT_ITALIC ? 'italic ' : '';
    this.ctx.font = `${bold}${italic}${fontSize}px ${fontFamily}`;
  }

  override setFontSize(value: number): void {
    super.setFontSize(value);
    this.updateFont();
  }

  override setFontFamily(value: string): void {
    super.setFontFamily(value);
    this.updateFont();
  }

  override setFontStyle(value?: number | null): void {
    super.setFontStyle(value);
    this.updateFont();
  }

  /**
   * Breaks at line ends and, for a width above 0, between words. Words keep the space behind them
   * while lines are joined, but it doesn't count in the measure. If each character is 10 wide, "aa
   * bb cc" in 50 gives "aa bb" and "cc". A word wider than the room stays whole on its own line.
   */
  private breakLines(text: string, width: number): string[] {
    return text.split('\n').flatMap(paragraph => {
      const lines = [''];
      for (const word of paragraph.split(/(?<=\s)/)) {
        const longer = lines.at(-1) + word;
        if (lines.at(-1) && width > 0 && this.ctx.measureText(longer.trimEnd()).width > width) lines.push(word);
        else lines[lines.length - 1] = longer;
      }
      return lines.map(line => line.trimEnd());
    });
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
    _overflow?: string | number | null,
    clip?: Flag,
    rotation?: number | null,
  ): void {
    const { ctx, state } = this;
    const source = str instanceof Element ? str.outerHTML : (str?.toString() ?? '');
    const text = format === 'html' || str instanceof Element ? Editor.convertHtmlToText(source) : source;
    if (!text) return;
    ctx.save();
    // Lines are measured with the context's font, so it has to be current before they are broken.
    this.updateFont();
    ctx.textBaseline = 'top';
    ctx.shadowColor = TRANSPARENT;
    const lines = this.breakLines(text, wrap ? w : 0);
    const widths = lines.map(line => ctx.measureText(line).width);
    const lineHeight = state.fontSize * LINE_HEIGHT;
    const box = { width: Math.max(...widths), height: lines.length * lineHeight };
    // With the anchor as the origin, the rotation turns the label around it, and the box is placed
    // by negative shares of its size: a centred label 80 wide begins at -40.
    ctx.translate(x, y);
    if (rotation) ctx.rotate(rotation * this.M_RAD_PER_DEG);
    const left = -box.width * getAnchor(align);
    const top = -box.height * getAnchor(valign);
    // The clip follows the given room, not the measured text, and is left out when a side is not
    // above 0.
    if (clip && w > 0 && h > 0) {
      ctx.beginPath();
      ctx.rect(-w * getAnchor(align), -h * getAnchor(valign), w, h);
      ctx.clip();
    }
    if (state.fontBackgroundColor) {
      ctx.fillStyle = this.getPaint(state.fontBackgroundColor, 1);
      ctx.fillRect(left, top, box.width, box.height);
    }
    if (state.fontBorderColor) {
      ctx.strokeStyle = this.getPaint(state.fontBorderColor, 1);
      ctx.lineWidth = 1;
      ctx.strokeRect(left, top, box.width, box.height);
    }
    ctx.fillStyle = this.getPaint(state.fontColor, 1);
    for (const [index, line] of lines.entries()) {
      // Narrower lines move within the box: 60 in a box of 100 shifts by 20 when centred and by 40
      // at the right.
      const shift = (box.width - widths[index]) * getAnchor(align);
      // What the line height has beyond the font size is split above and below: a size of 10 in a
      // line of 12 starts 1 lower.
      ctx.fillText(line, left + shift, top + index * lineHeight + (lineHeight - state.fontSize) / 2);
    }
    ctx.restore();
  }
}
