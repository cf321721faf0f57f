import { extend, feature } from '../../../../core/compose';
import { qzResources } from '../../../../core/util/qzResources';
import { BtnDialog } from '../../../dialogs/BtnDialog';
import { loadScript } from '../../../loadScript';
import { createPickerDialog } from '../../picker/createPickerDialog';
import { type DriveItem, getIdOf } from '../items';
import { qzODPicker } from '../qzODPicker';
import { OneDriveClient } from './OneDriveClient';

interface Picked {
  value: DriveItem[];
}

type PickFile = (id: string, result?: Picked) => void;
type PickFolder = (result: Picked) => void;

const pickers = feature<OneDriveClient>()({
  /** What stands for the top folder of the user's own drive. */
  getRootItem(): DriveItem {
    return { id: 'root', name: qzResources.get('myFiles') };
  },

  /** Gives a function that shows the files of the user in a dialog. `fn` gets a folder as a result that holds it. */
  createInlinePicker(fn: PickFile | PickFolder, foldersOnly = false, acceptAllFiles = false): () => void {
    const { ui } = this;
    /** Entries of shared files stand for these. */
    const getItem = (entry: DriveItem): DriveItem => ({ ...entry, ...entry.remoteItem });
    const open = (entry: DriveItem): void => (fn as PickFile)(getIdOf(getItem(entry)));
    const openChecked = (entry: DriveItem): void => {
      if (!ui.spinner.spin(document.body, qzResources.get('loading'))) return;
      const id = getIdOf(getItem(entry));
      this.answer(
        () => this.fetch<DriveItem>(this.getItemURL(id)),
        item => {
          ui.spinner.stop();
          (fn as PickFile)(id, { value: [item] });
        },
        cause => {
          ui.spinner.stop();
          ui.handleError(cause);
        },
      );
    };
    const useFolder = (entry: DriveItem): void => (fn as PickFolder)({ value: [getItem(entry)] });
    return createPickerDialog<DriveItem>(ui, {
      isFoldersOnly: foldersOnly,
      isEveryFile: acceptAllFiles,
      create: (container, options) => new qzODPicker(container, this, options),
      accept: foldersOnly ? useFolder : openChecked,
      pick: open,
    });
  },

  /** Gives a function that shows the chooser of the service itself. */
  createServicePicker(options: object, use: PickFolder): () => void {
    const { clientId, endpointHint, settings } = this;
    return async () => {
      try {
        await loadScript(settings.pickerScriptUrl);
        (globalThis as any).OneDrive.open({
          clientId,
          action: 'query',
          ...options,
          advanced: {
            endpointHint,
            redirectUri: settings.pickerRedirectUri,
            queryParameters: 'select=id,name,parentReference,webUrl',
            accessToken: this.accessToken,
            isConsumerAccount: false,
          },
          success: (result: Picked) => {
            if (result.value?.length) use(result);
          },
          cancel: this.emptyFn,
          error: (cause: unknown) => this.showPickerError(cause),
        });
        this.loadUser();
      } catch (cause) {
        this.showPickerError(cause);
      }
    };
  },

  showPickerError(cause: any): void {
    if (cause === undefined) return;
    this.ui.showError(qzResources.get('error'), cause?.message ?? String(cause), qzResources.get('ok'));
  },

  /** Runs `fn` with a token, and tells whether the user had to sign in for it. */
  whenSignedIn(fn: (isNew: boolean) => void): void {
    if (this.hasToken()) fn(false);
    else
      this.authenticate(
        () => fn(true),
        cause => this.showPickerError(cause),
      );
  },

  /** Opens the chosen file, or hands its id over. */
  pickFile(fn?: PickFile | null, acceptAllFiles = false): void {
    const use: PickFile = fn ?? (id => this.ui.loadFile(`W${encodeURIComponent(id)}`));
    this.whenSignedIn(isNew => {
      if (this.inlinePicker) {
        this.createInlinePicker(use, false, acceptAllFiles)();
        return;
      }
      const openResult = (result: Picked): void => use(getIdOf(result.value[0]), result);
      const show = this.createServicePicker({ multiSelect: false }, openResult);
      if (isNew) this.showWithClick(show);
      else show();
    });
  },

  /** Browsers open the window of the service only with a click, and the last one is too long ago. */
  showWithClick(show: () => void): void {
    const { ui } = this;
    const open = (): void => {
      ui.hideDialog();
      show();
    };
    ui.openDialog(new BtnDialog(ui, this, qzResources.get('open'), open).container, { width: 300, height: 140 });
  },

  /** `direct` goes without asking whether the top folder will do. */
  pickFolder(fn: PickFolder, direct = false): void {
    this.whenSignedIn(isNew => {
      const show = this.inlinePicker
        ? this.createInlinePicker(fn, true)
        : this.createServicePicker({ openInNewWindow: true }, fn);
      this.loadUser();
      if (direct && !isNew) {
        show();
        return;
      }
      const takeRoot = (): void => fn({ value: [this.getRootItem()] });
      const [question, yes, choose] = ['useRootFolder', 'yes', 'noPickFolder'].map(key => qzResources.get(key));
      this.ui.ask(question, { ok: takeRoot, cancel: show, okLabel: yes, cancelLabel: `${choose}...` });
    });
  },

  pickLibrary(fn: (id: string, library: null) => void): void {
    this.pickFile(id => fn(id, null));
  },
});

type Pickers = typeof pickers;
declare module './OneDriveClient' {
  interface OneDriveClient extends Pickers {}
}
extend(OneDriveClient, pickers);
