import type { ExportCanvas } from '../../../core/canvas/qzImageExport';
import { DraftElement } from '../../../core/io/DraftElement';
import { xmlReferences } from '../../../core/io/xmlReferences';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';

/** What figures and labels of plain text consist of. */
const usualElements = new Set(['g', 'path', 'rect', 'ellipse', 'text', 'title', 'switch', 'foreignObject', 'div']);

/** Says that only elements of the browser will do. */
const unusual = new Error('A draft has no such element');

/** An element of the browser that stands in a draft. */
class Guest extends DraftElement {
  constructor(readonly element: ChildNode) {
    super(element.nodeName);
  }
}

/** A picture whose address is written as it stands. */
class Picture extends DraftElement {
  constructor(readonly address: string) {
    super('image');
  }
}

type Child = DraftElement | string;

/** An element with as much as canvases and exports ask of those that they draw. */
export class DrawnElement extends DraftElement {
  private parent: DrawnElement | null = null;

  constructor(
    readonly ownerDocument: DrawingDraft,
    readonly namespaceURI: string,
    readonly localName: string,
  ) {
    super(localName);
  }

  /** Only elements of the browser stand in a picture. */
  get ownerSVGElement(): null {
    return null;
  }

  hasAttributes(): boolean {
    return this.attributes.length > 0;
  }

  override appendChild<T extends DraftElement>(child: T): T {
    if (!(child instanceof DrawnElement)) throw unusual;
    if (child.parent) child.replaceWith();
    else if (child.namespaceURI !== this.namespaceURI) child.attributes.unshift('xmlns', child.namespaceURI);
    child.parent = this;
    this.children.push(child);
    return child;
  }

  append(...children: DrawnElement[]): void {
    for (const child of children) this.appendChild(child);
  }

  replaceWith(...others: Child[]): void {
    const siblings = this.parent!.children;
    siblings.splice(siblings.lastIndexOf(this), 1, ...others);
  }

  set textContent(text: string) {
    const xml = /[&<>\r]/.test(text) ? text.replace(/[&<>\r]/g, character => xmlReferences[character]) : text;
    this.children.splice(0, this.children.length, xml);
  }

  get childNodes(): Child[] {
    return this.children;
  }

  get firstElementChild(): Child | null {
    return this.children[0] ?? null;
  }

  get lastElementChild(): Child | null {
    return this.children.at(-1) ?? null;
  }

  get lastChild(): Child | null {
    return this.children.at(-1) ?? null;
  }

  /** Adds all elements with a name in this one to a list, in their order. */
  collect(name: string, found: DrawnElement[]): void {
    for (const child of this.children) {
      if (!(child instanceof DrawnElement)) continue;
      if (child.localName === name) found.push(child);
      child.collect(name, found);
    }
  }

  /** Shows a picture in the place of the last child. */
  showPicture(address: string, place: Record<string, number>): void {
    const picture = new Picture(address);
    for (const [name, value] of Object.entries(place)) picture.setAttribute(name, String(value));
    this.children[this.children.length - 1] = picture;
  }
}

const refuse = (): never => {
  throw unusual;
};

/** Shapes of plug-ins may ask anything of an element: whatever else it has is refused, before it gets lost. */
function refuseOthers(drawn: DrawnElement, element: Element): void {
  for (let type = Object.getPrototypeOf(element); type !== Object.prototype; type = Object.getPrototypeOf(type)) {
    for (const name of Object.getOwnPropertyNames(type)) {
      if (!(name in drawn)) Object.defineProperty(DrawnElement.prototype, name, { get: refuse, set: refuse });
    }
  }
}

/** Writes what stands between guests as texts of their own. */
class Writer {
  private readonly texts = [''];
  private text = '';

  getTexts(): string[] {
    this.finish();
    return this.texts;
  }

  write(child: Child): void {
    if (typeof child === 'string') this.text += child;
    else if (child instanceof Guest) {
      this.finish();
      this.texts.push('');
    } else if (child instanceof Picture) {
      this.text += `${child.getStart().slice(0, -'/>'.length)} xlink:href="`;
      this.finish(child.address);
      this.text += '"/>';
    } else {
      this.text += child.getStart();
      for (const inner of child.children) this.write(inner);
      this.text += child.getEnd();
    }
  }

  /** `rest` holds nothing that no parser accepts. */
  private finish(rest = ''): void {
    this.texts.push(this.texts.pop()! + qzUtils.zapGremlins(this.text) + rest);
    this.text = '';
  }
}

