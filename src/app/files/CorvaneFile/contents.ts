import { extend, feature } from '../../../core/compose';
import type { PagePatch } from '../../../editor/diff/patchFormat';
import { isEmpty } from '../../../editor/diff/patchFormat';
import type { DiagramPage } from '../../../editor/pages';
import { convertPage } from '../../formats/convertPage';
import { CorvaneFile } from './CorvaneFile';

/** The text of a file and the pages in it. */
const contents = feature<CorvaneFile>()({
  getData(): string {
    return this.data;
  },

  setData(data: string): void {
    this.data = data;
  },

  getSize(): number {
    return this.getData().length;
  },

  /** Takes the text from the open pages. From here on, only later edits count as made during a write. */
  updateFileData(): void {
    this.setData(this.createData());
    if (!this.savingFile) this.setShadowModified(false);
  },

  /** The text of the open pages. While others edit too, of those with the user's own changes only. */
  createData(): string {
    const { ui } = this;
    // The latest edits may still wait for their way into the own pages.
    this.sync?.sendLocalChanges();
    const { pages, currentPage } = ui;
    if (this.isRealtime() && this.ownPages) {
      ui.pages = this.ownPages;
      const own = currentPage && ui.getPageById(currentPage.getId(), this.ownPages);
      if (own) {
        own.viewState = ui.editor.graph.getViewState();
        own.needsUpdate = true;
      }
    }
    try {
      return ui.getFileText({ file: this, uncompressed: !this.isCompressed() });
    } finally {
      ui.pages = pages;
    }
  },

  /** A file keeps the form in which it was read; new ones are plain text. */
  isCompressed(): boolean {
    return this.compressed;
  },

  /** Remembers the form of the pages that were just read. Drafts are always plain text: there the stored pages count. */
  rememberCompression(): void {
    const pages = this.isModified() && this.shadowData ? this.getShadowPages() : this.ui.pages;
    this.compressed = !!pages?.some(page => page.isCompressed());
  },

  /** Brings the stored elements of the pages into the form that the user chose. The page on view is written anew. */
  compressionChanged(compressed: boolean): void {
    this.compressed = compressed;
    for (const page of this.ownPages ?? this.ui.pages ?? []) {
      if (page === this.ui.currentPage) continue;
      page.node.replaceChildren(...convertPage(page.node, !compressed).childNodes);
    }
  },

  // Shadow pages: those that were last read, written or merged. All differences are told from them.

  getShadowPages(): DiagramPage[] {
    if (this.shadowPages) return this.shadowPages;
    const data = this.shadowData ?? this.getData();
    // Pages without an id take that of a file's only shadow page, which is asked for while these are read.
    this.shadowPages = [];
    try {
      this.shadowPages = this.ui.getPagesForXml(data);
    } catch (error) {
      this.shadowPages = null;
      throw error;
    }
    this.shadowLabels?.forEach(({ id, name }, index) => {
      this.shadowPages![index]?.node.setAttribute('id', id);
      this.shadowPages![index]?.setName(name);
    });
    return this.shadowPages;
  },

  setShadowPages(pages: DiagramPage[]): void {
    this.shadowPages = pages;
    this.shadowData = null;
  },

  /**
   * Makes the pages of a text the shadow pages. They are read when somebody first asks: most documents are opened and
   * saved without that. For a document that opens with unsaved changes, this is the text that is stored.
   */
  setShadowData(data: string): void {
    this.shadowData = data;
    this.shadowPages = null;
    this.shadowLabels = null;
  },

  /** The text of another version belongs to the shadow pages now. Nobody has to read it for that. */
  takeShadowText(version: CorvaneFile): void {
    this.shadowData = version.shadowData ?? version.getData();
  },

  /** Makes the pages that were just read the shadow pages, with the ids and names that reading gave them. */
  rememberOpenedPages(): void {
    this.setShadowData(this.getData());
    this.shadowLabels = (this.ui.pages ?? []).map(page => ({ id: page.getId(), name: page.getName() }));
  },

  /** Returns a function that brings the present shadow pages back. */
  rememberShadow(): () => void {
    const { shadowPages, shadowLabels, shadowData } = this;
    return () => void Object.assign(this, { shadowPages, shadowLabels, shadowData });
  },

  ignorePatches(patches: (PagePatch | null)[] | null): boolean {
    return !patches?.some(patch => patch && !isEmpty(patch));
  },

  // Modified state

  isModified(): boolean {
    return this.modified;
  },

  setModified(value: boolean): void {
    this.modified = value;
    if (value) this.shadowModified = true;
  },

  /** Whether there were edits since the text was taken from the pages. */
  getShadowModified(): boolean {
    return this.shadowModified;
  },

  setShadowModified(value: boolean): void {
    this.shadowModified = value;
  },
});

type Contents = typeof contents;
declare module './CorvaneFile' {
  interface CorvaneFile extends Contents {
    data: string;
    /** The text as it was read. */
    initialData: string;
    compressed: boolean;
    modified: boolean;
    shadowModified: boolean;
    shadowPages: DiagramPage[] | null;
    /** The text of the shadow pages, which nobody may have asked for yet. */
    shadowData: string | null;
    shadowLabels: { id: string; name: string | null }[] | null;
  }
}
extend(CorvaneFile, contents);

Object.assign(CorvaneFile.prototype, {
  compressed: false,
  modified: false,
  shadowModified: false,
  shadowPages: null,
  shadowData: null,
  shadowLabels: null,
});
