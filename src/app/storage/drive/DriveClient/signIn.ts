/*
 * Gets access tokens for Google Drive and keeps them fresh, as methods that join DriveClient. Work
 * that needs a token comes in through `checkToken`, which runs it at once or hands it to
 * `execute`. That one first tries `authorize` silently and asks the user only when this fails.
 * Both ways lead to `updateAuthInfo`, which sets the token, plans its renewal and then lets the
 * waiting work run. A state from `requestState` has to be there before either kind of sign-in can
 * start.
 */
import { extend, feature } from '../../../../core/compose';
import { qzEventObject } from '../../../../core/util/qzEventObject';
import { qzResources } from '../../../../core/util/qzResources';
import type { Failure } from '../../../files/fileTypes';
import { isSuccess } from '../../../formats/resources/urls';
import { askToSignIn } from '../../askToSignIn';
import { openSignInWindow, signInAt } from '../../signInWindow';
import { DriveClient } from './DriveClient';

/** What a sign-in gives. */
interface TokenRecord {
  access_token: string;
  /** Seconds. */
  expires_in: number | string;
  error?: unknown;
}

type Done = (() => void) | null;

const scopes = [
  ...['drive.file', 'drive.install', 'userinfo.profile', 'userinfo.email'].map(
    name => `https://www.googleapis.com/auth/${name}`,
  ),
].join(' ');

