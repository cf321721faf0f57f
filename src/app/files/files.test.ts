/*
 * Runs the saving, merging, conflict, autosave and draft logic of CorvaneFile against a storage
 * held in memory. A case usually opens a text, edits the graph as the user would, puts what
 * somebody else has written into the storage, synchronizes or reloads, and then checks the merged
 * document and often what undo and redo show. The window and the open file are shared variables
 * that the helpers read when they are called, so a window has to exist and a file has to be opened
 * before them. A write stays unfinished until the case ends it, which lets edits happen in
 * between. Timed cases use fake timers.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { qzCell } from '../../core/model/qzCell';
import { qzPoint } from '../../core/util/qzPoint';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzResources } from '../../core/util/qzResources';
import { RenamePage } from '../../editor/pages/pageChanges';
import { doLongWork } from '../../editor/ui/LongWork';
import { openWindow, type TestWindow } from '../../editor/ui/openWindow.testing';
import type { Failure, Success } from './fileTypes';
import { CorvaneFile } from './index';

/**
 * Labels go into the attribute as they are, so one with markup has to be escaped by the caller.
 * Several cases adapt the result by replacing text such as 'y="0"', 'parent="1"' or the first
 * 'vertex', so the spelling and order of the attributes matter.
 */
const cellXml = (id: string, label: string, parent = '1', x = 0): string =>
  `<qzCell id="${id}" value="${label}" vertex="1" parent="${parent}">` +
  `<qzGeometry x="${x}" y="0" width="80" height="40" as="geometry"/></qzCell>`;

/**
 * Lines lie directly in layer 1. Cases that need bends or a loose end replace the closing
 * '/></qzCell>' or the parent, so these pieces have to stay as they are spelled here.
 */
const edgeXml = (id: string, source: string, target: string): string =>
  `<qzCell id="${id}" edge="1" parent="1" source="${source}" target="${target}">` +
  '<qzGeometry relative="1" as="geometry"/></qzCell>';

/**
 * The id serves as the name too, so a case that renames a page replaces name="p1". The cells 0 and
 * 1 are the root and its layer; they have no value and therefore don't appear among the labels.
 */
const pageXml = (id: string, cells: string): string =>
  `<diagram id="${id}" name="${id}"><qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/>` +
  `${cells}</root></qzGraphModel></diagram>`;

const fileXml = (...pages: string[]): string => `<qzfile>${pages.join('')}</qzfile>`;

/** A storage that other programs write to as well. */
class MemoryFile extends CorvaneFile {
  /**
   * Static, so that the open file and the ones built by getLatestVersion see the same storage. A
   * case assigns it to act as the other program; open() sets it anew.
   */
  static stored = '';
  /** Ends the running write. */
  finishWriting: (() => void) | null = null;

  getTitle(): string {
    return 'memory.kestle';
  }

  /**
   * Builds a separate file from the text stored at the moment of the call and answers at once.
   * That file is not opened, so the document on view isn't touched by asking for it.
   */
  getLatestVersion(success: (file: CorvaneFile | null) => void): void {
    success(new MemoryFile(this.ui, MemoryFile.stored));
  }

  /**
   * The inherited save comes first and calls write only when it has succeeded. Write takes the
   * text at that moment and leaves the rest to finishWriting, so edits made in between are not in
   * the stored text. While a write is running, beginWriting refuses the next one and reports it to
   * the error callback.
   */
  save(revision: boolean, success?: Success, error?: Failure, unloading?: boolean, overwrite?: boolean): void {
    const write = (): void => {
      if (!this.beginWriting(error)) return;
      const data = this.getData();
      this.finishWriting = () => {
        MemoryFile.stored = data;
        this.endWriting(true);
        this.fileSaved(data, null, success, error);
      };
    };
    super.save(revision, write, error, unloading, overwrite);
  }
}

/**
 * Both are replaced while cases run: the window before each case, the file by each open(). The
 * helpers below read them when called, so after a second open() they work on the new file.
 */
let win: TestWindow;
let file: MemoryFile;

/**
 * The text is stored first, so that storage and document start out equal. Clearing the history at
 * the end leaves only the edits of the case itself to be undone, which the cases that count undo
 * steps rely on.
 */
function open(text: string): MemoryFile {
  MemoryFile.stored = text;
  file = new MemoryFile(win.ui, text);
  win.ui.setCurrentFile(file);
  file.open();
  win.ui.editor.undoManager.clear();
  return file;
}

/**
 * Looks only at the page on view. The exclamation mark merely quiets the type checker: for a
 * removed cell there is nothing to read from, so cases that expect that use optional chaining.
 */
const cell = (id: string): qzCell => win.graph.model.getCell(id)!;
/**
 * Follows the order of the cells in the model, a container before its contents. Cells without a
 * value, such as most lines here, are left out, but an empty text counts as a label. Other pages
 * have to be selected first to be seen.
 */
const labels = (): string[] =>
  win.graph.model
    .getDescendants(win.graph.model.root)
    .map(({ value }) => value)
    .filter(value => value != null);
/**
 * Turns the two callbacks into a promise, so that a failed synchronization rejects and fails the
 * case unless it is expected.
 */
const synchronize = (): Promise<unknown> =>
  new Promise((resolve, reject) => file.synchronizeFile(resolve as any, reject));
/**
 * Works only if no write is running: a refused save would leave finishWriting with the earlier
 * write, and that one would be ended instead.
 */
const saveNow = (): void => {
  file.save(true);
  file.finishWriting!();
};

beforeEach(() => {
  win = openWindow();
});
// Destroys the file so that its timers and listeners don't reach into the next case, and gives the
// real clock back to cases that wait for real events.
afterEach(() => {
  file?.destroy();
  vi.useRealTimers();
});

describe('the modified state', () => {
  // Choosing another page changes what is seen but not what is stored. The grid size is stored
  // with the page, so changing it counts like drawing a cell.
  it('follows edits of cells and options, but not pages that are only looked at', () => {
    open(fileXml(pageXml('p1', cellXml('2', 'A')), pageXml('p2', '')));
    win.ui.selectPage(win.ui.pages![1]);
    expect(file.isModified()).toBe(false);
    win.graph.setGridSize(20);
    expect(file.isModified()).toBe(true);
    saveNow();
    expect(file.isModified()).toBe(false);
    win.addVertex();
    expect(file.isModified()).toBe(true);
  });

  // B is taken when the write begins and C is set while it runs. Ending the write stores B, and
  // since the document already says C, the file has to remain modified; otherwise C would never be
  // written. The next save then stores C.
  it('stays after a write during which the user went on, and refuses a second write', () => {
    open(fileXml(pageXml('p1', cellXml('2', 'A'))));
    win.graph.model.setValue(cell('2'), 'B');
    file.save(true);
    win.graph.model.setValue(cell('2'), 'C');
    const refuse = vi.fn();
    file.save(true, null, refuse);
    expect(refuse.mock.calls[0][0].code).toBe('busy');
    file.finishWriting!();
    expect(MemoryFile.stored).toContain('value="B"');
    expect(file.isModified()).toBe(true);
    saveNow();
    expect(MemoryFile.stored).toContain('value="C"');
    expect(file.isModified()).toBe(false);
  });

  // The broken file is built directly instead of by open(), so the variable still holds the first
  // one. Its failed opening may neither replace the pages on view nor leave the first file marked
  // as modified.
  it('is that of the open document, also when another one cannot be read', () => {
    open(fileXml(pageXml('p1', cellXml('2', 'A'))));
    const broken = new MemoryFile(win.ui, '<qzfile><diagram id="x"><broken/></diagram></qzfile>');
    win.ui.setCurrentFile(broken);
    expect(() => broken.open()).toThrow();
    win.ui.setCurrentFile(file);
    expect([labels(), file.isModified()]).toEqual([['A'], false]);
  });
});

