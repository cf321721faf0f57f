/*
 * Learns from the suite which modules the user may open and who the user is, and keeps both
 * answers on the client. Loading the user waits for the modules first, because the addresses of
 * the profile and the dashboard are built from them. Requests under way are shared through
 * modulesPromise and userPromise, so callers at the same moment cause one request. The callback
 * methods wrap the promise ones through answer.
 */
import { extend, feature } from '../../../../core/compose';
import { qzResources } from '../../../../core/util/qzResources';
import type { Failure } from '../../../files/fileTypes';
import { HoldbayUser } from '../HoldbayUser';
import { HoldbayClient, type SuiteModule } from './HoldbayClient';

type Modules = Map<string, SuiteModule>;

interface SuiteSettings {
  ModuleSettings: { ModuleUrls: { Name: string; Url: string; Title: string; Icon: string; ShowItem: boolean }[] };
  ProfileUrl?: { Url: string } | null;
  UserId: number;
}

interface UserRecord {
  Id: number;
  Email: string;
  FirstName: string;
  Surname?: string;
  Roles?: { Type: number }[];
  HasAvatar: boolean;
}

/** Administrators and super-users. */
const adminRoles = [1, 2];

const access = feature<HoldbayClient>()({
  modulesLoaded(): boolean {
    return this.modules !== null;
  },

  /** Gives the programs of the suite that the user may open. */
  getModulesAccess(success?: ((modules: Modules) => void) | null, error?: Failure): void {
    if (this.modules) success?.(this.modules);
    else this.answer(() => this.fetchModules(), success, error);
  },

  /** Everybody who asks waits for the same answer. After a failure, the next one asks anew. */
  fetchModules(): Promise<Modules> {
    // A fulfilled promise stays here and answers later calls too. A rejected one is dropped before
    // the cause is passed on, or each later call would get the old failure.
    this.modulesPromise ??= this.requestModules().catch(cause => {
      this.modulesPromise = null;
      throw cause;
    });
    return this.modulesPromise;
  },

  async requestModules(): Promise<Modules> {
    const settings = await this.fetch<SuiteSettings>('/api/v1/settings');
    const { ModuleUrls: entries } = settings.ModuleSettings;
    const modules: Modules = new Map();
    for (const { Name, Url: url, Title: title, Icon: icon, ShowItem } of entries) {
      // Keys are in lower case, so lookups such as modules.get('disk') must be too. Entries with
      // ShowItem false are left out.
      if (ShowItem) modules.set(Name.toLowerCase(), { url, title, icon });
    }
    this.profileUrl = settings.ProfileUrl?.Url ?? null;
    if (!modules.has('kestle') || !(settings.UserId > 0)) {
      // Who only looks at a diagram isn't sent away from it.
      if (urlParams.lightbox === '1') throw { message: qzResources.get('accessDenied') };
      // Searches the raw entries and not the map, so an Admin entry that is not shown still gives
      // its address.
      this.openLoginPage(entries.find(({ Name }) => Name === 'Admin')?.Url ?? '');
      // A rejection without a cause, since the page is being left for the login.
      throw undefined;
    }
    // Set after the check, so modulesLoaded stays false for a user who was turned away.
    this.modules = modules;
    // Must not be awaited: fetchUser itself waits for the promise of this method, and the two
    // would block each other.
    this.updateUser(this.emptyFn, this.emptyFn);
    return modules;
  },

  /** The suite brings the user back here. */
  openLoginPage(adminUrl: string): void {
    const query = adminUrl ? `?returnUrl=${encodeURIComponent(location.href)}` : '';
    location.assign(`${adminUrl}/login${query}`);
  },

  /** Makes sure that the user is known. */
  updateUser(success?: (() => void) | null, error?: Failure): void {
    this.answer(() => this.loadUser(), success, error);
  },

  async loadUser(): Promise<void> {
    if (this.user) return;
    // Cleared on success and on failure alike: after success this.user answers, after failure the
    // next call can try again.
    this.userPromise ??= this.fetchUser().finally(() => {
      this.userPromise = null;
    });
    await this.userPromise;
  },

  async fetchUser(): Promise<void> {
    const modules = await this.fetchModules();
    const { Id, Email, FirstName, Surname, Roles, HasAvatar } = await this.fetch<UserRecord>('/api/v1/User');
    const isAdmin = Array.isArray(Roles) && Roles.some(({ Type }) => adminRoles.includes(Type));
    const adminUrl = modules.get('admin')?.url ?? '';
    const picture = HasAvatar ? `/api/v2/profile/getAvatar?id=${Id}` : null;
    // With no profile address and no admin module, user 7 gets /profile/7 and /dashboard.
    const profile = this.profileUrl ?? `${adminUrl}/profile/${Id}`;
    this.setUser(new HoldbayUser(Id, Email, FirstName, Surname, isAdmin, picture, profile, `${adminUrl}/dashboard`));
  },
});

type Access = typeof access;
declare module './HoldbayClient' {
  interface HoldbayClient extends Access {}
}
extend(HoldbayClient, access);
