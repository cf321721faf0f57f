import { qzResources } from '../../core/util/qzResources';
import type { qzXmlRequest } from '../../core/util/qzXmlRequest';
import type { CorvaneFile } from '../files/CorvaneFile';
import type { CorvaneUser } from '../files/CorvaneUser';
import { isSuccess } from '../formats/resources/urls';
import { askToSignIn } from './askToSignIn';
import { CorvaneClient } from './CorvaneClient';

/** A client that knows the user whenever it has a token. */
export abstract class AccountClient extends CorvaneClient {
  /** Gets a token without asking. False when the user has to be asked. */
  protected abstract renewToken(): Promise<boolean>;

  /** Gets a token from the user, with a click that lets the window of the service open. */
  protected abstract askForToken(remember: boolean): Promise<void>;

  /** Asks the service whose the present token is. */
  protected abstract requestUser(): Promise<qzXmlRequest>;

  /** Reads the answer to that. */
  protected abstract createUser(record: Record<string, any>): CorvaneUser;

  async signIn(): Promise<void> {
    try {
      let user = (await this.renewToken()) ? await this.fetchUser() : null;
      if (!user) {
        await askToSignIn(this, remember => this.askForToken(remember));
        user = await this.fetchUser();
      }
      if (!user) throw { message: qzResources.get('accessDenied') };
      this.setUser(user);
    } catch (cause) {
      this.accessToken = null;
      throw cause;
    }
  }

  /** Null when the service refuses the token. */
  private async fetchUser(): Promise<CorvaneUser | null> {
    const answer = await this.requestUser();
    if (isSuccess(answer)) return this.createUser(JSON.parse(answer.getText()));
    if (answer.getStatus() === 401) return null;
    throw { message: this.getErrorMessage(answer, qzResources.get('accessDenied')) };
  }

  /** Signs in unless that is done. */
  async connect(): Promise<void> {
    if (!this.accessToken) await this.signInOnce();
  }

  /** Makes a document without a place of a file in another format, which lies at `url`. */
  protected convert(url: string, title: string): Promise<CorvaneFile> {
    return new Promise((resolve, reject) => {
      this.ui.convertFile(url, title, null, this.extension, resolve, reject);
    });
  }

  /** Signs out in this browser. */
  forgetUser(): void {
    this.clearPersistentToken();
    this.accessToken = null;
    this.setUser(null);
  }

  logout(): void {
    this.forgetUser();
  }
}