const signIn = feature<DriveClient>()({
  /** Gets a new access token: `immediate` without asking the user. `popup` is a window that is open for the sign-in. */
  authorize(immediate: boolean, success?: Done, error?: Failure, remember?: boolean, popup?: Window | null): void {
    // Here the parent window does the asking, and its record is taken as one to remember, with the
    // user read anew. Silent renewal doesn't come this way.
    if (this.isExtAuth && !immediate) {
      const { driveAuth } = window.parent as any;
      driveAuth((record: TokenRecord) => this.updateAuthInfo(record, true, true, success, error), error);
      return;
    }
    this.requestState().then(
      state => this.authorizeStep2(state, immediate, success, error, remember, popup),
      cause => {
        // No address was put into the waiting window yet, so without a state it would stay open
        // and blank.
        popup?.close();
        error?.(cause);
      },
    );
  },

  authorizeStep2(
    state: string,
    immediate: boolean,
    success?: Done,
    error?: Failure,
    remember?: boolean,
    popup?: Window | null,
  ): void {
    const record = immediate ? this.renewToken(state) : this.askForToken(state, popup);
    // An explicit choice wins, even `false`. Without one, what was stored for the current account
    // holds, and an account that isn't known counts as not remembered.
    const isRemembered = remember ?? this.readAccounts().current?.remember ?? false;
    record.then(
      // Who has signed in by hand may be somebody else.
      token => this.updateAuthInfo(token, isRemembered, !immediate, success, error),
      cause => error?.(cause),
    );
  },

  /** The sign-in address remembers the account in a cookie of its own. */
  async renewToken(state: string): Promise<TokenRecord> {
    const { userId } = this;
    const account = userId ? `&userId=${encodeURIComponent(userId)}` : '';
    const answer = await this.requestNewToken(state, account);
    // The whole answer is thrown, so it arrives as the cause in the error callback.
    if (!isSuccess(answer)) throw answer;
    return JSON.parse(answer.getText());
  },

  askForToken(state: string, popup?: Window | null): Promise<TokenRecord> {
    const fields = {
      client_id: this.clientId,
      redirect_uri: this.redirectUri,
      response_type: 'code',
      access_type: 'offline',
      include_granted_scopes: 'true',
      prompt: 'consent select_account',
      scope: scopes,
    };
    // The state is appended outside URLSearchParams, which would encode it a second time if it
    // comes encoded.
    const query = `${new URLSearchParams(fields)}&state=${this.getStateParameter(state)}`;
    const open = (url: string): Window | null => {
      // A window that was opened during the click is sent to the address. Only without one is a
      // window opened here.
      if (!popup) return this.createAuthWin(url);
      popup.location.href = url;
      return popup;
    };
    return signInAt(`${this.settings.signInUrl}?${query}`, { slot: 'onGoogleDriveCallback', name: 'gdauth', open });
  },

  createAuthWin(url = 'about:blank'): Window | null {
    return openSignInWindow(url, 'gdauth');
  },

  updateAuthInfo(
    newAuthInfo: TokenRecord,
    remember: boolean,
    forceUserUpdate: boolean,
    success?: Done,
    error?: Failure,
  ): void {
    // The token is split off here, so the record that is stored below doesn't contain it.
    const { access_token: token, ...record } = newAuthInfo;
    if (!token) {
      error?.({ message: qzResources.get('cannotLogin') });
      return;
    }
    this.accessToken = token;
    this.resetTokenRefresh(record);
    this.authCalled = true;
    // The lifetime may come as text: '3600' gives a moment 3,600,000 milliseconds from now.
    const expires = Date.now() + Number.parseInt(String(record.expires_in), 10) * 1000;
    const store = (): void => {
      this.setPersistentToken({ ...record, expires, remember }, !remember);
      success?.();
    };
    // The record is stored after the user is known, as `store` is the success callback of
    // `updateUser`. For a known user and without a `success`, nothing is written.
    if (forceUserUpdate || !this.user) this.updateUser(store, error);
    else if (success) store();
  },

  resetTokenRefresh(response?: Omit<TokenRecord, 'access_token'> | null): void {
    this.stopTokenRefresh();
    // A missing response or lifetime parses to NaN. The test is written as `!(seconds > 0)`
    // because NaN would slip through `seconds <= 0`.
    const seconds = Number.parseInt(String(response?.expires_in), 10);
    if (response?.error || !(seconds > 0)) return;
    this.lastTokenRefresh = Date.now();
    this.renewInTime(seconds);
  },

  /** Runs `fn` with a token that still holds. */
  checkToken(fn: () => void, cancel?: Done): void {
    // Read before signing in, since `resetTokenRefresh` sets the time anew.
    const wasConnected = this.lastTokenRefresh > 0;
    const isOver = Date.now() - this.lastTokenRefresh > this.tokenRefreshInterval;
    if (!isOver && this.tokenRefreshThread !== null) {
      fn();
      return;
    }
    const run = (): void => {
      fn();
      if (wasConnected) this.fireEvent(new qzEventObject('disconnected'));
    };
    this.execute(run, cancel);
  },

  /** Gets a token, from the user when it can't be had silently, and runs `fn`. `cancel` runs when there is none. */
  execute(fn: () => void, cancel?: Done): void {
    // The window is opened now: browsers want a click for that.
    const signIn = (remember: boolean): Promise<void> =>
      new Promise((resolve, reject) => {
        // With outer sign-in the parent window does the asking, so no window is opened.
        const popup = this.isExtAuth ? null : this.createAuthWin();
        this.authorize(false, resolve, reject, remember, popup);
      });
    const ask = (): void => {
      askToSignIn(this, signIn).then(fn, cause => {
        // A rejection without a cause means that the user gave up: there is nothing to report,
        // only `cancel` to run.
        if (cause === undefined) cancel?.();
        else this.signInFailed(cause, cancel);
      });
    };
    // Every failure of the silent try leads to the question, whatever its cause.
    this.authorize(true, fn, ask);
  },

  signInFailed(cause: any, cancel?: Done): void {
    this.logout();
    // A 403 with the reason 'domainPolicy' carries its text in the nested error; other causes have
    // it at the top. An empty text falls back to the general one.
    const isForbidden = cause.error?.code === 403 && cause.error.data?.[0]?.reason === 'domainPolicy';
    const message = (isForbidden ? cause.error.message : cause.message) || qzResources.get('cannotLogin');
    const { ui } = this;
    const { helpUrl } = this.settings;
    // The spinner would lie over the message.
    ui.spinner.stop();
    // Help takes the place of OK, so it has to run `cancel` as well, or the caller would go on
    // waiting.
    const openHelp = (): void => {
      ui.openLink(helpUrl);
      cancel?.();
    };
    ui.openErrorDialog({
      title: qzResources.get('error'),
      message,
      main: { label: qzResources.get('ok'), action: cancel },
      primary: helpUrl ? { label: qzResources.get('help'), action: openHelp } : null,
    });
  },
});

type SignIn = typeof signIn;
declare module './DriveClient' {
  interface DriveClient extends SignIn {}
}
extend(DriveClient, signIn);
