/*
 * Builds the rows that show where a user is signed in: one for the current user of a storage
 * service and, for Google, one for each other remembered account. The users come from the clients
 * held by the app, and clicks lead on to signOut or switchAccount. Both go through leaveAccount,
 * so an open document of that service is left before the account changes.
 */
import { qzResources } from '../../core/util/qzResources';
import type { App } from '../App/App';
import { MODE_GOOGLE } from '../files/modes';
import { type StorageService, storageServices } from '../storage/services';
import { createAvatar, type ShownUser } from './avatar';

function createText(className: string, text: string): HTMLElement {
  const line = document.createElement('span');
  line.className = className;
  line.textContent = text;
  return line;
}

function fillRow(row: HTMLElement, app: App, { mode }: StorageService, user: ShownUser, isDefault = false): void {
  row.className = 'geAccount';
  const texts = document.createElement('div');
  const name = user.displayName || user.email || String(user.id);
  texts.append(createText('geAccountName', isDefault ? `${name} (${qzResources.get('default')})` : name));
  if (user.email && user.displayName) texts.append(createText('geAccountDetail', user.email));
  texts.append(createText('geAccountDetail geAccountService', app.getTitleForService(mode)));
  row.append(createAvatar(user), texts);
}

function createAction(key: string, run: () => void): HTMLButtonElement {
  const button = document.createElement('button');
  button.type = 'button';
  button.className = 'geLink';
  button.textContent = qzResources.get(key);
  button.addEventListener('click', run);
  return button;
}

/** A document of an account that is left can't stay open: it could no longer be saved. */
function leaveAccount(app: App, { mode }: StorageService, then: () => void): void {
  app.hideUserPanel();
  if (app.getCurrentFile()?.getMode() === mode) app.leaveFile(then);
  else then();
}

function signOut(app: App, service: StorageService): void {
  leaveAccount(app, service, () => {
    // Runs once the document is left; if the user keeps it, the account stays signed in. A
    // document of another service remains open, and then no splash is shown.
    app[service.client].logout();
    if (!app.getCurrentFile()) app.showSplash();
  });
}

function switchAccount(app: App, service: StorageService, id: string): void {
  leaveAccount(app, service, () => {
    // Handed over as both callbacks, so mode and splash are handled alike whichever is called.
    const start = (): void => {
      app.setMode(service.mode);
      if (!app.getCurrentFile()) app.showSplash();
    };
    app.stateArg = null;
    app.drive.switchAccount(id, start, start);
  });
}

/** An account that is remembered: a click on it goes on with that one. */
function createOtherRow(app: App, service: StorageService, user: ShownUser): HTMLElement {
  const row = document.createElement('button');
  row.type = 'button';
  fillRow(row, app, service, user);
  // Added after fillRow, which assigns className and would wipe out an earlier class.
  row.classList.add('geOtherAccount');
  row.title = `${qzResources.get('login')} (User ID: ${user.id})`;
  row.addEventListener('click', () => switchAccount(app, service, String(user.id)));
  return row;
}

/** Where users are signed in, with other accounts that are remembered. */
export function createAccountRows(app: App): HTMLElement[] {
  return storageServices.flatMap(service => {
    const client = app[service.client];
    const user: ShownUser | null = client?.getUser() ?? null;
    if (!user) return [];
    const others: ShownUser[] =
      service.mode === MODE_GOOGLE ? client.getUsersList().filter(({ id }: ShownUser) => id !== user.id) : [];
    const row = document.createElement('div');
    // The default mark appears just when there are other accounts to tell it from.
    fillRow(row, app, service, user, others.length > 0);
    row.title = `User ID: ${user.id}`;
    if (client.logout) row.append(createAction('signOut', () => signOut(app, service)));
    return [row, ...others.map(other => createOtherRow(app, service, other))];
  });
}
