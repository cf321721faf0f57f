/*
 * Builds the start dialog, whose buttons lead to a blank diagram, the templates or the file
 * picker, and which lists up to six recent files below. Everything is added in the constructor,
 * with a link for signing out only if the current storage has a user. init() just sets the focus,
 * which works only once the container is in the document.
 */
import plus from '@tabler/icons/outline/file-plus.svg?raw';
import folder from '@tabler/icons/outline/folder-open.svg?raw';
import template from '@tabler/icons/outline/template.svg?raw';
import { qzResources } from '../../core/util/qzResources';
import type { App } from '../App';
import { getTellingFolder } from '../App/recentFiles';
import { createIcon } from './elements';

/** What to begin with: an empty diagram, a template, one from the disk, or one of the last. */
export class SplashDialog {
  container = document.createElement('div');
  /**
   * Kept so that init() can focus it.
   */
  private readonly create: HTMLButtonElement;

  constructor(private readonly ui: App) {
    this.container.className = 'geSplashDialog';
    const buttons = document.createElement('div');
    buttons.className = 'geSplashButtons';
    this.create = this.createButton(plus, 'createNewDiagram', () => {
      // Hiding comes first here and in the next button, since afterwards it could close a dialog
      // that the action has opened.
      ui.hideDialog();
      ui.createBlankFile();
    });
    const choose = this.createButton(template, 'chooseTemplate', () => {
      ui.hideDialog();
      ui.actions.get('new')!.funct();
    });
    // Doesn't hide this dialog itself, so it is still there while the user picks a file.
    const open = this.createButton(folder, 'openExistingDiagram', () => ui.pickFile(ui.mode));
    buttons.append(this.create, choose, open);
    const icon = document.createElement('img');
    icon.className = 'geSplashIcon';
    icon.src = 'images/kestle.svg';
    // The picture is decoration; an empty text makes screen readers skip it.
    icon.alt = '';
    this.container.append(icon, buttons);
    // Without a mode there is no storage yet, and so nobody to sign out.
    const client = ui.mode ? ui.getServiceForName(ui.mode) : null;
    if (client?.getUser()) this.addLogout(() => client.logout());
    this.addRecentFiles();
    ui.addLanguageMenu(this.container, true);
  }

  init(): void {
    this.create.focus();
  }

  private createButton(icon: string, key: string, action: () => void): HTMLButtonElement {
    const button = document.createElement('button');
    button.className = 'geSplashButton';
    button.append(createIcon(icon), qzResources.get(key));
    button.addEventListener('click', action);
    return button;
  }

  /** Offers to sign out of the storage that is in use. */
  addLogout(logout: () => void): void {
    const link = document.createElement('button');
    link.type = 'button';
    link.className = 'geLink geSignOut';
    link.textContent = qzResources.get('signOut');
    // The link goes away after signing out, so it can't be used twice. If the user declines, both
    // stay as they are.
    link.addEventListener('click', () =>
      this.ui.confirm(qzResources.get('areYouSure'), () => {
        logout();
        link.remove();
      }),
    );
    this.container.append(link);
  }

  private addRecentFiles(): void {
    // The list may be missing altogether; then, as with an empty one, not even the heading is
    // added.
    const recent = this.ui.getRecent()?.slice(0, 6);
    if (!recent?.length) return;
    const title = document.createElement('h2');
    title.textContent = qzResources.get('openRecent');
    const list = document.createElement('ul');
    list.className = 'geRecentFiles';
    for (const entry of recent) {
      const item = document.createElement('button');
      // Hides the imported icon of the same name inside this loop.
      const folder = document.createElement('small');
      // Compares against the entries on show, not against all that are stored.
      folder.textContent = getTellingFolder(entry, recent);
      item.append(entry.title, folder);
      // The tooltip holds the id of the file, as title and folder may not tell two entries apart.
      item.title = entry.id;
      item.addEventListener('click', () => this.ui.openRecentEntry(entry));
      const row = document.createElement('li');
      row.append(item);
      list.append(row);
    }
    this.container.append(title, list);
  }
}
