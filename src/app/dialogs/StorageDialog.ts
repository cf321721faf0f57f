import { qzResources } from '../../core/util/qzResources';
import { App } from '../App';

/** Asks where diagrams are saved. */
export class StorageDialog {
  container = document.createElement('div');

  constructor(ui: App, fn: () => void) {
    this.container.className = 'geStorageDialog';
    const title = document.createElement('h2');
    title.textContent = `${qzResources.get('saveDiagramsTo')}:`;
    this.container.append(title);
    const modes = [
      ...(urlParams.noDevice === '1' ? [] : [App.MODE_DEVICE]),
      ...(isLocalStorage && urlParams.browser === '1' ? [App.MODE_BROWSER] : []),
    ];
    for (const mode of modes) {
      this.addButton(ui.getTitleForService(mode), () => {
        ui.setMode(mode, true);
        fn();
      });
    }
    const later = this.addButton(qzResources.get('decideLater'), () => {
      ui.hideDialog();
      ui.createFile(ui.defaultFilename, null, null, null, null, null, null, true);
    });
    later.className = 'geLink';
  }

  private addButton(label: string, action: () => void): HTMLButtonElement {
    const button = document.createElement('button');
    button.className = 'geBtn';
    button.textContent = label;
    button.addEventListener('click', action);
    this.container.append(button);
    return button;
  }
}
