/*
 * Checks how a graph follows, shortens and rewrites links, runs the actions that links can carry,
 * and handles tags, layers and fonts. A new graph is opened before each test, and window.open is
 * replaced by a spy, so nothing really opens and the tests can count calls and read targets. Cells
 * come from one helper that stores link, tags, label and tooltip as attributes of an XML value.
 * Clicks are either fired through the graph with a cell state or dispatched on the page's own
 * elements, depending on whose listeners are under test.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { qzCell } from '../../../core/model/qzCell';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '..';
import { openGraph } from '../openGraph.testing';

let graph: Graph;

beforeEach(() => {
  graph = openGraph();
  vi.spyOn(window, 'open').mockReturnValue(null);
});

afterEach(() => {
  vi.restoreAllMocks();
});

/**
 * Runs on through all the tests: cells are placed 100 apart and are 80 wide, so those of one test
 * never overlap.
 */
let next = 0;
const vertex = (attributes: Record<string, string> = {}, style = ''): qzCell => {
  const value = qzUtils.createXmlDocument().createElement('object');
  for (const [name, text] of Object.entries(attributes)) value.setAttribute(name, text);
  return graph.insertVertex(null, null, value, 100 * next++, 0, 80, 40, style);
};

/**
 * The JSON follows the prefix unescaped, so whoever puts such a link into markup has to escape its
 * quotes.
 */
const actionLink = (...actions: object[]): string => `data:action/json,${JSON.stringify({ title: 'Go', actions })}`;

describe('links', () => {
  test('to other sites and programs open in the right place', () => {
    const here = window.location.href.split('#')[0];
    const links = ['https://example.com/', 'page.html', 'mailto:a@example.com', 'a@example.com'];
    // Only the address with a scheme and a host counts as leading elsewhere; relative pages and
    // mail addresses, with or without their scheme, do not.
    expect(links.map(link => graph.isBlankLink(link))).toEqual([true, false, false, false]);
    expect(graph.getAbsoluteUrl('a@example.com')).toBe('mailto:a@example.com');
    expect(graph.getAbsoluteUrl('#a')).toBe(`${here}#a`);
    // A name that looks like a host gets https in front, also in other alphabets, whereas
    // page.html below has a dot too and stays relative to the page.
    expect(['example.com/page', 'www.example.com', 'пример.рф?a'].map(link => graph.getAbsoluteUrl(link))).toEqual([
      'https://example.com/page',
      'https://www.example.com',
      'https://пример.рф?a',
    ]);
    expect(graph.getAbsoluteUrl('page.html#b')).toBe(new URL('page.html#b', document.baseURI).href);
    expect(graph.getAbsoluteUrl('/a?b')).toBe(`${window.location.origin}/a?b`);
    expect(graph.getAbsoluteUrl('data:page/id,a')).toBe('data:page/id,a');
  });

  test('open without access to this window, and never as a script', () => {
    graph.openLink('https://example.com/');
    expect(window.open).toHaveBeenCalledWith('https://example.com/', '_blank', 'noopener,noreferrer');
    // Browsers drop line breaks when they parse an address, so this is still a script link. The
    // count staying at 1 shows that it was not opened.
    graph.openLink('java\nscript:hit=1');
    expect(window.open).toHaveBeenCalledTimes(1);
  });

  test('are shown shortened in the hint of a cell', () => {
    // 20 characters of site, 70 of filling and 10 digits make 100. The text keeps the site and the
    // last 10, the title the first 40 and the last 20.
    const link = `https://example.com/${'a'.repeat(70)}0123456789`;
    const hint = graph.createLinkForHint(link);
    expect(hint.textContent).toBe('https://example.com/...0123456789');
    expect(hint.title).toBe(`${link.slice(0, 40)}...${link.slice(-20)}`);
    // Only the shown text is unescaped; the address that is followed keeps its escapes.
    const escaped = graph.createLinkForHint('https://example.com/%D0%B4%D0%BE%D0%BC');
    expect([escaped.textContent, escaped.href]).toEqual([
      'https://example.com/дом',
      'https://example.com/%D0%B4%D0%BE%D0%BC',
    ]);
    expect(graph.createLinkForHint(actionLink()).textContent).toBe('Go');
    expect(graph.createLinkForHint('javascript:hit=1').href).toBe('javascript:void(0);');
  });

  test('to pages become anchors in exported documents', () => {
    const svg = qzUtils.parseXml(
      '<svg xmlns:xlink="http://www.w3.org/1999/xlink"><a xlink:href="data:page/id,P1"/><a href="x"/></svg>',
    );
    // The first link has its address in xlink:href and is read back from href, so the rewriting
    // must move it as well as put # in place of the data: prefix. Other links keep theirs.
    Graph.rewritePageLinks(svg, true);
    expect([...svg.getElementsByTagName('a')].map(element => element.getAttribute('href'))).toEqual([
      '#page/id,P1',
      'x',
    ]);
  });
});

