/*
 * Switches a running application between the classic window and the three themes, and checks what
 * must survive: selection, history, panels, unfinished typing and the dark mode setting. Each test
 * gets its own application, and most go through one helper that waits until a switch has ended.
 * The last tests cover floating panels and the way keys move between menus.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { App } from '../App';
import { openApplication } from '../menus/openApplication.testing';
import { qzSettings } from '../start/qzSettings';
import '.';

let app: App;
beforeEach(() => {
  app = openApplication();
  // Makes the duration of a fade 0, so no animation is created and nothing has to be waited for
  // but promises.
  app.allowAnimation = false;
});
afterEach(async () => {
  // The current theme is kept on the Editor class, which outlives an application, so the next test
  // must find the classic window again.
  await switchTo('');
  app.destroy();
});

const switchTo = async (theme: string): Promise<void> => {
  app.setCurrentTheme(theme);
  // The theme's name is set on the container midway through a switch, before scrolling and typing
  // are restored, so the flag must be awaited too. The classic window has no such name, which
  // counts as an empty one.
  await vi.waitFor(() => expect([app.container.dataset.theme ?? '', app.themeSwitching]).toEqual([theme, false]));
};
const getPanels = (): boolean[] => [app.isShapesPanelVisible(), app.isFormatPanelVisible()];

test('the document, the selection, the history and the open panels are the same in every theme', async () => {
  const { graph, undoManager } = app.editor;
  const cell = graph.insertVertex(null, null, 'a', 100, 100, 120, 60);
  graph.setSelectionCell(cell);
  app.toggleShapesPanel(false);
  app.actions.get('layers')!.funct();
  // The second visits to simple and sketch use the parts built on the first ones; the empty name
  // leads back to the classic window.
  for (const theme of ['simple', 'min', 'sketch', 'simple', 'sketch', '']) {
    await switchTo(theme);
    expect([graph.getSelectionCells(), undoManager.canUndo(), getPanels()]).toEqual([[cell], true, [false, true]]);
    expect([qzSettings.getUi(), (app.actions as any).layersWindow.window.isVisible()]).toEqual([theme, true]);
  }
  // Panels that floated in windows must be back in the container itself.
  expect([app.sidebarContainer, app.formatContainer].map(panel => panel.parentNode)).toEqual([
    app.container,
    app.container,
  ]);
});

test('who types goes on typing in another theme: the next letter would replace the text', async () => {
  const { graph } = app.editor;
  const cell = graph.insertVertex(null, null, 'a', 100, 100, 120, 60);
  graph.startEditingAtCell(cell);
  graph.cellEditor.textarea!.textContent = 'new';
  await switchTo('simple');
  // The switch stops editing and starts it again, so the text typed so far is already in the cell
  // while the editor is open.
  expect([cell.value, graph.isEditing(cell)]).toEqual(['new', true]);
  graph.stopEditing(true);
});

test('a theme does not change whether the window is dark', async () => {
  qzSettings.settings.darkMode = 'auto';
  await switchTo('min');
  expect(qzSettings.settings.darkMode).toBe('auto');
});

test('a change while another one is under way is ignored', async () => {
  // The first call returns before its switch is done, so the second meets one under way and must
  // leave no trace.
  expect(app.doSetCurrentTheme('simple')).toBe(true);
  app.doSetCurrentTheme('sketch');
  await vi.waitFor(() => expect(app.themeSwitching).toBe(false));
  expect(app.container.dataset.theme).toBe('simple');
});

test('a minimised format window keeps its right edge and comes back to its place', async () => {
  await switchTo('sketch');
  const { window: panel } = app.formatWindow!;
  const getEdges = (): number[] => {
    const { left, right } = panel.div.getBoundingClientRect();
    return [left, right];
  };
  const before = getEdges();
  panel.toggleMinimized();
  // Only the left edge moves: a window from 700 to 940 shrinks to one from 800 to 940.
  expect(getEdges()).toEqual([before[1] - 140, before[1]]);
  panel.toggleMinimized();
  expect(getEdges()).toEqual(before);
});

test('panels in windows wait while no document is open', async () => {
  await switchTo('min');
  vi.spyOn(window, 'innerWidth', 'get').mockReturnValue(1200);
  app.setDiagramVisible(false);
  expect(getPanels()).toEqual([false, false]);
  app.setDiagramVisible(true);
  expect(getPanels()).toEqual([true, true]);
});

test('keys lead to every menu and open it, also those that stand among other buttons', async () => {
  const press = (key: string): boolean =>
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
  await switchTo('min');
  press('F10');
  // The shapes and format buttons stand between the two menus but are not in the menubar, so one
  // step from the main menu reaches Insert.
  press('ArrowRight');
  expect(document.activeElement!.ariaLabel).toBe('Insert');
  press('Enter');
  expect(document.querySelector('.qzPopupMenu')!.textContent).toContain('Rectangle');
  // No menu stands beside this one
  press('ArrowRight');
  expect(document.querySelector('.qzPopupMenu')!.textContent).toContain('Rectangle');
});
