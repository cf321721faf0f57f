import { qzResources } from '../../../core/util/qzResources';
import type { qzXmlRequest } from '../../../core/util/qzXmlRequest';
import { Editor } from '../../../editor/ui/Editor';
import { EditorUi } from '../../../editor/ui/EditorUi';
import type { App } from '../../App/App';
import type { CorvaneFile } from '../../files/CorvaneFile';
import { CorvaneUser } from '../../files/CorvaneUser';
import type { Failure } from '../../files/fileTypes';
import { LocalFile } from '../../files/LocalFile';
import { MODE_DROPBOX } from '../../files/modes';
import { isSuccess } from '../../formats/resources/urls';
import { decodeText } from '../addresses';
import type { RequestOptions } from '../CorvaneClient';
import { createDataUri, decodeContent, isConverted, isPngName } from '../contents';
import { OAuthClient } from '../OAuthClient';
import { readServiceSettings } from '../serviceSettings';
import { reportTakenName } from '../takenNames';
import { chooseFile, type DropboxEntry } from './chooser';
import { DropboxFile, type DropboxStat } from './DropboxFile';
import { DropboxLibrary } from './DropboxLibrary';

/** What a deployment says of its registration at the service. */
const defaultSettings = {
  clientId: '',
  redirectUri: '',
  /** The folder of the editor inside of "Apps". */
  appPath: '/Kestle/',
  apiUrl: 'https://api.dropboxapi.com/2',
  contentUrl: 'https://content.dropboxapi.com/2',
  webUrl: 'https://www.dropbox.com',
  /** Brings the service's chooser. */
  chooserUrl: 'https://www.dropbox.com/static/api/2/dropins.js',
};

/** Rejected requests tell the status and what the service calls the reason. */
interface DropboxError {
  status: number | null;
  reason: string;
  message: string;
}