describe('merging what others wrote', () => {
  // Differs from the opened texts in three ways: cell 3 has another label, it lies at x 50, and
  // there is a second page.
  const theirs = fileXml(pageXml('p1', cellXml('2', 'A') + cellXml('3', 'theirs', '1', 50)), pageXml('p2', ''));

  // The user's change is in cell 2 and the others' in cell 3, so both survive without a conflict.
  // The merge adds no step to the history: a single undo takes back "mine" and leaves "theirs".
  it('keeps the user’s changes, history and open label', async () => {
    open(fileXml(pageXml('p1', cellXml('2', 'A') + cellXml('3', 'B'))));
    win.graph.model.setValue(cell('2'), 'mine');
    const { history } = win.ui.editor.undoManager;
    win.graph.startEditingAtCell(cell('2'));
    const isTyping = (): boolean => document.activeElement === win.graph.cellEditor.textarea;
    // The editor gets the focus some time after editing starts. Without waiting for it here, the
    // later check that the merge has left the focus alone would prove nothing.
    await vi.waitFor(() => expect(isTyping()).toBe(true));
    MemoryFile.stored = theirs;
    await synchronize();

    expect(labels()).toEqual(['mine', 'theirs']);
    expect(win.ui.pages!.map(page => page.getId())).toEqual(['p1', 'p2']);
    expect([file.isModified(), file.inConflictState]).toEqual([true, false]);
    expect(win.ui.editor.undoManager.history).toEqual(history);
    expect(win.graph.isEditing()).toBe(true);
    expect(isTyping()).toBe(true);
    // True cancels the editing, so the label doesn't become another edit that the undo below would
    // take back instead of "mine".
    win.graph.stopEditing(true);

    win.ui.undo();
    expect(labels()).toEqual(['A', 'theirs']);
    win.ui.editor.undoManager.redo();
    saveNow();
    expect(MemoryFile.stored).toMatch(/mine.*theirs/s);
  });

  // The text is still only in the editor when the merge arrives, so cell 2 looks untouched and
  // others have removed it. It has to stay for the editor to write into. The labels are sorted
  // because its place among the others is not what matters here.
  it('keeps what the user is typing, also into a shape that others removed', async () => {
    open(fileXml(pageXml('p1', cellXml('2', 'A') + cellXml('3', 'B'))));
    win.graph.startEditingAtCell(cell('2'));
    await userEvent.keyboard('mine');
    MemoryFile.stored = fileXml(pageXml('p1', cellXml('3', 'theirs')));
    await synchronize();
    await userEvent.keyboard(' too');
    win.graph.stopEditing();
    expect(labels().sort()).toEqual(['mine too', 'theirs']);
    expect(file.isModified()).toBe(true);
  });

  // A reload reads the whole document again instead of patching it, yet the open editor has to end
  // up on the cell with the same id, with "mine" kept and the caret ready for more.
  it('goes on with the typing when the document is read anew', async () => {
    open(fileXml(pageXml('p1', cellXml('2', 'A') + cellXml('3', 'B'))));
    win.graph.startEditingAtCell(cell('2'));
    await userEvent.keyboard('mine');
    MemoryFile.stored = theirs;
    await new Promise((resolve, reject) => file.reloadFile(resolve as any, reject));
    await userEvent.keyboard(' too');
    win.graph.stopEditing();
    expect(labels()).toEqual(['mine too', 'theirs']);
  });

  // Without changes of the user the document simply becomes the stored one, so there is nothing to
  // save. The second call finds nothing new and must not count as a merge, hence fileMerged stays
  // at 1.
  it('is no edit of a document without changes', async () => {
    open(fileXml(pageXml('p1', cellXml('2', 'A') + cellXml('3', 'B'))));
    MemoryFile.stored = theirs;
    await synchronize();
    expect([labels(), file.isModified()]).toEqual([['A', 'theirs'], false]);
    await synchronize();
    expect(file.stats.fileMerged).toBe(1);
  });

  // The container comes back although the user hasn't changed it, because the new cell needs its
  // parent.
  it('keeps a cell that the user drew in a container which others removed', async () => {
    open(fileXml(pageXml('p1', cellXml('5', 'container'))));
    win.graph.insertVertex(cell('5'), null, 'mine', 5, 5, 20, 20);
    MemoryFile.stored = fileXml(pageXml('p1', ''));
    await synchronize();
    expect(labels()).toEqual(['container', 'mine']);
  });

  // A text that the user wrote outweighs the removal, while cell 3, which he left alone, goes.
  // Moving or formatting a cell has less weight, as the next case shows.
  it('keeps a cell that the user gave a text and others removed', async () => {
    open(fileXml(pageXml('p1', cellXml('2', 'A') + cellXml('3', 'B'))));
    win.graph.model.setValue(cell('2'), 'mine');
    MemoryFile.stored = fileXml(pageXml('p1', ''));
    await synchronize();
    expect(labels()).toEqual(['mine']);
    saveNow();
    expect(MemoryFile.stored).toContain('mine');
  });

  // The user has three steps to undo: moving 6, turning to p2 and styling 4. The merge takes away
  // both cells he edited. Undo then brings back 4, turns to p1, and brings back 6 with its
  // container and the line between that and 2.
  it('brings back by undo what the user moved and others removed, whichever page is on view', async () => {
    const container = cellXml('5', 'container') + cellXml('6', 'inside', '5') + edgeXml('7', '5', '2');
    open(fileXml(pageXml('p1', cellXml('2', 'A') + container), pageXml('p2', cellXml('3', 'B') + cellXml('4', 'C'))));
    win.graph.translateCell(cell('6'), 10, 10);
    win.ui.selectPage(win.ui.pages![1]);
    win.graph.setCellStyles('fontStyle', '1', [cell('4')]);
    MemoryFile.stored = fileXml(pageXml('p1', cellXml('2', 'A')), pageXml('p2', cellXml('3', 'theirs')));
    await synchronize();
    const shown = [labels().join()];
    for (let step = 0; step < 3; step++) {
      win.ui.undo();
      shown.push(labels().join());
    }
    expect(shown).toEqual(['theirs', 'theirs,C', 'A', 'A,container,inside']);
    // The cell comes back where the user had moved it, at 0 + 10, since his last step undoes the
    // removal and not the move. The line is tied to the container again.
    expect([cell('6').geometry!.x, cell('7').source]).toEqual([10, cell('5')]);
    saveNow();
    for (const label of ['inside', 'theirs', 'C']) expect(MemoryFile.stored).toContain(`value="${label}"`);
  });

  // Both wrote different texts into cell 2, so the first undo shows theirs, although cell 3 was
  // edited later. In cell 3 both wrote the same, so undoing it leads to the B that the user had
  // before.
  it('shows by undo what others have written where the user’s text stays', async () => {
    open(fileXml(pageXml('p1', cellXml('2', 'A') + cellXml('3', 'B'))));
    win.graph.model.setValue(cell('2'), 'mine');
    win.graph.model.setValue(cell('3'), 'alike');
    MemoryFile.stored = fileXml(pageXml('p1', cellXml('2', 'theirs') + cellXml('3', 'alike')));
    await synchronize();
    const shown = [labels()];
    for (const step of ['undo', 'redo', 'undo', 'undo'] as const) {
      win.ui[step]();
      shown.push(labels());
    }
    expect(shown).toEqual([
      ['mine', 'alike'],
      ['theirs', 'alike'],
      ['mine', 'alike'],
      ['theirs', 'alike'],
      ['theirs', 'B'],
    ]);
  });

  it('combines what two people have made of one shape, and undo takes back only what the user has done', async () => {
    // A width above 80 adds a link as well, so the version of the others differs from the opened
    // one in style, link and width, but not in label or position.
    const shapeXml = (style: string, label: string, width: number): string =>
      `<UserObject id="2" label="${label}"${width > 80 ? ' link="https://example.org"' : ''}>` +
      `<qzCell style="ellipse;${style}" vertex="1" parent="1"><qzGeometry width="${width}" height="40" as="geometry"/>` +
      '</qzCell></UserObject>';
    open(fileXml(pageXml('p1', shapeXml('html=1;', 'A', 80))));
    const { graph } = win;
    const shown = (): unknown[] => {
      const { style, value, geometry } = cell('2');
      const { x, width } = geometry!;
      return [style, value.getAttribute('label'), value.getAttribute('link'), x, width];
    };
    graph.setCellStyles('fontStyle', '1', [cell('2')]);
    graph.labelChanged(cell('2'), 'mine');
    graph.moveCells([cell('2')], 30, 0);
    MemoryFile.stored = fileXml(pageXml('p1', shapeXml('html=1;fillColor=red;', 'A', 120)));
    await synchronize();
    const link = 'https://example.org';
    // Each part comes from whoever changed it: fontStyle, label and x from the user, fillColor,
    // link and width from the others. Nothing was changed by both, so there is no notice.
    expect(shown()).toEqual(['ellipse;html=1;fontStyle=1;fillColor=red;', 'mine', link, 30, 120]);
    expect(file.notice).toBeNull();
    // Three edits need three undos. These take away only the user's parts, so the style ends with
    // the red fill and the width stays 120, which the user never had before the merge.
    for (let i = 0; i < 3; i++) win.ui.undo();
    expect(shown()).toEqual(['ellipse;html=1;fillColor=red;', 'A', link, 0, 120]);
    for (let i = 0; i < 3; i++) win.ui.redo();
    expect(shown()).toEqual(['ellipse;html=1;fontStyle=1;fillColor=red;', 'mine', link, 30, 120]);
  });

  // Only the opening bracket of markup needs escaping inside an attribute. The html style is part
  // of each box, and shownBox removes it again to keep the expected values short.
  const boxXml = (label: string, style: string, x = 0, width = 80): string =>
    `<qzCell id="2" value="${label.replaceAll('<', '&lt;')}" style="html=1;${style}" vertex="1" parent="1">` +
    `<qzGeometry x="${x}" width="${width}" height="40" as="geometry"/></qzCell>`;
  const shownBox = (): unknown[] => {
    const { style, value, geometry } = cell('2');
    return [value, style!.replace('html=1;', ''), geometry!.x, geometry!.width];
  };

  // Each entry names the user's edits in order, the version of the others, the merged box and the
  // box after each undo. Font styles are bits: their bold 1 and the user's italic 2 make 3. Where
  // both changed the same value, as x in the last entry, the user's 30 is shown first and their
  // 200 after one undo.
  it.for([
    {
      what: 'italic, where others made it bold',
      edits: ['italic'],
      theirs: boxXml('<i>A</i>', 'fontStyle=1;'),
      merged: ['<span>A</span>', 'fontStyle=3;', 0, 80],
      undone: [['<i>A</i>', 'fontStyle=1;', 0, 80]],
    },
    {
      what: 'italic and upright again, where others wrote',
      edits: ['italic', 'upright'],
      theirs: boxXml('<i>B</i>', ''),
      merged: ['<span>B</span>', 'fontStyle=0;', 0, 80],
      undone: [
        ['<span>B</span>', 'fontStyle=2;', 0, 80],
        ['<i>B</i>', '', 0, 80],
      ],
    },
    {
      what: 'another colour and dashed, where others chose one as well',
      edits: ['red', 'dashed'],
      theirs: boxXml('<i>A</i>', 'fillColor=blue;opacity=50;'),
      merged: ['<i>A</i>', 'fillColor=red;dashed=1;opacity=50;', 0, 80],
      undone: [
        ['<i>A</i>', 'fillColor=blue;dashed=1;opacity=50;', 0, 80],
        ['<i>A</i>', 'fillColor=blue;opacity=50;', 0, 80],
      ],
    },
    {
      what: 'wider and elsewhere, where others moved it',
      edits: ['wider', 'moved'],
      theirs: boxXml('<i>A</i>', '', 200),
      merged: ['<i>A</i>', '', 30, 120],
      undone: [
        ['<i>A</i>', '', 200, 120],
        ['<i>A</i>', '', 200, 80],
      ],
    },
  ])('leads by undo from a box that the user made $what, to theirs', async ({ edits, theirs, merged, undone }) => {
    const { graph, ui } = win;
    // Each entry makes one undoable step. Upright toggles the italic bit that the step before has
    // set, which is why it leaves fontStyle=0 instead of no font style.
    const change: Record<string, () => void> = {
      italic: () => graph.formatCells([cell('2')], { fontStyle: 2 }),
      upright: () => graph.toggleFontStyle(2, [cell('2')]),
      red: () => graph.setCellStyles('fillColor', 'red', [cell('2')]),
      dashed: () => graph.setCellStyles('dashed', 1, [cell('2')]),
      wider: () => graph.resizeCell(cell('2'), new qzRectangle(0, 0, 120, 40)),
      moved: () => graph.moveCells([cell('2')], 30, 0),
    };
    open(fileXml(pageXml('p1', boxXml('<i>A</i>', ''))));
    for (const edit of edits) change[edit]();
    MemoryFile.stored = fileXml(pageXml('p1', theirs));
    await synchronize();
    expect(shownBox()).toEqual(merged);
    // Taken before the undoing, to compare with after the redoing: reaching the same index again
    // shows that no step was lost or added on the way.
    const { indexOfNextAdd } = ui.editor.undoManager;
    for (const state of undone) {
      ui.undo();
      expect(shownBox()).toEqual(state);
    }
    // Nobody has to press the key where nothing would happen
    ui.undo();
    expect([shownBox(), ui.editor.undoManager.canUndo()]).toEqual([undone.at(-1), false]);
    while (ui.editor.undoManager.canRedo()) ui.redo();
    expect([shownBox(), ui.editor.undoManager.indexOfNextAdd]).toEqual([merged, indexOfNextAdd]);
  });

  // Their group lies at 50, so the shape at 60 became 10 inside it. The user's move is applied as
  // a distance: 10 + 20 = 30 in the group. His absolute 80 would put it at the wrong place there.
  it('moves a shape in the group into which others have put it', async () => {
    const group = cellXml('group', '', '1', 50);
    open(fileXml(pageXml('p1', group + cellXml('2', 'A', '1', 60))));
    win.graph.moveCells([cell('2')], 20, 0);
    MemoryFile.stored = fileXml(pageXml('p1', group + cellXml('2', 'A', 'group', 10)));
    await synchronize();
    const shown = (): unknown[] => [cell('2').parent!.id, cell('2').geometry!.x];
    expect(shown()).toEqual(['group', 30]);
    win.ui.undo();
    expect(shown()).toEqual(['group', 10]);
  });

  it('leaves a shape where the user has put it, and shows by undo where others have', async () => {
    const boxes = cellXml('5', 'container', '1', 500) + cellXml('6', 'other') + cellXml('7', 'another');
    // Parent, position and the target of the line are what both people change in this case; the
    // rest stays equal in each version.
    const document = (parent: string, x: number, target: string): string =>
      fileXml(pageXml('p1', boxes + cellXml('2', 'A', parent, x) + edgeXml('8', '2', target)));
    open(document('1', 0, '6'));
    const { graph } = win;
    graph.model.setTerminal(cell('8'), cell('5'), false);
    // The shape goes to 510 in the layer, which is 10 inside the container at 500. Others
    // meanwhile moved it to 200 and led the line to 7, so both people have changed the same things
    // and the user gets a notice.
    graph.moveCells([cell('2')], 510, 0, false, cell('5'));
    MemoryFile.stored = document('1', 200, '7');
    await synchronize();
    const shown = (): unknown[] => [cell('2').parent!.id, cell('2').geometry!.x, cell('8').target!.id];
    const own = ['5', 10, '5'];
    expect(shown()).toEqual(own);
    expect(file.notice).not.toBeNull();
    // The user made two edits, yet one undo shows what the others have made of both the shape and
    // the line, and one redo returns to his.
    win.ui.undo();
    expect(shown()).toEqual(['1', 200, '7']);
    win.ui.redo();
    expect(shown()).toEqual(own);
  });

  // The text that others wrote in 6 brings it back without the container that the user removed.
  // Cell 7 was only moved by them, which is not enough to bring it back.
  it('keeps a cell that others gave a text and the user removed', async () => {
    open(fileXml(pageXml('p1', cellXml('5', 'container') + cellXml('6', 'A', '5') + cellXml('7', 'B'))));
    win.graph.removeCells([cell('5'), cell('7')]);
    MemoryFile.stored = fileXml(
      pageXml('p1', cellXml('5', 'container') + cellXml('6', 'theirs', '5') + cellXml('7', 'B', '1', 50)),
    );
    await synchronize();
    expect(labels()).toEqual(['theirs']);
  });

  // The second form of the case swaps the roles and expects the same. it.for hands over the pair
  // as one array, of which only the first name is needed.
  it.for([
    ['the user', 'others'],
    ['others', 'the user'],
  ])('keeps the line to a cell that %s removed while %s wrote in it', async ([remover]) => {
    const line = edgeXml('4', '2', '3');
    // The line as somebody saves it after removing cell 3: it still starts at 2 but has no target.
    const loose = '<qzCell id="4" edge="1" parent="1" source="2"><qzGeometry relative="1" as="geometry"/></qzCell>';
    open(fileXml(pageXml('p1', cellXml('2', 'A') + cellXml('3', 'B') + line)));
    const isOwn = remover === 'the user';
    if (isOwn) {
      win.graph.model.setTerminal(cell('4'), null, false);
      win.graph.model.remove(cell('3'));
    } else win.graph.model.setValue(cell('3'), 'written');
    const others = isOwn ? cellXml('3', 'written') + line : loose;
    MemoryFile.stored = fileXml(pageXml('p1', cellXml('2', 'A') + others));
    await synchronize();
    expect(cell('3').value).toBe('written');
    expect(cell('4').target).toBe(cell('3'));
  });

  const lane = (id: string, y: number): string =>
    `<qzCell id="${id}" value="${id}" style="swimlane;" vertex="1" parent="pool">` +
    `<qzGeometry x="0" y="${y}" width="300" height="100" as="geometry"/></qzCell>`;
  // The lanes are stacked from top to bottom, and resizeParent makes the pool as large as they
  // are. So a case has to pass the sum of the lanes' heights, or the stored pool would not be what
  // its layout makes of it.
  const pool = (lanes: string, height: number): string =>
    '<qzCell id="pool" style="swimlane;startSize=0;childLayout=stackLayout;resizeParent=1;resizeParentMax=0;' +
    `horizontalStack=0;" vertex="1" parent="1"><qzGeometry width="300" height="${height}" as="geometry"/></qzCell>${lanes}`;

  // The removed lane leaves its step without a parent. Directly in the pool, the stack layout
  // would treat it as a lane and stretch it; its width of 80 and x of 30 show that this has not
  // happened.
  it('makes no lane of what others drew in one that the user has removed', async () => {
    const lanes = lane('a', 0) + lane('b', 100);
    open(fileXml(pageXml('p1', pool(lanes, 200))));
    win.graph.removeCells([cell('a')]);
    MemoryFile.stored = fileXml(pageXml('p1', pool(lanes + cellXml('step', '', 'a', 30), 200)));
    await synchronize();
    expect(cell('pool').children).toEqual([cell('b')]);
    expect(cell('step').geometry).toMatchObject({ x: 30, width: 80 });
  });

  // Children of the root are layers, so the orphaned shape must not go one level up as it would
  // elsewhere. It lands in layer 1.
  it('makes no layer of what others drew in one that the user has removed', async () => {
    const layer = '<qzCell id="layer" parent="0"/>';
    open(fileXml(pageXml('p1', layer)));
    win.graph.removeCells([cell('layer')]);
    MemoryFile.stored = fileXml(pageXml('p1', layer + cellXml('2', 'theirs', 'layer')));
    await synchronize();
    expect(cell('2').parent!.getId()).toBe('1');
  });

  // Both orders lead to the same result: with b gone, "new" stands between a and c whether it was
  // put before or behind b. The pattern takes the blank after each id along, which trim removes.
  it.each(['a new b c d', 'a b new c d'])('keeps the order of %s where the user has removed b', async theirs => {
    const document = (ids: string): string =>
      fileXml(
        pageXml(
          'p1',
          ids.replace(/\w+ ?/g, id => cellXml(id.trim(), '')),
        ),
      );
    open(document('a b c d'));
    win.graph.removeCells([cell('b')]);
    MemoryFile.stored = document(theirs);
    await synchronize();
    expect(cell('1').children!.map(({ id }) => id)).toEqual(['a', 'new', 'c', 'd']);
  });

  it('lets lines between lanes follow a lane that others have made higher once, whoever has drawn them', async () => {
    const document = (height: number): string => {
      // Only the first height="100" is replaced, which is that of lane a. Lane b starts where a
      // ends, and the bend lies 10 below that border.
      const lanes = `${lane('a', 0)}${lane('b', height)}`.replace('height="100"', `height="${height}"`);
      const line = edgeXml('line', 'a', 'b').replace('parent="1"', 'parent="pool"');
      const bend = `><Array as="points"><qzPoint x="20" y="${height + 10}"/></Array></qzGeometry>`;
      return fileXml(pageXml('p1', pool(lanes, height + 100) + line.replace('/></qzCell>', `${bend}</qzCell>`)));
    };
    open(document(100));
    // The user's line gets a copy of the stored bend, at 110. Lane a grows by 60, so his bend has
    // to move to 170. The stored line already says 170, and carrying it along once more would give
    // 230.
    const own = win.graph.insertEdge(cell('pool'), 'own', '', cell('a'), cell('b'));
    win.graph.model.setGeometry(own, cell('line').geometry!.clone());
    MemoryFile.stored = document(160);
    await synchronize();
    expect(['line', 'own'].map(id => cell(id).geometry!.points![0].y)).toEqual([170, 170]);
  });

  it('puts what others bent and drew between lanes where the user has moved these, until he undoes that', async () => {
    const line = (id: string, y: number): string =>
      edgeXml(id, 'b', 'c')
        .replace('parent="1"', 'parent="pool"')
        .replace('/></qzCell>', `><Array as="points"><qzPoint x="20" y="${y}"/></Array></qzGeometry></qzCell>`);
    const document = (lines: string): string =>
      fileXml(pageXml('p1', pool(lane('a', 0) + lane('b', 100) + lane('c', 200), 300) + lines));
    open(document(line('bent', 150)));
    const { geometry } = cell('a');
    // Lane a grows from 100 to 160, which pushes b and c down by 60. The bends of the others were
    // saved without that, so they are shown at 170 + 60 and 210 + 60. Undo takes the 60 away
    // again, also from the line that was drawn after it.
    win.graph.resizeCell(cell('a'), new qzRectangle(0, 0, geometry!.width, 160));
    MemoryFile.stored = document(line('bent', 170) + line('drawn', 210));
    await synchronize();
    const bends = (): number[] => ['bent', 'drawn'].map(id => cell(id).geometry!.points![0].y);
    const shown = [bends()];
    for (const step of ['undo', 'redo', 'undo'] as const) {
      win.ui[step]();
      shown.push(bends());
    }
    const [carried, drawn] = [
      [230, 270],
      [170, 210],
    ];
    expect(shown).toEqual([carried, drawn, carried, drawn]);
  });

  // Both put their lane at y 100. The layout has to separate them while p2 is on view, for the
  // pool lies on p1: lanes at 0, 100 and 200 need a pool of 300.
  it('puts lanes that both have added to a pool beside each other, also on a page that is not on view', async () => {
    const document = (lanes: string, height: number): string =>
      fileXml(pageXml('p1', pool(lanes, height)), pageXml('p2', ''));
    open(document(lane('a', 0), 100));
    const { graph, ui } = win;
    graph.insertVertex(cell('pool'), 'mine', 'mine', 0, 100, 300, 100, 'swimlane;');
    ui.selectPage(ui.pages![1]);
    MemoryFile.stored = document(lane('a', 0) + lane('theirs', 100), 200);
    await synchronize();
    ui.selectPage(ui.pages![0]);
    expect(cell('pool').children!.map(({ geometry }) => geometry!.y)).toEqual([0, 100, 200]);
    expect(cell('pool').geometry!.height).toBe(300);
  });

  it('closes the gap in a pool when the user undoes his lane, where others have added one too', async () => {
    open(fileXml(pageXml('p1', pool(lane('a', 0), 100))));
    const { graph, ui } = win;
    graph.insertVertex(cell('pool'), 'mine', 'mine', 0, 100, 300, 100, 'swimlane;');
    MemoryFile.stored = fileXml(pageXml('p1', pool(lane('a', 0) + lane('theirs', 100), 200)));
    await synchronize();
    // Lower edges of the lanes, with that of the pool at the end. Lanes without gaps give 100,
    // 200, 300 and a pool of 300; without the user's lane, 100, 200 and a pool of 200.
    const shown = (): number[] =>
      [...cell('pool').children!, cell('pool')].map(({ geometry }) => geometry!.y + geometry!.height);
    const both = shown();
    for (const step of ['undo', 'redo', 'undo'] as const) {
      ui[step]();
      expect(shown()).toEqual(step === 'undo' ? [100, 200, 200] : both);
    }
    expect(both).toEqual([100, 200, 300, 300]);
  });

  // Lane c was the third one when the user removed it. With "new" inserted before b, the old index
  // would put it between "new" and b, so undo has to go by its neighbours and gives it y 300.
  it('brings a lane back between its old neighbours, wherever others have added some', async () => {
    open(fileXml(pageXml('p1', pool(lane('a', 0) + lane('b', 100) + lane('c', 200), 300))));
    win.graph.removeCells([cell('c')]);
    const lanes = ['a', 'new', 'b', 'c'].map((id, i) => lane(id, i * 100));
    MemoryFile.stored = fileXml(pageXml('p1', pool(lanes.join(''), 400)));
    await synchronize();
    win.ui.undo();
    expect(cell('pool').children!.map(({ id, geometry }) => [id, geometry!.y])).toEqual([
      ['a', 0],
      ['new', 100],
      ['b', 200],
      ['c', 300],
    ]);
  });

  // The latest step moved cell 3, which no longer exists. Undoing only that would change nothing
  // on view, so the same key press goes on to the move of cell 2 and takes x from 10 to 0.
  it('undoes what the user sees, not what he had done to shapes that others have removed since', async () => {
    open(fileXml(pageXml('p1', cellXml('2', 'A') + cellXml('3', 'B'))));
    win.graph.moveCells([cell('2')], 10, 0);
    win.graph.moveCells([cell('3')], 10, 0);
    saveNow();
    MemoryFile.stored = fileXml(pageXml('p1', cellXml('2', 'A', '1', 10)));
    await synchronize();
    win.ui.undo();
    expect(cell('2').geometry!.x).toBe(0);
  });

  // A change of order puts the cell at another index of its parent, so blindly undoing it would
  // insert the removed cell again. The user's change was saved before the removal, which is why
  // the removal stands.
  it('doesn’t bring a shape back by undoing its move where others have removed it', async () => {
    open(fileXml(pageXml('p1', cellXml('2', 'A') + cellXml('3', 'B') + cellXml('4', 'C'))));
    win.graph.orderCells(false, [cell('2')]);
    saveNow();
    MemoryFile.stored = fileXml(pageXml('p1', cellXml('3', 'B') + cellXml('4', 'C')));
    await synchronize();
    for (const step of ['undo', 'redo', 'undo'] as const) win.ui[step]();
    expect(labels()).toEqual(['B', 'C']);
  });

  it('shows a line where others have left it, also once redo has removed its shape again', async () => {
    open(fileXml(pageXml('p1', cellXml('a', '') + cellXml('b', '', '1', 300) + edgeXml('line', 'a', 'b'))));
    const { graph, ui } = win;
    graph.moveCells([cell('a')], 0, 50);
    const end = '><qzPoint x="10" y="200" as="sourcePoint"/></qzGeometry></qzCell>';
    // Their version of the line has no source any more but starts at the point 10, 200. The user's
    // move of shape a, which they removed, is not saved yet, so undo can bring a back.
    const loose = edgeXml('line', '', 'b').replace('/></qzCell>', end);
    MemoryFile.stored = fileXml(pageXml('p1', cellXml('b', '', '1', 300) + loose));
    await synchronize();
    // Reads the start as the view has computed it, not as the model stores it. The spread copies
    // the point, so a later update in place can't change the values kept for comparison.
    const getStart = (): unknown => ({ ...graph.view.getState(cell('line'))!.absolutePoints![0] });
    const merged = getStart();
    ui.undo();
    expect(getStart()).not.toEqual(merged);
    ui.redo();
    expect(getStart()).toEqual(merged);
  });

  // Both pool and lane are widened from 300 to 400 by others. Undoing the lane by restoring the
  // user's old geometry as a whole would bring back 300, so only the height may return to 100.
  it('leaves a pool as wide as others have made it when the user undoes his lane', async () => {
    const document = (width: number): string =>
      fileXml(pageXml('p1', pool(lane('a', 0), 100).replaceAll('width="300"', `width="${width}"`)));
    open(document(300));
    const { graph, ui } = win;
    graph.insertVertex(cell('pool'), 'mine', 'mine', 0, 100, 300, 100, 'swimlane;');
    MemoryFile.stored = document(400);
    await synchronize();
    ui.undo();
    expect(cell('pool').geometry).toMatchObject({ width: 400, height: 100 });
  });

  // The position is the user's, 40 and 30. The height belongs to neither version, 100 or 300: it
  // follows from the lanes a and c that are left after the merge.
  it('keeps a pool where the user has put it, though both have changed its lanes', async () => {
    open(fileXml(pageXml('p1', pool(lane('a', 0) + lane('b', 100), 200))));
    win.graph.removeCells([cell('b')]);
    win.graph.moveCells([cell('pool')], 40, 30);
    MemoryFile.stored = fileXml(pageXml('p1', pool(lane('a', 0) + lane('b', 100) + lane('c', 200), 300)));
    await synchronize();
    expect(cell('pool').geometry).toMatchObject({ x: 40, y: 30, height: 200 });
  });

  it('gives a table the height of its rows where one has added a row and the other has removed one', async () => {
    // Each letter is a row of 40, so "abc" gives a table of 120. The rows have no cells, and a row
    // is itself what insertTableRow is given.
    const document = (ids: string): string => {
      const rows = [...ids].map((id, i) => cellXml(id, '').replace('y="0"', `y="${i * 40}"`));
      const table = cellXml('table', '').replace(
        'vertex',
        'style="shape=table;startSize=0;childLayout=tableLayout;fixedRows=1;" vertex',
      );
      const row = (xml: string): string =>
        xml.replace('vertex', 'style="shape=tableRow;startSize=0;" vertex').replace('parent="1"', 'parent="table"');
      return fileXml(
        pageXml('p1', table.replace('height="40"', `height="${ids.length * 40}"`) + rows.map(row).join('')),
      );
    };
    open(document('abc'));
    const { graph, ui } = win;
    graph.insertTableRow(cell('a'), false);
    MemoryFile.stored = document('ac');
    await synchronize();
    // Compares the stored height of the table with what its rows need, so a merge that counts the
    // added row but not the removed one is noticed.
    const getHeights = (): number[] => [cell('table').geometry!.height, cell('table').children!.length * 40];
    const shown = [getHeights()];
    for (const step of ['undo', 'redo'] as const) {
      ui[step]();
      shown.push(getHeights());
    }
    // The row that others have removed doesn't come back: the user has only pushed it down.
    expect(shown).toEqual([
      [120, 120],
      [80, 80],
      [120, 120],
    ]);
  });

  describe('of tables', () => {
    /** Rows such as "r:ab", of which each has an id and those of its cells. */
    const document = (rows: string, size = 40): string => {
      const style = (xml: string, text: string): string => xml.replace('vertex', `style="${text}" vertex`);
      // The first letter is the id of the row and those from the third on are its cells. "r:ab
      // s:cd" gives r at y 0 and s at y 40, each with cells at x 0 and 80, and a table 80 high.
      const parts = rows
        .split(' ')
        .flatMap((row, i) => [
          style(cellXml(row[0], '', 'table'), 'startSize=0;').replace('y="0"', `y="${i * size}"`),
          ...[...row.slice(2)].map((id, j) => cellXml(id, '', row[0], j * 80)),
        ]);
      const table = style(cellXml('table', ''), 'startSize=0;childLayout=tableLayout;');
      const height = rows.split(' ').length * size;
      const cells = parts.join('').replaceAll('height="40"', `height="${size}"`);
      return fileXml(pageXml('p1', table.replace('height="40"', `height="${height}"`) + cells));
    };
    // Cells drawn by the editor have longer ids that can't be foreseen, so they appear as a dot.
    // This tells a new cell from one that is only in the wrong place.
    const name = ({ id }: qzCell): string => (id!.length === 1 ? id! : '·');
    const shown = (): string =>
      cell('table')
        .children!.map(row => `${name(row)}:${row.children!.map(name).join('')}`)
        .join(' ');

    // The columns are the user's edit and that of the others in words, the edit, the stored rows
    // and the merged ones. A row added against a new column gets a third cell. A text in c brings
    // back the whole row s or the whole column of a and c, for c alone would leave a gap.
    it.each([
      ['a row', 'a column', () => win.graph.insertTableRow(cell('a'), false), 'r:axb s:cyd', 'r:axb ·:··· s:cyd'],
      ['a column', 'a row', () => win.graph.insertTableColumn(cell('a'), false), 'r:ab t:ef s:cd', 'r:a·b t:e·f s:c·d'],
      ['a column', 'less rows', () => win.graph.insertTableColumn(cell('a'), false), 'r:ab', 'r:a·b'],
      ['less columns', 'a row', () => win.graph.deleteTableColumn(cell('b')), 'r:ab t:ef s:cd', 'r:a t:e s:c'],
      ['less rows', 'a column', () => win.graph.deleteTableRow(cell('c')), 'r:axb s:cyd', 'r:axb'],
      ['a text', 'less rows', () => win.graph.labelChanged(cell('c'), 'mine'), 'r:ab', 'r:ab s:cd'],
      ['a text', 'less columns', () => win.graph.labelChanged(cell('c'), 'mine'), 'r:b s:d', 'r:ab s:cd'],
    ])('stay grids where the user has made %s and others %s', async (_, __, edit, theirs, merged) => {
      open(document('r:ab s:cd'));
      edit();
      MemoryFile.stored = document(theirs);
      await synchronize();
      expect(shown()).toBe(merged);
      win.ui.undo();
      // A set of the row lengths has one member only if the rows are equally long. That is enough
      // after undo, where only the shape of the grid matters.
      const lengths = cell('table').children!.map(row => row.children!.length);
      expect(new Set(lengths).size).toBe(1);
      win.ui.redo();
      expect(shown()).toBe(merged);
    });

    // Writing in one cell keeps the table complete, with a, b and d too, in its layer. Which side
    // has removed it makes no difference.
    it.each(['the user', 'somebody else'])(
      'stay whole where %s has written while the other has removed them',
      async who => {
        const text = document('r:ab s:cd');
        open(text);
        if (who === 'the user') win.graph.labelChanged(cell('c'), 'new');
        else win.graph.removeCells([cell('table')]);
        MemoryFile.stored =
          who === 'the user' ? fileXml(pageXml('p1', '')) : text.replace('id="c" value=""', 'id="c" value="new"');
        await synchronize();
        expect([shown(), cell('table').parent, cell('c').value]).toEqual(['r:ab s:cd', cell('1'), 'new']);
      },
    );

    // Others dissolved the table and left b and c lying freely in the layer. Neither the table nor
    // its rows may return for them, whether the document has no changes of the user or some that
    // lie elsewhere.
    it.each([
      ['nothing', ['b', 'c']],
      ['something elsewhere', ['b', 'c', 'mine']],
    ])('go where others have only kept cells of them, when the user has drawn %s', async (drawn, left) => {
      open(document('r:ab s:cd').replace('id="c" value=""', 'id="c" value="kept"'));
      if (drawn !== 'nothing') win.graph.insertVertex(cell('1'), 'mine', 'mine', 300, 0, 80, 40);
      MemoryFile.stored = fileXml(pageXml('p1', cellXml('b', '') + cellXml('c', 'kept')));
      await synchronize();
      expect(cell('1').children!.map(({ id }) => id)).toEqual(left);
    });

    // While folded, the table keeps its small height although a row was added. The height for
    // unfolding has to be brought up to date nevertheless: three rows of 40 make 120, not the 80
    // from before.
    it('have the rows of others when the user unfolds them', async () => {
      open(document('r:ab s:cd'));
      win.graph.foldCells(true, false, [cell('table')]);
      const folded = cell('table').geometry!.height;
      MemoryFile.stored = document('r:ab s:cd t:ef');
      await synchronize();
      const heights = [cell('table').geometry!.height];
      win.graph.foldCells(false, false, [cell('table')]);
      expect([...heights, cell('table').geometry!.height]).toEqual([folded, 120]);
    });

    // The user stretched the table from 80 to 140, while others made each row 60 high. Their rows
    // win, and the table takes the sum of 120 rather than keeping the user's 140.
    it('are as large as their rows where both have resized them', async () => {
      open(document('r:ab s:cd'));
      const { geometry } = cell('table');
      win.graph.resizeCell(cell('table'), new qzRectangle(0, 0, geometry!.width, 140));
      MemoryFile.stored = document('r:ab s:cd', 60);
      await synchronize();
      const rows = cell('table').children!.map(row => row.geometry!.height);
      expect([...rows, cell('table').geometry!.height]).toEqual([60, 60, 120]);
    });
  });

  it('takes back the user’s column by the first undo, where others have added some too', async () => {
    const document = (ids: string): string => {
      const width = ids.length * 80;
      const table = cellXml('table', '').replace(
        'vertex',
        'style="shape=table;startSize=0;childLayout=tableLayout;" vertex',
      );
      const row = cellXml('row', '', 'table').replace('vertex', 'style="shape=tableRow;startSize=0;" vertex');
      const cells = [...ids].map((id, i) => cellXml(id, '', 'row', i * 80));
      return fileXml(pageXml('p1', (table + row).replaceAll('width="80"', `width="${width}"`) + cells.join('')));
    };
    open(document('ab'));
    const { graph, ui } = win;
    // True puts the new column before a, while others added c and d between a and b. Undo removes
    // only the user's column, and the rest closes up at steps of 80.
    graph.insertTableColumn(cell('a'), true);
    MemoryFile.stored = document('acdb');
    await synchronize();
    ui.undo();
    expect(cell('row').children!.map(({ id, geometry }) => [id, geometry!.x])).toEqual([
      ['a', 0],
      ['c', 80],
      ['d', 160],
      ['b', 240],
    ]);
  });

  // The name is changed through the model here, so it is a step in the history. Undo leads to the
  // name that others gave and not to p1, which nobody uses any more.
  it('shows by undo the name that others have given the page', async () => {
    open(fileXml(pageXml('p1', '')));
    const [page] = win.ui.pages!;
    win.graph.model.execute(new RenamePage(win.ui, page, 'mine'));
    MemoryFile.stored = fileXml(pageXml('p1', '').replace('name="p1"', 'name="theirs"'));
    await synchronize();
    expect(page.getName()).toBe('mine');
    win.ui.undo();
    expect(page.getName()).toBe('theirs');
  });

  it('puts new pages behind those that others have added meanwhile, and numbers them so', async () => {
    // Makes the names predictable by showing the number that the editor passes for a new page.
    vi.spyOn(qzResources, 'get').mockImplementation((_key, values) => `Page-${values?.[0]}`);
    open(fileXml(pageXml('p1', '')));
    // At the time of insertion these are pages 2 and 3. Others have taken the name Page-2
    // meanwhile, so the user's pages go behind it and become 3 and 4.
    for (let i = 0; i < 2; i++) win.ui.insertPage();
    const getNames = (): unknown[] => win.ui.pages!.map(page => page.getName());
    MemoryFile.stored = fileXml(pageXml('p1', ''), pageXml('p2', '').replace('name="p2"', 'name="Page-2"'));
    await synchronize();
    expect(getNames()).toEqual(['p1', 'Page-2', 'Page-3', 'Page-4']);
  });

  it.each([
    ['the group', 150, 0],
    ['a shape in it', 100, 50],
  ])('leaves shapes where they are by undoing their group after others have moved %s', async (_what, groupX, x) => {
    open(fileXml(pageXml('p1', cellXml('a', 'A', '1', 100) + cellXml('b', 'B', '1', 300))));
    // The fixed id lets the stored XML speak of the same group. Style and connectable are set to
    // what a cell read from that XML has, so that the versions differ only in positions.
    const group = Object.assign(win.graph.createGroupCell([]), { id: 'group', style: null, connectable: true });
    win.graph.groupCells(group, 0, [cell('a'), cell('b')]);
    saveNow();
    // Grouping without a border put the group at 100 with a at 0. Others have moved either the
    // group to 150 or a to 50 inside it; in the layer a is at 150 both times, and there it has to
    // stay when the group goes.
    const cells = cellXml('group', '', '1', groupX) + cellXml('a', 'A', 'group', x) + cellXml('b', 'B', 'group', 200);
    MemoryFile.stored = fileXml(pageXml('p1', cells));
    await synchronize();
    win.ui.undo();
    expect(cell('a').geometry!.x).toBe(150);
  });

  it('removes again by undo what a version that took the place of the file brought back', async () => {
    const pages = [pageXml('p1', cellXml('2', 'A') + cellXml('3', 'B')), pageXml('p2', cellXml('2', 'C'))];
    open(fileXml(...pages));
    win.graph.removeCells([cell('3')]);
    win.ui.removePage(win.ui.pages![1]);
    saveNow();
    // Set on this one file only: it returns the first version, marked as put back in place of the
    // current one. The user's removals were saved, so the merge takes that version as it is, yet
    // as a step that one undo takes back, for the cell and the page together.
    file.getLatestVersion = success =>
      success(Object.assign(new MemoryFile(win.ui, fileXml(...pages)), { isPutBack: true }));
    await synchronize();
    const shown = (): unknown[] => [win.ui.pages!.length, ...labels()];
    expect(shown()).toEqual([2, 'A', 'B']);
    win.ui.undo();
    expect(shown()).toEqual([1, 'A']);
  });

  it('leaves the shapes of a group where each of two people has moved them', async () => {
    const boxXml = (id: string, parent: string, style: string, [x, y, width, height]: number[]): string =>
      `<qzCell id="${id}" style="${style}" vertex="1" parent="${parent}">` +
      `<qzGeometry x="${x}" y="${y}" width="${width}" height="${height}" as="geometry"/></qzCell>`;
    const groupXml = (group: number[], ...boxes: number[][]): string =>
      fileXml(
        pageXml(
          'p1',
          boxXml('5', '1', 'group', group) + boxes.map((box, i) => boxXml(`${i + 6}`, '5', '', box)).join(''),
        ),
      );
    open(groupXml([100, 100, 200, 50], [0, 0, 50, 50], [150, 0, 50, 50]));
    const shown = (): number[][] =>
      ['5', '6', '7'].map(id => {
        const { x, y, width, height } = cell(id).geometry!;
        return [x, y, width, height];
      });
    // The shape moves out to the left, so the group grows to x 80 and what lies in it is counted
    // from there. Others moved 7 to 190 in a group at 100, which is 290 in the layer and 210 from
    // the new edge. The group then reaches from 80 to 340, a width of 260.
    win.graph.moveCells([cell('6')], -20, 0);
    MemoryFile.stored = groupXml([100, 100, 240, 50], [0, 0, 50, 50], [190, 0, 50, 50]);
    await synchronize();
    expect(shown()).toEqual([
      [80, 100, 260, 50],
      [0, 0, 50, 50],
      [210, 0, 50, 50],
    ]);
    win.ui.undo();
    expect(shown().slice(1)).toEqual([
      [0, 0, 50, 50],
      [190, 0, 50, 50],
    ]);
    expect(shown()[0].slice(0, 2)).toEqual([100, 100]);
  });

  it('leaves what others have moved or added in a group where it is when the user undoes his edits there', async () => {
    const box = (id: string, x: number, y: number): string => cellXml(id, '', '5', x).replace('y="0"', `y="${y}"`);
    const groupXml = (group: string, ...boxes: string[]): string =>
      fileXml(pageXml('p1', `<qzCell id="5" style="group" vertex="1" parent="1">${group}</qzCell>${boxes.join('')}`));
    const bounds = (x: number, y: number): string =>
      `<qzGeometry x="${x}" y="${y}" width="280" height="140" as="geometry"/>`;
    const known = [box('6', 0, 0), box('7', 200, 0), box('8', 100, 100)];
    open(groupXml(bounds(100, 100), ...known));
    win.graph.removeCells([cell('7')]);
    // Shape 8 goes from 200 to 50 in the layer and so pulls the left edge of the group along.
    // Others raised the top edge to 70 and adapted their positions, so 7 and 8 have other numbers
    // but lie where they did.
    win.graph.moveCells([cell('8')], -150, 0);
    MemoryFile.stored = groupXml(
      bounds(100, 70),
      box('6', 20, 0),
      box('7', 200, 30),
      box('8', 100, 130),
      box('9', 50, 50),
    );
    await synchronize();
    while (win.ui.editor.undoManager.canUndo()) win.ui.undo();
    const group = cell('5').geometry!;
    // Adds the position of the group, for the numbers inside depend on where its edges happen to
    // be after undoing. Shape 9 at 50, 50 in their group at 100, 70 must be at 150, 120.
    const places = ['6', '7', '8', '9'].map(id => [group.x + cell(id).geometry!.x, group.y + cell(id).geometry!.y]);
    expect(places).toEqual([
      [120, 70],
      [300, 100],
      [200, 200],
      [150, 120],
    ]);
  });

  // The group that the cell was removed from is gone. It comes back in the layer, where others
  // have left it, at 100 + 100 = 200 instead of at its old 100.
  it('brings back by undo what the user has removed from a group that somebody else has ungrouped', async () => {
    const group = cellXml('5', '', '1', 100).replace('vertex', 'style="group" vertex');
    open(fileXml(pageXml('p1', group + cellXml('6', 'A', '5') + cellXml('7', 'B', '5', 100))));
    win.graph.removeCells([cell('7')]);
    MemoryFile.stored = fileXml(pageXml('p1', cellXml('6', 'A', '1', 100) + cellXml('7', 'B', '1', 200)));
    await synchronize();
    expect(labels()).toEqual(['A']);
    win.ui.undo();
    expect(labels()).toEqual(['A', 'B']);
    expect(cell('7').geometry!.x).toBe(200);
  });

  // The text that others gave the container has already brought both cells back in the merge.
  // Undoing the removal may therefore not insert them a second time, nor may redo take them away.
  it('has such a cell only once when the user undoes his removal', async () => {
    open(fileXml(pageXml('p1', cellXml('5', 'container') + cellXml('6', 'A', '5'))));
    win.graph.removeCells([cell('5')]);
    MemoryFile.stored = fileXml(pageXml('p1', cellXml('5', 'theirs') + cellXml('6', 'A', '5')));
    await synchronize();
    const { undoManager } = win.ui.editor;
    for (const step of ['undo', 'redo', 'undo'] as const) {
      expect(labels()).toEqual(['theirs', 'A']);
      undoManager[step]();
    }
    expect(labels()).toEqual(['theirs', 'A']);
  });

  it('has what others saved again only once when the user undoes his removal, and the rest as well', async () => {
    const container = cellXml('5', 'container') + cellXml('6', 'A', '5') + cellXml('8', 'gone', '5');
    open(fileXml(pageXml('p1', cellXml('2', 'first') + container + cellXml('7', 'last')), pageXml('p2', '')));
    win.ui.selectPage(win.ui.pages![0]);
    // Leaves only the two removals below as steps, the page first and the container second.
    win.ui.editor.undoManager.clear();
    win.ui.removePage(win.ui.pages![1]);
    win.graph.removeCells([cell('5')]);
    saveNow();
    // Written after the user's removals were saved: the container, cell 6 and the page are there
    // again, but "gone" is not. The document takes this over without becoming modified.
    const cells = cellXml('2', 'first') + cellXml('5', 'theirs') + cellXml('6', 'B', '5') + cellXml('7', 'last');
    MemoryFile.stored = fileXml(pageXml('p1', cells), pageXml('p2', cellXml('9', 'theirs too')));
    await synchronize();
    expect([labels(), file.isModified()]).toEqual([['first', 'theirs', 'B', 'last'], false]);
    const { undoManager } = win.ui.editor;
    // What they haven't saved again, the user has still removed
    const undone = ['first', 'theirs', 'B', 'gone', 'last'];
    const merged = ['first', 'theirs', 'B', 'last'];
    // The first undo concerns the container and has only "gone" to bring back. The second concerns
    // the page, which others have restored already, so nothing changes in either direction until
    // the last redo removes "gone" again.
    const steps = [
      ['undo', undone],
      ['undo', undone],
      ['redo', undone],
      ['redo', merged],
      ['undo', undone],
    ] as const;
    for (const [step, shown] of steps) {
      undoManager[step]();
      win.ui.selectPage(win.ui.pages![0]);
      expect([labels(), win.ui.pages!.map(page => page.getId())]).toEqual([shown, ['p1', 'p2']]);
    }
    win.ui.selectPage(win.ui.pages![1]);
    expect(labels()).toEqual(['theirs too']);
  });

  it.each([
    { what: 'deleted', edit: () => win.graph.removeCells([cell('4')]) },
    { what: 'connected elsewhere', edit: () => win.graph.model.setTerminal(cell('4'), cell('3'), true) },
    {
      what: 'deleted together with the page',
      edit: () => {
        win.graph.removeCells([cell('4')]);
        win.ui.removePage(win.ui.pages![0]);
      },
    },
  ])('brings back a line that the user $what with a loose end where others removed its shape', async ({ edit }) => {
    const document = (cells: string): string =>
      fileXml(pageXml('p1', cellXml('5', 'group', '1', 20) + cells), pageXml('p2', ''));
    // Shape 2 lies at 100 in a group at 20, so its middle is at 20 + 100 + 40 = 160 and 20. That
    // is where the line has to start once its shape is gone.
    open(document(cellXml('2', 'A', '5', 100) + cellXml('3', 'B') + edgeXml('4', '2', '3')));
    const { undoManager } = win.ui.editor;
    win.ui.selectPage(win.ui.pages![0]);
    undoManager.clear();
    edit();
    MemoryFile.stored = document(cellXml('3', 'theirs'));
    await synchronize();
    const undoAll = (): void => {
      while (undoManager.canUndo()) undoManager.undo();
    };
    undoAll();
    // Going forward and back once more must give the same loose end, so the history may not bring
    // back a tie to the removed shape.
    while (undoManager.canRedo()) undoManager.redo();
    undoAll();
    const { source, target, geometry } = cell('4');
    expect([source, target, geometry!.sourcePoint]).toEqual([null, cell('3'), new qzPoint(160, 20)]);
  });

  // A bare model carries no page id, so one is made that depends on its content: equal texts give
  // equal ids, and another label gives another one. Two people who open the same file can thus
  // match their pages.
  it('takes the page of a bare model for the same one as others who have opened the file', () => {
    vi.spyOn(MemoryFile.prototype, 'getMode').mockReturnValue('device');
    const ids = ['A', 'A', 'B'].map(label => {
      open(
        `<qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/>${cellXml('2', label)}</root></qzGraphModel>`,
      );
      return win.ui.pages![0].getId();
    });
    expect([ids[0] === ids[1], ids[0] === ids[2]]).toEqual([true, false]);
  });

  it('keeps the name that the user gave a page', async () => {
    const named = (name: string): string => fileXml(pageXml('p1', '').replace('name="p1"', `name="${name}"`));
    open(named('old'));
    win.ui.pages![0].setName('mine');
    // Setting the name directly makes no change in the model, so the file has to be told. The
    // merge keeps the name nevertheless, which shows that it doesn't depend on the undo history.
    file.fileChanged();
    MemoryFile.stored = named('theirs');
    await synchronize();
    expect(win.ui.pages![0].getName()).toBe('mine');
  });

  it('leaves what was drawn around removed cells in its place', async () => {
    const both = cellXml('2', 'A') + cellXml('3', 'B', '1', 200);
    open(fileXml(pageXml('p1', both + cellXml('5', 'container', '1', 300) + edgeXml('8', '2', '2'))));
    win.addEdge(cell('2'), cell('3')).setId('mine');
    win.graph.removeCells([cell('5')]);
    const theirs = cellXml('5', 'container', '1', 300) + cellXml('6', 'theirs', '5', 20);
    const lines = edgeXml('7', '2', '5') + edgeXml('8', '2', '5');
    // Others have removed shape 3, to which the user has just drawn a line, and have drawn into
    // and towards the container that he removed.
    MemoryFile.stored = fileXml(pageXml('p1', cellXml('2', 'A') + theirs + lines));
    await synchronize();
    saveNow();
    // Reads the saved text again, so what is checked is what got stored and not merely what was on
    // view.
    open(MemoryFile.stored);
    expect(cell('6').geometry!.x).toBe(320);
    const ends = win.graph.model
      .getDescendants(cell('1'))
      .flatMap(({ edge, geometry }) => (edge ? [geometry!.targetPoint] : []));
    // Loose ends lie in the middle of the shapes they led to: 300 + 40 for the two lines to the
    // container and 200 + 40 for the user's own line to shape 3. Likewise cell 6 has gone from 20
    // in the container to 320.
    expect(ends).toMatchObject([{ x: 340 }, { x: 340 }, { x: 240 }]);
  });

  // The drawing keeps the whole page, and before p2 as it was, not at the end as if it were new.
  it('keeps a page in its place that the user drew on and others removed', async () => {
    open(fileXml(pageXml('p1', ''), pageXml('p2', '')));
    win.ui.selectPage(win.ui.pages![0]);
    win.addVertex('', 0, 0, 'mine');
    MemoryFile.stored = fileXml(pageXml('p2', ''));
    await synchronize();
    expect([labels(), win.ui.pages!.map(page => page.getId())]).toEqual([['mine'], ['p1', 'p2']]);
    saveNow();
    expect(MemoryFile.stored).toContain('mine');
  });

  // The page returns to its place between the others because something was drawn on it. The
  // container doesn't: its new content is kept without it, so its label is missing.
  it('keeps what others drew on pages and in containers which the user has removed', async () => {
    const pages = (first: string, second: string): string =>
      fileXml(pageXml('p1', cellXml('5', 'container') + first), pageXml('p2', second), pageXml('p3', ''));
    open(pages('', ''));
    win.ui.removePage(win.ui.pages![1]);
    win.graph.removeCells([cell('5')]);
    MemoryFile.stored = pages(cellXml('6', 'theirs', '5'), cellXml('7', 'theirs too'));
    await synchronize();
    expect(win.ui.pages!.map(page => page.getId())).toEqual(['p1', 'p2', 'p3']);
    expect(labels()).toEqual(['theirs']);
    win.ui.selectPage(win.ui.pages![1]);
    expect(labels()).toEqual(['theirs too']);
  });

  it('leaves what others drew when the user undoes his own edits, and does them again', async () => {
    const both = cellXml('2', 'A') + cellXml('3', 'B', '1', 200);
    open(fileXml(pageXml('p1', both), pageXml('p2', '')));
    win.ui.selectPage(win.ui.pages![0]);
    win.ui.editor.undoManager.clear();
    // The line of the others joins the two shapes that the user has grouped, but lies in the layer
    // itself. Neither ungrouping nor grouping again may move or remove it, and redoing the removal
    // of the page may not take away what they drew there.
    win.graph.groupCells(null, 10, [cell('2'), cell('3')]);
    win.ui.removePage(win.ui.pages![1]);
    MemoryFile.stored = fileXml(pageXml('p1', both + edgeXml('4', '2', '3')), pageXml('p2', cellXml('5', 'theirs')));
    await synchronize();
    const { undoManager } = win.ui.editor;
    for (const step of ['undo', 'undo', 'redo', 'redo'] as const) {
      undoManager[step]();
      win.ui.selectPage(win.ui.pages![0]);
      expect([cell('4')?.parent?.id, win.ui.pages!.map(page => page.getId())]).toEqual(['1', ['p1', 'p2']]);
    }
    win.ui.selectPage(win.ui.pages![1]);
    expect(labels()).toEqual(['theirs']);
  });

  // Neither version has ids to match pages by. Taking them for different pages would give two;
  // instead the cells are merged into one.
  it('keeps the pages of documents that give them no ids', async () => {
    const bare = (cells: string): string =>
      `<qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/>${cells}</root></qzGraphModel>`;
    open(bare(cellXml('2', 'A')));
    win.addVertex('', 0, 0, 'mine');
    MemoryFile.stored = bare(cellXml('2', 'changed'));
    await synchronize();
    expect([labels(), win.ui.pages!.length]).toEqual([['changed', 'mine'], 1]);
  });

  // The text of the second page can't be decoded, so it is carried along and written out
  // unchanged. Otherwise saving edits of the first page would destroy it. A version with a
  // readable page of the same id then takes its place.
  it('keeps a damaged page as it is stored until somebody has mended it', async () => {
    const withPage = (label: string, text: string): string =>
      fileXml(pageXml('p1', cellXml('2', label)), `<diagram id="mended" name="p2">${text}</diagram>`);
    open(withPage('A', 'damaged!'));
    MemoryFile.stored = withPage('B', 'damaged!');
    await synchronize();
    expect([labels(), file.createData().includes('damaged!')]).toEqual([['B'], true]);
    MemoryFile.stored = fileXml(pageXml('p1', cellXml('2', 'B')), pageXml('mended', cellXml('2', 'mended')));
    await synchronize();
    win.ui.selectPage(win.ui.pages![1]);
    expect([labels(), win.ui.pages!.length]).toEqual([['mended'], 2]);
  });

  // A file without pages is no diagram. The failure has to come before anything is changed, and it
  // is no conflict, for there is nothing to merge.
  it('leaves everything as it was when the other version cannot be read', async () => {
    open(fileXml(pageXml('p1', cellXml('2', 'A'))));
    MemoryFile.stored = '<qzfile/>';
    await expect(synchronize()).rejects.toThrow(qzResources.get('notADiagramFile'));
    expect([labels(), file.inConflictState]).toEqual([['A'], false]);
  });

  it('stops saving when patches do not lead to the stored pages, until a reload brings the changes over', async () => {
    open(fileXml(pageXml('p1', cellXml('2', 'A') + cellXml('3', 'B'))));
    win.graph.model.setValue(cell('2'), 'mine');
    win.graph.setSelectionCell(cell('3'));
    MemoryFile.stored = theirs;
    const other = new MemoryFile(win.ui, theirs);
    // The pages that the patches are supposed to lead to, but without cell 2, so they can't match
    // those of the other file. The merge has to notice that, call the error callback once without
    // arguments and leave the document as it was.
    const unrelated = new MemoryFile(win.ui, fileXml(pageXml('p1', cellXml('3', 'theirs')))).getShadowPages();
    const fail = vi.fn();
    file.mergeFile(other, null, fail, unrelated);
    expect([fail.mock.calls, file.invalidChecksum, labels()]).toEqual([[[]], true, ['mine', 'B']]);
    // As long as the pages don't match, a save could overwrite the work of others, so it throws at
    // once. The reload reads the stored version, puts the user's changes on top and clears the
    // state.
    expect(() => file.save(true)).toThrow(qzResources.get('checksum'));

    await new Promise((resolve, reject) => file.reloadFile(resolve as any, reject));
    expect(labels()).toEqual(['mine', 'theirs']);
    expect([file.isModified(), file.inConflictState, file.invalidChecksum]).toEqual([true, false, false]);
    expect(win.graph.getSelectionCell()).toBe(cell('3'));
    saveNow();
    expect(MemoryFile.stored).toMatch(/mine.*theirs/s);
  });
});

