import type { qzCell } from '../../core/model/qzCell';
import type { qzGraphModel } from '../../core/model/qzGraphModel';
import { Editor } from '../ui/Editor';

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

  constructor(
    /** The page's element. */
    readonly node: Element,
    id?: string,
  ) {
    if (!node.hasAttribute('id')) node.setAttribute('id', id ?? Editor.guid());
  }

  isCompressed(): boolean {
    return !this.node.firstElementChild && this.node.textContent!.trim() !== '';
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
    return this.node.getAttribute('id')!;
  }

  getName(): string | null {
    return this.node.getAttribute('name');
  }

  setName(name: string | null): void {
    if (name === null) this.node.removeAttribute('name');
    else this.node.setAttribute('name', name);
  }

  isDiagramModified(): boolean {
    return this.diagramModified;
  }

  setDiagramModified(value: boolean): void {
    this.diagramModified = value;
  }
}
