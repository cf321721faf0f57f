/*
 * Checks the look of the window and the settings behind it: dark mode, high contrast, grid, paper,
 * and what the next window takes over. Each test drives a whole application and compares what is
 * drawn, the classes of the page and the stored record. Much of the state is static or belongs to
 * the page, such as the fields of Editor, the prototype of Graph and localStorage, so it outlives
 * an application and is put back after each test. Tests of the next window destroy the application
 * and open another from the stored record.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { transaction } from '../../core/model/transaction';
import { qzEventObject } from '../../core/util/qzEventObject';
import { qzImage } from '../../core/util/qzImage';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzUtils } from '../../core/util/qzUtils';
import { ColorDialog } from '../../editor/dialogs/ColorDialog';
import { Graph } from '../../editor/graph';
import { Editor } from '../../editor/ui/Editor';
import type { App } from '../App';
import { openApplication } from '../menus/openApplication.testing';
import { qzSettings } from '../start/qzSettings';

/**
 * Tests may replace this application; the clean-up then works on the one that is here at the end.
 */
let app: App;
beforeEach(() => {
  app = openApplication();
});
afterEach(() => {
  // This comes first because it applies the current mode again; the next call then makes the page,
  // Editor and the prototype of Graph light. Both need the application, so it is destroyed last.
  app.setCssDarkModeEnabled(false);
  app.setDarkMode(false);
  app.destroy();
});

const getPageClasses = (): string[] => [...document.documentElement.classList];

test('dark mode reaches the page, the diagram and graphs that are made later', () => {
  const cell = app.editor.graph.insertVertex(null, null, '', 0, 0, 100, 60);
  // The state is looked up at each call, as a change of mode may redraw the shape. Colours are
  // compared as hex values, whatever notation the shape holds.
  const getColors = (): string[] => {
    const { fill, stroke } = app.editor.graph.view.getState(cell)!.shape!;
    return [fill, stroke].map(color => qzUtils.rgba2hex(color!)!);
  };
  expect(getColors()).toEqual(['#ffffff', '#000000']);
  let changes = 0;
  app.addListener('darkModeChanged', () => changes++);
  app.setAndPersistDarkMode(true);
  expect([Editor.isDarkMode(), getPageClasses(), changes]).toEqual([true, ['geDarkMode'], 1]);
  expect(getColors()).toEqual([Editor.darkColor, Editor.lightColor]);
  // The mode is also written to the prototype of Graph, which is where a graph made later finds
  // its colours.
  expect(new Graph().shapeBackgroundColor).toBe(Editor.darkColor);
  expect([qzSettings.settings.darkMode, qzSettings.getUi()]).toEqual([true, 'dark']);
  app.setAndPersistDarkMode(false);
  expect([getColors(), getPageClasses()]).toEqual([['#ffffff', '#000000'], []]);
  // Going back to light picks the light one of the paired themes, "tessaly", and not the theme
  // from before.
  expect([qzSettings.settings.darkMode, qzSettings.getUi()]).toEqual([false, 'tessaly']);
});

test('a window gets the mode that is chosen in another one, and keeps its own other settings', () => {
  const { key } = qzSettings;
  qzSettings.save();
  // This is set after saving, so it is in memory only. Taking over the whole record of the other
  // window, and not just its dark mode, would lose the 5.
  qzSettings.settings.unit = 5;
  const chooseElsewhere = (darkMode: boolean): void => {
    const newValue = JSON.stringify({ ...JSON.parse(localStorage.getItem(key)!), darkMode });
    localStorage.setItem(key, newValue);
    // Browsers send this event only to the other windows of the same origin, so the test has to
    // dispatch it itself after writing.
    dispatchEvent(new StorageEvent('storage', { key, newValue }));
  };
  chooseElsewhere(true);
  expect([Editor.isDarkMode(), qzSettings.settings.unit]).toEqual([true, 5]);
  chooseElsewhere(false);
  expect(Editor.isDarkMode()).toBe(false);
});

// A change of mode may recolour the existing shapes without building them again. The test compares
// the markup after such a change with the markup after a full refresh, for shapes that differ in
// kind: HTML labels, a swimlane with a child, a sketched shape, a default fill and an edge to a
// cell far down.
test('a large diagram gets the colours of the other mode as if it were drawn anew', () => {
  const { graph } = app.editor;
  transaction(graph.model, () => {
    for (let i = 0; i < 1000; i++) graph.insertVertex(null, null, `${i}`, 0, i * 40, 100, 30, 'html=1;');
    const lane = graph.insertVertex(null, null, '<a href="/">lane</a>', 200, 0, 200, 200, 'swimlane;html=1;');
    const step = graph.insertVertex(lane, null, 'step', 20, 40, 80, 40, 'sketch=1;fillColor=#ffffff;');
    const far = graph.insertVertex(null, null, 'far', 200, 30000, 80, 40, 'fillColor=default;');
    graph.insertEdge(null, null, 'edge', step, far);
  });
  const look = (): string[][] => {
    const { states } = graph.view;
    // Everything is painted before the markup is read, so that cells far from the visible part,
    // such as the one at 30000, are compared too.
    graph.view.paintAll();
    return [...states.map.values()].map(({ shape, text }) => [shape, text].map(part => part?.node.innerHTML ?? ''));
  };
  const light = look();
  for (const isDark of [true, false]) {
    app.setDarkMode(isDark);
    const shown = look();
    // In the dark pass the markup has to differ from the light one, or the comparison below would
    // prove nothing. In the light pass this only checks that there is something to compare.
    expect(shown).not.toEqual(isDark ? light : []);
    graph.refresh();
    expect(shown).toEqual(look());
  }
});

