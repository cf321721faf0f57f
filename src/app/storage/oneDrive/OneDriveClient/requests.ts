import { extend, feature } from '../../../../core/compose';
import { qzResources } from '../../../../core/util/qzResources';
import type { qzXmlRequest } from '../../../../core/util/qzXmlRequest';
import type { Failure } from '../../../files/fileTypes';
import { isSuccess } from '../../../formats/resources/urls';
import { getItemPath } from '../items';
import { OneDriveClient } from './OneDriveClient';

interface WriteRequest {
  method: string;
  data: string | Blob;
  contentType?: string;
  /** Writes only over this version. */
  etag?: string | null;
}

/** The service refuses contents that have a type. */
const noType = ' ';

const requests = feature<OneDriveClient>()({
  /** Resolves with every answer, for the token that there is now. */
  get(path: string): Promise<qzXmlRequest> {
    return this.request(this.settings.baseUrl + path, { headers: this.getTokenHeaders() });
  },

  /** The address of an item, or its path below that of the service. */
  getItemURL(id: string, relative = false): string {
    return (relative ? '' : this.settings.baseUrl) + getItemPath(id);
  },

  /** Gives what was found, and what doesn't exist too. */
  executeRequest(url: string, success?: ((request: qzXmlRequest) => void) | null, error?: Failure): void {
    this.answer(() => this.read(url), success, error);
  },

  async read(url: string): Promise<qzXmlRequest> {
    const answer = await this.requestAsUser(url);
    if (!isSuccess(answer) && answer.getStatus() !== 404) throw this.parseRequestText(answer);
    this.loadUser();
    return answer;
  },

  /** What an address tells, as an object. */
  async fetch<T = any>(url: string): Promise<T> {
    const answer = await this.read(url);
    if (!isSuccess(answer)) throw { code: 404, message: qzResources.get('fileNotFound') };
    return JSON.parse(answer.getText());
  },

  async write(path: string, { method, data, contentType = noType, etag }: WriteRequest): Promise<any> {
    const headers = { 'Content-Type': contentType, ...(etag && { 'If-Match': etag }) };
    const url = this.settings.baseUrl + path;
    const answer = await this.requestAsUser(url, { method, headers, body: data });
    if (!isSuccess(answer)) throw this.parseRequestText(answer);
    this.loadUser();
    return JSON.parse(answer.getText());
  },

  parseRequestText(request: qzXmlRequest): any {
    const status = request.getStatus();
    const unknown = qzResources.get('unknownError');
    try {
      const answer = JSON.parse(request.getText());
      const { error } = answer;
      const message = this.getErrorMessage(request, unknown);
      return { ...answer, status, message, ...(error && { error: { ...error, status, code: status } }) };
    } catch {
      return { message: unknown, status };
    }
  },
});

type Requests = typeof requests;
declare module './OneDriveClient' {
  interface OneDriveClient extends Requests {}
}
extend(OneDriveClient, requests);
