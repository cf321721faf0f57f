import { replaceContainers } from '../../../editor/graph/labels/typesetFormulas';
import type { Markup } from './labelSheets';

/** How a label of a drawing is written so that it can stand in a picture of its own. */

export type Size = Pick<Markup, 'width' | 'height'>;

export interface Area extends Size {
  x: number;
  y: number;
}

const toInteger = (length: string): number => Number.parseInt(length, 10) || 0;

/** Boxes without a length of their own are as long as their text. */
const isFitted = (length: string): boolean => length === '1px';

/** How far a label reaches back from its anchor, as a part of its length. */
const shifts: Record<string, number> = { 'unsafe center': 0.5, 'unsafe flex-end': 1 };

/** Styles as classes: browsers read an attribute anew for each element that has it, and a class once. */
class Classes {
  private readonly names = new Map<string, string>();

  get css(): string {
    return Array.from(this.names, ([css, name]) => `.${name}{${css}}`).join('');
  }

  useFor(element: HTMLElement): void {
    const css = element.style.cssText;
    if (!css || element.hasAttribute('class')) return;
    const name = this.names.get(css) ?? `label${this.names.size}`;
    this.names.set(css, name);
    element.removeAttribute('style');
    element.className = name;
  }
}

/** The boxes around the text of a label. Many labels have them in common. */
class Frame {
  /** The width in which the text is wrapped, or 0. A long word or formula reaches beyond it. */
  private readonly wrapWidth: number;
  private readonly shiftX: number;
  private readonly shiftY: number;
  /** Null where the text tells it. */
  private readonly height: number | null;
  /** Letters may reach below their line. */
  private readonly descent: number;

  /** Changes the box for a picture that shows nothing else. */
  constructor(box: HTMLElement, classes: Classes) {
    const { style } = box;
    const { width, height, writingMode, alignItems, justifyContent } = style;
    const isVertical = writingMode.startsWith('vertical-');
    const isFromRight = isVertical && writingMode.endsWith('-rl');
    this.shiftY = isFitted(height) ? (shifts[alignItems] ?? 0) : 0;
    const across = isFromRight && alignItems !== 'unsafe center' ? 1 - (shifts[alignItems] ?? 0) : shifts[alignItems];
    this.shiftX = (isVertical ? across : shifts[justifyContent]) ?? 0;
    this.wrapWidth = isFitted(width) ? 0 : toInteger(width);
    this.height = isFitted(height) ? null : toInteger(height);
    const text = box.querySelector('div')!;
    this.descent = Math.ceil(toInteger(text.style.fontSize) / 4);
    // The box becomes as wide as the picture, so that nothing hangs out of it.
    if (this.wrapWidth) style.minWidth = '100%';
    if (isFitted(isVertical ? width : height)) {
      style.alignItems = isFromRight ? 'unsafe flex-end' : 'unsafe flex-start';
    }
    if (isFitted(isVertical ? height : width)) style.justifyContent = 'unsafe flex-start';
    style.paddingTop = style.marginLeft = '';
    for (const element of [box, text, text.firstElementChild]) {
      if (element instanceof HTMLElement) classes.useFor(element);
    }
  }

  /** `text` is what the text takes on the page. */
  getSize(text: DOMRect): Size {
    return {
      width: Math.max(this.wrapWidth, Math.ceil(text.width)),
      height: this.height ?? Math.ceil(text.height),
    };
  }

  /** Where a label of this size stands in the drawing. */
  getArea(place: CSSStyleDeclaration, { width, height }: Size): Area {
    const x = toInteger(place.marginLeft) - this.shiftX * (width - this.wrapWidth);
    const y = toInteger(place.paddingTop) - this.shiftY * height;
    return { x, y, width, height: height + this.descent };
  }
}

/** A label as it stands in a picture of its own, wherever it belongs in the drawing. */
export class Label {
  constructor(
    private readonly frame: Frame,
    /** The label as a part of the page, where it can be measured. */
    readonly box: HTMLElement,
    readonly html: string,
  ) {}

  /** Reads the layout of the page. */
  measure(): Size {
    return this.frame.getSize(this.box.querySelector('div')!.getBoundingClientRect());
  }

  /** `source` is one of those that look like this label. */
  getArea(source: HTMLElement, size: Size): Area {
    return this.frame.getArea(source.style, size);
  }
}

/** Whatever is done for a label serves all that look like it: large drawings say the same in many places. */
export class LabelReader {
  private readonly classes = new Classes();
  /** By their texts and styles. */
  private readonly labels = new Map<string, { source: HTMLElement; label: Label }[]>();

  /** The style sheet of all labels. */
  get css(): string {
    return this.classes.css;
  }

  read(source: HTMLElement): Label {
    const styles = Array.from(source.attributes, ({ value }) =>
      value.replace(/(padding-top|margin-left): [^;]*/g, ''),
    ).join('|');
    const look = styles + source.textContent;
    const similar = this.labels.get(look) ?? [];
    this.labels.set(look, similar);
    const equal = similar.find(other => other.source.firstChild?.isEqualNode(source.firstChild));
    if (equal) return equal.label;
    const box = document.importNode(source, true);
    replaceContainers(box);
    const frame = new Frame(box, this.classes);
    const label = new Label(frame, box, new XMLSerializer().serializeToString(box));
    similar.push({ source, label });
    return label;
  }
}