test('a page that shows another one behind its shapes has it in the colours of the window', () => {
  const { graph } = app.editor;
  // Taken before a page is inserted, since the picture has to show this page behind the shapes of
  // the new one.
  const other = app.currentPage!;
  graph.insertVertex(null, null, '', 0, 0, 100, 60);
  app.insertPage();
  graph.setBackgroundImage(new qzImage(`data:page/id,${other.getId()}`, 0, 0));
  const drawn = [false, true, false].map(isDark => {
    app.setDarkMode(isDark);
    return graph.getBackgroundImage()!.src;
  });
  // The picture differs in dark mode and is exactly the first one again after the return to light.
  expect([drawn[0] === drawn[1], drawn[0] === drawn[2]]).toEqual([false, true]);
});

// Both rows leave `setAndPersistDarkMode` before it sets a theme: "auto" belongs to no theme, and
// "simple" is not one of a dark and light pair. The choice itself is stored in both cases.
test.each([
  ['auto', '', ''],
  [true, 'simple', 'simple'],
] as const)('the choice %s keeps the theme "%s"', (choice, before, after) => {
  qzSettings.setUi(before);
  app.setAndPersistDarkMode(choice);
  expect([qzSettings.settings.darkMode, qzSettings.getUi()]).toEqual([choice, after]);
});

test('a dark window stays dark when its style sheet takes over', () => {
  app.setDarkMode(true);
  app.setCssDarkModeEnabled(true);
  // The page is still dark, but Editor no longer counts as dark: the style sheet inverts a diagram
  // that is drawn with light colours, hence the white background expected below.
  expect([Editor.isDarkMode(), Editor.cssDarkMode]).toEqual([false, true]);
  expect([app.editor.graph.shapeBackgroundColor, getPageClasses()]).toEqual([
    '#ffffff',
    ['geDarkMode', 'geCssDarkMode'],
  ]);
  app.setCssDarkModeEnabled(false);
  expect([Editor.isDarkMode(), Editor.cssDarkMode]).toEqual([true, false]);
});

test('high contrast is switched against the system and back to it', () => {
  const sheet = document.querySelector<HTMLLinkElement>('#high-contrast-stylesheet')!;
  // Switching on twice shows that a repeated call changes nothing. Off does not disable the sheet
  // but ties it to the system's forced colours.
  const media = [true, true, false].map(value => {
    app.setHighContrast(value);
    return [sheet.media, app.isHighContrast()];
  });
  expect(media).toEqual([
    ['all', true],
    ['all', true],
    ['(forced-colors: active)', false],
  ]);
});

test('options of the window come back with the next one', () => {
  app.actions.get('copyConnect')!.funct();
  app.menus.addCustomFont('Golos');
  app.setTabContainerVisible(false);
  app.actions.get('inches')!.funct();
  const unit = app.editor.graph.view.unit;
  const dialog = new ColorDialog(app, '#12ab9c', () => {});
  dialog.doApply();
  app.setGridColor('#ff8800');
  // The listener that `createUi` adds for this event stores the grid colour of the present mode
  // and saves it.
  app.fireEvent(new qzEventObject('gridColorChosen'));
  app.destroy();
  // The recent colours are static and would survive the old window. Without the reset, the check
  // below could pass although nothing was stored.
  ColorDialog.resetRecentColors();
  const stored = localStorage.getItem(qzSettings.key)!;
  app = openApplication(stored);
  expect([app.editor.graph.connectionHandler.createTarget, app.menus.customFonts]).toEqual([true, [{ name: 'Golos' }]]);
  expect([app.tabContainerHeight, app.editor.graph.view.unit]).toEqual([0, unit]);
  expect(ColorDialog.recentColors).toEqual(['12ab9c']);
  expect(app.editor.graph.view.gridColor).toBe('#ff8800');
});

test('new pages and documents have the paper that was chosen last', () => {
  const getSize = (): number[] => {
    const { width, height } = app.editor.graph.pageFormat;
    return [width, height];
  };
  app.setPageFormat(new qzRectangle(0, 0, 1654, 1169));
  app.insertPage();
  expect(getSize()).toEqual([1654, 1169]);
  app.destroy();
  app = openApplication(localStorage.getItem(qzSettings.key)!);
  app.insertPage();
  expect(getSize()).toEqual([1654, 1169]);
});

test('settings that loading has dropped stay away, and those of other windows are kept', () => {
  app.destroy();
  app = openApplication(JSON.stringify({ lastAlert: 7, plugins: ['a'] }));
  const record = JSON.parse(localStorage.getItem(qzSettings.key)!);
  // Plays another window that adds "b" to the stored record while this one still has only "a" in
  // memory. The save that follows must not undo that.
  localStorage.setItem(qzSettings.key, JSON.stringify({ ...record, plugins: ['a', 'b'] }));
  app.editor.setAutosave(false);
  const getSaved = (): any => JSON.parse(localStorage.getItem(qzSettings.key)!);
  const saved = getSaved();
  expect([saved.lastAlert, saved.plugins, saved.autosave]).toEqual([undefined, ['a', 'b'], false]);

  localStorage.setItem(qzSettings.key, JSON.stringify({ ...saved, plugins: ['b', 'theirs'] }));
  // The other window has meanwhile removed "a" and added "theirs". Only "mine" is new here, so it
  // is appended to the stored list, and "a" does not come back.
  qzSettings.setPlugins(['a', 'b', 'mine']);
  qzSettings.save();
  expect(getSaved().plugins).toEqual(['b', 'theirs', 'mine']);
});
