/*
 * Lets the user pick something to insert into the open diagram. Files of the machine come through
 * a hidden file input and go to insertFiles. Otherwise the open dialog is shown, and its choice
 * comes back through the global openFile, to be converted if it is a Visio file and then imported.
 * The dialog depends on globals and on Editor.useLocalStorage, which are set before it is built
 * and put back when it closes.
 */
import { extend, feature } from '../../core/compose';
import { OpenDialog } from '../../editor/dialogs/OpenDialog';
import { Graph } from '../../editor/graph';
import { canAdd } from '../../editor/ui/Actions/conditions';
import { defineActions } from '../../editor/ui/Actions/defineActions';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { OpenFile } from '../../editor/ui/OpenFile';
import type { App } from '../App/App';
import { offerBrowserFiles } from './browserFiles';

const importCommand = feature<EditorUi>()({
  /**
   * Lets the user choose what to insert: files of the machine with `device`, else a document of the browser's store.
   * `noSplash` leaves alone which of the two the open dialog is for, and what follows it.
   */
  importLocalFile(device = false, noSplash = false): void {
    // Without file support, a call for the device goes on to the dialog, with useLocalStorage
    // switched off.
    if (device && Graph.fileSupport) {
      this.importFileInputElt ??= this.createImportInput();
      this.importFileInputElt.click();
      return;
    }
    const { useLocalStorage } = Editor;
    if (!noSplash) Editor.useLocalStorage = !device;
    const stopOffering = offerBrowserFiles(this, 'F', 'import');
    const use = (text: string, name?: string | null): void => {
      const insert = (xml: string): void => this.selectInserted(this.importXml(xml, 0, 0, true));
      // Matches at the end of the name or before a query: "plan.vsdx" and "plan.vsd?x=1" are Visio
      // files, "plan.vsdx.xml" is not.
      const isVisio = /\.(vdx|vsdx?)($|\?)/i.test(name ?? '');
      if (isVisio) this.importVisio(new Blob([text], { type: 'application/octet-stream' }), insert, null, name);
      else insert(text);
    };
    const handOver = new OpenFile(cancel => this.hideDialog(cancel));
    globalThis.openFile = handOver;
    handOver.setConsumer((text, name) => this.tryAndHandle(() => use(text, name)));
    // Reads the setting after it may have changed above, so the size fits the kind of dialog that
    // is shown.
    const [width, height] = Editor.useLocalStorage ? [640, 480] : [360, 220];
    this.openDialog(new OpenDialog().container, {
      width,
      height,
      onClose: cancel => {
        globalThis.openFile = null;
        stopOffering();
        // With noSplash the setting was never changed, so there is nothing to restore.
        if (noSplash) return;
        Editor.useLocalStorage = useLocalStorage;
        if (cancel && !this.getCurrentFile() && urlParams.embed !== '1') (this as unknown as App).showSplash();
      },
    });
  },

  createImportInput(): HTMLInputElement {
    const input = document.createElement('input');
    input.type = 'file';
    input.multiple = true;
    input.hidden = true;
    input.addEventListener('change', () => {
      if (!input.files?.length) return;
      // The files are copied into an array first, since clearing the value below empties the
      // input's own list.
      this.insertFiles([...input.files]);
      // The same file can be chosen again.
      input.value = '';
    });
    document.body.append(input);
    return input;
  },
});

type ImportCommand = typeof importCommand;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends ImportCommand {
    importFileInputElt: HTMLInputElement | null;
  }
}
extend(EditorUi, importCommand);
EditorUi.prototype.importFileInputElt = null;

defineActions(({ ui }) => ({ 'import...': { isAvailable: canAdd, run: () => ui.importLocalFile(true) } }));
