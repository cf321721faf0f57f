import { qzResources } from '../../../../core/util/qzResources';
import type { App } from '../../../App/App';
import { MODE_GOOGLE } from '../../../files/modes';
import { isSuccess } from '../../../formats/resources/urls';
import type { RequestOptions } from '../../CorvaneClient';
import { RenewingClient } from '../../RenewingClient';
import { readServiceSettings } from '../../serviceSettings';
import { oldMimeTypes, xmlMimeType } from '../mimeTypes';

/** What a deployment says of its registration at the service. */
const defaultSettings = {
  clientId: '',
  /** The number of the project that the client id belongs to; the choosers ask for it. */
  appId: '',
  redirectUri: '',
  apiUrl: 'https://www.googleapis.com',
  signInUrl: 'https://accounts.google.com/o/oauth2/v2/auth',
  /** Brings the choosers and the sharing dialog. */
  scriptUrl: 'https://apis.google.com/js/api.js',
  webUrl: 'https://drive.google.com',
  /** A page that helps when signing in fails. */
  helpUrl: '',
};

declare global {
  var CORVANE_GOOGLE_APP_ID: string | undefined;
  var CORVANE_GOOGLE_CLIENT_ID: string | undefined;
}

export interface DriveRequest {
  /** The path below the address of the service. */
  url?: string;
  fullUrl?: string;
  method?: string;
  params?: unknown;
  contentType?: string;
  headers?: Record<string, string>;
  timeout?: number;
}

const jsonType = 'application/json; charset=UTF-8';
const viewerKey = 'gDriveViewerAuthInfo';

/**
 * Google Drive.
 *
 * Events: "userChanged" after each change of the user, "disconnected" when a token that had been in use was renewed.
 */
export class DriveClient extends RenewingClient {
  readonly xmlMimeType = xmlMimeType;
  readonly mimeType = 'application/vnd.brevant.qzfile.realtime';
  readonly libraryMimeType = 'application/vnd.brevant.qzlibrary';
  /** What the choosers offer. */
  readonly mimeTypes = [xmlMimeType, ...oldMimeTypes].join(',');
  readonly settings = readServiceSettings(
    MODE_GOOGLE,
    {
      ...defaultSettings,
      clientId: globalThis.CORVANE_GOOGLE_CLIENT_ID ?? '',
      appId: globalThis.CORVANE_GOOGLE_APP_ID ?? '',
    },
    ['clientId', 'redirectUri'],
  );
  readonly appId = this.settings.appId;
  clientId = this.settings.clientId;
  redirectUri = this.settings.redirectUri;
  extension = '.kestle';

  /** What is asked of a file, and what of one that is only compared. */
  readonly allFields =
    'kind,id,parents,headRevisionId,etag,title,mimeType,modifiedDate,editable,copyable,canComment,labels,properties,' +
    'downloadUrl,webContentLink,userPermission,fileSize,originalFilename';
  readonly catchupFields = 'etag,headRevisionId,modifiedDate,properties(key,value)';

  userId: string | null = null;
  /** False until a sign-in was completed in this window. */
  authCalled = false;
  /** When the present token came. */
  lastTokenRefresh = 0;

  /** Choosers by name, each with the token that it was made with. */
  readonly cachedPickers = new Map<string, { token: string | null; picker: any }>();
  /** The service has said that files can't be shared from here. */
  sharingFailed = false;
  sharingObserver: MutationObserver | null = null;

  constructor(
    ui: App,
    /** The page that holds the editor signs the user in. */
    readonly isExtAuth = urlParams.extAuth === '1',
  ) {
    super(ui, 'gDriveAuthInfo');
    const { editor } = ui;
    const isViewer = editor.isChromelessView() && !editor.editable && urlParams.rt !== '1' && urlParams.extAuth !== '1';
    if (isViewer) {
      // Looking at a diagram must not change who is signed in to the editor.
      this.cookieName = viewerKey;
      this.token = this.getPersistentToken();
    }
    this.userId = this.readAccounts().current?.userId ?? null;
  }

  executeRequest(
    request: DriveRequest,
    success?: ((answer: any) => void) | null,
    error?: ((cause: any) => void) | null,
  ) {
    this.answer(() => this.fetch(request), success, error);
  }

  /** Rejected with what the service says: an object with "error", which has "code", "message" and "data". */
  async fetch(request: DriveRequest): Promise<any> {
    const answer = await this.requestAsUser(...this.toHttp(request));
    if (!isSuccess(answer)) throw this.readFailure(answer);
    const text = answer.getText();
    return text ? JSON.parse(text) : null;
  }

  /** Fetches a content as text, or unchanged bytes. */
  async download(url: string, binary: boolean): Promise<string> {
    const answer = await this.requestAsUser(url, { binary });
    if (!isSuccess(answer)) throw this.readFailure(answer);
    return answer.getText();
  }

  private toHttp({
    url,
    fullUrl,
    method,
    params,
    contentType,
    headers,
    timeout,
  }: DriveRequest): [string, RequestOptions] {
    const body = params === undefined ? null : typeof params === 'string' ? params : JSON.stringify(params);
    const type: Record<string, string> = body === null ? {} : { 'Content-Type': contentType ?? jsonType };
    const address = fullUrl ?? `${this.settings.apiUrl}/drive/v2${url}`;
    return [address, { method, body, headers: { ...type, ...headers }, timeout }];
  }

  readFailure(answer: { getText(): string; getStatus(): number | null }): any {
    const code = answer.getStatus();
    try {
      const { error } = JSON.parse(answer.getText());
      return { code, message: error.message, error: { ...error, code, data: error.data ?? error.errors ?? [] } };
    } catch {
      const message = `${qzResources.get('error')} ${code}`;
      return { code, message, error: { code, message, data: [] } };
    }
  }

  protected renew(): void {
    this.authorize(true, this.emptyFn, this.emptyFn);
  }

  /** Renews the token silently, or asks the user. */
  signIn(): Promise<void> {
    return new Promise((resolve, reject) => this.execute(resolve, reject));
  }
}
