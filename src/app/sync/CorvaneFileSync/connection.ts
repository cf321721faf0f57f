/*
 * Opens and closes the ways in which a window hears of others: polling or a notice channel for
 * stored versions, and a peer channel for unsaved edits. `start` can be called repeatedly, since
 * each step skips what already stands, and `stop` resets the fields so that a later `start`
 * connects anew. `updateRealtime` then brings the mode in line with the settings, creating or
 * dropping the page copies that realtime merging relies on.
 */
import { extend, feature } from '../../../core/compose';
import { EditorUi } from '../../../editor/ui/EditorUi';
import { CorvaneFilePolling } from '../CorvaneFilePolling';
import { P2PCollab } from '../P2PCollab';
import { CorvaneFileSync } from './CorvaneFileSync';

const connection = feature<CorvaneFileSync>()({
  /** Connects what isn't connected. Hidden windows need no connection. */
  start(): void {
    const { file } = this;
    this.channelId ??= file.getChannelId();
    this.key ??= file.getChannelKey();
    if (!document.hidden && (file.isPolling() ? this.startPolling() : this.listenToChannel())) {
      window.setTimeout(() => this.showStart(), 0);
    }
    this.updateRealtime();
  },

  /** False when that is done already. */
  startPolling(): boolean {
    if (this.polling?.isConnected()) return false;
    this.polling ??= new CorvaneFilePolling(this.file, this);
    this.polling.start(this.file.getPollingInterval());
    return true;
  },

  listenToChannel(): boolean {
    if (this.pubSubClient || !this.channelId) return false;
    // The first write has given the file a channel.
    this.polling?.stop();
    this.polling = null;
    const client = this.ui.getPubSubClient();
    // Without a client the status is still shown, and as the field stays null, the next `start`
    // asks again.
    if (!client) return true;
    // Set before connecting, so that `stop` can remove the listeners even if `connect` or
    // `subscribe` throws.
    this.pubSubClient = client;
    client.addListener('error', this.pubSubErrorListener);
    try {
      client.connect();
      this.channel = client.subscribe(this.channelId);
    } catch (error) {
      EditorUi.debug('The notice service cannot be reached', error);
    }
    this.installListeners();
    return true;
  },

  showStart(): void {
    // This runs from a timer that `destroy` doesn't clear, so the file may have been closed or
    // replaced by now.
    if (!this.isValidState()) return;
    this.lastModified = this.file.getLastModifiedDate();
    this.lastActivity = Date.now();
    this.resetUpdateStatusThread();
    this.updateOnlineState();
    this.updateStatus();
  },

  stop(): void {
    const { pubSubClient } = this;
    if (pubSubClient) {
      // The listeners go first, so that events fired by disconnecting no longer reach this object.
      pubSubClient.removeListener(this.connectionListener);
      pubSubClient.removeListener(this.pubSubErrorListener);
      this.channel?.removeListener(this.changeListener);
      this.channel = null;
      pubSubClient.disconnect();
      this.pubSubClient = null;
    }
    this.polling?.stop();
    this.polling = null;
    this.closePeerChannel();
    this.updateOnlineState();
    this.updateStatus();
  },

  closePeerChannel(): void {
    const { p2pCollab } = this;
    // Emptied before `destroy`, so that code running during it finds no channel to use.
    this.p2pCollab = null;
    p2pCollab?.destroy();
  },

  destroy(): void {
    // The farewell has to go out before `stop` drops the connection.
    const farewell = this.createMessage();
    farewell.Type = this.MESSAGE_TYPE_CLOSE;
    this.notify(farewell);
    this.stop();
    this.removeListeners();
    this.collaboratorsElement?.remove();
    this.collaboratorsElement = null;
    const threads = [this.notifyThread, this.reloadThread, this.cleanupThread, this.triggerSendThread];
    // Cleared after `stop`, so that a timer started by its status update ends too.
    for (const thread of [...threads, this.updateStatusThread]) if (thread !== null) window.clearTimeout(thread);
  },

  isConnected(): boolean {
    // The notice client decides alone if there is one: while it is disconnected, an open peer
    // channel doesn't count.
    if (this.pubSubClient) return this.pubSubClient.isConnected();
    if (this.polling) return this.polling.isConnected();
    return this.p2pCollab?.getState() === 1;
  },

  isWindowOffline(): boolean {
    return (this.ui as { isOffline?(strict: boolean): boolean }).isOffline?.(true) ?? !navigator.onLine;
  },

  /** Whether the file is still the one that the window shows. */
  isValidState(): boolean {
    return this.file.sync === this && this.file.isCurrent();
  },

  // Realtime mode

  /**
   * Whether unsaved edits can be exchanged. Without automatic saving the others would go on seeing edits that may never
   * be stored.
   */
  isRealtimeActive(): boolean {
    return this.enabled && this.ui.editor.autosave && (CorvaneFileSync.ENABLE_SOCKETS || urlParams.dev === '1');
  },

  /** Enters or leaves realtime mode, as the file and the user's settings say. */
  updateRealtime(): void {
    if (!this.isValidState()) return;
    const { file, ui } = this;
    const isWanted = file.isRealtimeEnabled() && file.isRealtimeSupported() && this.isRealtimeActive();
    if (isWanted && !file.isRealtime()) this.initRealtime();
    else if (!isWanted && file.isRealtime()) this.resetRealtime();

    // Asked again because the mode may just have changed. A hidden window opens no peer channel,
    // but keeps one that it has.
    if (!file.isRealtime()) {
      this.closePeerChannel();
    } else if (CorvaneFileSync.ENABLE_SOCKETS && !this.p2pCollab && this.channelId && !document.hidden) {
      this.p2pCollab = new P2PCollab(ui, this, this.channelId);
      this.p2pCollab.joinFile();
    }
  },

  initRealtime(): void {
    const { file, ui } = this;
    const pages = ui.pages ?? [];
    // Separate copies, so that editing the window changes none of them. Unsaved edits already in
    // the window count as the user's own from here on.
    file.ownPages = ui.clonePages(pages);
    file.theirPages = ui.clonePages(pages);
    this.snapshot = ui.clonePages(pages);
  },

  resetRealtime(): void {
    const { file, ui } = this;
    // Edits that wait for being sent are in the window only.
    this.sendLocalChanges();
    const patch = ui.diffPages(file.getShadowPages(), file.ownPages);
    if (!file.ignorePatches([patch])) file.patch([patch]);
    // Must run before the copies are dropped, because it compares the window with `ownPages`.
    // Called like this it finishes without waiting for the storage.
    this.cleanup();
    file.theirPages = null;
    file.ownPages = null;
    this.snapshot = null;
  },
});

type Connection = typeof connection;
declare module './CorvaneFileSync' {
  interface CorvaneFileSync extends Connection {}
}
extend(CorvaneFileSync, connection);
