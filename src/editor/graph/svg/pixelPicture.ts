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

export class PixelCanvas extends qzSvgCanvas2D {
  private readonly classes = new Map<string, string>();
  private readonly sheet: Element | null;

  constructor(root: Element) {
    super(root);
    this.foAltText = null;
    this.hasPointerEvents = false;
    this.sheet = this.defs?.appendChild(this.createElement('style')) ?? null;
  }

  override setCssText(element: Element, css: string): void {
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
