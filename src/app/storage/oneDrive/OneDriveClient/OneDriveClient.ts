import type { qzXmlRequest } from '../../../../core/util/qzXmlRequest';
import { Editor } from '../../../../editor/ui/Editor';
import type { App } from '../../../App/App';
import { MODE_ONEDRIVE } from '../../../files/modes';
import type { RequestOptions } from '../../CorvaneClient';
import { RenewingClient } from '../../RenewingClient';
import { readServiceSettings } from '../../serviceSettings';

/** What a deployment says of its registration at the service. */
const defaultSettings = {
  clientId: '',
  redirectUri: '',
  baseUrl: 'https://graph.microsoft.com/v1.0',
  authUrl: 'https://login.microsoftonline.com/common',
  scope: 'offline_access User.Read Files.ReadWrite.All Sites.Read.All',
  /** Drives of organisations lie below it. */
  businessDomain: '.sharepoint.com',
  personalUrl: 'https://onedrive.live.com',
  /** The service's own chooser: its script, the page where it ends, and its address for personal accounts. */
  pickerScriptUrl: 'https://js.live.net/v7.2/OneDrive.js',
  pickerRedirectUri: '',
  defEndpointHint: 'api.onedrive.com',
};

/** Milliseconds that a token has to hold for a request. */
const minTokenTime = 60_000;

/** The page of a drive of an organisation where files are chosen. */
export const getLibraryPage = (webUrl: string): string => webUrl.replace('/Documents', '/_layouts/15/onedrive.aspx');

/** OneDrive and the document libraries of SharePoint. */
export class OneDriveClient extends RenewingClient {
  readonly settings: typeof defaultSettings;
  /** Where the service's chooser opens for this account. */
  endpointHint: string | null;
  /** Milliseconds since 1970. */
  tokenExpiresOn = 0;
  pendingUser: Promise<void> | null = null;

  constructor(
    ui: App,
    /** The page that holds the editor signs the user in. */
    readonly isExtAuth = urlParams.extAuth === '1',
    /** Files are chosen in a dialog of the editor, not in the service's. */
    readonly inlinePicker = (Editor as { oneDriveInlinePicker?: boolean }).oneDriveInlinePicker ?? true,
    readonly noLogout = urlParams.noLogoutOD === '1',
  ) {
    super(ui, isExtAuth ? 'oneDriveExtAuthInfo' : 'oneDriveAuthInfo');
    this.settings = readServiceSettings(MODE_ONEDRIVE, defaultSettings, isExtAuth ? [] : ['clientId', 'redirectUri']);
    this.clientId = this.settings.clientId;
    this.redirectUri = this.settings.redirectUri;
    const hint = this.readSignIn()?.endpointHint;
    this.endpointHint = hint ? getLibraryPage(hint) : null;
  }

  protected renew(): void {
    this.authenticate(this.emptyFn, this.emptyFn, true);
  }

  hasToken(): boolean {
    return !!this.accessToken && this.tokenExpiresOn - Date.now() >= minTokenTime;
  }

  /** A token that is about to end is renewed first. */
  async requestAsUser(url: string, options: RequestOptions = {}): Promise<qzXmlRequest> {
    if (!this.hasToken()) this.accessToken = null;
    const token = this.accessToken;
    const answer = await super.requestAsUser(url, options);
    // Files of another user are a bad request for the service, not a forbidden one.
    const isRefused = !options.method && answer.getStatus() === 400 && token !== null && token === this.accessToken;
    if (!isRefused) return answer;
    this.accessToken = null;
    return super.requestAsUser(url, options);
  }
}
