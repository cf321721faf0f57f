/*
 * Obtains access tokens, keeps them fresh and finds out whose they are. A token comes from the
 * page around the editor, from the sign-in address that remembers the account, or from a window
 * where the user signs in. All three ways end in `updateAuthInfo`, which holds the token in
 * memory, stores a record without it and sets the timer for renewal. For a new sign-in it then
 * looks up where the account's files are chosen. The user's name is loaded separately, after
 * successful requests.
 */
import { extend, feature } from '../../../../core/compose';
import { qzResources } from '../../../../core/util/qzResources';
import { CorvaneUser } from '../../../files/CorvaneUser';
import type { Failure } from '../../../files/fileTypes';
import { isSuccess } from '../../../formats/resources/urls';
import { askToSignIn } from '../../askToSignIn';
import { openSignInWindow, signInAt } from '../../signInWindow';
import { getLibraryPage, OneDriveClient } from './OneDriveClient';

/** What a sign-in gives. */
interface TokenRecord {
  /**
   * Optional because an answer may lack it; `updateAuthInfo` then treats the sign-in as failed.
   */
  access_token?: string;
  /** Seconds. */
  expires_in: number;
}

/** What is remembered of it: never the token. */
interface SignInRecord extends Omit<TokenRecord, 'access_token'> {
  /** Milliseconds since 1970. */
  expiresOn: number;
  /**
   * The user's choice, kept in the record so that a later renewal can pass it on unchanged.
   */
  remember: boolean;
  /**
   * Read back by the constructor, so that a new client knows the address without asking the
   * service.
   */
  endpointHint?: string | null;
}

type Done = (() => void) | null;

/** Left by the service's chooser. It would offer the account again that has signed out. */
const pickerRecord = { key: 'odpickerv7cache', start: '{"odsdkLoginHint":{' };

