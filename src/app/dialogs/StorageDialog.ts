/*
 * Builds the dialog in which the user picks where diagrams are kept. The constructor does the
 * work: it fills a grid with buttons for the places that pass isOffered, adds a button that starts
 * a temporary document instead, and lets a timer add a hint if the drive's client stays away. A
 * click on a place waits for whenClientReady, sets the mode and then calls the function the caller
 * passed in. Callers show the dialog through its container.
 */
import browser from '@tabler/icons/outline/browser.svg?raw';
import device from '@tabler/icons/outline/device-desktop.svg?raw';
import { qzResources } from '../../core/util/qzResources';
import { App } from '../App';
import { getService, isServiceOn } from '../storage/services';
import { createIcon } from './elements';

/** In the order in which they are offered. */
const places = [
  ...[App.MODE_GOOGLE, App.MODE_ONEDRIVE, App.MODE_DEVICE, App.MODE_BROWSER],
  ...[App.MODE_DROPBOX, App.MODE_GITHUB, App.MODE_GITLAB, App.MODE_TRELLO, App.MODE_HOLDBAY],
];

/**
 * Modes without an entry here take their logo from getService, so each of them must have a service
 * there.
 */
const ownLogos: Record<string, string> = { [App.MODE_DEVICE]: device, [App.MODE_BROWSER]: browser };

/** How long the client of the drive may take, in milliseconds. */
const missingDelay = 5000;

/** Asks where diagrams are saved. */
export class StorageDialog {
  container = document.createElement('div');

  constructor(
    private readonly ui: App,
    private readonly fn: () => void,
    rowLimit = 2,
  ) {
    this.container.className = 'geStorageDialog';
    const title = document.createElement('h2');
    title.textContent = `${qzResources.get('saveDiagramsTo')}:`;
    const buttons = document.createElement('div');
    buttons.className = 'geSplashButtons';
    // Despite its name, rowLimit is the number of columns: with 2, all nine places would fill five
    // rows.
    buttons.style.gridTemplateColumns = `repeat(${rowLimit}, 1fr)`;
    this.container.append(title, buttons);
    for (const mode of places) if (this.isOffered(mode)) buttons.append(this.createButton(mode));
    const later = document.createElement('button');
    later.type = 'button';
    later.className = 'geLink';
    later.textContent = qzResources.get('decideLater');
    later.addEventListener('click', () => {
      // This way out neither sets a mode nor calls fn.
      ui.hideDialog();
      ui.createDocument(ui.defaultFilename, { tempFile: true });
    });
    this.container.append(later);
    this.warnOfMissingDrive();
  }

  /** Some browsers and networks block what the client needs. */
  private warnOfMissingDrive(): void {
    const helpUrl = globalThis.CORVANE_CONFIG?.services?.[App.MODE_GOOGLE]?.helpUrl;
    if (!helpUrl || !isServiceOn(getService(App.MODE_GOOGLE)!)) return;
    window.setTimeout(() => {
      // By now the client may have arrived or the dialog may have been closed; either makes the
      // hint pointless.
      if (this.ui.drive || !this.container.isConnected) return;
      const link = document.createElement('a');
      Object.assign(link, { href: helpUrl, target: '_blank', rel: 'noopener', className: 'geDialogHint' });
      link.textContent = qzResources.get('googleDriveMissingClickHere');
      this.container.append(link);
    }, missingDelay);
  }

  private isOffered(mode: string): boolean {
    if (mode === App.MODE_DEVICE) return urlParams.noDevice !== '1';
    // Local storage alone isn't enough: one of the two URL parameters must also be 1.
    if (mode === App.MODE_BROWSER) return isLocalStorage && (urlParams.browser === '1' || urlParams.offline === '1');
    return this.ui.isModeEnabled(mode);
  }

  private createButton(mode: string): HTMLButtonElement {
    const { ui } = this;
    const button = document.createElement('button');
    button.type = 'button';
    button.className = 'geSplashButton';
    button.append(createIcon(ownLogos[mode] ?? getService(mode)!.logo), ui.getTitleForService(mode));
    const choose = (): void => {
      // The mode is set first, so that fn already finds the chosen one.
      ui.setMode(mode, true);
      this.fn();
    };
    button.addEventListener('click', () => ui.whenClientReady(mode, choose));
    return button;
  }
}
