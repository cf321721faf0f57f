/*
 * Describes where files can go in each outside storage, and brings the different answers of the
 * folder pickers into one form, a path to show and an id to save with. Callers take the starting
 * folder from `storagePlaces` and, after a choice, pass the picker's answer with the same mode to
 * `readPickedFolder`.
 */
import { qzResources } from '../../core/util/qzResources';
import type { App } from '../App/App';
import * as modes from '../files/modes';
import { decodeText } from '../storage/addresses';
import { type DriveItem, getIdOf } from '../storage/oneDrive/items';

interface Folder {
  path: string;
  id: string | null;
}

interface PickedFolder extends Folder {
  id: string;
}

interface StoragePlace {
  mode: string;
  /** The user can choose a folder of the storage. */
  hasPicker: boolean;
  /** Where files go without one. */
  getRoot?(app: App): Folder;
}

const readItem = (item: DriveItem): PickedFolder => ({ path: item.name, id: getIdOf(item) });

/** The outside storages in the order in which they are offered. */
export const storagePlaces: StoragePlace[] = [
  { mode: modes.MODE_GOOGLE, hasPicker: true, getRoot: () => ({ path: qzResources.get('myDrive'), id: 'root' }) },
  { mode: modes.MODE_ONEDRIVE, hasPicker: true, getRoot: app => readItem(app.oneDrive.getRootItem()) },
  { mode: modes.MODE_DROPBOX, hasPicker: false, getRoot: app => ({ path: `Apps${app.dropbox.appPath}`, id: null }) },
  { mode: modes.MODE_GITHUB, hasPicker: true },
  { mode: modes.MODE_GITLAB, hasPicker: true },
  { mode: modes.MODE_TRELLO, hasPicker: false, getRoot: () => ({ path: '', id: null }) },
  { mode: modes.MODE_HOLDBAY, hasPicker: true },
];

/** What the pickers of the storages answer. */
const readers: Record<string, (result: any) => PickedFolder | null> = {
  // An answer may have no `docs`, or list things other than folders. The first folder counts, and
  // without one nothing has been picked.
  [modes.MODE_GOOGLE]: ({ docs }) => {
    const folder = docs?.find(({ type }: { type: string }) => type === 'folder');
    return folder ? { path: folder.name, id: folder.id } : null;
  },
  [modes.MODE_ONEDRIVE]: ({ value }) => (value?.length ? readItem(value[0]) : null),
  // The path is decoded for display alone: the id stays as the picker gave it.
  [modes.MODE_GITHUB]: path => ({ path: decodeText(path), id: path }),
  [modes.MODE_GITLAB]: path => ({ path: decodeText(path), id: path }),
  [modes.MODE_TRELLO]: id => ({ path: '', id }),
  [modes.MODE_HOLDBAY]: ({ name, id }) => ({ path: name, id }),
};

/**
 * Gives null for an empty answer and for a mode without a reader, such as Dropbox. `Object.hasOwn`
 * keeps inherited names such as 'toString' from being called as readers.
 */
export const readPickedFolder = (mode: string, result: unknown): PickedFolder | null =>
  result && Object.hasOwn(readers, mode) ? readers[mode](result) : null;
