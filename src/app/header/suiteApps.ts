/*
 * Puts a button in the header that drops down links to the other programs of the suite.
 * updateAppsElement creates the button and its panel once, then asks holdBay which modules the
 * user may open, and hides the button when there are none. The panel doesn't keep that answer: it
 * asks again whenever it opens and builds its links from what comes back. Errors of both requests
 * go to handleError.
 */
import appsIcon from '@tabler/icons/outline/grid-dots.svg?raw';
import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { App } from '../App/App';
import type { SuiteModule } from '../storage/holdbay/HoldbayClient/HoldbayClient';
import { createHeaderButton, createPanel, togglePanel } from './panel';

function createAppLink({ url, title, icon }: SuiteModule): HTMLElement {
  const link = document.createElement('a');
  link.className = 'appLink';
  link.href = url;
  link.target = '_blank';
  link.rel = 'noopener noreferrer';
  const image = document.createElement('img');
  image.src = icon;
  image.alt = '';
  const text = document.createElement('span');
  text.className = 'appText';
  text.textContent = title;
  link.append(image, text);
  return link;
}

/** Leads to the other programs of the suite that the cloud disk belongs to. */
const suiteApps = feature<App>()({
  /** Shows the button to whoever may open something there. */
  updateAppsElement(): void {
    const { holdBay, headerButtons } = this;
    if (!holdBay || !headerButtons) return;
    if (!this.appsElement) {
      this.appsElement = this.createAppsElement();
      // The user's picture is appended to the same container, so this button comes before it,
      // whichever of the two is created first.
      headerButtons.prepend(this.appsElement);
    }
    const button = this.appsElement;
    const show = (modules: Map<string, SuiteModule>): void => {
      button.hidden = !modules.size;
    };
    holdBay.getModulesAccess(show, (error: unknown) => this.handleError(error));
  },

  createAppsElement(): HTMLButtonElement {
    const button = createHeaderButton('geButton userApps', appsIcon);
    button.title = button.ariaLabel = qzResources.get('suiteApps');
    // Stays hidden until getModulesAccess reports at least one module, and so also when the
    // request fails.
    button.hidden = true;
    this.appsPanel = createPanel(button, 'appsDialog', panel => {
      const fill = (modules: Map<string, SuiteModule>): void =>
        panel.append(...[...modules.values()].map(createAppLink));
      this.holdBay.getModulesAccess(fill, (error: unknown) => this.handleError(error));
    });
    // createPanel puts the panel into the document's body, so removing the header alone would
    // leave it behind.
    this.destroyFunctions?.push(() => this.appsPanel?.remove());
    return button;
  },

  toggleAppsPanel(state?: boolean): void {
    if (this.appsPanel) togglePanel(this.appsPanel, state);
  },
});

type SuiteApps = typeof suiteApps;
declare module '../App/App' {
  interface App extends SuiteApps {
    appsElement: HTMLButtonElement | null;
    appsPanel: HTMLElement | null;
  }
}
extend(App, suiteApps);
Object.assign(App.prototype, { appsElement: null, appsPanel: null });
