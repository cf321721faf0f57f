/*
 * Offers the libraries of the surrounding page in a dialog and brings the open ones in line with
 * the user's choice. Ids from the settings are decoded into records, which tick the boxes and
 * serve as the state to compare with. Applying the dialog passes the ticked and the formerly open
 * records on, and their difference decides what is closed and what is fetched from the host.
 */
import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { createDialogButtons, createDialogTitle } from '../../editor/ui/dialogParts';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import type { App } from '../App/App';
import { isEmbedded } from '../embed/hostChannel';
import '../embed/remoteInvoke';
import { type LibraryRecord, RemoteLibrary } from '../files/RemoteLibrary';
import { qzSettings } from '../start/qzSettings';

/**
 * Turns the two callbacks of `remoteInvoke` into a promise, so that a failure reported by the host
 * reaches callers as a rejection.
 */
const askHost = <T>(app: App, name: string, args: unknown[] | null): Promise<T> =>
  new Promise((resolve, reject) => app.remoteInvoke(name, args, null, resolve, reject));

/** Only pages that surround the editor offer libraries. */
export const hasHost = (): boolean => isEmbedded;

/** The record in an id such as those of the settings; null for other ids. */
export function readRemoteId(id: string): LibraryRecord | null {
  if (!id.startsWith('R')) return null;
  try {
    // The text after the "R" is an encoded JSON array: one that decodes to `["a1","Icons","x"]`
    // gives id "a1", title "Icons" and download address "x". Broken escapes, broken JSON and
    // values that can't be destructured, such as a number, all throw and end as null.
    const [libraryId, title, downloadUrl] = JSON.parse(decodeURIComponent(id.slice(1)));
    return { id: libraryId, title, downloadUrl };
  } catch {
    return null;
  }
}

export async function fetchRemoteLibrary(app: App, record: LibraryRecord): Promise<RemoteLibrary> {
  const data = await askHost<string>(app, 'getFileContent', [record.downloadUrl]);
  return new RemoteLibrary(app, data, record);
}

const remoteLibraries = feature<App>()({
  /** Lets the user choose among the libraries that the surrounding page offers. */
  showRemotelyStoredLibrary(title: string): void {
    // Keyed by library id, so an id that is stored twice counts once, with its last record.
    const open = new Map(
      qzSettings.getCustomLibraries().flatMap(id => {
        const record = readRemoteId(id);
        return record ? [[record.id, record] as const] : [];
      }),
    );
    // The boxes change this copy, while `open` stays as it was for the comparison. An open library
    // that the host no longer lists gets no box, so it stays in both maps and is neither closed
    // nor loaded again.
    const chosen = new Map(open);
    const container = document.createElement('div');
    container.className = 'geRemoteLibraries';
    const list = document.createElement('div');
    const busy = document.createElement('img');
    busy.src = Editor.spinImage;
    busy.alt = qzResources.get('loading');
    list.append(busy);

    const show = (libraries: LibraryRecord[]): void => {
      // Setting the text also removes the spinning image, so it has to come before the boxes are
      // added.
      list.textContent = libraries.length ? '' : qzResources.get('noLibraries');
      for (const library of libraries) {
        const box = this.addCheckbox(list, library.title, open.has(library.id));
        box.addEventListener('change', () => {
          if (box.checked) chosen.set(library.id, library);
          else chosen.delete(library.id);
        });
      }
    };
    askHost<LibraryRecord[]>(this, 'getCustomLibraries', null).then(show, error => {
      const message = error?.message;
      list.textContent = message ? `${qzResources.get('error')}: ${message}` : qzResources.get('unknownError');
    });
    const apply = (): void => void this.openRemoteLibraries([...chosen.values()], [...open.values()]);
    const buttons = createDialogButtons(this, qzResources.get('ok'), apply);
    container.append(createDialogTitle(title), list, buttons);
    this.openDialog(container, { width: 340, height: 390, ignoreBgClick: true });
  },

  /** Opens what is chosen and closes what isn't any more. */
  async openRemoteLibraries(chosen: LibraryRecord[], open: LibraryRecord[]): Promise<void> {
    // Compares ids, as records from the host and from the settings are different objects even for
    // the same library.
    const isIn = (records: LibraryRecord[], { id }: LibraryRecord): boolean => records.some(record => record.id === id);
    for (const record of open) {
      if (!isIn(chosen, record)) this.closeLibrary(new RemoteLibrary(this, '', record));
    }
    // With A and B open and B and C chosen, A has been closed above, C is loaded here and B is
    // left alone.
    const wanted = chosen.filter(record => !isIn(open, record));
    if (!wanted.length || !this.spinner.spin(document.body, qzResources.get('loading'))) return;
    const load = async (record: LibraryRecord): Promise<void> => {
      // Each load handles its own failure, so one broken library doesn't keep the others from
      // opening, and the spinner is still stopped after the last.
      try {
        this.loadLibrary(await fetchRemoteLibrary(this, record));
        this.showSidebar();
      } catch (error) {
        this.handleError(error, qzResources.get('errorLoadingFile'));
      }
    };
    await Promise.all(wanted.map(load));
    this.spinner.stop();
  },
});

type RemoteLibraries = typeof remoteLibraries;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends RemoteLibraries {}
}
extend(EditorUi, remoteLibraries);
