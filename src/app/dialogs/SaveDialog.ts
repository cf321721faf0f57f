/*
 * Builds a form with a name, for documents a type, and a list of places, and passes the choice on
 * when it is submitted. Each place that can be saved to has an entry under the value of its
 * option; picking a folder and resetting the recent ones are options without an entry, which
 * storageChanged() carries out instead. Both lead to a rebuild of the whole list from the recent
 * folders and the reachable storages. Scripted selections fire no change event, so updateButton()
 * has to follow them.
 */
import { qzResources } from '../../core/util/qzResources';
import { addDialogRow, createDialogButton, placeCancel } from '../../editor/ui/dialogParts';
import { Editor } from '../../editor/ui/Editor';
import { createFileTypes } from '../../editor/ui/fileTypes';
import { App } from '../App/App';
import { DOWNLOAD, NEW_WINDOW } from '../export/places';
import { decodeText } from '../storage/addresses';
import { offerFreeTitle } from './freeTitle';
import { readPickedFolder, storagePlaces } from './storagePlaces';

type Save = (input: HTMLInputElement, mode: string, folderId?: string | null) => void;

/**
 * What a place in the list stands for, found by the value of its option.
 */
interface Entry {
  option: HTMLOptionElement;
  mode: string;
  path: string | null;
  id: string | null;
  /** The place of files that go into no folder of the storage. */
  isRoot: boolean;
}

/**
 * Marks options that start an action: "pickFolder-github" opens the picker for the mode "github".
 */
const pickPrefix = 'pickFolder-';
const reset = 'reset';
const folderType = 'Folders';
const maxFolders = 5;
const maxPathLength = 40;
const dash = '\u00a0\u00a0–\u00a0\u00a0';

/**
 * 49 characters become the first 20, three dots and the last 20; up to 40 stay whole.
 */
const shorten = (path: string): string =>
  path.length > maxPathLength ? `${path.slice(0, maxPathLength / 2)}...${path.slice(-maxPathLength / 2)}` : path;

/** Asks for the name and the place of a file: a storage or a folder in it, this device, a download or a new window. */
export class SaveDialog {
  /** Where the last file was saved. */
  static lastValue: string | null = null;

  readonly container = document.createElement('form');
  readonly saveAsInput = document.createElement('input');
  readonly storageSelect = document.createElement('select');
  /**
   * Stays null if a MIME type was given, as the kind of content is fixed then.
   */
  readonly typeSelect: HTMLSelectElement | null = null;
  readonly saveBtn: HTMLButtonElement;
  /**
   * Keys are "mode" or "mode-id". Without a prototype, a key can't hit an inherited property by
   * accident, and unknown values give undefined.
   */
  entries: Record<string, Entry> = Object.create(null);
  /**
   * One object that each rebuild puts back into the list.
   */
  private readonly resetOption = new Option(qzResources.get('resetRecent'), reset);
  /**
   * What was selected when the list was last filled; the selection returns to it when a folder
   * picker is opened.
   */
  private defaultValue = '';
  private readonly disabledModes: readonly string[];

  /** Documents may change their type. Without content, somebody else makes it once the place is known. */
  constructor(
    private readonly editorUi: App,
    private readonly title: string,
    private readonly saveFn: Save,
    disabledModes?: readonly string[] | null,
    private readonly data: string | null = null,
    private readonly mimeType: string | null = null,
    private readonly base64Encoded = false,
    private readonly defaultMode: string | null = null,
  ) {
    this.disabledModes = disabledModes ?? [];
    this.container.className = 'geSaveDialog';
    this.saveAsInput.type = 'text';
    this.saveAsInput.value = title;
    this.saveAsInput.ariaLabel = qzResources.get('saveAs');
    addDialogRow(this.container, qzResources.get('saveAs')).append(this.saveAsInput);
    if (mimeType === null) {
      this.typeSelect = createFileTypes(editorUi, this.saveAsInput, Editor.diagramFileTypes);
      addDialogRow(this.container, qzResources.get('type')).append(this.typeSelect);
    }
    this.storageSelect.ariaLabel = qzResources.get('where');
    this.storageSelect.addEventListener('change', () => this.storageChanged());
    addDialogRow(this.container, qzResources.get('where')).append(this.storageSelect);

    // Needs no action of its own: as the submit button it triggers the form's submit event, which
    // Enter in the name field does, too.
    this.saveBtn = createDialogButton(qzResources.get('save'), () => {});
    this.saveBtn.type = 'submit';
    this.saveBtn.classList.add('gePrimaryBtn');
    const cancel = createDialogButton(qzResources.get('cancel'), () => editorUi.hideDialog(true));
    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    buttons.append(...placeCancel(cancel, this.saveBtn));
    this.container.append(buttons);
    this.container.addEventListener('submit', event => {
      // Otherwise the browser would send the form and leave the page.
      event.preventDefault();
      this.save();
    });
    // Needs disabledModes and the select box, and updateButton() needs the button, so both come
    // after all of these are set.
    this.addStorageEntries();
    this.updateButton();
  }