const signIn = feature<OneDriveClient>()({
  /** Gets an access token. With `failOnAuth`, the user isn't asked. */
  authenticate(success?: Done, error?: Failure, failOnAuth = false): void {
    this.answer(() => this.renewToken(failOnAuth), success, error);
  },

  signIn(): Promise<void> {
    return this.renewToken(false);
  },

  // Tries the ways in order of effort. If `isSilent` is set and the remembered sign-in yields
  // nothing, it rejects instead of opening a window; the page around the editor isn't told of the
  // flag.
  async renewToken(isSilent: boolean): Promise<void> {
    if (this.isExtAuth) {
      // The user and the endpoint are looked up only while no endpoint is known, not at each
      // renewal.
      await this.updateAuthInfo(await this.askHost(), true, this.endpointHint === null);
      return;
    }
    const remembered = this.readSignIn();
    // Without a record no request is made. With one, null means that the account is no longer
    // remembered, and the next branches decide.
    const record = remembered && (await this.fetchToken());
    if (record) await this.updateAuthInfo(record, remembered.remember, false);
    else if (isSilent) throw { message: qzResources.get('accessDenied') };
    else await this.authenticateStep2(await this.requestState());
  },

  /** The page that holds the editor has signed the user in, or does it now. */
  askHost(): Promise<TokenRecord> {
    const { oneDriveAuth } = window.parent as any;
    // If the page offers no such function, the call throws inside the promise and so rejects it.
    return new Promise((resolve, reject) => oneDriveAuth(resolve, reject, urlParams.odAuthCancellable === '1'));
  },

  /** Null when the sign-in address doesn't remember the account any more. */
  async fetchToken(): Promise<TokenRecord | null> {
    const answer = await this.requestNewToken(await this.requestState());
    return isSuccess(answer) ? JSON.parse(answer.getText()) : null;
  },

  authenticateStep2(token: string): Promise<void> {
    const { clientId, redirectUri, settings } = this;
    const query = new URLSearchParams({
      client_id: clientId,
      redirect_uri: redirectUri,
      response_type: 'code',
      prompt: 'select_account',
      scope: settings.scope,
    });
    const url = `${settings.authUrl}/oauth2/v2.0/authorize?${query}&state=${this.getStateParameter(token)}`;
    return askToSignIn(this, async remember => {
      const record = await signInAt(url, { slot: 'onOneDriveCallback', name: 'odauth' });
      // The user may have chosen another account, so the old user and endpoint are replaced.
      await this.updateAuthInfo(record, remember, true);
    });
  },

  /** An unreadable record counts as none. */
  readSignIn(): SignInRecord | null {
    try {
      // A missing record is parsed as "null" and gives null as well.
      return JSON.parse(this.getPersistentToken() ?? 'null');
    } catch {
      return null;
    }
  },

  writeSignIn(record: SignInRecord): void {
    this.setPersistentToken(JSON.stringify(record), !record.remember);
  },

  // Takes over a new token. The order matters: the lookup of the endpoint at the end sends the
  // token set here, and adds its result to the record written here.
  async updateAuthInfo(newAuthInfo: TokenRecord, remember: boolean, forceUserUpdate: boolean): Promise<void> {
    const { access_token: token, ...record } = newAuthInfo;
    // Checked before anything changes, so an answer without a token leaves the present state as it
    // is.
    if (!token) throw { message: qzResources.get('cannotLogin') };
    if (forceUserUpdate) this.setUser(null);
    this.accessToken = token;
    // For 3600 seconds the token ends in an hour, but `hasToken` gives it up a minute earlier,
    // after 3540 seconds.
    this.tokenExpiresOn = Date.now() + record.expires_in * 1000;
    const { tokenExpiresOn: expiresOn, endpointHint } = this;
    this.writeSignIn({ ...record, expiresOn, remember, ...(endpointHint && { endpointHint }) });
    this.resetTokenRefresh(record.expires_in);
    if (forceUserUpdate) await this.getAccountTypeAndEndpoint();
  },

  // Zero or less stops the timer, which is how `forgetSignIn` uses it.
  resetTokenRefresh(seconds: number): void {
    if (seconds > 0) this.renewInTime(seconds);
    else this.stopTokenRefresh();
  },

  /** Finds out where the files of the account are chosen: those of organisations have an address of their own. */
  async getAccountTypeAndEndpoint(): Promise<void> {
    const answer = await this.get('/me/drive/root');
    const { businessDomain, defEndpointHint } = this.settings;
    try {
      if (!isSuccess(answer)) throw answer;
      const { webUrl } = JSON.parse(answer.getText());
      // An organisation's domain follows a host name, so its position is above 0. The page is then
      // made from the drive's address; other accounts get the fixed hint.
      this.endpointHint = webUrl.indexOf(businessDomain) > 0 ? getLibraryPage(webUrl) : defEndpointHint;
    } catch {
      // Covers a refused request as well as an answer that can't be read or has no `webUrl`; the
      // status tells them apart.
      throw { message: `${qzResources.get('unknownError')} (Code: ${answer.getStatus()})` };
    }
    const record = this.readSignIn();
    if (record) this.writeSignIn({ ...record, endpointHint: this.endpointHint });
  },

  updateUser(success?: Done, error?: Failure, failOnAuth = false): void {
    this.answer(() => this.fetchUser(failOnAuth), success, error);
  },

  // Loads the user with the present token. On failure it signs in anew and tries once more;
  // `isFinal` is then true, so it can't go round forever.
  async fetchUser(isFinal: boolean): Promise<void> {
    const answer = await this.get('/me');
    if (isSuccess(answer)) {
      const { id, mail, displayName } = JSON.parse(answer.getText());
      this.setUser(new CorvaneUser(id, mail, displayName));
      return;
    }
    if (isFinal) throw { message: qzResources.get('accessDenied') };
    // Has to come before `signIn`, which would otherwise use the remembered record again rather
    // than ask the user.
    this.forgetSignIn();
    await this.signIn();
    await this.fetchUser(true);
  },

  /** Nobody waits for the user, whose name is only shown. */
  loadUser(): void {
    if (this.user) return;
    // Calls during a running request share it. It is cleared at the end, so after a failure the
    // next call tries again. Passing true keeps it from opening a sign-in window.
    this.pendingUser ??= this.fetchUser(true)
      .catch(this.emptyFn)
      .finally(() => {
        this.pendingUser = null;
      });
  },

  // Drops all that would bring the account back: the timer, the stored record, the token and the
  // user. `tokenExpiresOn` may stay, as `hasToken` needs a token too.
  forgetSignIn(): void {
    this.resetTokenRefresh(0);
    this.clearPersistentToken();
    this.accessToken = null;
    this.setUser(null);
  },

  logout(): void {
    const { key, start } = pickerRecord;
    // The entry is removed only if it begins with the remembered login; anything else under that
    // key stays.
    if (isLocalStorage && localStorage.getItem(key)?.startsWith(start)) localStorage.removeItem(key);
    openSignInWindow(`${this.settings.authUrl}/oauth2/v2.0/logout`, 'logout');
    this.requestLogout(location.hostname);
    this.forgetSignIn();
  },
});

type SignIn = typeof signIn;
declare module './OneDriveClient' {
  interface OneDriveClient extends SignIn {}
}
extend(OneDriveClient, signIn);