test('links in labels of locked cells open with the left and the middle button', () => {
  const cell = graph.insertVertex(null, null, '<a href="/page">x</a>', 0, 0, 80, 40, 'html=1;locked=1;');
  const link = graph.view.getState(cell)!.text!.node.querySelector('a')!;
  // Left, middle and right button in turn. The right one must open nothing, which is why three
  // rounds leave only two targets.
  for (const button of [0, 1, 2]) {
    for (const name of ['pointerdown', 'pointerup']) {
      link.dispatchEvent(new PointerEvent(name, { button, bubbles: true, pointerType: 'mouse' }));
    }
  }
  expect(vi.mocked(window.open).mock.calls.map(([, target]) => target)).toEqual(['_top', '_blank']);
  // The browser would open it once more
  expect(link.dispatchEvent(new MouseEvent('auxclick', { button: 1, bubbles: true, cancelable: true }))).toBe(false);
});

describe('in a graph that follows links', () => {
  // Fires press, move and release at the state itself, without looking up what lies under the
  // pointer. The name passed to the graph tells the three apart, not the type of the DOM event.
  // With `to` at 0 it is a click, otherwise a drag by that many pixels.
  const click = (cell: qzCell, { to = 0, button = 0 } = {}): void => {
    const state = graph.view.getState(cell)!;
    const fire = (name: string, x: number): void => {
      const event = new PointerEvent('pointerup', { button, clientX: x, clientY: 20, pointerType: 'mouse' });
      graph.fireMouseEvent(name, new qzMouseEvent(event, state));
    };
    fire(qzEvent.MOUSE_DOWN, state.x + 10);
    fire(qzEvent.MOUSE_MOVE, state.x + 10 + to);
    fire(qzEvent.MOUSE_UP, state.x + 10 + to);
  };

  test('a click opens the link of a cell, a drag does not', () => {
    const onClick = vi.fn();
    graph.setEnabled(false);
    graph.addClickHandler('#0000ff', null, onClick);
    const linked = vertex({ link: 'https://example.com/' });
    click(linked);
    expect(window.open).toHaveBeenCalledWith('https://example.com/', '_blank', expect.anything());
    // From 10 to 40 the pointer stays inside the cell, which is 80 wide: it is the movement that
    // prevents the click, not leaving the cell.
    click(linked, { to: 30 });
    expect(window.open).toHaveBeenCalledTimes(1);
    expect(onClick).not.toHaveBeenCalled();
    // The handler hears only of clicks that no link has taken.
    click(vertex());
    expect(onClick).toHaveBeenCalledTimes(1);
    expect(graph.isSelectionEmpty()).toBe(true);
  });

  test.each([true, false])('the icon that folds a cell does nothing else; with a click handler: %s', hasHandler => {
    const onClick = vi.fn();
    graph.setEnabled(false);
    if (hasHandler) graph.addClickHandler(null, null, onClick);
    const { node } = graph.view.getState(vertex({ link: 'https://example.com/' }, 'swimlane'))!.control!;
    for (const name of ['pointerdown', 'pointerup']) {
      // Dispatched on the icon's own element, so that the listeners there run instead of being
      // bypassed by fireMouseEvent.
      node.firstChild!.dispatchEvent(new PointerEvent(name, { bubbles: true, pointerType: 'mouse' }));
    }
    expect(onClick).not.toHaveBeenCalled();
    expect(window.open).not.toHaveBeenCalled();
  });

  test('a cell lights up until the pointer leaves it, also for what lies beside the diagram', () => {
    graph.addClickHandler('#0000ff');
    const state = graph.view.getState(vertex({ link: 'https://example.com/' }))!;
    const event = new PointerEvent('pointermove', { clientX: state.x + 10, clientY: 20 });
    const { container } = graph;
    graph.fireMouseEvent(qzEvent.MOUSE_MOVE, new qzMouseEvent(event, state));
    expect(container!.style.cursor).toBe('pointer');
    container!.dispatchEvent(new MouseEvent('mouseleave', { relatedTarget: document.body }));
    expect(container!.style.cursor).toBe('');
  });

  test('a pointer that rests where it has entered a cell with a link gets its tooltip', () => {
    // Must come before the move, so that the delay of the tooltip is started on the fake clock.
    vi.useFakeTimers();
    graph.setTooltips(true);
    graph.addClickHandler(null);
    const state = graph.view.getState(vertex({ link: 'https://example.com/', tooltip: 'Read more' }))!;
    const event = new PointerEvent('pointermove', { clientX: state.x + 10, clientY: 20, pointerType: 'mouse' });
    // A single move has to be enough: no second one follows to start the delay.
    graph.fireMouseEvent(qzEvent.MOUSE_MOVE, new qzMouseEvent(event, state));
    vi.advanceTimersByTime(600);
    expect(graph.tooltipHandler.div?.textContent).toBe('Read more');
    // Restoring the mocks after a test doesn't bring back the real clock.
    vi.useRealTimers();
  });

  test('a tap shows the tooltip of a cell, and the next press takes it away', () => {
    const onClick = vi.fn();
    graph.setEnabled(false);
    graph.setTooltips(true);
    graph.addClickHandler(null, null, onClick);
    const state = graph.view.getState(vertex({ tooltip: 'Read more' }))!;
    const tap = (...names: string[]): string | undefined => {
      for (const name of names) {
        const event = new PointerEvent(name, { clientX: state.x + 10, clientY: 20, pointerType: 'touch' });
        graph.fireMouseEvent(name, new qzMouseEvent(event, state));
      }
      return graph.tooltipHandler.div?.textContent;
    };
    expect(tap(qzEvent.MOUSE_DOWN, qzEvent.MOUSE_UP)).toBe('Read more');
    // The element of the tooltip remains and is only emptied, hence an empty string and not
    // undefined.
    expect(tap(qzEvent.MOUSE_DOWN)).toBe('');
    expect(onClick).not.toHaveBeenCalled();
  });

  test('the page may take the click', () => {
    // Consuming the event is what keeps the graph from following the link afterwards.
    const before = vi.fn((event: any) => qzEvent.consume(event));
    graph.addClickHandler(null, before);
    const cell = vertex({ link: 'data:page/id,p2' });
    click(cell);
    expect(before).toHaveBeenCalledWith(expect.anything(), 'data:page/id,p2', cell);
    expect(window.open).not.toHaveBeenCalled();
  });
});

