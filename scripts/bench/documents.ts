/** Opening, saving and following a document of many pages. */
import '../../src/app/start/startParameters';
import '../../src/editor/settings';
import '../../src/app/start/endpoints';
import '../../src/editor/ui/EditorUi';
import { CorvaneFile } from '../../src/app/files';
import type { Failure, Success } from '../../src/app/files/fileTypes';
import { openWindow } from '../../src/editor/ui/openWindow.testing';
import '../../src/app/formats';
import { qzEvent } from '../../src/core/util/qzEvent';
import { type Benchmark, createPage, type Result, time } from './measuring';

/**
 * Takes one generated document through a whole session in a single editor window: open, edit, save
 * twice, merge two outside changes, show another page. The steps build on each other, so their
 * order matters. The static text in SharedFile plays the copy that others can change: a save
 * replaces it, and each merge alters it before the file synchronizes.
 */
const pageCount = 20;

/** A file that other programs write to as well. */
class SharedFile extends CorvaneFile {
  /**
   * Static, so that the open file and the instances made by getLatestVersion see the same outside
   * copy.
   */
  static stored = '';

  getTitle(): string {
    return 'shared.kestle';
  }

  getLatestVersion(success: (file: CorvaneFile | null) => void): void {
    success(new SharedFile(this.ui, SharedFile.stored));
  }

  /**
   * The parent's save gets write as its success callback; the caller's own success goes on to
   * fileSaved. When beginWriting refuses, the stored text stays as it was.
   */
  save(revision: boolean, success?: Success, error?: Failure, unloading?: boolean, overwrite?: boolean): void {
    const write = (): void => {
      if (!this.beginWriting(error)) return;
      SharedFile.stored = this.getData();
      this.endWriting(true);
      this.fileSaved(SharedFile.stored, null, success, error);
    };
    super.save(revision, write, error, unloading, overwrite);
  }
}

export const run: Benchmark = async (cells = 10_000) => {
  const { ui, graph } = openWindow();
  const { model } = graph;
  const rows: Result['rows'] = {};
  const measure = async (name: string, step: () => unknown): Promise<void> => {
    // One run only, since no step could start from the same state twice. The empty figure gives
    // every row the same columns; merge fills it in afterwards.
    rows[name] = { ...(await time(1, step)), 'model changes': '' };
  };
  // With 10,000 cells, 10,000 / 20 / 2 = 250 vertices on each page.
  const page = createPage({ count: cells / pageCount / 2, vertexStyle: 'rounded=1;whiteSpace=wrap;html=1;' });
  const diagrams = Array.from(
    { length: pageCount },
    (_, i) => `<diagram id="p${i}" name="Page ${i}">${page}</diagram>`,
  );
  SharedFile.stored = `<qzfile>${diagrams.join('')}</qzfile>`;
  const file = new SharedFile(ui, SharedFile.stored);
  await measure('open', () => {
    ui.setCurrentFile(file);
    file.open();
  });
  const edit = (id: string): void => model.setValue(model.getCell(id)!, 'Edited here');
  edit('v3');
  await measure('save the first time', () => file.save(true));
  edit('v4');
  await measure('save again', () => file.save(true));

  const merge = async (name: string, position: number): Promise<void> => {
    const { stored } = SharedFile;
    // The text searched for has 14 characters, so exactly one label attribute is replaced. The
    // edits above change v3 and v4 and leave this label to be found.
    SharedFile.stored = `${stored.slice(0, position)}value="Edited elsewhere"${stored.slice(position + 14)}`;
    let changes = 0;
    const count = (_sender: unknown, event: any): void => {
      changes += event.getProperty('edit').changes.length;
    };
    model.addListener(qzEvent.CHANGE, count);
    await measure(name, () => new Promise<void>((done, fail) => file.synchronizeFile(() => done(), fail)));
    rows[name]['model changes'] = changes;
    model.removeListener(count);
  };
  await merge('take over a change of the page on view', SharedFile.stored.indexOf('value="Step 9"'));
  await merge('take over a change of another page', SharedFile.stored.lastIndexOf('value="Step 9"'));
  await measure('show another page', () => ui.selectPage(ui.pages![1]));
  file.destroy();
  return [{ title: `A document of ${pageCount} pages with ${cells} cells in all: ms`, rows }];
};
