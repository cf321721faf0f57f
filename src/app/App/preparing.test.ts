/*
 * Checks opening a very large document in steps, with a small document already open. The tests
 * drive `app.opening` by hand or let the scheduled work run, then compare snapshots from `look`.
 * They cover the ways an opening can end: shown, given up with Escape, completed early, or dropped
 * because another file took its place. The last test is about size alone and opens its file
 * directly.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { LaidOutDiagram } from '../../core/view/qzGraphView/LaidOutDiagram';
import { LocalFile } from '../files/LocalFile';
import { openApplication } from '../menus/openApplication.testing';
import type { App } from '.';

let app: App;
beforeEach(() => {
  app = openApplication();
  const cell =
    '<qzCell id="2" value="former" vertex="1" parent="1"><qzGeometry width="100" height="50" as="geometry"/></qzCell>';
  const root = `<root><qzCell id="0"/><qzCell id="1" parent="0"/>${cell}</root>`;
  app.fileLoaded(new LocalFile(app, `<qzGraphModel>${root}</qzGraphModel>`, 'former.kestle', true));
});
afterEach(() => app.destroy());

/** Rows of steps, of which each is connected with the next one and with one of the next row. */
function createLargeFile(): LocalFile {
  const cells = ['<qzCell id="0"/><qzCell id="1" parent="0"/>'];
  const style = 'style="edgeStyle=orthogonalEdgeStyle;" edge="1" parent="1"';
  for (let i = 0; i < 600; i++) {
    const place = `x="${(i % 30) * 160}" y="${Math.floor(i / 30) * 100}" width="120" height="60"`;
    // The remainder closes the rings: step 599 leads to 0 and, through the second edge, to 42.
    // Step 0 leads to 1 and to 43, which is in row 1, column 13.
    cells.push(
      `<qzCell id="v${i}" value="Step" vertex="1" parent="1"><qzGeometry ${place} as="geometry"/></qzCell>`,
      `<qzCell id="a${i}" ${style} source="v${i}" target="v${(i + 1) % 600}"><qzGeometry as="geometry"/></qzCell>`,
      `<qzCell id="b${i}" ${style} source="v${i}" target="v${(i + 43) % 600}"><qzGeometry as="geometry"/></qzCell>`,
    );
  }
  // As long as the text of many more cells
  const note = `<qzCell id="note" value="${'x'.repeat(2_000_000)}" visible="0" vertex="1" parent="1"/>`;
  return new LocalFile(app, `<qzGraphModel><root>${cells.join('')}${note}</root></qzGraphModel>`, 'large.kestle', true);
}

/** All that the window shows and knows of its document. */
function look(): unknown {
  const { graph, undoManager } = app.editor;
  // Leftovers of an opening are filtered by truth, because `opening` is undefined before the first
  // one and null after it; both have to count as nothing prepared.
  return {
    file: app.getCurrentFile()!.getTitle(),
    isModified: app.getCurrentFile()!.isModified(),
    page: app.currentPage,
    root: graph.model.root,
    states: [...graph.view.states.map.values()],
    selected: graph.getSelectionCells(),
    steps: undoManager.history.length,
    viewState: graph.getViewState(),
    isBusy: app.spinner.active,
    prepared: [app.opening, app.preparedDocument, graph.view.laidOut].filter(Boolean),
  };
}

const press = (key: string): boolean =>
  document.body.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));

// Nothing is awaited here, so no scheduled step can slip in between and the count stays exact.
// Each `advance` must give a share, not null, or the opening would be over before Escape arrives.
it.each([0, 1, 2, 3, 4])('the former document is as it was when the opening is given up after %i steps', steps => {
  const { graph } = app.editor;
  graph.setSelectionCell(graph.insertVertex(null, null, 'new', 200, 0, 80, 40));
  // Taken after the insertion, so that an undo step and a selection are there to be lost.
  const before = look();
  const [show, onGivenUp] = [vi.fn(), vi.fn()];
  app.prepareFile(createLargeFile(), show, onGivenUp);
  for (let i = 0; i < steps; i++) expect(app.opening!.advance()).not.toBeNull();
  expect(look()).toMatchObject({ file: 'former.kestle', isBusy: true });
  press('Escape');
  expect(look()).toEqual(before);
  expect([show.mock.calls.length, onGivenUp.mock.calls.length]).toEqual([0, 1]);
});