describe('action links', () => {
  test('show, hide, select and open', () => {
    const [a, b, c] = [vertex(), vertex({ tags: 'x y' }), vertex()];
    const changed = vi.fn();
    graph.model.addListener('undo', changed);
    // The first action hides b and c; the layer is excluded because a would vanish with it. The
    // toggle then shows b again, whose tags match in any order, so only c stays hidden. The
    // unknown id is passed over.
    const link = actionLink(
      { hide: { cells: ['*'], excludeCells: [graph.getDefaultParent().getId(), a.getId()] } },
      { toggle: { tags: ['y', 'x'] }, select: { cells: [a.getId(), 'unknown'] } },
      { open: 'https://example.com/' },
    );
    expect(graph.customLinkClicked(link)).toBe(true);
    expect([a, b, c].map(cell => graph.isCellVisible(cell))).toEqual([true, true, false]);
    // All the actions of one link together make one step for undo.
    expect(changed).toHaveBeenCalledTimes(1);
    expect(graph.getSelectionCells()).toEqual([a]);
    expect(window.open).toHaveBeenCalledTimes(1);
  });

  test('do nothing that the table does not name, and tell when they are damaged', () => {
    vi.spyOn(console, 'error').mockReturnValue();
    // Every object inherits constructor and toString, so a careless lookup in a table of actions
    // would find them. The link still counts as handled.
    expect(graph.customLinkClicked(actionLink({ constructor: {}, toString: '1', open: 'javascript:hit=1' }))).toBe(
      true,
    );
    expect(window.open).not.toHaveBeenCalled();
    expect(graph.customLinkClicked('data:action/json,{')).toBe(false);
  });

  test('pause until the next link is followed', async () => {
    const [a, b] = [vertex(), vertex()];
    // The wait far outlasts the polling below, so the test can pass only if the second link
    // doesn't have to wait for the first.
    graph.customLinkClicked(actionLink({ wait: 60_000 }, { select: { cells: [a.getId()] } }));
    graph.customLinkClicked(actionLink({ select: { cells: [b.getId()] } }));
    await expect.poll(() => graph.getSelectionCells()).toEqual([b]);
  });

  test('of copies are about the copies', () => {
    const action = { cells: ['*', '2', '3', '4'] };
    // 2 is replaced by 7, 3 is dropped because its new id is empty, and * and 4 stay as they are
    // not in the table. The array of the action itself is updated.
    graph.updateCustomLinkAction({ 2: '7', 3: '' }, action, 'cells');
    expect(action.cells).toEqual(['*', '7', '4']);

    const link = (id: string): string => actionLink({ show: { cells: [id], excludeCells: ['9'] } });
    const label = (id: string): string => `<a href="${qzUtils.htmlEntities(link(id))}">x</a>`;
    const cell = vertex({ label: label('2'), link: link('2') }, 'html=1');
    const [copy] = graph.model.cloneCells([cell]);
    let changes = 0;
    graph.model.addListener(qzEvent.CHANGE, () => changes++);
    // The copy isn't part of the model yet, so changing it must not be reported as a change of the
    // diagram.
    graph.updateCustomLinks({ 2: '7' }, [copy]);
    expect(changes).toBe(0);
    graph.updateCustomLinks({ 2: '7' }, [cell]);
    for (const { value } of [cell, copy]) {
      expect(value.getAttribute('link')).toBe(link('7'));
      expect(value.getAttribute('label')).toBe(`<a href="${link('7').replaceAll('"', '&quot;')}">x</a>`);
    }
  });
});

