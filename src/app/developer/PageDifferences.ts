/*
 * Opens a text dialog in which a developer takes a snapshot of the document's pages, reads as JSON
 * how the open pages differ from it, and applies such JSON to the current file. The snapshot lives
 * in the instance, so the first opening takes one and later openings start with the differences
 * since then.
 */
import { TextareaDialog } from '../../editor/dialogs/TextareaDialog';
import type { DiagramPage } from '../../editor/pages';
import type { EditorUi } from '../../editor/ui/EditorUi';

/** Shows what has changed in the pages since a snapshot, and applies such differences. */
export class PageDifferences {
  private snapshot: DiagramPage[] | null = null;

  constructor(private readonly ui: EditorUi) {}

  show(): void {
    const { ui } = this;
    if (!ui.pages) {
      ui.alert('No pages');
      return;
    }
    const text = this.snapshot ? this.getDifferences() : this.takeSnapshot('created');
    const dialog = TextareaDialog.create(ui, {
      title: 'Diff/Sync:',
      text,
      // Parsing happens inside tryAndHandle, so text that isn't valid JSON is handled like a patch
      // that fails.
      apply: patch => ui.tryAndHandle(() => ui.getCurrentFile()?.patch([JSON.parse(patch)], null, true)),
      cancelLabel: 'Close',
      noWrap: true,
      applyLabel: 'Patch',
      extraButtons: [
        ['Snapshot', (_event, textarea) => Object.assign(textarea, { value: this.takeSnapshot('updated') })],
        ['Diff', (_event, textarea) => Object.assign(textarea, { value: this.getDifferences() })],
      ],
    });
    ui.openDialog(dialog.container, { width: 620, height: 460 });
    dialog.init();
  }

  private takeSnapshot(what: 'created' | 'updated'): string {
    const { ui } = this;
    // The pages are read back from written XML, so later edits of the open pages don't change the
    // snapshot.
    this.snapshot = ui.getPagesForXml(ui.getFileText({ form: 'xml' }));
    return `Snapshot ${what} ${new Date().toLocaleString()}\nChecksum: ${ui.getHashValueForPages(this.snapshot)}`;
  }

  private getDifferences(): string {
    return JSON.stringify(this.ui.diffPages(this.snapshot, this.ui.pages), null, 2);
  }
}