const maxSize = 150_000_000;
const forbiddenCharacters = /[\\/:?*"|]/;
const webAddress = /^https:\/\//;
/**
 * The service answers a token that it doesn't take with one of these as well: a bad request, or a failure of its own.
 */
const refusals = [400, 500];

/** Headers take plain characters only. */
const toHeader = (value: unknown): string =>
  JSON.stringify(value).replace(/[\u007f-\uffff]/g, character => {
    return `\\u${character.charCodeAt(0).toString(16).padStart(4, '0')}`;
  });

/** Documents in the folder that the editor has in a Dropbox. Paths begin with a slash for the service only. */
export class DropboxClient extends OAuthClient {
  readonly callbackName = 'onDropboxCallback';
  readonly signInWindowName = 'dropboxauth';
  readonly settings = readServiceSettings(MODE_DROPBOX, defaultSettings, ['clientId', 'redirectUri']);
  readonly appPath = this.settings.appPath;
  clientId = this.settings.clientId;
  redirectUri = this.settings.redirectUri;

  constructor(ui: App) {
    super(ui, 'dropboxAuthInfo');
  }

  // Signing in

  getSignInAddress(state: string): string {
    const [id, uri] = [this.clientId, this.redirectUri].map(encodeURIComponent);
    const query = `client_id=${id}&redirect_uri=${uri}&response_type=code&token_access_type=offline&state=${state}`;
    return `${this.settings.webUrl}/oauth2/authorize?${query}`;
  }

  protected requestUser(): Promise<qzXmlRequest> {
    const url = `${this.settings.apiUrl}/users/get_current_account`;
    return this.request(url, { method: 'POST', headers: this.getTokenHeaders() });
  }

  protected createUser({ account_id, email, name }: Record<string, any>): CorvaneUser {
    return new CorvaneUser(account_id, email, name?.display_name);
  }

  /** Signs out at the service and the sign-in address too. */
  logout(): void {
    this.requestLogout(location.host);
    if (this.accessToken) {
      const url = `${this.settings.apiUrl}/auth/token/revoke`;
      // Whatever the answer is, nobody is signed in here any more.
      this.request(url, { method: 'POST', headers: this.getTokenHeaders() }).catch(this.emptyFn);
    }
    super.logout();
  }

  // Requests

  async requestAsUser(url: string, options: RequestOptions = {}): Promise<qzXmlRequest> {
    const token = this.accessToken;
    const answer = await super.requestAsUser(url, options);
    const mayBeOld = refusals.includes(answer.getStatus() ?? 0) && token !== null && token === this.accessToken;
    if (!mayBeOld) return answer;
    this.accessToken = null;
    return super.requestAsUser(url, options);
  }

  private async send(url: string, options: RequestOptions): Promise<qzXmlRequest> {
    const answer = await this.requestAsUser(url, { method: 'POST', ...options });
    if (isSuccess(answer)) return answer;
    const status = answer.getStatus();
    const message = status === 401 ? qzResources.get('accessDenied') : `${qzResources.get('error')} ${status}`;
    const reason = /"error_summary": *"([^"]*)"/.exec(answer.getText())?.[1] ?? '';
    throw { status, reason, message } satisfies DropboxError;
  }

  async call(route: string, parameters: object): Promise<any> {
    const options = { headers: { 'Content-Type': 'application/json' }, body: JSON.stringify(parameters) };
    return JSON.parse((await this.send(`${this.settings.apiUrl}/${route}`, options)).getText());
  }

  /** Gets the Base64 of a file, which `path` names by its path, its id or a version. */
  private async download(path: string): Promise<{ content: string; stat: DropboxStat }> {
    const headers = { 'Dropbox-API-Arg': toHeader({ path }) };
    try {
      const answer = await this.send(`${this.settings.contentUrl}/files/download`, { headers, binary: true });
      const stat: DropboxStat = JSON.parse(answer.request!.getResponseHeader('Dropbox-API-Result')!);
      return { content: Editor.base64Encode(answer.getText()), stat };
    } catch (cause) {
      throw (cause as DropboxError | undefined)?.status === 409 ? { message: qzResources.get('fileNotFound') } : cause;
    }
  }

  async readFile(path: string): Promise<{ data: string; stat: DropboxStat }> {
    const { content, stat } = await this.download(path);
    return { data: decodeContent(stat.name, content), stat };
  }

  /** Null when there is no such file. */
  private async findFile(path: string): Promise<DropboxStat | null> {
    try {
      return await this.call('files/get_metadata', { path, include_deleted: false });
    } catch (cause) {
      if ((cause as DropboxError | undefined)?.status === 409) return null;
      throw cause;
    }
  }

  // Files

  /** `path` may be the address of a file elsewhere too, which the service's chooser gives. */
  getFile(path: string, success: (file: CorvaneFile) => void, error?: Failure, isLibrary = false): void {
    this.answer(() => this.open(path, isLibrary), success, error);
  }

  getLibrary(path: string, success: (library: CorvaneFile) => void, error?: Failure): void {
    this.getFile(path, success, error, true);
  }

  private async open(path: string, isLibrary: boolean): Promise<CorvaneFile> {
    const { ui } = this;
    const name = path.slice(path.lastIndexOf('/') + 1);
    if (webAddress.test(path)) return this.convert(path, decodeText(name.replace(/\?.*/, '')));
    const { content, stat } = await this.download(urlParams.rev ? `rev:${urlParams.rev}` : `/${path}`);
    if (isConverted(ui, name)) return this.convert(createDataUri(name, content), name);
    const data = decodeContent(name, content);
    // A picture without a diagram is to be drawn on, not to be written over.
    if (isPngName(name) && data.startsWith('data:')) return new LocalFile(ui, data, name, true);
    return isLibrary ? new DropboxLibrary(ui, data, stat) : new DropboxFile(ui, data, stat);
  }

  /** Writes a file into a folder: over the version `rev`, or over whatever is there. */
  async saveFile(title: string, content: string | Blob, folder = '/', rev: string | null = null): Promise<DropboxStat> {
    this.checkName(title);
    if (typeof content === 'string' && content.length >= maxSize) {
      const size = `${EditorUi.formatFileSize(content.length)} / 150 MB`;
      throw { message: `${qzResources.get('drawingTooLarge')} (${size})` };
    }
    const mode = rev ? { '.tag': 'update', update: rev } : { '.tag': 'overwrite' };
    const headers = {
      'Dropbox-API-Arg': toHeader({ path: folder + title, mode, mute: true }),
      'Content-Type': 'application/octet-stream',
    };
    const answer = await this.send(`${this.settings.contentUrl}/files/upload`, { headers, body: content });
    return JSON.parse(answer.getText());
  }

  private checkName(title: string): void {
    if (forbiddenCharacters.test(title)) throw { message: qzResources.get('dropboxCharsNotAllowed') };
  }

  /** Finds the file that another one would replace. Rejected without a reason when the user wants to keep it. */
  private async checkExists(path: string): Promise<DropboxStat | null> {
    const stat = await this.findFile(path);
    if (stat && !(await reportTakenName(this.ui, stat.name, true))) return Promise.reject();
    return stat;
  }

  insertFile(
    title: string,
    content: string | Blob,
    success: (file: DropboxFile) => void,
    error?: Failure,
    isLibrary = false,
    folder?: string | null,
  ): void {
    const insert = async (): Promise<DropboxFile> => {
      this.checkName(title);
      const place = folder || '/';
      await this.checkExists(place + title);
      const stat = await this.saveFile(title, content, place);
      const Kind = isLibrary ? DropboxLibrary : DropboxFile;
      return new Kind(this.ui, typeof content === 'string' ? content : '', stat);
    };
    this.answer(insert, success, error);
  }

  renameFile(file: DropboxFile, title: string, success: (stat: DropboxStat) => void, error?: Failure): void {
    const { path_display, path_lower } = file.stat;
    const rename = async (): Promise<DropboxStat> => {
      this.checkName(title);
      const path = file.getFolder() + title;
      // The service doesn't change the case of a name alone.
      if (path.toLowerCase() === path_lower) throw { message: qzResources.get('invalidName') };
      if (await this.checkExists(path)) await this.call('files/delete', { path });
      const move = { from_path: path_display, to_path: path, autorename: false };
      return this.call('files/move', move);
    };
    this.answer(rename, success, error);
  }

  // Choosing

  /** Opens the chosen file, or hands its path over; with `isReadOnly`, the address of its content. */
  pickFile(fn?: ((path: string) => void) | null, isReadOnly = false): void {
    const open = (path: string): void => this.ui.loadFile(`D${encodeURIComponent(path)}`);
    const choose = async (): Promise<string> => {
      const entry = await chooseFile(this);
      return isReadOnly || isConverted(this.ui, entry.name) ? entry.link : this.getOwnPath(entry);
    };
    this.answer(choose, fn ?? open, cause => cause && this.ui.handleError(cause));
  }

  pickLibrary(fn: (path: string, library: null) => void): void {
    const use = (path: string): void => fn(path, null);
    const choose = async (): Promise<string> => this.getOwnPath(await chooseFile(this));
    this.answer(choose, use, cause => cause && this.ui.handleError(cause));
  }

  /** The editor can write in its own folder only: files from elsewhere are copied there, if the user agrees. */
  private async getOwnPath(entry: DropboxEntry): Promise<string> {
    const { ui } = this;
    if (!ui.spinner.spin(document.body, qzResources.get('loading'))) return Promise.reject();
    try {
      const own = await this.findFile(entry.id);
      return (own ?? (await this.copyFile(entry))).path_display.slice(1);
    } finally {
      ui.spinner.stop();
    }
  }

  private async copyFile({ name, link }: DropboxEntry): Promise<DropboxStat> {
    const question = `${qzResources.get('note')}: ${qzResources.get('fileWillBeSavedInAppFolder', [name])}`;
    await new Promise<void>((resolve, reject) => {
      this.ui.ask(question, { ok: resolve, cancel: () => reject(), closable: false });
    });
    const answer = await this.request(link, { binary: true });
    if (!isSuccess(answer) || !answer.getText()) throw { message: qzResources.get('errorLoadingFile') };
    await this.checkExists(`/${name}`);
    const uri = createDataUri(name, Editor.base64Encode(answer.getText()));
    return this.saveFile(name, await (await fetch(uri)).blob());
  }
}