describe('a conflict', () => {
  // Finds the button by its text, which comes from the resources, so the cases work with any
  // language.
  const press = (label: string): void => {
    const buttons = [...document.querySelectorAll<HTMLElement>('.geErrorDialog button')];
    buttons.find(button => button.textContent === qzResources.get(label))!.click();
  };

  it('leaves the choice to the user, who can come back to it', async () => {
    open(fileXml(pageXml('p1', cellXml('2', 'A') + cellXml('3', 'B'))));
    win.graph.model.setValue(cell('2'), 'mine');
    MemoryFile.stored = fileXml(pageXml('p1', cellXml('2', 'A') + cellXml('3', 'theirs')));
    file.inConflictState = true;
    for (const leave of [
      () => press('cancel'),
      () => document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true })),
    ]) {
      file.handleFileError(null, true);
      expect(document.activeElement!.textContent).toBe(qzResources.get('merge'));
      // Emptied first, so the message found below must have been set by leaving the dialog and not
      // by an earlier round.
      win.ui.editor.setStatus('');
      leave();
      expect(win.ui.editor.getStatus()).toContain(qzResources.get('fileChangedSync'));
      expect(win.ui.dialog).toBeNull();
    }
    file.handleFileError(null, true);
    press('merge');
    // Merging goes through asynchronous work before it saves. Only once the write has begun is
    // there a finishWriting that belongs to it.
    await vi.waitFor(() => expect(file.savingFile).toBe(true));
    file.finishWriting!();
    expect(MemoryFile.stored).toMatch(/mine.*theirs/s);
    expect(win.ui.editor.getStatus()).toContain(qzResources.get('allChangesSaved'));
  });
});

