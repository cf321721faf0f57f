import { extend, feature, wrap } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import { App } from '../App/App';
import type { CorvaneUser } from '../files/CorvaneUser';
import { MODE_DROPBOX, MODE_GITHUB, MODE_GOOGLE, MODE_ONEDRIVE, MODE_TRELLO } from '../files/modes';
import { storageServices } from '../storage/services';
import { createAccountRows } from './accountRows';
import { createAvatar, type ShownUser } from './avatar';
import { createHeaderButton, createPanel, togglePanel } from './panel';

const signedInUser = feature<App>()({
  /** Who is signed in to a storage: the first of them, in the order in which they are offered. */
  getMainUser(): ShownUser | null {
    for (const { mode, client } of storageServices) {
      const user = mode === MODE_TRELLO ? null : this[client]?.getUser();
      if (user) return user;
    }
    return null;
  },

  /** Runs whenever somebody signs in or out, the file changes or the window gets another theme. */
  updateUserElement(): void {
    if (!this.headerButtons) return;
    this.placeHeaderButtons();
    if (!this.userElement) {
      if (!this.getMainUser()) return;
      this.userElement = this.createUserElement();
      this.headerButtons.append(this.userElement);
    }
    this.updateUserElementIcon();
  },

  createUserElement(): HTMLButtonElement {
    const button = createHeaderButton('userAvatar');
    this.userPanel = createPanel(button, 'geUserPanel', panel => panel.append(...createAccountRows(this)));
    this.destroyFunctions?.push(() => this.userPanel?.remove());
    return button;
  },

  updateUserElementIcon(): void {
    const { userElement: button } = this;
    const user = this.getMainUser();
    if (!button) return;
    button.hidden = !user;
    if (!user) {
      this.toggleUserPanel(false);
      return;
    }
    this.connectionIcon = document.createElement('img');
    this.connectionIcon.className = 'geConnectionState geAdaptiveAsset';
    this.connectionIcon.alt = '';
    button.replaceChildren(createAvatar(user, true), this.connectionIcon);
    this.updateConnectionState();
  },

  /** Tells, at the user's picture, whether others see the changes of the open file at once. */
  updateConnectionState(): void {
    const { userElement: button, connectionIcon: icon } = this;
    if (!button || !icon) return;
    const file = this.getCurrentFile();
    const isRealtime = !!file?.isRealtimeEnabled() && file.isRealtimeSupported();
    const problem = isRealtime ? this.getNetworkStatus() : null;
    const status = isRealtime ? ` (${problem ?? qzResources.get('online')})` : '';
    button.title = button.ariaLabel = `${this.getMainUser()?.displayName ?? ''}${status}`;
    // Windows with a toolbar show problems there.
    icon.hidden = !isRealtime || !this.buttonContainer;
    icon.src = problem ? Editor.syncProblemImage : Editor.syncImage;
  },

  toggleUserPanel(state?: boolean): void {
    if (this.userPanel) togglePanel(this.userPanel, state);
  },

  hideUserPanel(): void {
    this.toggleUserPanel(false);
  },
});

type SignedInUser = typeof signedInUser;
declare module '../App/App' {
  interface App extends SignedInUser {
    userElement: HTMLButtonElement | null;
    userPanel: HTMLElement | null;
    /** Part of the user button. */
    connectionIcon: HTMLImageElement | null;
  }
  namespace App {
    /** The picture of users who have neither a picture nor a name. */
    let defaultUserPicture: string;
  }
}
extend(App, signedInUser);

/** Storages whose users also sign what they write into documents that are kept elsewhere. */
const authorModes = [MODE_GOOGLE, MODE_ONEDRIVE, MODE_DROPBOX, MODE_GITHUB];

wrap(
  App.prototype,
  'getCurrentUser',
  previous =>
    function (): CorvaneUser | null {
      const inFile = previous.call(this);
      if (inFile) return inFile;
      for (const mode of authorModes) {
        const user = this.getServiceForName(mode)?.getUser();
        if (user) return user;
      }
      return null;
    },
);

Object.assign(App.prototype, { userElement: null, userPanel: null, connectionIcon: null });
App.defaultUserPicture = Editor.userImage;
