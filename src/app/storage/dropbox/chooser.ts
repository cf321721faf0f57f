import { qzResources } from '../../../core/util/qzResources';
import { loadScript } from '../../loadScript';
import type { DropboxClient } from './DropboxClient';

/** A file as the service's chooser tells it. */
export interface DropboxEntry {
  id: string;
  name: string;
  /** The address of the content, for a few hours. */
  link: string;
}

interface Chooser {
  choose(options: { linkType: 'direct'; success: (entries: DropboxEntry[]) => void; cancel: () => void }): void;
}

/** Shows the service's chooser, whose script loads only now. Rejected without a reason when there is no choice. */
export async function chooseFile({ settings, clientId }: DropboxClient): Promise<DropboxEntry> {
  const page = globalThis as { Dropbox?: Chooser };
  if (!page.Dropbox) {
    // The script looks for its own element.
    await loadScript(settings.chooserUrl, { id: 'dropboxjs', 'data-app-key': clientId }).catch(() => {});
  }
  const { Dropbox } = page;
  if (!Dropbox) throw { message: qzResources.get('serviceUnavailableOrBlocked') };
  return new Promise((resolve, reject) => {
    Dropbox.choose({ linkType: 'direct', success: ([entry]) => resolve(entry), cancel: () => reject() });
  });
}