it('hides the busy indicator that waited for the file, but not that of an export which has begun meanwhile', async () => {
  open(fileXml(pageXml('p1', cellXml('2', 'A'))));
  const { spinner } = win.ui;
  // Each of the three ways to end is tried twice: with an indicator that nobody else owns, which
  // has to vanish, and within longer work, which keeps its indicator until it is done itself.
  for (const end of [
    () => file.handleFileSuccess(true),
    () => file.handleFileError(),
    () => file.addConflictStatus(),
  ]) {
    spinner.spin(document.body);
    end();
    expect(spinner.active).toBe(false);
    await doLongWork(win.ui, 'exporting', async () => {
      end();
      expect(spinner.active).toBe(true);
    });
  }
});

describe('saving by itself', () => {
  it('waits for a pause of the user, but not for ever, even if the clock is set back', () => {
    vi.useFakeTimers();
    open(fileXml(pageXml('p1', '')));
    vi.spyOn(file, 'isAutosave').mockReturnValue(true);
    Object.assign(file, { autosaveDelay: 1000, maxAutosaveDelay: 3000 });
    const start = performance.now();
    const times: number[] = [];
    vi.spyOn(file, 'save').mockImplementation((_revision, success) => {
      times.push(performance.now() - start);
      file.setModified(false);
      success?.();
    });
    // An edit every half second never leaves a pause of 1000, so the limit of 3000 counted from
    // the first edit triggers the first save. Edits at 3000 and 3500 follow, and a second of quiet
    // after the last one gives 4500.
    for (let time = 0; time <= 3500; time += 500) {
      file.fileChanged();
      vi.advanceTimersByTime(500);
      // Sets the clock back an hour after the first edit. Delays reckoned by the date would then
      // come an hour late; the times here are measured by performance.now() for the same reason.
      if (!time) vi.setSystemTime(Date.now() - 3_600_000);
    }
    vi.advanceTimersByTime(5000);
    expect(times).toEqual([3000, 4500]);
  });

  // With an edit each second there is no pause to wait for. In 65 seconds that makes two drafts,
  // at about 30 and 60, rather than one that is put off again and again.
  it('drafts steady work every half a minute, even if the clock is set back', () => {
    vi.useFakeTimers();
    open(fileXml(pageXml('p1', '')));
    const save = vi.spyOn(file, 'saveDraft').mockReturnValue();
    for (let second = 0; second < 65; second++) {
      file.fileChanged();
      vi.advanceTimersByTime(1000);
      if (!second) vi.setSystemTime(Date.now() - 3_600_000);
    }
    expect(save).toHaveBeenCalledTimes(2);
  });

  it('tries again when a save has failed', () => {
    vi.useFakeTimers();
    open(fileXml(pageXml('p1', '')));
    vi.spyOn(file, 'isAutosave').mockReturnValue(true);
    // Only the first call is replaced; the second reaches the real save. The user makes no further
    // edit, so the repetition has to come from the file itself.
    const save = vi.spyOn(file, 'save').mockImplementationOnce((_revision, _success, error) => error?.(new Error('')));
    file.fileChanged();
    vi.advanceTimersByTime(60_000);
    expect(save).toHaveBeenCalledTimes(2);
  });

  // Autosave is on, but a conflict forbids writing. The draft takes its place within ten seconds,
  // so the work isn't left unprotected while the user decides.
  it('keeps a draft of what it may not save before the user has settled a conflict', () => {
    vi.useFakeTimers();
    open(fileXml(pageXml('p1', '')));
    vi.spyOn(file, 'isAutosave').mockReturnValue(true);
    const save = vi.spyOn(file, 'saveDraft').mockReturnValue();
    file.fileChanged();
    file.inConflictState = true;
    file.addConflictStatus();
    vi.advanceTimersByTime(10_000);
    expect(save).toHaveBeenCalledOnce();
    // He is not told meanwhile that it is being saved
    const status = win.ui.editor.getStatus();
    file.fileChanged();
    expect(win.ui.editor.getStatus()).toBe(status);
  });
});

