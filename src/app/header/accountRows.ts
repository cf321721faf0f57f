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

function createRow(app: App, { mode }: StorageService, user: ShownUser, ...actions: HTMLElement[]): HTMLElement {
  const row = document.createElement('div');
  row.className = 'geAccount';
  const texts = document.createElement('div');
  texts.append(createText('geAccountName', user.displayName || user.email || String(user.id)));
  if (user.email && user.displayName) texts.append(createText('geAccountDetail', user.email));
  texts.append(createText('geAccountDetail', app.getTitleForService(mode)));
  row.append(createAvatar(user), texts, ...actions);
  return row;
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
    app[service.client].logout();
    if (!app.getCurrentFile()) app.showSplash();
  });
}

function switchAccount(app: App, service: StorageService, id: string): void {
  leaveAccount(app, service, () => {
    const start = (): void => {
      app.setMode(service.mode);
      if (!app.getCurrentFile()) app.showSplash();
    };
    app.stateArg = null;
    app.drive.switchAccount(id, start, start);
  });
}

/** Where users are signed in, with other accounts that are remembered. */
export function createAccountRows(app: App): HTMLElement[] {
  return storageServices.flatMap(service => {
    const client = app[service.client];
    const user: ShownUser | null = client?.getUser() ?? null;
    if (!user) return [];
    const actions = client.logout ? [createAction('signOut', () => signOut(app, service))] : [];
    const others: ShownUser[] =
      service.mode === MODE_GOOGLE ? client.getUsersList().filter(({ id }: ShownUser) => id !== user.id) : [];
    return [
      createRow(app, service, user, ...actions),
      ...others.map(other => {
        const change = createAction('authorize', () => switchAccount(app, service, String(other.id)));
        return createRow(app, service, other, change);
      }),
    ];
  });
}
