import { qzEventObject } from '../../core/util/qzEventObject';
import { qzEventSource } from '../../core/util/qzEventSource';
import { qzResources } from '../../core/util/qzResources';
import { qzXmlRequest } from '../../core/util/qzXmlRequest';
import { ERROR_TIMEOUT } from '../../editor/ui/errorCodes';
import type { App } from '../App/App';
import type { CorvaneUser } from '../files/CorvaneUser';
import type { Failure } from '../files/fileTypes';
import { isSuccess } from '../formats/resources/urls';
import '../formats/fileSize';

export interface RequestOptions {
  method?: string;
  headers?: Record<string, string>;
  body?: XMLHttpRequestBodyInit | null;
  /** Delivers the bytes unchanged, each as the low 8 bits of a character of the text. */
  binary?: boolean;
  /** Sends the cookies of the service along. */
  withCredentials?: boolean;
  /** Milliseconds; by default the time that the window gives to requests. */
  timeout?: number;
}

/**
 * Signs the user of a window in to an outside storage, and reads and writes there.
 *
 * Operations are promises inside of the clients and answer callbacks outside, see `answer`. A promise that is rejected
 * without a reason tells that the user has cancelled: nobody reports that.
 *
 * Events: "userChanged".
 */
export abstract class CorvaneClient extends qzEventSource {
  /** What was remembered when the client was made. */
  token: string | null;
  user: CorvaneUser | null = null;
  /** Opens the service to requests. It's never stored. */
  accessToken: string | null = null;
  private pendingSignIn: Promise<void> | null = null;
  /** The ending that the names of new files get. */
  extension = '.kestle';
  /** Where the deployment signs users in. It keeps the secrets, and refresh tokens in cookies of its own. */
  redirectUri = '';
  /** The editor's id at the service. */
  clientId = '';
  readonly emptyFn = (): void => {};

  constructor(
    public ui: App,
    /** The key of what is remembered between runs. */
    public cookieName: string,
  ) {
    super();
    this.token = this.getPersistentToken();
  }

  // What is remembered

  /**
   * `toChange` says that the record is read to be written again: with what another window may have stored meanwhile.
   */
  getPersistentToken(_toChange?: boolean): string | null {
    try {
      return sessionStorage.getItem(this.cookieName) ?? localStorage.getItem(this.cookieName);
    } catch {
      return null;
    }
  }

  /** `sessionOnly` forgets the text with this run of the browser. */
  setPersistentToken(text: string, sessionOnly = false): void {
    this.forget();
    try {
      (sessionOnly ? sessionStorage : localStorage).setItem(this.cookieName, text);
    } catch {
      // The user signs in again next time.
    }
  }

  clearPersistentToken(): void {
    this.forget();
  }

  private forget(): void {
    try {
      sessionStorage.removeItem(this.cookieName);
      localStorage.removeItem(this.cookieName);
    } catch {
      // Nothing could be stored either.
    }
  }

  getUser(): CorvaneUser | null {
    return this.user;
  }

  setUser(user: CorvaneUser | null): void {
    this.user = user;
    this.fireEvent(new qzEventObject('userChanged'));
  }

  /** What the service says about a request that it refused. */
  getErrorMessage(request: qzXmlRequest, defaultText: string): string {
    try {
      const { message, error, error_description } = JSON.parse(request.getText());
      const text = message ?? error?.message ?? error_description ?? error;
      return typeof text === 'string' && text ? text : defaultText;
    } catch {
      return defaultText;
    }
  }

  // Requests

  /** Resolves with every answer of the server, whatever its status. */
  request(url: string, options: RequestOptions = {}): Promise<qzXmlRequest> {
    const { method = 'GET', headers = {}, body = null, binary = false, withCredentials = false } = options;
    return new Promise((resolve, reject) => {
      const request = new qzXmlRequest(url, body, method);
      request.setBinary(binary);
      request.withCredentials = withCredentials;
      request.setRequestHeaders = inner => {
        for (const [name, value] of Object.entries(headers)) inner.setRequestHeader(name, value);
      };
      const late = { code: ERROR_TIMEOUT, message: qzResources.get('timeout') };
      const fail = (): void => reject({ message: qzResources.get('noResponse') });
      request.send(resolve, fail, options.timeout ?? this.ui.timeout, () => reject(late));
    });
  }

  /** A request for the signed-in user: signs in first, and once more when the service no longer takes the token. */
  async requestAsUser(url: string, options: RequestOptions = {}): Promise<qzXmlRequest> {
    const send = (): Promise<qzXmlRequest> =>
      this.request(url, { ...options, headers: { ...this.getTokenHeaders(), ...options.headers } });
    if (!this.accessToken) await this.signInOnce();
    const answer = await send();
    if (answer.getStatus() !== 401) return answer;
    this.accessToken = null;
    await this.signInOnce();
    return send();
  }

  /** Requests that need a token at the same time wait for the same sign-in. */
  signInOnce(): Promise<void> {
    this.pendingSignIn ??= this.signIn().finally(() => {
      this.pendingSignIn = null;
    });
    return this.pendingSignIn;
  }

  getTokenHeaders(): Record<string, string> {
    return { Authorization: `Bearer ${this.accessToken}` };
  }

  /** Gets an access token, from what is remembered or from the user. */
  abstract signIn(): Promise<void>;

  /** Starts a sign-in: the text belongs to this attempt only, and comes back with its end. */
  async requestState(): Promise<string> {
    const answer = await this.request(`${this.redirectUri}?getState=1`, { withCredentials: true });
    if (!isSuccess(answer)) throw answer;
    return answer.getText();
  }

  /** Tells the sign-in address, through the service or at once, whom a state is for. Ready for a query. */
  getStateParameter(state: string): string {
    return encodeURIComponent(`cId=${this.clientId}&domain=${location.hostname}&token=${state}`);
  }

  /** The sign-in address remembers users in cookies of its own, and answers with a new token. */
  requestNewToken(state: string, query = ''): Promise<qzXmlRequest> {
    const url = `${this.redirectUri}?state=${this.getStateParameter(state)}${query}`;
    return this.request(url, { withCredentials: true });
  }

  /** Lets the sign-in address forget the user. Nobody waits for that. */
  requestLogout(host: string): void {
    const state = encodeURIComponent(`cId=${this.clientId}&domain=${host}`);
    this.request(`${this.redirectUri}?doLogout=1&state=${state}`, { withCredentials: true }).catch(this.emptyFn);
  }

  /** Runs an operation for whoever waits with callbacks. One that took too long can be repeated by its `retry`. */
  answer<T>(run: () => Promise<T>, success?: ((result: T) => void) | null, error?: Failure): void {
    run()
      .then(result => success?.(result))
      .catch(cause => {
        if (cause?.code === ERROR_TIMEOUT) cause.retry ??= () => this.answer(run, success, error);
        if (!error) throw cause;
        if (cause === undefined) error();
        else error(cause);
      });
  }
}
