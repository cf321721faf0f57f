/*
 * Tests the sidebar as the application sets it up: which libraries are shown, how stencils and
 * network icons become entries, and what a click does to a selected edge. Each test opens a new
 * sidebar on default settings and an index of a single stencil, so results don't depend on what an
 * earlier test chose. Spies stand in where only the arguments of a call matter.
 */
import '../start/startParameters';
import '../start/endpoints';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { qzCell } from '../../core/model/qzCell';
import { qzGeometry } from '../../core/model/qzGeometry';
import { qzPoint } from '../../core/util/qzPoint';
import { StyleFormatPanel } from '../../editor/format';
import { Graph } from '../../editor/graph';
import { type EntryFunction, Sidebar } from '../../editor/sidebar';
import { openSidebar, search } from '../../editor/sidebar/sidebar.testing';
import '../../palettes/clipart';
import { qzSettings } from '../start/qzSettings';
import '.';

let sidebar: Sidebar;
beforeEach(() => {
  // Storage is emptied before the settings are loaded, or the choice that an earlier test
  // remembered would come back.
  localStorage.clear();
  qzSettings.load();
  // The index is given in compressed form because `readIndex` decompresses it. As it isn't null,
  // no request is made.
  Sidebar.searchIndexData = Graph.compress(
    JSON.stringify({ 'basic.xml': { package: 'qzgraph.basic', shapes: [['Mobile Phone', 50, 33]] } }),
  );
  sidebar = openSidebar();
});
afterEach(() => {
  // `urlParams` outlives the sidebar, so a library asked for in one test would be shown in the
  // next.
  delete urlParams.libs;
});

const isShown = (id: string): boolean => sidebar.isEntryVisible(id);

describe('the shown libraries', () => {
  test('are those of the settings, which a choice may change', () => {
    expect(['general', 'uml', 'clipart'].map(isShown)).toEqual([true, true, false]);
    sidebar.showEntries('clipart;unknown', true, true);
    // `search` stays visible without being named, because `showEntries` passes over it. An unknown
    // id matches no library but is remembered as given.
    expect(['general', 'clipart', 'search'].map(isShown)).toEqual([false, true, true]);
    expect(qzSettings.getLibraries()).toBe('clipart;unknown');
    // With `force` an empty string is a choice of nothing. The call after it has no arguments and
    // reads the remembered empty choice back, so `general` stays hidden instead of returning as a
    // default.
    sidebar.showEntries('', true, true);
    sidebar.showEntries();
    expect(['general', 'clipart', 'search'].map(isShown)).toEqual([false, false, true]);
  });

  test('include those that the address asks for, and former names', () => {
    sidebar.libAliases = { pictures: 'clipart' };
    qzSettings.setLibraries('pictures');
    // Decoded this is `uml;basic`. Joined with the remembered `pictures`, which the alias turns
    // into `clipart`, it gives the three shown libraries; `general` is in neither source.
    urlParams.libs = 'uml%3Bbasic';
    sidebar.showEntries();
    expect(['uml', 'basic', 'clipart', 'general'].map(isShown)).toEqual([true, true, true, false]);
  });

  test('a hidden one opens from a shape that was found, and stays open', async () => {
    const [, outer] = sidebar.palettes.clipart;
    sidebar.openLibraries([{ id: 'clipart' }]);
    await vi.waitFor(() => expect(outer.querySelector('.geItem')).not.toBeNull());
    sidebar.openLibraries([{ id: 'clipart' }]);
    // Folding by a second opening might come with a delay, so the display is looked at only after
    // a pause.
    await new Promise(done => setTimeout(done, 250));
    expect((outer.firstElementChild as HTMLElement).style.display).toBe('block');
  });
});

test('stencils are found before their file is loaded', () => {
  const [entry] = search(sidebar, 'mobile phone').found;
  expect(entry.parentLibraries).toEqual([{ id: 'basic' }]);
  let cells: qzCell[] = [];
  // Calling the entry returns an element; the recorder gives access to the cells behind it.
  sidebar.itemRecorder = made => {
    cells = made;
  };
  entry();
  // The index says "Mobile Phone", while the style has the name in lower case with an underscore.
  expect(cells[0].style).toMatch(/^shape=qzgraph\.basic\.mobile_phone;whiteSpace=wrap;/);
  expect(cells[0].geometry).toMatchObject({ width: 50, height: 33 });
});

test('the library of a stencil opens from the format panel before the search knows it', () => {
  const { editorUi } = sidebar;
  const { graph } = editorUi.editor;
  graph.setSelectionCell(graph.insertVertex(null, null, '', 0, 0, 50, 33, 'shape=qzgraph.basic.mobile_phone;html=1;'));
  // The mock keeps the library from really opening; only the id worked out from the cell's style
  // counts.
  const open = vi.spyOn(sidebar, 'openLibraries').mockReturnValue();
  new StyleFormatPanel(editorUi.format!, editorUi, document.createElement('div')).openLibraries([]);
  expect(open).toHaveBeenCalledWith([{ id: 'basic' }]);
});

test('icons from the network come in the largest size that is not too large', () => {
  const icon = (...sizes: number[]): any => ({
    raster_sizes: sizes.map(size => ({ size, formats: [{ preview_url: `https://icons.test/${size}` }] })),
  });
  const results: EntryFunction[] = [];
  const createVertexTemplate = vi.spyOn(sidebar, 'createVertexTemplate').mockReturnValue(document.createElement('a'));
  // The first icon has 128 as its last size within the limit. The second has none, so its first
  // size, 256, is taken although it's larger.
  sidebar.extractIconsFromResponse({ icons: [icon(16, 64, 128, 256), icon(256, 512)] }, results);
  for (const entry of results) entry();
  expect(createVertexTemplate.mock.calls.map(([, width]) => width)).toEqual([128, 256]);
});

describe('a clicked shape', () => {
  // Both rows share this cell, which works because `itemClicked` places a clone and leaves this
  // one at 0, 0.
  const shape = new qzCell('', new qzGeometry(0, 0, 40, 20), 'html=1;');
  shape.vertex = true;

  test.each([
    [false, 1],
    [true, 0],
  ])('is what a selected edge with a free end leads to (Shift: %s)', (shiftKey, announced) => {
    const { graph } = sidebar.editorUi.editor;
    const edge = graph.insertEdge(null, null, '', null, null, 'endArrow=none;');
    const geometry = edge.geometry!.clone();
    geometry.setTerminalPoint(new qzPoint(0, 0), true);
    // The edge has no target cell, only a point where it ends, which is what makes this end free.
    geometry.setTerminalPoint(new qzPoint(200, 100), false);
    graph.model.setGeometry(edge, geometry);
    graph.setSelectionCell(edge);
    const inserted = vi.fn();
    graph.addListener('cellsInserted', inserted);
    sidebar.itemClicked([shape], null as any, new MouseEvent('click', { shiftKey }));
    const { target } = edge;
    // The shape is centred on the end at 200, 100: 200 − 40 / 2 = 180 and 100 − 20 / 2 = 90.
    expect(target!.geometry).toMatchObject({ x: 180, y: 90, width: 40, height: 20 });
    expect(graph.getSelectionCell()).toBe(target);
    // Shift holds back only the event; the shape is inserted, connected and selected in both rows.
    expect(inserted).toHaveBeenCalledTimes(announced);
  });
});