it('drafts what is unsaved at once when the user turns to something else', () => {
  vi.useFakeTimers();
  open(fileXml(pageXml('p1', cellXml('2', 'A'))));
  const save = vi.spyOn(file, 'saveDraft').mockReturnValue();
  // Without changes there is nothing to draft. After an edit it happens at once, and the timer
  // that was waiting must not store the same again during the next minute.
  file.saveWaitingDraft();
  expect(save).not.toHaveBeenCalled();
  win.graph.model.setValue(cell('2'), 'mine');
  file.saveWaitingDraft();
  vi.advanceTimersByTime(60_000);
  expect(save).toHaveBeenCalledOnce();
});

it('tells the user while a crash would take his work, since no draft can be stored', () => {
  vi.useFakeTimers();
  open(fileXml(pageXml('p1', cellXml('2', 'A'))));
  const warning = qzResources.get('lostInCrash');
  const store = vi.spyOn(win.ui, 'setDatabaseItem');
  // A minute is longer than the drafts wait, so each edit leads to an attempt. The first fails for
  // lack of space and puts up the warning; the second succeeds and has to remove it.
  const getStatusAfter = (edit: string): string => {
    win.graph.model.setValue(cell('2'), edit);
    vi.advanceTimersByTime(60_000);
    return win.ui.editor.getStatus();
  };
  store.mockImplementation((_key, _data, _success, error) => error?.(new DOMException('', 'QuotaExceededError')));
  expect(getStatusAfter('one')).toContain(warning);
  store.mockImplementation((_key, _data, success) => success?.());
  expect(getStatusAfter('two')).not.toContain(warning);
});