  init(): void {
    Editor.selectFilename(this.saveAsInput);
    this.avoidTakenNames();
  }

  /** Adds a place at the end of the list. Storages that this window can't reach have none. */
  addStorageEntry(
    mode: string,
    path: string | null = null,
    id: string | null = null,
    selected?: boolean,
    title?: string | null,
    entryType?: 'pick' | 'root',
  ): HTMLOptionElement | null {
    title ??= this.editorUi.getTitleForService(mode);
    // These places work without a storage client, so there is no service to look up for them.
    const needsNoClient = [App.MODE_DEVICE, App.MODE_BROWSER, DOWNLOAD, NEW_WINDOW].includes(mode);
    if (this.disabledModes.includes(mode) || !(needsNoClient || this.editorUi.getServiceForName(mode))) return null;
    // Returns before an entry is made, so save() can never take the picker for a place.
    if (entryType === 'pick') {
      const action = `${qzResources.get('pickFolder')}...`;
      const option = new Option(title + dash + action, pickPrefix + mode);
      option.title = `${title} - ${action}`;
      this.storageSelect.add(option);
      return option;
    }
    // Mode "github" with the id "team/docs" gives "github-team/docs". pickFolder() builds the same
    // key to find a new folder.
    const entryId = id ? `${mode}-${id}` : mode;
    // A place that is added again replaces its older option and moves to the end of the list.
    this.entries[entryId]?.option.remove();
    // Takes off one slash at each end: "/team/docs/" becomes "team/docs".
    const place = path?.replace(/^\/|\/$/g, '') ?? '';
    // For GitLab just the last part of the path is shown. Without a slash lastIndexOf() gives -1,
    // and the slice from 0 keeps it whole. The tooltip still has the full path.
    const shown = mode === App.MODE_GITLAB ? place.slice(place.lastIndexOf('/') + 1) : place;
    const option = new Option(shown ? title + dash + shorten(shown) : title, entryId);
    // The tooltip names the id only if it tells more than the path does.
    const isOtherId = id && decodeText(id) !== place;
    option.title = title + (place ? ` (${place})` : '') + (isOtherId ? ` [${id}]` : '');
    this.entries[entryId] = { option, mode, path, id, isRoot: entryType === 'root' };
    // Read before adding, since the browser selects the first option of an empty list by itself.
    // Unless the caller decides, the new place takes the selection only from a folder picker.
    const before = this.storageSelect.value;
    this.storageSelect.add(option);
    if (selected ?? before.startsWith(pickPrefix)) this.storageSelect.value = entryId;
    return option;
  }

  /** Selects where the last file went or, if the caller names a place, that one; else the place of new files. */
  private selectUsualPlace(): void {
    const { entries, defaultMode, disabledModes } = this;
    const usual = defaultMode ?? this.editorUi.mode;
    const places = Object.keys(entries).filter(id => entries[id].mode === usual);
    // In order of preference. The first that is in the list wins, so a last place whose storage is
    // out of reach now is passed over. If none is there, the browser's own selection stays.
    const candidates = [
      defaultMode ? null : SaveDialog.lastValue,
      places.find(id => entries[id].isRoot || id === usual) ?? places[0],
      // Without access to the files of the device, that is where downloads go.
      usual === App.MODE_DEVICE ? DOWNLOAD : null,
      disabledModes.includes(App.MODE_BROWSER) ? App.MODE_DEVICE : null,
    ];
    const chosen = candidates.find(id => id && entries[id]);
    if (chosen) this.storageSelect.value = chosen;
  }

  /** Fills the list: the folders of the last times come first. */
  addStorageEntries(): void {
    const { editorUi, storageSelect } = this;
    const recent = editorUi.getRecent(folderType) ?? [];
    for (const { mode, path, id } of recent) this.addStorageEntry(mode!, path as string, id);
    // Counts options instead of the stored folders, because those of storages out of reach added
    // none, and a separator would then stand at the top.
    const hasRecent = storageSelect.options.length > 0;
    if (hasRecent) this.addSeparator();

    for (const { mode, hasPicker, getRoot } of storagePlaces) {
      const root = editorUi.getServiceForName(mode) && getRoot?.(editorUi);
      if (root) this.addStorageEntry(mode, root.path, root.id, undefined, undefined, root.id ? 'root' : undefined);
      if (hasPicker) this.addStorageEntry(mode, null, null, undefined, undefined, 'pick');
    }
    // Holds for writing to the device and for downloads alike: if local storage isn't in use, if
    // the URL asks for the device, or if a file is open and the URL doesn't forbid it.
    const isDeviceAllowed =
      !Editor.useLocalStorage ||
      urlParams.storage === 'device' ||
      (!!editorUi.getCurrentFile() && urlParams.noDevice !== '1');
    if (isDeviceAllowed && editorUi.nativeFileSupport) this.addStorageEntry(App.MODE_DEVICE);
    if (isLocalStorage && urlParams.browser !== '0') this.addStorageEntry(App.MODE_BROWSER);
    if (isDeviceAllowed) this.addStorageEntry(DOWNLOAD, null, null, undefined, qzResources.get('download'));
    if (Editor.popupsAllowed) {
      this.addStorageEntry(NEW_WINDOW, null, null, undefined, qzResources.get('openInNewWindow'));
    }
    this.selectUsualPlace();
    if (hasRecent) {
      const { value } = storageSelect;
      this.addSeparator();
      storageSelect.add(this.resetOption);
      // The reset option may still be marked as selected from an earlier choice, and adding it
      // would then take the selection; so the value is put back.
      storageSelect.value = value;
    }
    // Happens if no usual place was found and the browser selected the first option. The empty
    // value of the placeholder has no entry and keeps the save button disabled.
    if (storageSelect.value.startsWith(pickPrefix) || storageSelect.value === reset) {
      // Opening the dialog must not start anything.
      const placeholder = new Option(`${qzResources.get('pickFolder')}...`, '', true, true);
      storageSelect.add(placeholder, 0);
      placeholder.selected = true;
    }
    this.defaultValue = storageSelect.value;
  }

