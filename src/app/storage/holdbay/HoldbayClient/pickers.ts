/*
 * Lets the user choose a document, a library or a directory of the disk in a dialog. The pick
 * methods build a function that shows the dialog and pass it to showPicker, which runs it once the
 * user is known.
 */
import { extend, feature } from '../../../../core/compose';
import { createPickerDialog } from '../../picker/createPickerDialog';
import type { DiskItem } from '../documents';
import { qzTavroPicker } from '../qzTavroPicker';
import { HoldbayClient } from './HoldbayClient';

const pickers = feature<HoldbayClient>()({
  /** Gives a function that shows the disk in a dialog. */
  createInlinePicker(fn: (item: DiskItem) => void, directoriesOnly = false, acceptAllFiles = false): () => void {
    return createPickerDialog<DiskItem>(this.ui, {
      isFoldersOnly: directoriesOnly,
      isEveryFile: acceptAllFiles,
      create: (container, options) => new qzTavroPicker(container, this, options),
      accept: fn,
    });
  },

  /** Opens the chosen document, or hands its id over. */
  pickFile(fn?: ((id: string) => void) | null, acceptAllFiles = false): void {
    // The digit and the encoded id have the same form as HoldbayFile.getHash gives.
    const use = fn ?? ((id: string) => this.ui.loadFile(`7${encodeURIComponent(id)}`));
    this.showPicker(this.createInlinePicker(({ id }) => use(String(id)), false, acceptAllFiles));
  },

  pickFolder(fn: (directory: DiskItem) => void): void {
    // The picker hands over the whole item here, so the receiver gets the name of the directory as
    // well as its id.
    this.showPicker(this.createInlinePicker(fn, true));
  },

  pickLibrary(fn: (id: string, library: null) => void): void {
    // The receiver gets null in place of the library and has the id to load it by.
    this.pickFile(id => fn(id, null));
  },

  /** Only signed-in users see the disk. */
  showPicker(show: () => void): void {
    this.updateUser(show, cause => this.ui.handleError(cause));
  },
});

type Pickers = typeof pickers;
declare module './HoldbayClient' {
  interface HoldbayClient extends Pickers {}
}
extend(HoldbayClient, pickers);