/** An element without pictures and guests as text. */
export const writeDrawn = (element: DraftElement): string => {
  let text = element.getStart();
  for (const child of element.children) text += typeof child === 'string' ? child : writeDrawn(child);
  return text + element.getEnd();
};

const drafts = new WeakMap<Document, DrawingDraft>();

/** The draft of what a picture shows, if it has one. */
export const getDraft = (root: Element): DrawingDraft | null => drafts.get(root.ownerDocument) ?? null;

/** Where the text of a draft goes on between the guests in its picture. Without content, Firefox writes it in another way. */
const gap = ['draft', '-'] as const;
export const draftGap = `<?${gap.join(' ')}?>`;

/**
 * A drawing that is only to be written as text: the browser takes several times as long for elements of its own. Only what
 * it alone knows, such as pictures, links and markup, is drawn with these. They stand in the picture, where exports find
 * them, as guests of the draft. `getPictureXml` writes both.
 */
export class DrawingDraft {
  private readonly root = new DrawnElement(this, qzConstants.NS_SVG, 'g');
  /** Of all elements that were made for it. */
  private readonly names = new Set<string>();

  private constructor(private readonly group: Element) {}

  /** Gives the element into which all is drawn that belongs into a group of a picture. */
  static start(group: Element): Element {
    const draft = new DrawingDraft(group);
    drafts.set(group.ownerDocument, draft);
    refuseOthers(draft.root, group);
    draft.replaceChildren();
    return draft.root as unknown as Element;
  }

  createElementNS(namespace: string, name: string): DrawnElement {
    if (!usualElements.has(name)) throw unusual;
    this.names.add(name);
    return new DrawnElement(this, namespace, name);
  }

  getElementById(id: string): Element | null {
    return this.group.ownerDocument.getElementById(id);
  }

  get childNodes(): Child[] {
    return this.root.childNodes;
  }

  replaceChildren(...children: Child[]): void {
    this.root.childNodes.splice(0, Number.POSITIVE_INFINITY, ...children);
    this.group.replaceChildren(this.createGap());
    for (const child of children) if (child instanceof Guest) this.group.append(child.element, this.createGap());
  }

  findAll(name: string): DrawnElement[] {
    const found: DrawnElement[] = [];
    this.root.collect(name, found);
    return found;
  }

  has(name: string): boolean {
    return this.names.has(name);
  }

  /** The texts that belong into the gaps. */
  getTexts(): string[] {
    const writer = new Writer();
    for (const child of this.childNodes) writer.write(child);
    return writer.getTexts();
  }

  /** Draws with elements of the browser. */
  drawGuests(canvas: ExportCanvas, draw: () => void): void {
    const { root } = canvas;
    const { group } = this;
    const last = group.lastChild!;
    canvas.root = group;
    try {
      draw();
    } finally {
      canvas.root = root;
    }
    for (let guest = last.nextSibling; guest; guest = guest.nextSibling!.nextSibling) {
      guest.after(this.createGap());
      (root as unknown as DrawnElement).childNodes.push(new Guest(guest));
    }
  }

  private createGap(): Node {
    return this.group.ownerDocument.createProcessingInstruction(...gap);
  }
}

/** The draft that a canvas draws into, if it does so now. */
const getOpenDraft = ({ root }: ExportCanvas): DrawingDraft | null => {
  const element: unknown = root;
  return element instanceof DrawnElement ? element.ownerDocument : null;
};

/** Draws into a draft, if there is one and it has all that is needed. */
export function drawAsDraft(canvas: ExportCanvas, draw: () => void): void {
  const draft = getOpenDraft(canvas);
  if (!draft) {
    draw();
    return;
  }
  const { childNodes } = canvas.root as unknown as DrawnElement;
  const { length } = childNodes;
  const depth = canvas.states.length;
  const before = { ...canvas };
  try {
    draw();
  } catch {
    // What is wrong with a shape itself fails again
    childNodes.length = length;
    for (const name of Object.keys(canvas)) if (!Object.hasOwn(before, name)) Reflect.deleteProperty(canvas, name);
    Object.assign(canvas, before);
    if (canvas.states.length > depth) {
      canvas.states.length = depth + 1;
      canvas.restore();
    }
    draft.drawGuests(canvas, draw);
  }
}

/** Draws what has to be found in the picture afterwards. */
export function drawForExports(canvas: ExportCanvas, draw: () => void): void {
  const draft = getOpenDraft(canvas);
  if (draft) draft.drawGuests(canvas, draw);
  else draw();
}