  private addSeparator(): void {
    this.storageSelect.append(document.createElement('hr'));
  }

  /**
   * The entries go together with the options, as they would otherwise point to options that are no
   * longer in the list.
   */
  private rebuild(): void {
    this.storageSelect.replaceChildren();
    this.entries = Object.create(null);
    this.addStorageEntries();
  }

  pickFolder(mode: string): void {
    const use = (result: unknown): void => {
      const folder = readPickedFolder(mode, result);
      // Without a usable folder the list stays as it is, on the default that storageChanged()
      // selected.
      if (!folder) return;
      // Has to come before the rebuild, which reads the recent folders and so lists the new one.
      this.editorUi.addRecent({ mode, title: folder.path, ...folder }, folderType, maxFolders);
      const before = this.storageSelect.selectedIndex;
      this.rebuild();
      const entryId = `${mode}-${folder.id}`;
      // The entry is missing if the storage can't be reached or is disabled; the selection then
      // returns to its earlier position.
      if (this.entries[entryId]) this.storageSelect.value = entryId;
      else this.storageSelect.selectedIndex = before;
      this.updateButton();
    };
    this.editorUi.pickFolder(mode, use, true, true, true, true);
  }

  /** Some storages have an extension of their own for diagrams. */
  checkExtension(): void {
    const entry = this.entries[this.storageSelect.value];
    const type = this.typeSelect && Editor.diagramFileTypes[Number(this.typeSelect.value)];
    // Stops for the placeholder and the pickers, which have no entry, and for dialogs without a
    // choice of type.
    if (!entry || type?.extension !== 'kestle') return;
    const extension: string | null = this.editorUi.getServiceForName(entry.mode)?.extension ?? null;
    // "plan" gets the extension of the storage once; after that the name has a dot, and choosing
    // another storage leaves it alone.
    if (extension && !this.title.includes('.') && !this.saveAsInput.value.includes('.')) {
      this.saveAsInput.value += extension;
    }
  }

  storageChanged(): void {
    const { value } = this.storageSelect;
    if (value === reset) {
      this.editorUi.resetRecent(folderType);
      this.rebuild();
    } else if (value.startsWith(pickPrefix)) {
      // Goes back first, so that closing the picker without a choice leaves a place selected and
      // not the action.
      this.storageSelect.value = this.defaultValue;
      this.pickFolder(value.slice(pickPrefix.length));
    } else {
      this.checkExtension();
      this.avoidTakenNames();
    }
    this.updateButton();
  }

  private avoidTakenNames(): void {
    // Only the storage in the browser is checked for taken names here, both at the start and when
    // the place changes.
    if (this.storageSelect.value === App.MODE_BROWSER) offerFreeTitle(this.editorUi, this.saveAsInput);
  }

  private updateButton(): void {
    const { value } = this.storageSelect;
    this.saveBtn.textContent = qzResources.get([DOWNLOAD, NEW_WINDOW].includes(value) ? 'ok' : 'save');
    // Empty for the placeholder, and also if nothing is selected at all.
    this.saveBtn.disabled = !value;
  }

  private save(): void {
    const entry = this.entries[this.storageSelect.value];
    if (!entry || this.saveBtn.disabled) return;
    // Remembered before anything is written, so it holds even if saving fails or is cancelled
    // later.
    SaveDialog.lastValue = this.storageSelect.value;
    const { data, mimeType, base64Encoded, editorUi } = this;
    // Content that is already there is written to the device right here, after turning base64 into
    // a blob, and the dialog closes in the callback. In all other cases saveFn takes over,
    // including the device when there is no content yet.
    if (entry.mode === App.MODE_DEVICE && data !== null) {
      const content = base64Encoded ? editorUi.base64ToBlob(data, mimeType ?? '') : data;
      editorUi.writeNewFile(this.saveAsInput.value, content, mimeType, () => editorUi.hideDialog());
    } else this.saveFn(this.saveAsInput, entry.mode, entry.id);
  }
}
