import dropbox from '@tabler/icons/outline/brand-dropbox.svg?raw';
import gitHub from '@tabler/icons/outline/brand-github.svg?raw';
import gitLab from '@tabler/icons/outline/brand-gitlab.svg?raw';
import drive from '@tabler/icons/outline/brand-google-drive.svg?raw';
import oneDrive from '@tabler/icons/outline/brand-onedrive.svg?raw';
import trello from '@tabler/icons/outline/brand-trello.svg?raw';
import { App } from '../App/App';

/** The outside storages, with the field of the window that holds the client of each. */
export const storageServices = [
  { mode: App.MODE_GOOGLE, client: 'drive', logo: drive },
  { mode: App.MODE_ONEDRIVE, client: 'oneDrive', logo: oneDrive },
  { mode: App.MODE_DROPBOX, client: 'dropbox', logo: dropbox },
  { mode: App.MODE_GITHUB, client: 'gitHub', logo: gitHub },
  { mode: App.MODE_GITLAB, client: 'gitLab', logo: gitLab },
  { mode: App.MODE_TRELLO, client: 'trello', logo: trello },
] as const;
