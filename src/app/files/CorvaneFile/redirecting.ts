/*
 * Asks the user to leave for a freshly loaded page, guarding unsaved changes first, and reloads in
 * place when the address stays the same.
 */
import { extend, feature } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import { CorvaneFile } from './CorvaneFile';

/** Parameters that made or found a file: after a reload, the address names it. */
const startParameters = ['create', 'title', 'mode', 'url', 'drive', 'splash', 'state'];

const redirecting = feature<CorvaneFile>()({
  /** Offers to load the page again, for a newer version of the program. */
  redirectToNewApp(error?: (() => void) | null, details?: string | null): void {
    const { ui } = this;
    ui.spinner.stop();
    // A call made while the question is open returns without running its own error callback.
    if (this.redirectDialogShowing) return;
    this.redirectDialogShowing = true;
    const stay = (): void => {
      this.redirectDialogShowing = false;
      error?.();
    };
    const leave = (): void => {
      this.redirectDialogShowing = false;
      this.openAddress(`${location.origin}/${ui.getSearch?.(startParameters) ?? ''}#${this.getHash()}`);
    };
    const notice = qzResources.get('redirectToNewApp');
    const message = notice + (details ? ` (${details})` : '');
    // Without an error callback the details are not shown, and only a modified file gets a way to
    // stay.
    if (!error) ui.alert(notice, () => (this.isModified() ? ui.confirmDiscarding(leave, stay) : leave()));
    else if (this.isModified()) ui.confirmDiscarding(leave, stay, message);
    else ui.confirm(message, leave, stay);
  },

  openAddress(address: string): void {
    // Assigning an unchanged address that has a hash only moves within the page, so nothing would
    // load anew.
    if (address === location.href) location.reload();
    else location.href = address;
  },
});

type Redirecting = typeof redirecting;
declare module './CorvaneFile' {
  interface CorvaneFile extends Redirecting {}
}
extend(CorvaneFile, redirecting);
