import { extend, feature, wrap } from '../../core/compose';
import { EditorUi } from '../../editor/ui/EditorUi';
import { readDiagramId } from '../formats/locationHash';
import { App } from './App';

/** A bookmark, a link or the Back button has given the window another address. */
const address = feature<App>()({
  /** Opens what the address names now. */
  followAddress(): void {
    const id = this.getDiagramId();
    const file = this.getCurrentFile();
    if (id === (file?.getHash() ?? '')) {
      this.followPage();
      return;
    }
    const open = (): void => {
      if (id) this.loadFile(id, true);
      else this.leaveFile(() => this.showSplash());
    };
    const keep = (): void =>
      history.replaceState(null, '', `${location.pathname}${location.search}#${file?.getHash()}`);
    const discard = (): void => {
      file?.setModified(false);
      open();
    };
    this.whenDiscardable(open, () => this.confirmDiscarding(discard, keep));
  },

  /** Goes to the page of the open document that the address names. */
  followPage(): void {
    const { pageId } = this.getHashObject();
    const page = pageId == null ? null : this.getPageById(pageId);
    if (page && page !== this.currentPage) this.selectPage(page);
  },
});

type Address = typeof address;
declare module './App' {
  interface App extends Address {}
}
extend(App, address);

wrap(
  App.prototype,
  'start',
  previous =>
    function () {
      previous.call(this);
      // On the desktop, nobody sees the address.
      if (EditorUi.isElectronApp) return;
      // Documents from links, and new ones, have no address of their own: another page of them leads to nothing else
      const follow = ({ oldURL, newURL }: HashChangeEvent): void => {
        // The Back button must not take along what somebody is writing in a dialog
        if (this.dialogs?.some(dialog => dialog.hasWriting())) history.replaceState(null, '', oldURL);
        else if (readDiagramId(oldURL) === readDiagramId(newURL)) this.followPage();
        else this.followAddress();
      };
      window.addEventListener('hashchange', follow);
      this.destroyFunctions?.push(() => window.removeEventListener('hashchange', follow));
    },
);
