import { defaults } from '../compose';
import { qzUtils } from './qzUtils';

type Callback = (request: qzXmlRequest) => void;

/** One HTTP request. Callers look at the status: an answer such as 404 counts as loaded too. */
export class qzXmlRequest {
  url: string;
  /** The body: form fields that the caller has encoded, unless `setRequestHeaders` declares another type. */
  params: any;
  method: string;
  async: boolean;
  /** Delivers the bytes unchanged, each as the low 8 bits of a character of the text. */
  binary!: boolean;
  /** Sends cookies to other origins too. */
  withCredentials!: boolean;
  username!: string | null;
  password!: string | null;
  request: XMLHttpRequest | null = null;
  /** `simulate` puts the decoded values into its form. */
  decodeSimulateValues!: boolean;
  /** Cleared by the first callback, so that only one of them runs. */
  acceptResponse = true;

  constructor(url: string, params?: any, method?: string | null, async?: boolean | null) {
    this.url = url;
    this.params = params ?? null;
    this.method = method ?? 'POST';
    this.async = async ?? true;
  }

  isBinary(): boolean {
    return this.binary;
  }

  setBinary(binary: boolean): void {
    this.binary = binary;
  }

  getText(): string {
    return this.request!.responseText;
  }

  isReady(): boolean {
    return this.request?.readyState === XMLHttpRequest.DONE;
  }

  /** Text that is no XML gives a document with an element "parsererror". */
  getXml(): XMLDocument {
    return qzUtils.parseXml(this.getText());
  }

  getDocumentElement(): Element | null {
    return this.getXml()?.documentElement ?? null;
  }

  getStatus(): number | null {
    return this.request?.status ?? null;
  }

  create(): XMLHttpRequest | null {
    const request = new XMLHttpRequest();
    if (this.isBinary()) request.overrideMimeType('text/plain; charset=x-user-defined');
    return request;
  }

  /**
   * Starts the request. `onload` gets it with any answer, `onerror` when there was none; without `onerror`, a blocking
   * request that fails throws.
   */
  send(
    onload?: Callback | null,
    onerror?: ((request: qzXmlRequest, error: any) => void) | null,
    timeout?: number | null,
    ontimeout?: ((event: any) => void) | null,
  ): void {
    const request = this.create();
    this.request = request;
    if (request === null) return;

    const once = (callback: () => void): void => {
      if (!this.acceptResponse) return;
      this.acceptResponse = false;
      callback();
    };
    const fail = (error: unknown): void => once(() => onerror?.(this, error));

    // The state "done" says nothing about success: it comes before a failure too.
    if (onload) request.onload = () => once(() => onload(this));
    if (onerror) request.onerror = fail;
    try {
      request.open(this.method, this.url, this.async, this.username, this.password);
      this.setRequestHeaders(request, this.params);
      request.withCredentials = this.withCredentials;
      if (timeout && ontimeout) {
        request.timeout = timeout;
        request.ontimeout = ontimeout;
      }
      request.send(this.params);
    } catch (error) {
      if (!onerror) throw error;
      fail(error);
    }
  }

  /** Called between opening and sending; replace it on a request to send other headers. */
  setRequestHeaders(request: XMLHttpRequest, params: any): void {
    if (params != null) request.setRequestHeader('Content-Type', 'application/x-www-form-urlencoded');
  }

  /** Posts the parameters as a form whose answer opens in the target window. */
  simulate(doc?: Document | null, target?: string | null): void {
    const owner = doc ?? document;
    const form = owner.createElement('form');
    form.method = 'POST';
    form.action = this.url;
    if (target) form.target = target;
    form.style.display = 'none';

    for (const pair of String(this.params ?? '').split('&')) {
      if (pair === '') continue;
      const [name, ...rest] = pair.split('=');
      const value = rest.join('=');
      // Unlike other fields, these keep line feeds
      const field = owner.createElement('textarea');
      field.name = name;
      field.value = this.decodeSimulateValues ? decodeURIComponent(value) : value;
      form.append(field);
    }
    owner.body.append(form);
    // A field called "submit" would hide `form.submit`.
    HTMLFormElement.prototype.submit.call(form);
    form.remove();
  }
}

defaults(qzXmlRequest, {
  binary: false,
  withCredentials: false,
  username: null,
  password: null,
  decodeSimulateValues: false,
});
