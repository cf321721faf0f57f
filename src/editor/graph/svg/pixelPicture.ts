import { type ExportCanvas, qzImageExport } from '../../../core/canvas/qzImageExport';
import { qzSvgCanvas2D } from '../../../core/canvas/qzSvgCanvas2D';
import type { qzShape } from '../../../core/shape/qzShape';
import { drawAsDraft } from './DrawingDraft';

/**
 * How a diagram is drawn when only its pixels leave the program. A browser has to load the drawing for that, which takes
 * long in proportion to its text. So it holds nothing that isn't seen, and says once what many labels have in common.
 */

/** Draws the cells one above the other, without their groups, links and titles. */
export class PixelExport extends qzImageExport {
  override doDrawShape(shape: qzShape | null, canvas: ExportCanvas): void {
    drawAsDraft(canvas, () => this.drawFlat(shape, canvas));
  }

  private drawFlat(shape: qzShape | null, canvas: ExportCanvas): void {
    const { root } = canvas;
    const before = root.lastChild;
    super.doDrawShape(shape, canvas);
    const group = root.lastElementChild;
    if (group && group !== before && !group.hasAttributes()) group.replaceWith(...group.childNodes);
  }
}

/** The part of a label's CSS that tells where it stands. */
const place = /(margin-top|padding-top|margin-left): [^;]*; /g;

/** What can stand in a style sheet without reaching into the next rule: all brackets and quotes are closed. */
const isClosed = (css: string): boolean => /^(?:[\w\s:;,.#%-]|\([\w\s,.%-]*\)|"[\w\s,.-]*"|'[\w\s,.-]*')*$/.test(css);

/** The CSS of an element that only aligns the text in the next one. */
const alignment = /^box-sizing: border-box; font-size: 0; (text-align: \w+; )$/;

export class PixelCanvas extends qzSvgCanvas2D {
  /** What the next element takes over from the one in whose place it is. */
  private inherited = '';
  private readonly classes = new Map<string, string>();
  private readonly sheet: Element | null;

  constructor(root: Element) {
    super(root);
    this.foAltText = null;
    this.hasPointerEvents = false;
    this.sheet = this.defs?.appendChild(this.createElement('style')) ?? null;
  }

  /** What the group of a label says holds for the label itself as well. */
  override addForeignObject(...args: Parameters<qzSvgCanvas2D['addForeignObject']>): void {
    super.addForeignObject(...args);
    const group = this.root.lastElementChild!;
    const label = group.lastElementChild!;
    for (const name of ['transform', 'opacity']) {
      const value = group.getAttribute(name);
      if (value !== null) label.setAttribute(name, value);
    }
    group.replaceWith(label);
  }

  override setCssText(element: Element, ownCss: string): void {
    const align = alignment.exec(ownCss)?.[1];
    if (align) {
      // Laying out the elements of labels takes browsers most of the time
      this.inherited = align;
      element.replaceWith(element.firstElementChild!);
      return;
    }
    const css = ownCss + this.inherited;
    this.inherited = '';
    const look = css.replace(place, '');
    if (!this.sheet || !isClosed(look)) {
      super.setCssText(element, css);
      return;
    }
    let name = this.classes.get(look);
    if (!name) {
      name = `qz${this.classes.size}`;
      this.classes.set(look, name);
      this.sheet.append(`.${name}{${look}}`);
    }
    element.setAttribute('class', name);
    if (look !== css) element.setAttribute('style', css.match(place)!.join(''));
  }
}