it('drafts a text while it is typed, which is no change of the document yet', () => {
  vi.useFakeTimers();
  open(fileXml(pageXml('p1', cellXml('2', 'A'))));
  const { graph } = win;
  const { cellEditor } = graph;
  const drafts: string[] = [];
  vi.spyOn(win.ui, 'setDatabaseItem').mockImplementation((_key, data) => void drafts.push(String(data)));
  graph.startEditingAtCell(cell('2'));
  vi.advanceTimersByTime(60_000);
  expect(drafts).toEqual([]);
  cellEditor.textarea!.textContent = 'typed';
  // Setting the text by script fires no event, so the input event has to be sent for the editor to
  // notice the typing. Merely opening the editor, as before, must not lead to a draft.
  cellEditor.textarea!.dispatchEvent(new InputEvent('input', { bubbles: true }));
  vi.advanceTimersByTime(60_000);
  expect(drafts.map(draft => /value=..typed/.test(draft))).toEqual([true]);
  const remove = vi.spyOn(file, 'removeDraft');
  // Cancelling discards the text, so its draft has to go as well; otherwise it would be offered
  // later although the document never had it.
  graph.stopEditing(true);
  expect(remove).toHaveBeenCalled();
  expect([file.isModified(), cell('2').value, win.ui.getFileData(true).includes('typed')]).toEqual([false, 'A', false]);
});

it('saves what was drawn during a write after it', async () => {
  open(fileXml(pageXml('p1', cellXml('2', 'A'))));
  win.graph.model.setValue(cell('2'), 'first');
  file.save(true);
  win.graph.model.setValue(cell('2'), 'second');
  // The second save would be refused while the first is running, so it is put off until that ends.
  // Nothing is stored yet at this point. Ending the write stores "first", and saveNow then writes
  // "second" a little later, hence the waiting.
  file.whenWritten(saveNow);
  expect(MemoryFile.stored).toContain('A');
  file.finishWriting!();
  await vi.waitFor(() => expect(MemoryFile.stored).toContain('second'));
  expect(file.isModified()).toBe(false);
});
