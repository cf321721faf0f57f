/*
 * Builds a form that collects a filename and hands it, with a storage mode, to the callback of its
 * owner. Submitting passes null, the button for a new window passes `NEW_WINDOW`, and the button
 * of a storage passes its mode after `change` has adjusted the extension; all of them end in
 * `create`. Storages whose client isn't on `App` yet start disabled and wait for `clientLoaded` or
 * the timeout. Of the buttons, only Cancel closes the dialog itself.
 */
import browser from '@tabler/icons/outline/browser.svg?raw';
import device from '@tabler/icons/outline/device-desktop.svg?raw';
import { qzResources } from '../../core/util/qzResources';
import { createDialogButton, createDialogTitle, placeCancel } from '../../editor/ui/dialogParts';
import { Editor } from '../../editor/ui/Editor';
import { Spinner } from '../../editor/ui/Spinner';
import { App } from '../App/App';
import { NEW_WINDOW } from '../export/places';
import { storageServices } from '../storage/services';
import { createIcon } from './elements';

/** Gets the name and the storage; null for the usual one. */
type Create = (filename: string, mode: string | null) => void;

/** How long the client of a storage may take to load, in milliseconds. */
const clientTimeout = 30_000;

/** How many storages stand side by side: more where there are many of them. */
function getRowLimit(ui: App): number {
  // Up to 4 storages make rows of 2, 5 or 6 make rows of 3, and 7 or more make rows of 4. A
  // service count of 4 with local storage is 5, hence 3 in a row.
  const count = ui.getServiceCount(true) + (isLocalStorage ? 1 : 0);
  if (count <= 4) return 2;
  return count > 6 ? 4 : 3;
}

/** Asks for the name of a new file and, with a button for each, for the storage that it goes to. */
export class CreateDialog {
  /**
   * A form, so that Enter in the name field submits it just as the button does.
   */
  readonly container = document.createElement('form');
  private readonly nameInput = document.createElement('input');
  private readonly buttons = document.createElement('div');

  constructor(
    private readonly editorUi: App,
    private readonly title: string,
    private readonly createFn: Create,
    cancelFn?: (() => void) | null,
    dlgTitle?: string | null,
    btnLabel?: string | null,
    private readonly overrideExtension = true,
    allowBrowser = false,
    allowTab = false,
    _helpLink?: string | null,
    private readonly showButtons = true,
    rowLimit = getRowLimit(editorUi),
  ) {
    this.container.className = 'geCreateDialog';
    this.nameInput.type = 'text';
    this.nameInput.value = title;
    this.nameInput.ariaLabel = qzResources.get('filename');
    this.buttons.className = 'geSplashButtons';
    this.buttons.style.gridTemplateColumns = `repeat(${rowLimit}, minmax(0, 1fr))`;
    this.container.append(createDialogTitle(dlgTitle ?? qzResources.get('create')), this.nameInput);
    if (showButtons) {
      this.container.append(this.buttons);
      this.addStorages(allowBrowser);
    }
    const cancel = createDialogButton(qzResources.get('cancel'), () => {
      editorUi.hideDialog(true);
      cancelFn?.();
    });
    // Does nothing on its own: as the submit button it triggers the listener below, so a click and
    // Enter share one path and create once.
    const create = createDialogButton(btnLabel ?? qzResources.get('create'), () => {});
    create.type = 'submit';
    create.classList.add('gePrimaryBtn');
    const row = document.createElement('div');
    row.className = 'geDialogButtons';
    const open = createDialogButton(qzResources.get('openInNewWindow'), () => this.create(NEW_WINDOW));
    row.append(...placeCancel(cancel, ...(allowTab ? [open] : []), create));
    this.container.append(row);
    this.container.addEventListener('submit', event => {
      // Without this the browser would send the form and load a page in place of the program.
      event.preventDefault();
      this.create(null);
    });
  }

  init(): void {
    Editor.selectFilename(this.nameInput);
  }

  private addStorages(allowBrowser: boolean): void {
    const { editorUi } = this;
    for (const { mode, client, logo } of storageServices) {
      if (editorUi.isModeEnabled(mode)) this.addLogo(logo, editorUi.getTitleForService(mode), mode, client);
    }
    if (urlParams.noDevice !== '1') {
      this.addLogo(device, editorUi.getTitleForService(App.MODE_DEVICE), App.MODE_DEVICE);
    }
    if (allowBrowser && isLocalStorage) {
      this.addLogo(browser, editorUi.getTitleForService(App.MODE_BROWSER), App.MODE_BROWSER);
    }
  }

  /** Adds a storage. One whose client is still loading waits for it, and goes when it doesn't come. */
  addLogo(img: string, title: string, mode: string, clientName?: (typeof storageServices)[number]['client']): void {
    const { editorUi } = this;
    const button = document.createElement('button');
    button.type = 'button';
    button.className = 'geSplashButton geBaseButton';
    button.append(createIcon(img), title);
    const activate = (): void =>
      button.addEventListener('click', () => {
        // Has to come first, as `create` reads the name from the field that this changes.
        this.change(mode);
        this.create(mode);
      });
    if (clientName && !editorUi[clientName]) {
      const spinner = new Spinner(clientTimeout);
      button.disabled = true;
      spinner.spin(button);
      // Ends the waiting for both outcomes: the timer and the listener each stop the other, so a
      // button is either enabled or hidden.
      const finish = (): void => {
        window.clearTimeout(timer);
        editorUi.removeListener(check);
        spinner.stop();
      };
      const check = (): void => {
        // The event may be about another client; as long as this one is missing, the button goes
        // on waiting.
        if (!editorUi[clientName]) return;
        finish();
        button.disabled = false;
        activate();
      };
      const timer = window.setTimeout(() => {
        finish();
        // The listener is gone by now, so a client that loads later doesn't bring the button back.
        button.hidden = true;
      }, clientTimeout);
      // Added once `timer` has its value, which `finish` needs to clear it.
      editorUi.addListener('clientLoaded', check);
    } else activate();
    this.buttons.append(button);
  }

  /** Gives the name the extension that the storage uses. */
  change(newMode: string): void {
    const { value } = this.nameInput;
    const dot = value.lastIndexOf('.');
    // A title that came with an extension keeps it, and so does a name with a dot while the
    // storage buttons are shown. Past this line, a dot can be there only when `showButtons` is
    // false.
    if (!this.overrideExtension || this.title.includes('.') || (this.showButtons && dot >= 0)) return;
    const own = newMode === App.MODE_DEVICE ? '.kestle' : '';
    const extension: string = this.editorUi.getServiceForName(newMode)?.extension ?? own;
    // For the device, `Plan` becomes `Plan.kestle` unless a service names another extension. Where
    // a dot is left, what follows the last one is replaced: `a.b.c` keeps `a.b`.
    this.nameInput.value = (dot >= 0 ? value.slice(0, dot) : value) + extension;
  }

  private create(mode: string | null): void {
    // A blank name does nothing, except for a new window. Spaces are trimmed for this test alone;
    // the callback gets the name as typed.
    if (this.nameInput.value.trim() || mode === NEW_WINDOW) this.createFn(this.nameInput.value, mode);
  }
}