describe('tags', () => {
  test('are added and removed once', () => {
    const cell = vertex({ tags: 'y' });
    // Tags are trimmed, and empty or repeated ones are skipped: three entries add a single x.
    graph.addTagsForCells([cell], [' x ', 'x', '']);
    expect(graph.getTagsForCell(cell)).toBe('y x');
    let changes = 0;
    graph.model.addListener(qzEvent.CHANGE, () => changes++);
    graph.addTagsForCells([cell], ['x']);
    expect(changes).toBe(0);
    graph.removeTagsForCells([cell], ['y', 'x']);
    expect(cell.getAttribute('tags')).toBe('');
  });

  test('find cells', () => {
    const [abc, ca, none] = [vertex({ tags: 'a b c' }), vertex({ tags: 'c a' }), vertex()];
    // A cell must have all the tags asked for, so ca is missing here. An empty list finds the
    // cells that have any tag at all.
    expect(graph.getCellsForTags(['a', 'b'])).toEqual([abc]);
    expect(graph.getCellsForTags([])).toEqual([abc, ca]);
    expect(graph.getCommonTagsForCells([abc, ca])).toEqual(['c', 'a']);
    expect(graph.getCommonTagsForCells([abc, none])).toEqual([]);
    // Tags come in the order in which they are first met: c and a from the first cell, then b from
    // the second.
    expect(graph.getTagsForCells([ca, abc])).toEqual(['c', 'a', 'b']);
  });

  test('hide cells that have no other tag, which then cannot be selected', () => {
    const [a, ab] = [vertex({ tags: 'a' }), vertex({ tags: 'a b' })];
    graph.setSelectionCells([a, ab]);
    graph.setTagVisible('a', false);
    // Cell ab stays because its tag b is still visible; a loses its state in the view, and a later
    // selection leaves it out.
    expect([a, ab].map(cell => graph.view.getState(cell) !== null)).toEqual([false, true]);
    graph.setSelectionCells([a, ab]);
    expect(graph.getSelectionCells()).toEqual([ab]);
    graph.setTagVisible('a', true);
    expect(graph.view.getState(a)).not.toBeNull();
  });
});

