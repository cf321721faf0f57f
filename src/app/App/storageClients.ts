import { extend, feature, wrap } from '../../core/compose';
import { qzEventObject } from '../../core/util/qzEventObject';
import { qzUtils } from '../../core/util/qzUtils';
import { AuthDialog } from '../dialogs/AuthDialog';
import { getService, isServiceOn, type StorageService, storageServices } from '../storage/services';
import { App } from './App';

const storageClients = feature<App>()({
  /**
   * Makes the clients of the storages that are on, and announces each by "clientLoaded". Documents of other places open
   * meanwhile.
   */
  loadStorageClients(): void {
    for (const service of storageServices) {
      if (!isServiceOn(service) || this[service.client]) continue;
      this.loadingClients[service.mode] = this.loadStorageClient(service).then(() => {
        delete this.loadingClients[service.mode];
        this.fireEvent(new qzEventObject('clientLoaded', 'client', this[service.client]));
      });
    }
  },

  async loadStorageClient(service: StorageService): Promise<void> {
    const { client, loadClient } = service;
    try {
      const Client = await loadClient!();
      const known = globalThis as Record<string, unknown>;
      // A plug-in may have taken the storage away meanwhile.
      if (!isServiceOn(service) || known[Client.name] === null) return;
      known[Client.name] = Client;
      this[client] ??= new Client(this);
      // Libraries there were out of reach until now.
      this[client].addListener('userChanged', () => {
        if (this[client].getUser()) this.restoreLibraries();
      });
    } catch (error) {
      console.warn(`${client} disabled: ${(error as Error).message}`);
    }
  },

  /** Runs at once unless the client of the storage is still on its way. */
  whenClientReady(mode: string | null, fn: () => void): void {
    if (mode && Object.hasOwn(this.loadingClients, mode)) this.loadingClients[mode].then(fn);
    else fn();
  },

  /** Whether an outside storage can be used in this window, perhaps only once its client has loaded. */
  isModeEnabled(mode: string): boolean {
    return Object.hasOwn(this.loadingClients, mode) || this.isModeReady(mode);
  },

  isModeReady(mode: string): boolean {
    return !!this.getServiceForName(mode);
  },

  /**
   * Asks the user to sign in. `fn` gets whether to remember that and a function that closes the dialog; `closeFn` whether
   * the user has closed it.
   */
  showAuthDialog(
    peer: unknown,
    showRememberOption: boolean,
    fn: (remember: boolean, done: () => void) => void,
    closeFn?: ((isCancelled: boolean) => void) | null,
  ): void {
    const resume = this.spinner.pause();
    const close = (): void => {
      this.hideDialog();
      resume();
    };
    const dialog = new AuthDialog(this, peer, showRememberOption, remember =>
      this.tryAndHandle(
        () => fn(remember, close),
        error => this.editor.setStatus(qzUtils.htmlEntities((error as Error).message)),
      ),
    );
    this.openDialog(dialog.container, {
      width: 320,
      outlastsPage: true,
      onClose: (isCancelled?: boolean) => {
        closeFn?.(!!isCancelled);
        if (isCancelled && !this.getCurrentFile() && !this.dialog) this.showSplash();
      },
    });
  },

  getServiceForName(mode: string): any {
    const service = getService(mode);
    return service && this[service.client];
  },
});

type StorageClients = typeof storageClients;
declare module './App' {
  interface App extends StorageClients {
    /** Clients that are on their way, by the modes of their storages. */
    loadingClients: Record<string, Promise<void>>;
  }
}
extend(App, storageClients);

wrap(
  App.prototype,
  'initSettings',
  previous =>
    function (lightbox) {
      this.loadingClients = {};
      previous.call(this, lightbox);
    },
);
