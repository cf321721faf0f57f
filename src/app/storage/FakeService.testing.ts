import { vi } from 'vitest';
import { qzXmlRequest } from '../../core/util/qzXmlRequest';

export interface FakeRequest {
  method: string;
  url: URL;
  headers: Record<string, string>;
  body: any;
}

export interface FakeAnswer {
  status: number;
  /** Text, or what becomes JSON. */
  body?: unknown;
  headers?: Record<string, string>;
}

/** A route answers requests whose method and path match; null leaves them to the next one. */
type Route = (request: FakeRequest, path: RegExpExecArray) => FakeAnswer | null | Promise<FakeAnswer | null>;

/** The network of a test, with an outside storage in it: requests that it doesn't know get the status 404. */
export class FakeService {
  readonly requests: FakeRequest[] = [];
  private readonly routes: { method: string; path: RegExp; route: Route }[] = [];

  constructor() {
    const answer = (request: FakeRequest): Promise<FakeAnswer> => this.answer(request);
    vi.spyOn(qzXmlRequest.prototype, 'send').mockImplementation(function (this: qzXmlRequest, onload, onerror) {
      const headers: Record<string, string> = {};
      const inner = { setRequestHeader: (name: string, value: string) => (headers[name] = value) };
      this.setRequestHeaders(inner as unknown as XMLHttpRequest, this.params);
      const request = { method: this.method, url: new URL(this.url, location.href), headers, body: this.params };
      answer(request).then(
        ({ status, body = '', headers: fields = {} }) => {
          const responseText = typeof body === 'string' ? body : JSON.stringify(body);
          const getResponseHeader = (name: string): string | null => fields[name] ?? null;
          this.request = { status, responseText, readyState: 4, getResponseHeader } as unknown as XMLHttpRequest;
          onload?.(this);
        },
        error => onerror?.(this, error),
      );
    });
  }

  /** `path` is matched with the path of the address, without its query. Later routes come first. */
  on(method: string, path: RegExp, route: Route): this {
    this.routes.unshift({ method, path, route });
    return this;
  }

  private async answer(request: FakeRequest): Promise<FakeAnswer> {
    this.requests.push(request);
    for (const { method, path, route } of this.routes) {
      const match = method === request.method ? path.exec(request.url.pathname) : null;
      const answer = match && (await route(request, match));
      if (answer) return answer;
    }
    return { status: 404, body: { error: { code: 404, message: 'Not found' } } };
  }

  /** Requests of a method whose path matches, as they came. */
  find(method: string, path: RegExp): FakeRequest[] {
    return this.requests.filter(request => request.method === method && path.test(request.url.pathname));
  }
}

/**
 * Takes the place of the window in which the user signs in. The last page calls the function `slot` with `result` and
 * has the state of the service's address in its own; without a result, the user closes the window.
 */
export function signInBy(slot: string, getResult: () => unknown): { urls: string[] } {
  const urls: string[] = [];
  const openSignIn = (first: string): object => {
    const address = { search: '', hash: '' };
    const signIn = { closed: false, close: () => (signIn.closed = true), location: address };
    const visit = (url: string): void => {
      if (url === 'about:blank') return;
      urls.push(url);
      address.search = new URL(url).search;
      window.setTimeout(() => {
        const result = getResult();
        if (result === undefined) signIn.close();
        else (globalThis as Record<string, any>)[slot]?.(result, signIn);
      });
    };
    Object.defineProperty(address, 'href', { set: visit });
    visit(first);
    return signIn;
  };
  vi.spyOn(window, 'open').mockImplementation(url => openSignIn(String(url)) as Window);
  return { urls };
}
