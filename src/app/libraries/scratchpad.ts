/*
 * Opens, closes and fills a library kept in the browser's storage under one fixed title. Reading
 * it is asynchronous, so whatever needs it open is handed over as a callback that runs after
 * loading. The sidebar is wrapped as well, so that the entry of this library shows only while it
 * is open.
 */
import { extend, feature, wrap } from '../../core/compose';
import { Sidebar } from '../../editor/sidebar/Sidebar';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import type { App } from '../App/App';
import { StorageFile } from '../files/StorageFile';
import { StorageLibrary } from '../files/StorageLibrary';
import { scratchpadTitle } from '../storage/localDocuments';

/** The library that every user has, for what is needed again soon. */
const scratchpad = feature<App>()({
  isScratchpadEnabled(): boolean {
    return isLocalStorage && this.sidebar !== null;
  },

  toggleScratchpad(): void {
    if (!this.isScratchpadEnabled()) return;
    if (this.scratchpad) this.closeLibrary(this.scratchpad);
    else this.openScratchpad();
  },

  openScratchpad(done?: () => void): void {
    // Null data stands for a scratchpad that isn't stored yet, which then starts empty. `done`
    // comes after `loadLibrary` in the same guarded step, so it is skipped when loading throws.
    const open = (data: string | null): void => {
      this.tryAndHandle(() => {
        this.loadLibrary(new StorageLibrary(this, data ?? this.emptyLibraryXml, scratchpadTitle));
        done?.();
      });
    };
    StorageFile.getFileContent(this, scratchpadTitle, open, error => this.handleError(error));
  },

  /** Keeps copies of the selected cells, and opens the scratchpad for them. */
  addSelectionToScratchpad(_event?: Event): void {
    const { graph } = this.editor;
    const add = (): void => {
      // Looked up when `add` runs, because the palette may exist only once the library has loaded.
      // The selection is read at that moment too.
      const palette = this.openLibraries?.find(({ file }) => file === this.scratchpad);
      palette?.addCells(graph.getSelectionCells());
    };
    if (this.scratchpad) add();
    else this.openScratchpad(add);
  },
});

type Scratchpad = typeof scratchpad;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Scratchpad {}
}
extend(EditorUi, scratchpad);

wrap(
  Sidebar.prototype,
  'isEntryVisible',
  previous =>
    function (id) {
      return id === scratchpadTitle ? !!(this.editorUi as App).scratchpad : previous.call(this, id);
    },
);
