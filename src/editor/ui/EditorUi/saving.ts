import { extend, feature } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { qzXmlRequest } from '../../../core/util/qzXmlRequest';
import { Editor } from '../Editor';
import { FilenameDialog } from '../FilenameDialog';
import { EditorUi } from './EditorUi';

/** Saves a single diagram. The application, which knows files and storages, replaces this. */
const saving = feature<EditorUi>()({
  saveFile(forceDialog?: boolean): void {
    const { editor } = this;
    if (!forceDialog && editor.filename !== null) {
      this.save(editor.getOrCreateFilename());
      return;
    }
    const isValid = (name: string): boolean => {
      if (!name) this.alert(qzResources.get('invalidName'));
      return name !== '';
    };
    const save = (name: string): void => this.save(name);
    const dialog = new FilenameDialog(this, editor.getOrCreateFilename(), qzResources.get('save'), save, null, isValid);
    this.openDialog(dialog.container, { width: 340 });
    dialog.init();
  },

  /**
   * Takes over what the user is typing into the format panel or a label, before a command reads the document. Who has begun
   * to type goes on where he is: the next words would replace a label that is closed. What reads by itself, such as
   * automatic saves, leaves this out: an undo would take back all words so far, not the last one.
   */
  applyTypedText(): void {
    const { graph } = this.editor;
    this.format?.leaveField();
    if (graph.cellEditor.modified) graph.cellEditor.keepText();
    else graph.stopEditing(false);
  },

  save(name: string | null): void {
    const { editor } = this;
    if (name === null) return;
    this.applyTypedText();
    const finish = (): void => {
      editor.setModified(false);
      editor.setFilename(name);
      this.updateDocumentTitle();
    };
    this.trySaving(() => {
      const xml = qzUtils.getXml(editor.getGraphXml());
      if (Editor.useLocalStorage) {
        const write = (): void =>
          this.trySaving(() => {
            localStorage.setItem(name, xml);
            editor.setStatus(
              `${qzUtils.htmlEntities(qzResources.get('saved'))} ${new Date().toLocaleString(qzLanguage)}`,
            );
            finish();
          });
        if (localStorage.getItem(name) === null) write();
        else this.ask(qzResources.get('replaceIt', [name]), { ok: write, isRisky: true });
      } else if (xml.length < MAX_REQUEST_SIZE) {
        const fields = `filename=${encodeURIComponent(name)}&xml=${encodeURIComponent(xml)}`;
        new qzXmlRequest(SAVE_URL, fields).simulate(document, '_blank');
        finish();
      } else {
        this.alert(`${qzResources.get('drawingTooLarge')}. ${qzResources.get('copyDiagramText')}`);
        qzUtils.popup(xml);
      }
    });
  },

  trySaving(fn: () => void): void {
    this.tryAndHandle(fn, () => {
      this.editor.setStatus(qzUtils.htmlEntities(qzResources.get('errorSavingFile')));
    });
  },
});

type Saving = typeof saving;
declare module './EditorUi' {
  interface EditorUi extends Saving {}
}
extend(EditorUi, saving);