// A line of 3 gets 4 more, but a line of 0 gets 5: the width is not simply the line plus 4.
test.each([
  [3, 7],
  [0, 5],
])('a cell with a line of %i lights up %i wide', (own, width) => {
  expect(graph.highlightCell(vertex({}, `strokeWidth=${own}`), 'red', 0)?.strokeWidth).toBe(width);
});

test('new cells go to the first layer that takes them', () => {
  const { model } = graph;
  const [locked] = model.getChildren(model.getRoot())!;
  const open = model.add(model.getRoot(), graph.createVertex())!;
  // createVertex marks the cell as a vertex, which a layer is not.
  open.setVertex(false);
  model.setStyle(locked, 'locked=1');
  // Without a layer set, the choice has to pass over the locked one, which comes first in the
  // root.
  graph.setDefaultParent(null);
  graph.selectUnlockedLayer();
  expect(graph.getDefaultParent()).toBe(open);
});

describe('fonts', () => {
  const faces = (): string[] => [...document.head.querySelectorAll('style')].map(element => element.textContent);

  test('are loaded once, and again from another address', () => {
    const loaded = vi.fn();
    Graph.addFont('ARIAL', 'https://example.com/a.woff', loaded);
    Graph.addFont('My "font"', 'https://example.com/1.woff', loaded);
    Graph.addFont('my "font"', 'https://example.com/1.woff', loaded);
    Graph.addFont('My "font"', 'https://example.com/2.woff', loaded);
    // The callback runs on every call, also for a name that differs only in case and for Arial,
    // which gets no rule of its own. The second address replaces the rule of the first instead of
    // adding another.
    expect(loaded).toHaveBeenCalledTimes(4);
    expect(faces().filter(css => css.includes('example.com'))).toEqual([
      '@font-face {\nfont-family: "My \\"font\\"";\nsrc: url("https://example.com/2.woff");\n}',
    ]);
    expect(graph.getCustomFonts()).toContainEqual({ name: 'My "font"', url: 'https://example.com/2.woff' });
  });

  test('named by shown cells and labels are loaded', () => {
    vertex({}, `fontFamily=Styled;fontSource=${encodeURIComponent('https://example.com/s.woff')}`);
    vertex({ label: '<font face="Labelled" data-font-src="https://example.com/l.woff">x</font>' }, 'html=1');
    // A lone % is no valid escape and makes decoding throw; the other fonts must be found all the
    // same.
    vertex({}, 'fontFamily=Broken;fontSource=%');
    expect(graph.getCustomFonts().map(font => font.name)).toEqual(expect.arrayContaining(['Styled', 'Labelled']));
  });
});
