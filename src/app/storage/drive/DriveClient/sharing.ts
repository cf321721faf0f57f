import share from '@tabler/icons/outline/share.svg?raw';
import { extend, feature } from '../../../../core/compose';
import { qzResources } from '../../../../core/util/qzResources';
import { iconUri } from '../../../../editor/pictures';
import { ConfirmDialog } from '../../../dialogs/ConfirmDialog';
import type { CorvaneFile } from '../../../files/CorvaneFile';
import { DriveClient } from './DriveClient';

/** Marks the dialog of the service once it shows how the file is shared. */
const normalContent = 'shr-q-shr-r-shr-xb';

/** Buttons of the notice that files can't be shared from here. */
const isNoticeButton = (element: Element): boolean =>
  element.getAttribute('name') === 'ok' && element.parentElement?.parentElement?.getAttribute('role') === 'dialog';

const sharing = feature<DriveClient>()({
  /** Shows how a file is shared. Where the service's dialog isn't available, its page is offered. */
  showPermissions(id: string, file?: CorvaneFile | null): void {
    if (this.sharingFailed) {
      this.offerSharingPage(id, file);
      return;
    }
    this.checkToken(async () => {
      try {
        const { ShareClient } = await this.loadApi('drive-share');
        const dialog = new ShareClient(this.appId);
        dialog.setOAuthToken(this.accessToken);
        dialog.setItemIds([id]);
        this.watchSharing(() => this.offerSharingPage(id, file));
        dialog.showSettingsDialog();
      } catch (error) {
        this.ui.handleError(error);
      }
    });
  },

  offerSharingPage(id: string, file?: CorvaneFile | null): void {
    const { ui } = this;
    const address = file?.getFolderUrl() ?? `${this.settings.webUrl}/open?id=${encodeURIComponent(id)}`;
    const open = (): void => {
      ui.openLink(address);
    };
    const message = qzResources.get('googleSharingNotAvailable');
    const dialog = new ConfirmDialog(
      ui,
      message,
      open,
      null,
      qzResources.get('open'),
      null,
      null,
      null,
      false,
      iconUri(share, 48),
    );
    ui.openDialog(dialog.container, { width: 400 });
    dialog.init();
  },

  /** The dialog tells nobody that it only shows a notice: it's recognised by what appears in the page. */
  watchSharing(fail: () => void): void {
    this.sharingObserver?.disconnect();
    const check = (element: Element): void => {
      const button = [element, ...element.querySelectorAll('[name=ok]')].find(isNoticeButton);
      if (button) {
        this.sharingFailed = true;
        (button as HTMLElement).click();
        fail();
      } else if (!element.matches(`div.${normalContent}`) && !element.querySelector(`div.${normalContent}`)) return;
      this.sharingObserver?.disconnect();
      this.sharingObserver = null;
    };
    this.sharingObserver = new MutationObserver(records => {
      const added = records.flatMap(record => [...record.addedNodes]);
      for (const node of added) if (this.sharingObserver && node instanceof Element) check(node);
    });
    this.sharingObserver.observe(document, { childList: true, subtree: true });
  },
});

type Sharing = typeof sharing;
declare module './DriveClient' {
  interface DriveClient extends Sharing {}
}
extend(DriveClient, sharing);
