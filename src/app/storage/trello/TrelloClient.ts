/*
 * Keeps documents as attachments of Trello cards: it signs the user in, reads, adds and replaces
 * attachments, and lets the user choose a card or a file. The methods that take callbacks pass an
 * async function to the inherited `answer`, and the requests for files and lists run through
 * `execute`, which throws when the service refuses. A file is known by its card id and attachment
 * id, joined by a slash. As a save makes a new attachment, this id changes with it, and callers
 * must take over the returned description.
 */
import { qzResources } from '../../../core/util/qzResources';
import type { qzXmlRequest } from '../../../core/util/qzXmlRequest';
import { Editor } from '../../../editor/ui/Editor';
import { EditorUi } from '../../../editor/ui/EditorUi';
import type { App } from '../../App/App';
import type { CorvaneFile } from '../../files/CorvaneFile';
import { CorvaneUser } from '../../files/CorvaneUser';
import type { Failure } from '../../files/fileTypes';
import { MODE_TRELLO } from '../../files/modes';
import { isSuccess } from '../../formats/resources/urls';
import { AccountClient } from '../AccountClient';
import { encodeStep } from '../addresses';
import type { RequestOptions } from '../CorvaneClient';
import { createContent, createDataUri, decodeContent, isConverted } from '../contents';
import { chooseFromTree, type TreeItem } from '../picker/TreePicker';
import { readServiceSettings } from '../serviceSettings';
import { openSignInWindow, signInAt } from '../signInWindow';
import { type TrelloAttachment, TrelloFile } from './TrelloFile';
import { TrelloLibrary } from './TrelloLibrary';

/** What a deployment says of its registration at the service. */
const defaultSettings = {
  /** The key of the application. */
  clientId: '',
  baseUrl: 'https://api.trello.com/1/',
  /** Where attachments are read, if pages may not do that at the service itself: a proxy for the address above. */
  filesUrl: '',
  webUrl: 'https://trello.com',
};

/** What the service calls the editor when it asks the user. */
const applicationName = 'Plexigram';
const tokenKey = 'trello_token';
/** Other pages of the site may use the first key too, and remove it. */
const tokenCopyKey = 'corvane_trello_token';

interface Named {
  id: string;
  name: string;
}

/** Documents that are attached to cards on Trello. */
export class TrelloClient extends AccountClient {
  readonly SEPARATOR = '/';
  /**
   * In bytes. `writeFile` refuses a file of exactly this size too.
   */
  readonly maxFileSize = 10_000_000;
  /**
   * Has to stand before the fields below, which are initialised from it in order. Without a
   * `clientId` it throws, so no client can be created.
   */
  readonly settings = readServiceSettings(MODE_TRELLO, defaultSettings, ['clientId']);
  readonly baseUrl = this.settings.baseUrl;
  clientId = this.settings.clientId;

  constructor(ui: App) {
    super(ui, tokenKey);
  }

  /** The ids of the card and of the attachment. */
  split(compoundId: string): [card: string, attachment: string] {
    // `c1/a2` gives `c1` and `a2`. An id without a slash gives an empty attachment, and what
    // follows a second slash is dropped.
    const [card, attachment = ''] = compoundId.split(this.SEPARATOR);
    return [card, attachment];
  }

  // Signing in

  isAuthorized(): boolean {
    if (this.getPersistentToken()) return true;
    try {
      const copy = localStorage.getItem(tokenCopyKey);
      // Puts the token back under the first key, because `renewToken` reads it from there after
      // this check.
      if (copy) this.setPersistentToken(copy);
      return !!copy;
    } catch {
      // Storage that cannot be read counts as not signed in.
      return false;
    }
  }

  /**
   * Both keys have to go: if the copy stayed, `isAuthorized` would bring the removed token back.
   */
  clearPersistentToken(): void {
    super.clearPersistentToken();
    try {
      localStorage.removeItem(tokenCopyKey);
    } catch {
      // Nothing could be stored either.
    }
  }

  /**
   * Makes no request: it takes the stored token again, and false means that there is none.
   */
  protected async renewToken(): Promise<boolean> {
    this.accessToken = this.isAuthorized() ? this.getPersistentToken() : null;
    return !!this.accessToken;
  }

