import dropbox from '@tabler/icons/outline/brand-dropbox.svg?raw';
import gitHub from '@tabler/icons/outline/brand-github.svg?raw';
import gitLab from '@tabler/icons/outline/brand-gitlab.svg?raw';
import drive from '@tabler/icons/outline/brand-google-drive.svg?raw';
import oneDrive from '@tabler/icons/outline/brand-onedrive.svg?raw';
import trello from '@tabler/icons/outline/brand-trello.svg?raw';
import device from '@tabler/icons/outline/database.svg?raw';
import type { App } from '../App/App';
import * as modes from '../files/modes';
import type { CorvaneClient } from './CorvaneClient';

type ClientField = 'drive' | 'oneDrive' | 'dropbox' | 'gitHub' | 'gitLab' | 'trello' | 'holdBay';

/** An outside storage. Nothing of it loads until a window starts in which it is on. */
export interface StorageService {
  mode: string;
  /** Begins the addresses of its files. */
  letter: string;
  /** The field of the window that holds its client. */
  client: ClientField;
  /** The resource with its name. */
  title: string;
  logo: string;
  /** The start-up parameter that switches it on. */
  parameter: string;
  /** Off until the parameter says "1"; the others are on until it says "0". */
  needsConsent?: true;
  /**
   * The parameter of this service is on everywhere, so the service is off unless the deployment has settings for it.
   */
  needsSettings?: true;
  loadClient?(): Promise<new (ui: App) => CorvaneClient>;
}

/** In the order in which they are offered. */
export const storageServices: readonly StorageService[] = [
  {
    ...{ mode: modes.MODE_GOOGLE, letter: 'G', client: 'drive', title: 'googleDrive', logo: drive, parameter: 'gapi' },
    loadClient: async () => (await import('./drive/DriveClient')).DriveClient,
  },
  {
    ...{ mode: modes.MODE_ONEDRIVE, letter: 'W', client: 'oneDrive', title: 'oneDrive', logo: oneDrive },
    parameter: 'od',
    loadClient: async () => (await import('./oneDrive/OneDriveClient')).OneDriveClient,
  },
  {
    ...{ mode: modes.MODE_DROPBOX, letter: 'D', client: 'dropbox', title: 'dropbox', logo: dropbox, parameter: 'db' },
    loadClient: async () => (await import('./dropbox/DropboxClient')).DropboxClient,
  },
  {
    ...{ mode: modes.MODE_GITHUB, letter: 'H', client: 'gitHub', title: 'github', logo: gitHub, parameter: 'gh' },
    loadClient: async () => (await import('./github/GitHubClient')).GitHubClient,
  },
  {
    ...{ mode: modes.MODE_GITLAB, letter: 'A', client: 'gitLab', title: 'gitlab', logo: gitLab, parameter: 'gl' },
    loadClient: async () => (await import('./gitlab/GitLabClient')).GitLabClient,
  },
  {
    ...{ mode: modes.MODE_TRELLO, letter: 'T', client: 'trello', title: 'trello', logo: trello },
    ...{ parameter: 'tr', needsConsent: true },
    loadClient: async () => (await import('./trello/TrelloClient')).TrelloClient,
  },
  {
    ...{ mode: modes.MODE_HOLDBAY, letter: '7', client: 'holdBay', title: 'holdBay', logo: device },
    ...{ parameter: 'tavro', needsConsent: true, needsSettings: true },
    loadClient: async () => (await import('./holdbay/HoldbayClient')).HoldbayClient,
  },
];

export const getService = (mode: string | null | undefined): StorageService | null =>
  storageServices.find(service => service.mode === mode) ?? null;

/**
 * Whether this window may use a service: the desktop program never does, and pages that embed the editor ask for it.
 */
export function isServiceOn({ mode, parameter, needsConsent, needsSettings, loadClient }: StorageService): boolean {
  if (qzIsElectron || !loadClient) return false;
  if (needsSettings && !globalThis.CORVANE_CONFIG?.services?.[mode]) return false;
  const value = urlParams[parameter];
  return needsConsent || urlParams.embed === '1' ? value === '1' : value !== '0';
}
