import { qzXmlRequest } from '../qzXmlRequest';

type Loaded = (request: qzXmlRequest) => void;
type Failed = (request: qzXmlRequest, error: any) => void;

/** The common HTTP requests. */
export const requests = {
  /** Waits for the answer; for small files of the program only. */
  load(url: string): qzXmlRequest {
    const request = new qzXmlRequest(url, null, 'GET', false);
    request.send();
    return request;
  },

  get(
    url: string,
    onload?: Loaded | null,
    onerror?: Failed | null,
    binary?: boolean | null,
    timeout?: number | null,
    ontimeout?: ((event: any) => void) | null,
    headers?: Record<string, string> | null,
  ): qzXmlRequest {
    const request = new qzXmlRequest(url, null, 'GET');
    if (headers) {
      const { setRequestHeaders } = request;
      request.setRequestHeaders = (inner, params) => {
        setRequestHeaders.call(request, inner, params);
        for (const [name, value] of Object.entries(headers)) inner.setRequestHeader(name, value);
      };
    }
    if (binary != null) request.setBinary(binary);
    request.send(onload, onerror, timeout, ontimeout);
    return request;
  },

  /** Sends form fields that the caller has encoded. */
  post(url: string, params?: string | null, onload?: Loaded | null, onerror?: Failed | null): void {
    new qzXmlRequest(url, params).send(onload, onerror);
  },

  /** Posts a form whose answer opens in the target window. */
  submit(url: string, params?: string | null, doc?: Document | null, target?: string | null): void {
    new qzXmlRequest(url, params).simulate(doc, target);
  },
};
