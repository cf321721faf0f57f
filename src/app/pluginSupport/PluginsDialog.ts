/*
 * Shows a dialog for ticking registered plug-ins and, where a folder is given, adding files of the
 * user's own. The constructor sorts the stored entries into registered names and own ones, and the
 * rows are drawn from these collections. Ticks, additions and removals change only the collections
 * until the user applies them. Then the files are installed or uninstalled first, and the new list
 * is saved after that.
 */
import trash from '@tabler/icons/outline/trash.svg?raw';
import { qzResources } from '../../core/util/qzResources';
import { createDialogButton, createDialogTitle, placeCancel } from '../../editor/ui/dialogParts';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { createIcon } from '../dialogs/elements';
import { qzSettings } from '../start/qzSettings';
import { getRegisteredName, onlinePlugins, pluginRegistry, userPlugins } from './registry';

/** Where the program keeps plug-ins that users bring along. */
export interface PluginFolder {
  /** Asks for a file; null when the user has thought better of it. */
  choose(): Promise<string | null>;
  /** Keeps a copy of a file, in place of an older one with its name. */
  install(file: string): Promise<unknown>;
  uninstall(name: string): Promise<unknown>;
}

/**
 * Splits at both kinds of slash, so "C:\tools\grid.js" and "/tools/grid.js" both give "grid.js".
 */
const fileName = (path: string): string => path.split(/[\\/]/).pop()!;

/** Lets the user choose plug-ins. The next start loads them. */
class PluginsDialog {
  readonly container = document.createElement('div');
  private readonly list = document.createElement('div');
  /**
   * Holds registered names, not paths. A name that userPlugins lacks gets no row but stays in
   * here, so applying keeps it.
   */
  private readonly chosen = new Set<string>();
  /** The user's own plug-ins: those that are there already have no file to install. */
  private readonly own = new Map<string, string | null>();
  /**
   * Names whose rows were deleted. A name can be in own again if a file with that name was added
   * afterwards.
   */
  private readonly removed = new Set<string>();

  constructor(
    private readonly editorUi: EditorUi,
    private readonly folder: PluginFolder | null = null,
  ) {
    for (const entry of qzSettings.getPlugins()) {
      // Stored entries of registered plug-ins are paths, which are turned back into names here; an
      // entry without a registered name is kept as it stands.
      const name = getRegisteredName(entry);
      if (name) this.chosen.add(name);
      else this.own.set(entry, null);
    }
    this.container.className = 'gePluginsDialog';
    this.list.className = 'gePluginList';
    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    if (folder) {
      const add = createDialogButton(qzResources.get('addPluginFile'), () => this.addFile(folder));
      add.classList.add('gePluginFile');
      buttons.append(add);
    }
    const apply = createDialogButton(qzResources.get('apply'), () => this.apply());
    apply.classList.add('gePrimaryBtn');
    const cancel = createDialogButton(qzResources.get('cancel'), () => editorUi.hideDialog(true));
    buttons.append(...placeCancel(cancel, apply));
    this.container.append(createDialogTitle(qzResources.get('plugins')), this.list, buttons);
    this.refresh();
  }

  /**
   * Builds all rows anew from the collections, so ticks survive when a file is added or removed.
   */
  private refresh(): void {
    // On Electron, plug-ins in onlinePlugins are left out unless they were already chosen; those
    // stay visible so that the user can untick them.
    const offered = userPlugins.filter(name => !(qzIsElectron && onlinePlugins.has(name)) || this.chosen.has(name));
    this.list.replaceChildren(
      ...[...this.own.keys()].map(name => this.createOwnRow(name)),
      ...offered.map(name => this.createRow(name)),
    );
  }

  private createRow(name: string): HTMLElement {
    const row = document.createElement('label');
    const box = document.createElement('input');
    box.type = 'checkbox';
    box.checked = this.chosen.has(name);
    box.addEventListener('change', () => (box.checked ? this.chosen.add(name) : this.chosen.delete(name)));
    row.append(box, qzResources.get(`${name}Plugin`));
    return row;
  }

  private createOwnRow(name: string): HTMLElement {
    const row = document.createElement('div');
    const title = document.createElement('span');
    title.textContent = title.title = name;
    const remove = document.createElement('button');
    remove.type = 'button';
    remove.title = qzResources.get('delete');
    remove.append(createIcon(trash));
    remove.addEventListener('click', () => {
      // Only noted here. The file itself is touched when the user applies the changes, so
      // cancelling leaves it in place.
      this.removed.add(name);
      this.own.delete(name);
      this.refresh();
    });
    row.append(title, remove);
    return row;
  }

  private async addFile(folder: PluginFolder): Promise<void> {
    try {
      const file = await folder.choose();
      if (!file) return;
      // Keyed by file name: a second file with the same name takes the place of the first, also of
      // one that is already installed.
      this.own.set(fileName(file), file);
      this.refresh();
    } catch (error) {
      this.editorUi.handleError(error);
    }
  }

  /**
   * Brings the folder in line with the collections, one file after another. The first failure ends
   * it and reaches apply.
   */
  private async changeFiles(folder: PluginFolder): Promise<void> {
    for (const [name, file] of this.own) {
      if (!file) continue;
      await folder.install(file);
      // Marks the file as installed, so that applying again after a later failure doesn't install
      // it twice. Setting a key that the map already has is harmless during the loop.
      this.own.set(name, null);
    }
    // A name that was deleted and then added again is in own, so the copy just installed isn't
    // uninstalled.
    for (const name of this.removed) if (!this.own.has(name)) await folder.uninstall(name);
  }

  private async apply(): Promise<void> {
    const { editorUi, folder, chosen } = this;
    try {
      // Comes before the settings are changed: if a file fails, the stored list stays as it was
      // and the dialog stays open with the error reported.
      if (folder) await this.changeFiles(folder);
      // Walks the registry rather than the set, so paths are saved in the registry's order, not in
      // the order of ticking. Own plug-ins follow under their file names.
      const entries = Object.entries(pluginRegistry)
        .filter(([name]) => chosen.has(name))
        .map(([, path]) => path);
      qzSettings.setPlugins([...entries, ...this.own.keys()]);
      qzSettings.save();
      editorUi.hideDialog();
      editorUi.alert(qzResources.get('restartForChangeRequired'));
    } catch (error) {
      editorUi.handleError(error);
    }
  }
}

export function showPlugins(editorUi: EditorUi, folder?: PluginFolder | null): void {
  const dialog = new PluginsDialog(editorUi, folder);
  editorUi.openDialog(dialog.container, {
    width: 380,
    height: 500,
    noScroll: true,
    ignoreBgClick: true,
  });
}