  /** The service hands the token over as a message to this window. */
  protected async askForToken(remember: boolean): Promise<void> {
    // Done before the window opens, so a user who gives up is left without a stored token.
    this.clearPersistentToken();
    const slot = 'onTrelloCallback';
    const { origin } = new URL(this.settings.webUrl);
    const receive = (event: MessageEvent): void => {
      // `signInAt` fills the slot while it waits and compares the source with the window it
      // opened. Before and after that the slot is empty, and a message is ignored.
      if (event.origin === origin) (globalThis as Record<string, any>)[slot]?.(event.data, event.source);
    };
    // No `state` is sent. `signInAt` therefore skips its comparison and does not read the location
    // of the window, which a page of another origin may not do.
    const query = new URLSearchParams({
      ...{ key: this.clientId, name: applicationName, scope: 'read,write', response_type: 'token' },
      ...{ expiration: remember ? 'never' : '1hour', callback_method: 'postMessage', return_url: location.origin },
    });
    // Listens before the window opens, so that no message is missed. The `finally` block removes
    // the listener when the sign-in fails as well.
    window.addEventListener('message', receive);
    try {
      const open = (url: string): Window | null => openSignInWindow(url, 'trello', 525, 660);
      const token = await signInAt(`${this.settings.webUrl}/1/authorize?${query}`, { slot, name: 'trello', open });
      // `signInAt` has already rejected an empty answer; this stops data of another kind, such as
      // an object, from becoming the token.
      if (typeof token !== 'string') throw { message: qzResources.get('loggedOut') };
      this.accessToken = token;
    } finally {
      window.removeEventListener('message', receive);
    }
    this.setPersistentToken(this.accessToken, !remember);
    // Without `remember` no copy is written, so `isAuthorized` cannot restore this token from the
    // second key.
    if (!remember) return;
    try {
      localStorage.setItem(tokenCopyKey, this.accessToken);
    } catch {
      // The user may have to sign in again next time.
    }
  }

  protected requestUser(): Promise<qzXmlRequest> {
    return this.request(`${this.baseUrl}members/me?fields=fullName,username,email`, {
      headers: this.getTokenHeaders(),
    });
  }

  /**
   * An empty or missing full name is replaced by `username`.
   */
  protected createUser({ id, email, fullName, username }: Record<string, any>): CorvaneUser {
    return new CorvaneUser(id, email, fullName || username);
  }

  // Requests

  getTokenHeaders(): Record<string, string> {
    return { Authorization: `OAuth oauth_consumer_key="${this.clientId}", oauth_token="${this.accessToken}"` };
  }

  /**
   * Callers see successful answers only; others are thrown with their status. `open` passes
   * another `baseUrl` to read content through the proxy.
   */
  private async execute(path: string, options?: RequestOptions, baseUrl = this.baseUrl): Promise<qzXmlRequest> {
    const answer = await this.requestAsUser(baseUrl + path, options);
    if (isSuccess(answer)) return answer;
    const status = answer.getStatus();
    const message = status === 404 ? qzResources.get('fileNotFound') : `${qzResources.get('error')} ${status}`;
    throw { status, message };
  }

  /**
   * For answers in JSON. Downloads and deletions call `execute` directly, as they need no parsing.
   */
  private async fetch(path: string, options?: RequestOptions): Promise<any> {
    return JSON.parse((await this.execute(path, options)).getText());
  }

  private getPath(compoundId: string): string {
    // Splits first and encodes each id by itself, so the slash between them is not encoded with
    // them.
    const [card, attachment] = this.split(compoundId).map(encodeStep);
    return `cards/${card}/attachments/${attachment}`;
  }

  // Files

  getFile(id: string, success: (file: CorvaneFile) => void, error?: Failure, isLibrary = false): void {
    this.answer(() => this.open(id, isLibrary), success, error);
  }

  getLibrary(id: string, success: (library: CorvaneFile) => void, error?: Failure): void {
    this.getFile(id, success, error, true);
  }

  private async open(compoundId: string, isLibrary: boolean): Promise<CorvaneFile> {
    const path = this.getPath(compoundId);
    // The description is needed first: its name completes the download address and decides about
    // conversion. `compoundId` comes last in the object, so it is the id that was asked for.
    const meta: TrelloAttachment = { ...(await this.fetch(path)), compoundId };
    const { name } = meta;
    const address = `${path}/download/${encodeStep(name)}`;
    const answer = await this.execute(address, { binary: true }, this.settings.filesUrl || this.baseUrl);
    // Both ways below start from Base64: the data URI for conversion and `decodeContent`.
    const content = Editor.base64Encode(answer.getText());
    if (isConverted(this.ui, name)) return this.convert(createDataUri(name, content), name);
    return this.createFile(decodeContent(name, content), meta, isLibrary);
  }

  private createFile(data: string, meta: TrelloAttachment, isLibrary: boolean): TrelloFile {
    return isLibrary ? new TrelloLibrary(this.ui, data, meta) : new TrelloFile(this.ui, data, meta);
  }

