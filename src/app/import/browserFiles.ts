import { qzResources } from '../../core/util/qzResources';
import type { EditorUi } from '../../editor/ui/EditorUi';
import type { FileWindow } from '../files/fileTypes';
import { StorageFile } from '../files/StorageFile';
import type { StoredType } from '../storage/localDocuments';

type StoreOperation = (...args: any[]) => void;

declare global {
  /** For the page in the open dialog: what the browser's store holds. Null while no dialog offers it. */
  var listBrowserFiles: StoreOperation | null;
  var openBrowserFile: StoreOperation | null;
  var deleteBrowserFile: StoreOperation | null;
  /** The chosen document belongs in a new window. */
  var openNew: boolean;
  /** What the document is chosen for. */
  var openKey: string;
}

/** Lets the open dialog show documents of the browser's store, until the returned function is called. */
export function offerBrowserFiles(window: EditorUi, type: StoredType, key: string): () => void {
  const ui = window as FileWindow;
  Object.assign(globalThis, {
    openNew: false,
    openKey: key,
    listBrowserFiles: StorageFile.listFiles.bind(null, ui, type),
    openBrowserFile: StorageFile.getFileContent.bind(null, ui),
    deleteBrowserFile: (title: string, success: () => void, error: () => void) => {
      const remove = (): void => StorageFile.deleteFile(ui, title, success, error);
      ui.ask(qzResources.get('deleteDocument', [title]), {
        ok: remove,
        okLabel: qzResources.get('delete'),
        isRisky: true,
      });
    },
  });
  return () => Object.assign(globalThis, { listBrowserFiles: null, openBrowserFile: null, deleteBrowserFile: null });
}
