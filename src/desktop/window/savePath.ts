import { toFilename } from '../../app/files/writtenContent';
import { qzResources } from '../../core/util/qzResources';
import type { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { requestSync } from './bridge';
import { baseName } from './readDiagram';

export interface SaveDialog {
  title: string;
  folder: string;
  /** The name to begin with. */
  name: string;
  filters: { name: string; extensions: string[] }[];
  /** The name of all types together, for dialogs that offer no choice. */
  allTypes?: string;
  /** Adds the ending that the user left out. */
  complete: (path: string) => string;
}

/** Asks for a place to save at; null when the user cancels. */
export async function askForPath(
  ui: EditorUi,
  { folder, name, complete, ...dialog }: SaveDialog,
): Promise<string | null> {
  const defaultPath = `${folder}/${toFilename(name)}`;
  const path = await requestSync<string | null>({ action: 'showSaveDialog', defaultPath, ...dialog });
  if (!path) return null;
  const fullPath = complete(path);
  // The system has asked before it replaces a file, but only one of the name that the user typed.
  return fullPath === path || (await mayReplace(ui, fullPath)) ? fullPath : null;
}

async function mayReplace(ui: EditorUi, path: string): Promise<boolean> {
  if (!(await requestSync<boolean>({ action: 'checkFileExists', pathParts: [path] }))) return true;
  const question = qzResources.get('replaceIt', [baseName(path)]);
  return new Promise(resolve => {
    const okLabel = qzResources.get('replace');
    ui.ask(question, {
      ok: () => resolve(true),
      cancel: () => resolve(false),
      okLabel,
      closable: false,
      isRisky: true,
    });
  });
}
