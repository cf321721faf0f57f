import { extend, feature } from '../../../../core/compose';
import { qzResources } from '../../../../core/util/qzResources';
import { CorvaneUser } from '../../../files/CorvaneUser';
import type { Failure } from '../../../files/fileTypes';
import { isSuccess } from '../../../formats/resources/urls';
import { DriveClient } from './DriveClient';

/** A sign-in that is remembered: everything but the token. */
interface Authorization {
  userId: string | null;
  /** Milliseconds since 1970. */
  expires: number;
  remember?: boolean;
}

interface Account {
  user: CorvaneUser;
}

/** The record of the accounts that were used: "current" and each account by the id of its user. */
interface Accounts {
  current?: Authorization;
  accounts: [id: string, account: Account][];
}

const accounts = feature<DriveClient>()({
  /** An unreadable record counts as none. */
  readAccounts(toChange = false): Accounts {
    try {
      const { current, ...others } = JSON.parse(this.getPersistentToken(toChange) ?? '{}');
      return { current, accounts: Object.entries<Account>(others).filter(([, account]) => account?.user) };
    } catch {
      return { accounts: [] };
    }
  },

  /** The remembered accounts, the current one first. */
  getUsersList(): (CorvaneUser & { isCurrent?: boolean })[] {
    const { current, accounts } = this.readAccounts();
    const own = accounts.filter(([id]) => id === current?.userId).map(([, { user }]) => ({ ...user, isCurrent: true }));
    return [...own, ...accounts.filter(([id]) => id !== current?.userId).map(([, { user }]) => user)];
  },

  /** Remembers the sign-in of the current account; the others stay. */
  setPersistentToken(userAuthInfo: unknown, sessionOnly = false): void {
    const { accounts } = this.readAccounts(true);
    const { userId, user } = this;
    const others = accounts.filter(([id]) => id !== userId);
    const own: Accounts['accounts'] = userId && user ? [[userId, { user }]] : [];
    const current = { ...(userAuthInfo as Authorization), userId };
    this.writeAccounts({ current, accounts: [...others, ...own] }, sessionOnly);
  },

  /** Forgets the current account. The next one takes its place, and signs in when it's needed. */
  clearPersistentToken(): void {
    const { current, accounts } = this.readAccounts(true);
    const others = accounts.filter(([id]) => id !== current?.userId);
    const remember = !!current?.remember;
    const next = others.length ? { userId: others[0][0], expires: 0, remember } : undefined;
    this.writeAccounts({ current: next, accounts: others }, !remember);
  },

  writeAccounts({ current, accounts }: Accounts, sessionOnly: boolean): void {
    const record = JSON.stringify({ ...(current && { current }), ...Object.fromEntries(accounts) });
    super.setPersistentToken(record, sessionOnly);
  },

  setUser(user: CorvaneUser | null): void {
    this.userId = user ? String(user.id) : null;
    if (!user) this.stopTokenRefresh();
    super.setUser(user);
  },

  /** The account that signs in next. */
  setUserId(userId: string | null): void {
    this.userId = userId;
  },

  /** Signs in as another of the remembered accounts. The user is asked only when that has to be renewed. */
  switchAccount(userId: string, success: () => void, cancel?: () => void): void {
    this.accessToken = null;
    this.setUser(null);
    this.setUserId(userId);
    this.execute(success, cancel);
  },

  updateUser(success?: (() => void) | null, error?: Failure): void {
    this.answer(() => this.fetchUser(), success, error);
  },

  /** Asks the service who has signed in. It never starts another sign-in, being a part of one. */
  async fetchUser(): Promise<void> {
    const load = async (path: string): Promise<any> => {
      const answer = await this.request(this.settings.apiUrl + path, { headers: this.getTokenHeaders() });
      if (!isSuccess(answer)) throw this.readFailure(answer);
      return JSON.parse(answer.getText());
    };
    const { id, locale } = await load('/oauth2/v2/userinfo?alt=json');
    const { user } = await load('/drive/v2/about');
    const unknown = qzResources.get('notAvailable');
    const { emailAddress = unknown, displayName = unknown, picture } = user ?? {};
    this.setUser(new CorvaneUser(id, emailAddress, displayName, picture?.url ?? null, locale));
  },

  logout(): void {
    this.clearPersistentToken();
    this.accessToken = null;
    this.setUser(null);
  },
});

type AccountOperations = typeof accounts;
declare module './DriveClient' {
  interface DriveClient extends AccountOperations {
    setPersistentToken: AccountOperations['setPersistentToken'];
    clearPersistentToken: AccountOperations['clearPersistentToken'];
    setUser: AccountOperations['setUser'];
  }
}
extend(DriveClient, accounts);
