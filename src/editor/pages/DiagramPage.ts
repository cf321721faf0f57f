import { readPlainXml } from '../../core/io/plainXml';
import type { qzCell } from '../../core/model/qzCell';
import type { qzGraphModel } from '../../core/model/qzGraphModel';
import { qzUtils } from '../../core/util/qzUtils';
import { RestingText } from '../../core/util/RestingText';
import { Graph } from '../graph';
import { Editor } from '../ui/Editor';

/**
 * The model in the text of a page, only for reading. Null for damaged text too: whoever then asks the browser's parser
 * learns what is wrong.
 */
export function decompressPlainModel(text: string): Element | null {
  try {
    return readPlainXml(Graph.decompress(text.trim()), false);
  } catch {
    return null;
  }
}

/** Values of attributes hold no "<", so this leaves them as they are. */
const packElements = (xml: string): string => xml.trim().replace(/>\s+</g, '><');

/** How a page is shown and which options it has. */
export type ViewState = Record<string, any>;

/**
 * A page of a document. Its element in the file stays as it was read until the page's cells change; the cells are
 * decoded when they are first needed.
 */
export class DiagramPage {
  /** The page's root cell; null until the page is decoded. */
  root: qzCell | null = null;
  /** For the page on view, the live values are in the graph. */
  viewState: ViewState | null = null;
  /** The cells that the element was read into or written from: it is true for no others. */
  private storedRoot: qzCell | null = null;
  private isOutdated = false;
  /** The cells of the page on view changed since its element was written. */
  diagramModified = false;
  /** A model that holds the cells while the page is not on view. */
  model: qzGraphModel | null = null;
  /** What stands in the element, as long as nobody has asked for that: parsing it takes long. */
  private unparsed: RestingText | null;

  constructor(
    /** The page's element. What stands in it may be missing: use `node` for more than its attributes. */
    readonly shell: Element,
    id?: string,
    /** What stands in the element, if it isn't there yet. */
    unparsed: string | null = null,
  ) {
    this.unparsed = unparsed === null ? null : RestingText.of(unparsed);
    if (!shell.hasAttribute('id')) shell.setAttribute('id', id ?? Editor.guid());
  }

  get node(): Element {
    if (this.unparsed !== null) {
      const { documentElement } = qzUtils.parseXml(`<diagram>${this.unparsed}</diagram>`);
      this.unparsed = null;
      this.shell.append(...this.shell.ownerDocument.importNode(documentElement, true).childNodes);
    }
    return this.shell;
  }

  /** What stands in the element, if nobody has asked for that yet: a model in plain text. */
  get storedText(): RestingText | null {
    return this.unparsed;
  }

  /** True for pages whose stored texts are equal, but for blanks between elements; others may still hold the same. */
  hasTextOf(other: DiagramPage): boolean {
    const [text, otherText] = [this, other].map(({ unparsed }) => unparsed?.toString());
    if (text === undefined || otherText === undefined) return false;
    return text === otherText || packElements(text) === packElements(otherText);
  }

  /** Another page with the same element. */
  copyElement(): DiagramPage {
    const copy = new DiagramPage(this.shell.cloneNode(true) as Element);
    copy.unparsed = this.unparsed;
    return copy;
  }

  /** The model as it was stored, only for reading, if it can be had without the browser's parser. */
  readPlainModel(): Element | null {
    let model: Element | null = null;
    if (this.unparsed !== null) model = readPlainXml(this.unparsed.toString());
    else if (this.isCompressed()) model = decompressPlainModel(this.shell.textContent!);
    return model?.nodeName === 'qzGraphModel' ? model : null;
  }

  /** Puts a model into the element, in the place of what was there. */
  storeModel(model: Element): void {
    this.unparsed = null;
    this.shell.replaceChildren(model);
  }

  isCompressed(): boolean {
    return this.unparsed === null && !this.shell.firstElementChild && this.shell.textContent!.trim() !== '';
  }

  /** The element no longer matches the cells: it is written anew when the file is. */
  get needsUpdate(): boolean {
    return this.isOutdated || this.root !== this.storedRoot;
  }

  set needsUpdate(value: boolean) {
    this.isOutdated = value;
    if (!value) this.storedRoot = this.root;
  }

  getId(): string {
    return this.shell.getAttribute('id')!;
  }

  getName(): string | null {
    return this.shell.getAttribute('name');
  }

  setName(name: string | null): void {
    if (name === null) this.shell.removeAttribute('name');
    else this.shell.setAttribute('name', name);
  }

  isDiagramModified(): boolean {
    return this.diagramModified;
  }

  setDiagramModified(value: boolean): void {
    this.diagramModified = value;
  }
}
