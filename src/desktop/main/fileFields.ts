import path from 'node:path';
import { getDocumentsFolder } from '../platform/folders';
import { showOpenDialog } from '../platform/nativeDialogs';
import type { EditorWindow } from './EditorWindow';

const pictures = ['png', 'jpg', 'jpeg', 'gif', 'svg', 'webp', 'bmp'];

/** Where the user was last with a dialog of this kind. */
let folder: string | null = null;

/**
 * Fields for files, as those of "Import", ask by the same dialog as "Open": on Linux, the browser's own one takes Enter and
 * a double-click on a file for "Cancel".
 */
export async function answerFileFields(
  window: EditorWindow,
  withDialog: <T>(dialog: () => Promise<T>) => Promise<T | null>,
): Promise<void> {
  if (process.platform !== 'linux') return;
  const { session } = window;
  const choose = async (backendNodeId: number, isMultiple: boolean): Promise<void> => {
    const { node } = await session.send('DOM.describeNode', { backendNodeId });
    const [title, image] = await window.run(() =>
      ['open', 'image'].map(key => (globalThis as any).qzResources.get(key) as string),
    );
    const filters = node.attributes.includes('image/*') ? [{ name: image, extensions: pictures }] : [];
    const defaultPath = `${folder ?? getDocumentsFolder()}/`;
    const files = await withDialog(() => showOpenDialog(window, { title, defaultPath, filters, isMultiple }));
    if (!files?.length) return;
    folder = path.dirname(files[0]);
    await session.send('DOM.setFileInputFiles', { files, backendNodeId });
  };
  session.on('Page.fileChooserOpened', ({ backendNodeId, mode }) => {
    choose(backendNodeId, mode === 'selectMultiple').catch(console.error);
  });
  await session.send('Page.setInterceptFileChooserDialog', { enabled: true });
}
