/*
 * Turns events from the page, the editor, the file and the notice service into calls on the sync
 * object. createListeners has to run first, because it stores the handlers in fields that the
 * other methods here register and remove. News from outside leads to fileChangedNotify, which
 * checks the stored file, while user activity and visibility start or stop the exchange.
 */
import { extend, feature } from '../../../core/compose';
import { EditorUi } from '../../../editor/ui/EditorUi';
import { CorvaneFileSync } from './CorvaneFileSync';

/** How the service says that too many windows are connected to it. */
const TOO_MANY_CONNECTIONS = 4004;

const listeners = feature<CorvaneFileSync>()({
  createListeners(): void {
    const { file, ui } = this;

    this.onlineListener = () => {
      this.updateOnlineState();
      if (this.isConnected() && !this.isWindowOffline()) this.fileChangedNotify();
      else this.updateStatus();
    };

    this.autosaveListener = () => this.updateRealtime();

    this.visibleListener = () => {
      if (!document.hidden) this.start();
      else if (this.isConnected()) this.stop();
    };

    // This runs with every move of the pointer.
    this.activityListener = () => {
      this.lastActivity = Date.now();
      // With a client or polling in place nothing more happens, which keeps pointer moves cheap.
      // Otherwise the first move or key press starts the exchange again.
      if (!this.pubSubClient && !this.polling) this.start();
    };

    this.pubSubErrorListener = (_client, event) => {
      if (event.getProperty('data')?.code === TOO_MANY_CONNECTIONS) {
        EditorUi.logError('Error: connection limit of the notice service', null, file.getId());
      }
    };

    this.connectionListener = () => {
      this.updateOnlineState();
      this.updateStatus();
      if (!this.isConnected()) return;
      // What happened while there was no connection was not heard of.
      if (this.announced) this.fileChangedNotify(null, true);
      else if (this.isCacheUsed()) this.sendJoinMessage();
    };

    this.changeListener = (_channel, event) => {
      file.stats.msgReceived++;
      // Messages of others count as activity too, so a window whose user only watches isn't
      // stopped as idle while they work.
      this.lastActivity = Date.now();
      if (!this.enabled || file.inConflictState || file.redirectDialogShowing) return;
      try {
        this.receivePayload(this.stringToObject(event.getProperty('data')));
      } catch (error) {
        // The lost message may have announced a write, so the stored file is checked instead.
        EditorUi.debug('A message cannot be read', error);
        if (this.isConnected()) this.fileChangedNotify();
      }
    };

    ui.editor.addListener('autosaveChanged', this.autosaveListener);
    file.addListener('realtimeStateChanged', this.onlineListener);
    file.addListener('realtimeMessage', this.activityListener);
  },

  // One abort of the shared signal takes all of these off. An aborted signal accepts no new
  // listeners, so registering again needs a fresh controller in pageListeners.
  listenToPage(): void {
    const { signal } = this.pageListeners;
    window.addEventListener('online', this.onlineListener, { signal });
    window.addEventListener('offline', this.onlineListener, { signal });
    window.addEventListener('focus', this.activityListener, { signal });
    document.addEventListener('visibilitychange', this.visibleListener, { signal });
    document.addEventListener('pointermove', this.activityListener, { signal, passive: true });
    document.addEventListener('keypress', this.activityListener, { signal });
  },

  /** Hears of the connection and of what is announced on the channel. */
  installListeners(): void {
    this.pubSubClient?.addListener('stateChanged', this.connectionListener);
    this.channel?.addListener('changed', this.changeListener);
  },

  removeListeners(): void {
    const { file, ui } = this;
    this.pageListeners.abort();
    ui.editor?.removeListener(this.autosaveListener);
    // These don't hang on the signal and are found by reference, so the fields must still hold the
    // functions that were registered.
    file.removeListener(this.onlineListener);
    file.removeListener(this.activityListener);
  },
});

type Listeners = typeof listeners;
declare module './CorvaneFileSync' {
  interface CorvaneFileSync extends Listeners {}
}
extend(CorvaneFileSync, listeners);
