import { requestSync } from './bridge';

/** The system's dialogs begin where the user was last with one of the kind. */
const keys = { open: '.lastOpenDir', save: '.lastSaveDir', export: '.lastExpDir' };

type Kind = keyof typeof keys;

export const getLastFolder = async (kind: Kind): Promise<string> =>
  localStorage.getItem(keys[kind]) || requestSync<string>('getDocumentsFolder');

export async function rememberFolder(kind: Kind, path: string): Promise<void> {
  const folder = await requestSync<string>({ action: 'dirname', path });
  try {
    localStorage.setItem(keys[kind], folder);
  } catch {
    // A full storage must not keep the file from being opened or written.
  }
}
