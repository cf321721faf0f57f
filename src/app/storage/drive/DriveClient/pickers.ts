/*
 * Shows Google's file choosers and hands over what the user picks. A call makes sure of a token,
 * loads the service's script, takes a builder from the cache or makes one, and then sets a
 * callback and opens the window. Builders are shared through cachedPickers, by name and token, so
 * a name has to stand for one fixed set of views.
 */
import { extend, feature } from '../../../../core/compose';
import { loadScript } from '../../../loadScript';
import { DriveClient } from './DriveClient';

interface PickerAnswer {
  action: string;
  docs?: { id: string; name: string; type?: string }[];
}

const size = [900, 560];

const pickers = feature<DriveClient>()({
  /** The service's own scripts come from its address once they are needed, never before the user has signed in. */
  async loadApi(module: 'picker' | 'drive-share'): Promise<any> {
    const page = globalThis as Record<string, any>;
    // The script is added once; later calls find gapi on the page and only ask for the module.
    if (!page.gapi?.load) await loadScript(this.settings.scriptUrl);
    // The resolve and reject functions of the promise serve directly as callback and onerror, so a
    // module that fails to load rejects here.
    await new Promise<void>((callback, onerror) => page.gapi.load(module, { callback, onerror }));
    return module === 'picker' ? page.google.picker : page.gapi.drive.share;
  },

  /** Choosers keep the token that they were made with. */
  getPicker(name: string, create: () => any): any {
    const cached = this.cachedPickers.get(name);
    // After the token was renewed the cached chooser would still present the old one, so a new one
    // is made and takes its place under the same name.
    if (cached && cached.token === this.accessToken) return cached.picker;
    const picker = create();
    this.cachedPickers.set(name, { token: this.accessToken, picker });
    return picker;
  },

  // Gives a builder that is not built yet, so that showPicker can set a callback first. It reads
  // google.picker from the page, so loadApi('picker') must have finished.
  createPicker(views: any[], hasFolders: boolean): any {
    const { picker: api } = (globalThis as any).google;
    const builder = new api.PickerBuilder()
      .setAppId(this.appId)
      .setLocale(qzLanguage)
      .setOAuthToken(this.accessToken)
      .enableFeature(api.Feature.SUPPORT_DRIVES)
      .setSize(...size);
    if (hasFolders) builder.setSelectableMimeTypes?.('application/vnd.google-apps.folder');
    for (const view of views) builder.addView(view);
    return builder;
  },

  /** Documents and folders, for links to them. */
  createLinkPicker(): any {
    // Works synchronously and doesn't load the script itself: the caller has to await
    // loadApi('picker') before.
    return this.getPicker('linkPicker', () => {
      const { picker: api } = (globalThis as any).google;
      const createView = (): any => new api.DocsView().setIncludeFolders(true).setSelectFolderEnabled(true);
      const tree = new api.DocsView(api.ViewId.FOLDERS).setParent('root').setSelectFolderEnabled(true);
      const recent = new api.DocsView(api.ViewId.RECENTLY_PICKED);
      return this.createPicker([tree, createView(), createView().setEnableDrives(true), recent], false);
    });
  },

  /** Shows a chooser, and gives what is chosen. Closing it gives nothing. */
  showPicker(
    name: string,
    createViews: (api: any) => any[],
    fn: (answer: PickerAnswer) => void,
    hasFolders = false,
  ): void {
    this.checkToken(async () => {
      try {
        const api = await this.loadApi('picker');
        const builder = this.getPicker(name, () => this.createPicker(createViews(api), hasFolders));
        // The chooser reports other actions too, such as having loaded or being cancelled. Only a
        // pick with at least one document reaches fn, which is why callers can read docs[0]
        // without a check.
        const use = (answer: PickerAnswer): void => {
          if (answer.action === 'picked' && answer.docs?.length) fn(answer);
        };
        // The callback is set at each showing, because a cached builder would otherwise still call
        // the function of an earlier one.
        builder.setCallback(use).build().setVisible(true);
      } catch (error) {
        // Failures of loading the script or making the chooser end here, as showPicker has no
        // error callback.
        this.ui.handleError(error);
      }
    });
  },

  /** Opens the chosen file, or hands its id over. */
  pickFile(fn?: ((id: string) => void) | null, acceptAllFiles = false): void {
    const open = (id: string): void => this.ui.loadFile(`G${encodeURIComponent(id)}`);
    // Two views: one without and one with the shared drives.
    const createViews = (api: any): any[] =>
      [false, true].map(isShared => {
        const view = new api.DocsView().setIncludeFolders(true).setEnableDrives(isShared);
        return acceptAllFiles ? view : view.setMimeTypes(this.mimeTypes);
      });
    // The two kinds need names of their own. Under one name, the cached chooser would keep the
    // type filter, or the lack of it, from whichever call came first.
    const name = acceptAllFiles ? 'allFilesPicker' : 'filePicker';
    this.showPicker(name, createViews, ({ docs }) => (fn ?? open)(docs![0].id));
  },

  pickFolder(fn: (answer: PickerAnswer) => void): void {
    const createViews = (api: any): any[] =>
      [false, true].map(isShared => {
        const view = new api.DocsView(api.ViewId.FOLDERS).setIncludeFolders(true).setSelectFolderEnabled(true);
        return isShared ? view.setEnableDrives(true) : view.setParent('root');
      });
    this.showPicker('folderPicker', createViews, fn, true);
  },

  // The second argument of fn is null each time: only the id is known here, and the library still
  // has to be read.
  pickLibrary(fn: (id: string, library: null) => void): void {
    const createViews = (api: any): any[] => [
      new api.DocsView().setIncludeFolders(true).setMimeTypes([this.libraryMimeType, 'text/xml'].join(',')),
    ];
    this.showPicker('libraryPicker', createViews, ({ docs }) => fn(docs![0].id, null));
  },
});

type Pickers = typeof pickers;
declare module './DriveClient' {
  interface DriveClient extends Pickers {}
}
extend(DriveClient, pickers);
