import { qzEventObject } from '../../core/util/qzEventObject';
import type { DiagramPage } from '../../editor/pages';
import type { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi';
import { ERROR_BUSY, ERROR_TIMEOUT, ERROR_UNKNOWN } from '../../editor/ui/errorCodes';
import * as modes from '../files/modes';
import { runQueuedPlugins } from '../pluginSupport/loading';

/**
 * The application of one window: the editor with files, libraries and the user's settings. Constructing it builds the
 * window and starts it; the desktop replaces how it loads, opens and saves.
 *
 * Events: "clientLoaded", "fileDescriptorChanged" with "file".
 */
export class App extends EditorUi {
  static MODE_GOOGLE = modes.MODE_GOOGLE;
  static MODE_DROPBOX = modes.MODE_DROPBOX;
  static MODE_ONEDRIVE = modes.MODE_ONEDRIVE;
  static MODE_GITHUB = modes.MODE_GITHUB;
  static MODE_GITLAB = modes.MODE_GITLAB;
  static MODE_TRELLO = modes.MODE_TRELLO;
  static MODE_HOLDBAY = modes.MODE_HOLDBAY;
  static MODE_DEVICE = modes.MODE_DEVICE;
  static MODE_BROWSER = modes.MODE_BROWSER;
  static MODE_EMBED = modes.MODE_EMBED;
  static MODE_ATLAS = modes.MODE_ATLAS;
  static ERROR_BUSY = ERROR_BUSY;
  static ERROR_TIMEOUT = ERROR_TIMEOUT;
  static ERROR_UNKNOWN = ERROR_UNKNOWN;

  /** Where new files go; null until the user has chosen. */
  mode!: string | null;
  /** Clients of outside storages; null where a storage is not in use. */
  drive!: any;
  oneDrive!: any;
  dropbox!: any;
  gitHub!: any;
  gitLab!: any;
  trello!: any;
  holdBay!: any;
  /** The page whose options the window applies while its file loads. */
  declare currentPage: DiagramPage | null;

  constructor(editor: Editor, container?: HTMLElement | null, lightbox?: boolean) {
    super(editor, container, lightbox ?? urlParams.lightbox === '1');
    editor.addListener('autosaveChanged', () => this.logAutosave());
    this.updateDocumentTitle();
    this.updateUi();
    if (!editor.isChromelessView() || editor.editable) this.addFileDropHandler([document]);
    runQueuedPlugins(this);
    this.load();
  }

  /** Tells everybody who shows something about the file. */
  fireDescriptorChanged(): void {
    this.fireEvent(new qzEventObject('fileDescriptorChanged', 'file', this.getCurrentFile()));
  }
}

Object.assign(App.prototype, {
  mode: null,
  drive: null,
  oneDrive: null,
  dropbox: null,
  gitHub: null,
  gitLab: null,
  trello: null,
  holdBay: null,
});
