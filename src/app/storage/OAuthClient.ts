import { qzResources } from '../../core/util/qzResources';
import { isSuccess } from '../formats/resources/urls';
import { AccountClient } from './AccountClient';
import { openSignInWindow, signInAt } from './signInWindow';

/** Tells the next start that the sign-in address knows the user. Tokens are never stored. */
const remembered = 'remembered';

/**
 * A client whose users sign in through the address of the deployment. That address starts each attempt with a state of
 * its own, checks it when the service sends the user back, and exchanges codes for tokens.
 */
export abstract class OAuthClient extends AccountClient {
  /** The function of this window that the last page of a sign-in calls. */
  abstract readonly callbackName: string;
  abstract readonly signInWindowName: string;

  /** Where the service asks the user. `state` is ready for a query. */
  abstract getSignInAddress(state: string): string;

  protected async renewToken(): Promise<boolean> {
    if (!this.getPersistentToken()) return false;
    const answer = await this.requestNewToken(await this.requestState());
    if (!isSuccess(answer)) {
      this.forgetUser();
      if (answer.getStatus() === 401) return false;
      throw { message: qzResources.get('accessDenied') };
    }
    try {
      this.accessToken = this.readToken(JSON.parse(answer.getText()));
    } catch {
      throw { message: qzResources.get('authFailed') };
    }
    return true;
  }

  protected async askForToken(remember: boolean): Promise<void> {
    const signIn = openSignInWindow('about:blank', this.signInWindowName);
    const open = (url: string): Window | null => {
      if (signIn) signIn.location.href = url;
      return signIn;
    };
    try {
      const state = this.getStateParameter(await this.requestState());
      const [slot, name] = [this.callbackName, this.signInWindowName];
      this.accessToken = this.readToken(await signInAt(this.getSignInAddress(state), { slot, name, open }));
    } catch (cause) {
      signIn?.close();
      throw cause;
    }
    if (remember) this.setPersistentToken(remembered);
  }

  /** Sign-in pages hand over a record, or the token as it stands in their address. */
  private readToken(result: { access_token?: string } | string): string {
    const token = typeof result === 'string' ? decodeURIComponent(result) : result.access_token;
    if (!token) throw { message: qzResources.get('accessDenied') };
    return token;
  }
}
