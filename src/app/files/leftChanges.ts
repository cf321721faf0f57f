import type { PagePatch } from '../../editor/diff/patchFormat';
import { Editor } from '../../editor/ui/Editor';
import type { EditorUi } from '../../editor/ui/EditorUi';

/**
 * Changes of documents in the browser that windows had no time to merge before they closed. They lie beside the drafts
 * until a window that shows the document takes them up.
 */
export const leftStore = 'objects';

const getPrefix = (title: string): string => `.left_${title}\n`;

/** Keeps changes, which hold those of the records that this window has taken up. */
export function leaveChanges(ui: EditorUi, title: string, changes: PagePatch, takenRecords: string[]): void {
  ui.writeDatabase([leftStore], transaction => {
    const store = transaction.objectStore(leftStore);
    store.put({ key: getPrefix(title) + Editor.guid(), data: JSON.stringify(changes) });
    for (const key of takenRecords) store.delete(key);
    // A page that is being left has no time to wait for the answers
    transaction.commit();
  });
}

/** Gives the keys of the records. */
export function findLeftChanges(ui: EditorUi, title: string, use: (keys: string[]) => void): void {
  const select = (keys: IDBValidKey[]): void => use(keys.map(String).filter(key => key.startsWith(getPrefix(title))));
  ui.getDatabaseItemKeys(select, null, leftStore);
}

/** Otherwise they would come into the next document of that title. */
export function forgetLeftChanges(ui: EditorUi, title: string): void {
  findLeftChanges(ui, title, keys => {
    for (const key of keys) ui.removeDatabaseItem(key, null, null, leftStore);
  });
}