it('a very large document looks the same whether it is opened in steps or at once', async () => {
  const describe = (): unknown =>
    [...app.editor.graph.view.states.map.values()].map(({ cell, x, y, width, height, absolutePoints }) =>
      [cell.id, x, y, width, height, ...(absolutePoints ?? []).flatMap(point => [point.x, point.y])].join(' '),
    );
  app.fileLoaded(createLargeFile());
  const expected = describe();
  app.fileLoaded(new LocalFile(app, app.emptyDiagramXml, 'former.kestle', true));
  const file = createLargeFile();
  // The spy still calls the real method. Equal positions alone would prove little, as laying the
  // document out afresh gives them too; the returned `true` shows that the prepared layout was
  // used.
  const takeOver = vi.spyOn(LaidOutDiagram.prototype, 'moveInto');
  app.prepareFile(file, () => app.fileLoaded(file));
  await vi.waitFor(() => expect(app.getCurrentFile()).toBe(file));
  expect(takeOver).toHaveReturnedWith(true);
  expect(describe()).toEqual(expected);
});

const interruptions: Record<string, () => void> = {
  'a key': () => void press('ArrowUp'),
  'another file': () => app.whenDiscardable(() => {}),
};
it.each(Object.keys(interruptions))('%s that comes in between finds the very large document open', name => {
  const file = createLargeFile();
  app.prepareFile(file, () => app.fileLoaded(file));
  // One step leaves the opening under way, so the interruption has to complete the rest itself.
  // The snapshot follows without waiting: `finish` runs the remaining steps and `show` before it
  // returns.
  app.opening!.advance();
  interruptions[name]();
  expect(look()).toMatchObject({ file: 'large.kestle', isBusy: false, prepared: [] });
});

it('what was opened past a very large document stays open', async () => {
  const show = vi.fn();
  app.prepareFile(createLargeFile(), show);
  // Goes straight to `fileLoaded`, without `finishOpening`. The next `advance` then finds a
  // current file other than the one it began with and gives way, which ends the opening without
  // calling `show`.
  app.fileLoaded(new LocalFile(app, app.emptyDiagramXml, 'other.kestle', true));
  await vi.waitFor(() => expect(app.opening).toBeNull());
  expect([show.mock.calls.length, app.getCurrentFile()!.getTitle()]).toEqual([0, 'other.kestle']);
});

it('a layer may hold more cells than a call takes arguments', () => {
  // Spreading so long an array into a call such as `push(...cells)` can exceed the engine's
  // argument limit and throw a RangeError.
  const cells = Array.from({ length: 130_000 }, (_, i) => `<qzCell id="c${i}" visible="0" vertex="1" parent="1"/>`);
  const root = `<root><qzCell id="0"/><qzCell id="1" parent="0"/>${cells.join('')}</root>`;
  const file = new LocalFile(app, `<qzGraphModel>${root}</qzGraphModel>`, 'large.kestle', true);
  // `fileLoaded` catches errors while opening and returns false, so the result has to be checked;
  // `true` as second argument suppresses the error dialog.
  expect(app.fileLoaded(file, true)).toBe(true);
  app.editor.graph.insertVertex(null, null, 'new', 0, 0, 80, 40);
  const texts = [app.getFileText(), [...app.captureDocument()].join('')];
  // Numbering starts at 0, so this is the last of the 130,000 cells; a list cut short in either
  // text would lack it.
  for (const text of texts) expect(text).toContain('c129999');
});
