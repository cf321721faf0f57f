import { qzResources } from '../../../../core/util/qzResources';
import type { qzXmlRequest } from '../../../../core/util/qzXmlRequest';
import type { App } from '../../../App/App';
import type { Failure } from '../../../files/fileTypes';
import { MODE_HOLDBAY } from '../../../files/modes';
import { isSuccess } from '../../../formats/resources/urls';
import { CorvaneClient } from '../../CorvaneClient';
import { readServiceSettings } from '../../serviceSettings';
import type { HoldbayUser } from '../HoldbayUser';

/** What a deployment says of its disk. The paths follow the base address; ids and names come as their parameters. */
const defaultSettings = {
  baseUrl: '',
  detailsPath: '/api/v1/Documents/Get',
  downloadPath: '/api/v1/Documents/Download',
  existsPath: '/api/v1/Documents/Exists',
  uploadPath: '/api/v1/Documents/Upload',
  renamePath: '/api/v1/Documents/Rename',
  movePath: '/api/v1/Documents/Move',
  userNamesPath: '/api/v1/User/Names',
};

interface DiskRequest {
  method?: string;
  /** A form, or what becomes JSON. */
  data?: unknown;
  headers?: Record<string, string>;
  binary?: boolean;
}

/** Another program of the suite that the user may open. */
export interface SuiteModule {
  url: string;
  title: string;
  icon: string;
}

const notModified = 304;

/** The cloud disk Holdbay. Users sign in to its suite, whose cookies go with every request. */
export class HoldbayClient extends CorvaneClient {
  declare user: HoldbayUser | null;
  readonly settings = readServiceSettings(MODE_HOLDBAY, defaultSettings);
  readonly baseUrl = this.settings.baseUrl;
  /** The suite's modules by their names in lower case, in its own order; null until they are known. */
  modules: Map<string, SuiteModule> | null = null;
  modulesPromise: Promise<Map<string, SuiteModule>> | null = null;
  userPromise: Promise<void> | null = null;
  profileUrl: string | null = null;

  constructor(ui: App) {
    super(ui, 'holdbayAuthInfo');
  }

  /** The suite signs users in on a page of its own, see `getModulesAccess`. */
  async signIn(): Promise<void> {
    await this.fetchModules();
  }

  /** Gives the text of an answer. */
  executeRequest(
    url: string,
    success?: ((text: string) => void) | null,
    error?: Failure,
    data?: unknown,
    method?: string,
    headers?: Record<string, string>,
  ): void {
    this.answer(() => this.send(url, { data, method, headers }), success, error);
  }

  async send(path: string, { method = 'GET', data, headers, binary }: DiskRequest = {}): Promise<string> {
    const isForm = data instanceof FormData;
    const answer = await this.request(this.baseUrl + path, {
      method: method.toUpperCase(),
      headers: { ...(!isForm && { 'content-type': 'application/json' }), ...headers },
      body: isForm ? data : data == null ? null : JSON.stringify(data),
      binary,
      withCredentials: true,
    });
    if (!isSuccess(answer) && answer.getStatus() !== notModified) throw this.readFailure(answer);
    return answer.getText();
  }

  async fetch<T>(path: string, request?: DiskRequest): Promise<T> {
    return JSON.parse(await this.send(path, request));
  }

  readFailure(answer: qzXmlRequest): object {
    const status = answer.getStatus();
    const text = qzResources.get(status === 401 ? 'loggedOut' : 'unknownError');
    return { status, code: status, message: this.getErrorMessage(answer, text) };
  }
}
