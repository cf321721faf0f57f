import { replaceContainers } from '../../../editor/graph/labels/typesetFormulas';
import { DrawnElement, writeDrawn } from '../../../editor/graph/svg/DrawingDraft';
import type { Markup } from './labelSheets';

/** How a label of a drawing is written so that it can stand in a picture of its own. */

/** The outermost element of a label, or its draft. */
export type Source = HTMLElement | DrawnElement;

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

/** The part of a label's CSS that tells where it stands. */
const place = /padding-top: ([^;]*); margin-left: ([^;]*)/;

type Place = Pick<CSSStyleDeclaration, 'paddingTop' | 'marginLeft'>;

const getPlace = (source: Source): Place => {
  if (!(source instanceof DrawnElement)) return source.style;
  const [, paddingTop, marginLeft] = place.exec(source.getAttribute('style')!)!;
  return { paddingTop, marginLeft };
};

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
  getArea(place: Place, { width, height }: Size): Area {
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
  getArea(source: Source, size: Size): Area {
    return this.frame.getArea(getPlace(source), size);
  }
}

/** Empty boxes for the labels of plain text. */
interface Form {
  frame: Frame;
  box: HTMLElement;
  start: string;
  end: string;
}

/** Whatever is done for a label serves all that look like it: large drawings say the same in many places. */
export class LabelReader {
  private readonly classes = new Classes();
  private readonly forms = new Map<string, Form>();
  private readonly drafted = new Map<string, Label>();
  /** By their texts and styles. */
  private readonly others = new Map<string, { source: HTMLElement; label: Label }[]>();

  /** The style sheet of all labels. */
  get css(): string {
    return this.classes.css;
  }

  read(source: Source): Label {
    return source instanceof DrawnElement ? this.readDraft(source) : this.readElement(source);
  }

  private readDraft(source: DrawnElement): Label {
    const markup = writeDrawn(source).replace(place, '');
    let label = this.drafted.get(markup);
    if (!label) {
      const [tags] = /^(<div[^>]*>)+/.exec(markup)!;
      const form = this.forms.get(tags) ?? this.createForm(tags);
      const text = markup.slice(tags.length, -form.end.length);
      const box = form.box.cloneNode(true) as HTMLElement;
      let innermost = box;
      while (innermost.firstElementChild) innermost = innermost.firstElementChild as HTMLElement;
      // Parsing takes longer than all else here
      if (/[<&]/.test(text)) innermost.innerHTML = text;
      else innermost.textContent = text;
      label = new Label(form.frame, box, form.start + text + form.end);
      this.drafted.set(markup, label);
    }
    return label;
  }

  private createForm(tags: string): Form {
    const parent = document.createElement('div');
    parent.innerHTML = tags;
    const box = parent.firstElementChild as HTMLElement;
    box.removeAttribute('xmlns');
    const frame = new Frame(box, this.classes);
    const [, start, end] = /^(.*?)((?:<\/div>)+)$/.exec(new XMLSerializer().serializeToString(box))!;
    const form = { frame, box, start, end };
    this.forms.set(tags, form);
    return form;
  }

  private readElement(source: HTMLElement): Label {
    const styles = Array.from(source.attributes, ({ value }) =>
      value.replace(/(padding-top|margin-left): [^;]*/g, ''),
    ).join('|');
    const look = styles + source.textContent;
    const similar = this.others.get(look) ?? [];
    this.others.set(look, similar);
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