  /** Attaches a new file to a card, which the user chooses if nobody has. */
  insertFile(
    title: string,
    content: string | Blob,
    success: (file: TrelloFile) => void,
    error?: Failure,
    isLibrary = false,
    cardId?: string | null,
  ): void {
    const insert = async (): Promise<TrelloFile> => {
      const meta = await this.writeFile(title, content, cardId || (await this.chooseCard()));
      // A Blob is no text that a file could hold, so the new file starts empty in that case.
      return this.createFile(typeof content === 'string' ? content : '', meta, isLibrary);
    };
    this.answer(insert, success, error);
  }

  private async writeFile(title: string, content: string | Blob, cardId: string): Promise<TrelloAttachment> {
    if (!title || !content) throw { message: qzResources.get('unknownError') };
    // A Blob counts bytes where a string counts characters: "é" has length 1 but size 2.
    const file = new Blob([content]);
    if (file.size >= this.maxFileSize) {
      const size = `${EditorUi.formatFileSize(file.size)} / 10 MB`;
      throw { message: `${qzResources.get('drawingTooLarge')} (${size})` };
    }
    const body = new FormData();
    body.append('file', file, title);
    body.append('name', title);
    const meta = await this.fetch(`cards/${encodeStep(cardId)}/attachments`, { method: 'POST', body });
    // The service tells only the id of the attachment. Card `c1` and attachment `a2` become
    // `c1/a2`.
    return { ...meta, compoundId: cardId + this.SEPARATOR + meta.id };
  }

  /** Attaches the present text of a file, perhaps under another name, and only then removes the version before. */
  saveFile(file: TrelloFile, success: (meta: TrelloAttachment) => void, error?: Failure, title = file.meta.name): void {
    const save = async (): Promise<TrelloAttachment> => {
      // Read before the first `await`, so that the version removed below is the one the file had
      // when the save began.
      const before = file.getId();
      const { data, isPicture } = await createContent(file);
      const content = isPicture ? this.ui.base64ToBlob(data, 'image/png') : data;
      const meta = await this.writeFile(title, content, file.getCardId());
      // A version that stays on the card takes nothing away from the new one.
      await this.execute(this.getPath(before), { method: 'DELETE' }).catch(() => {});
      return meta;
    };
    this.answer(save, success, error);
  }

  // Choosing

  /** Opens the chosen file, or hands its id over. */
  pickFile(fn?: ((id: string) => void) | null): void {
    // Builds the same form as `getHash` of the file: `c1/a2` becomes `Tc1%2Fa2`.
    const open = (id: string): void => this.ui.loadFile(`T${encodeURIComponent(id)}`);
    this.answer(
      () => this.choose(false),
      fn ?? open,
      cause => cause && this.ui.handleError(cause),
    );
  }

  /**
   * A failure without a cause shows nothing and `fn` is not called. `signInAt` rejects in this way
   * when the user gives up.
   */
  pickFolder(fn: (cardId: string) => void): void {
    this.answer(
      () => this.chooseCard(),
      fn,
      cause => cause && this.ui.handleError(cause),
    );
  }

  pickLibrary(fn: (id: string, library: null) => void): void {
    this.pickFile(id => fn(id, null));
  }

  private chooseCard(): Promise<string> {
    return this.choose(true);
  }

  private async choose(isCard: boolean): Promise<string> {
    // Signing in has to be over before the tree asks for the user's boards.
    await this.connect();
    return chooseFromTree(this.ui, this.createTree(), isCard);
  }

  /** Boards, their cards, and the files on these. */
  private createTree(): TreeItem<string> {
    // `path` must end in `?` or `&`, since a parameter is appended: `boards/b1/cards?` becomes
    // `boards/b1/cards?fields=name`.
    const list = async (path: string, use: (entry: Named) => TreeItem<string>) => {
      const entries: Named[] = await this.fetch(`${path}fields=name`);
      return { items: entries.map(use) };
    };
    const createCard = ({ id: card, name: title }: Named): TreeItem<string> => ({
      title,
      id: card,
      // The inner `id` is that of the attachment; `card` is kept from outside to build the
      // compound id that `open` splits again.
      fetchItems: () =>
        list(`cards/${card}/attachments?`, ({ id, name }) => ({
          title: name,
          id: card + this.SEPARATOR + id,
        })),
    });
    const createBoard = ({ id, name }: Named): TreeItem<string> => ({
      title: name,
      id: null,
      // The board's id serves only this request. The item itself carries null, as a board is
      // neither a card nor a file.
      fetchItems: () => list(`boards/${id}/cards?`, createCard),
    });
    return {
      title: this.ui.getTitleForService(MODE_TRELLO),
      id: null,
      fetchItems: () => list('members/me/boards?filter=open&', createBoard),
    };
  }
}
