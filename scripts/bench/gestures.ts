/** What users do in the editor's window, on a page with thousands of cells. */
import { openWindow } from '../../src/editor/ui/openWindow.testing';
import '../../src/editor/format';
import '../../src/editor/pages';
import '../../src/editor/sidebar';
import { qzUtils } from '../../src/core/util/qzUtils';
import { type Benchmark, createPage, pause, type Result, time } from './measuring';

/**
 * Plays a mouse by dispatching pointer events to whatever element lies at a point of the window,
 * so the point has to be inside the viewport. The benchmark opens one page and runs all gestures
 * on it in turn. Each gesture starts from what the ones before have left, above all the selection.
 */
const point = (type: string, x: number, y: number): void => {
  const isMove = type === 'pointermove';
  document.elementFromPoint(x, y)!.dispatchEvent(
    new PointerEvent(type, {
      bubbles: true,
      cancelable: true,
      composed: true,
      clientX: x,
      clientY: y,
      pointerId: 1,
      pointerType: 'mouse',
      isPrimary: true,
      button: isMove ? -1 : 0,
      buttons: type === 'pointerup' ? 0 : 1,
      view: window,
    }),
  );
};

export const run: Benchmark = async (cells = 10_000) => {
  const { ui, graph } = openWindow();
  const { model, view } = graph;
  const rows: Result['rows'] = {};
  const measure = async (name: string, runs: number, step: (run: number) => unknown): Promise<void> => {
    rows[name] = await time(runs, step);
  };
  const document_ = qzUtils.parseXml(createPage({ count: cells / 2 }));
  await measure('open', 1, () => ui.editor.setGraphXml(document_.documentElement));
  // Until what is out of sight has been painted too
  await pause(5000);

  const container = graph.container!;
  // A point 10 pixels inside the cell's top left corner, in window coordinates. The scroll offset
  // is subtracted because the state's position counts from the start of the scrolled content.
  const cellAt = (id: string): { x: number; y: number } => {
    const box = container.getBoundingClientRect();
    const state = view.getState(model.getCell(id))!;
    return {
      x: box.left + state.x + 10 - container.scrollLeft,
      y: box.top + state.y + 10 - container.scrollTop,
    };
  };
  const drag = async (name: string): Promise<void> => {
    // Looked up anew for each drag, as the cell may lie elsewhere by then.
    const { x, y } = cellAt('v101');
    point('pointermove', x, y);
    point('pointerdown', x, y);
    // The last step, number 29, reaches x + 150 and y + 87; the release follows at y + 90.
    await measure(`${name}: a step`, 30, step => point('pointermove', x + 5 * (step + 1), y + 3 * step));
    await measure(`${name}: the release`, 1, () => point('pointerup', x + 150, y + 90));
    // Undo is a figure of its own and also takes back the move before the next gesture.
    await measure(`${name}: undo`, 1, () => ui.editor.undoManager.undo());
  };

  const { x, y } = cellAt('v0');
  await measure('move the pointer', 40, step => point('pointermove', x + 9 * step, y + 7 * (step % 20)));
  await measure('select a cell, with the format panel', 15, step => {
    // Alternates between two cells, so that each run changes the selection.
    graph.setSelectionCell(model.getCell(step % 2 ? 'v3' : 'v102'));
    // Refreshes the panel within the step, so that its work counts in this run.
    ui.format?.immediateRefresh();
  });
  await drag('drag one cell');
  // Has to precede the next steps: the common state, the second drag and the colour all concern
  // this selection.
  await measure('select everything', 1, () => graph.selectAll(null, true));
  await measure('find out what all cells have in common', 5, () => ui.createSelectionState());
  await drag('drag everything');
  await measure('colour everything', 1, () => graph.setCellStyles('fillColor', '#ffe599'));
  // Switches between 0.5 and 1, starting and ending with 0.5.
  await measure('zoom', 9, step => graph.zoomTo(step % 2 ? 1 : 0.5));
  return [{ title: `The editor with a page of ${cells} cells: ms`, rows }];
};
