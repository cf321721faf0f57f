/*
 * Runs the viewer and the embedded diagram in a real browser, and judges them by sizes, positions,
 * styles and focus in the page. The helpers build small models as text and put an element with its
 * settings into the body, from which a viewer is made directly or by processElements. What
 * observers, events and frames bring about comes later, so such tests wait for it before they
 * compare. The body is emptied after each test, while styles in the head, the body's own style and
 * some mocks are reset by the tests themselves.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import '../editor/shapes';
import { Graph } from '../editor/graph';
import { EmbeddedDiagram } from './embed';
import { LinkListener } from './embed/LinkListener';
import { readDiagram } from './embed/readDiagram';
import { GraphViewer, type ViewerConfig } from './GraphViewer';

GraphViewer.initCss();

/**
 * A box of 100 by 50 whose id is also its label, so that tests can look for cells in the text of
 * the page.
 */
const cell = (id: string, parent: string, x: number, y: number, more = ''): string =>
  `<qzCell id="${id}" value="${id}" style="html=1" vertex="1" parent="${parent}" ${more}>` +
  `<qzGeometry x="${x}" y="${y}" width="100" height="50" as="geometry"/></qzCell>`;

/**
 * Three layers below the root, with the ids 1, 2 and 3, of which the second is hidden.
 */
const model = (cells: string): string =>
  `<qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/>` +
  `<qzCell id="2" parent="0" visible="0"/><qzCell id="3" parent="0"/>${cells}</root></qzGraphModel>`;

/**
 * All three cells together span 300 by 250. Without "b", which lies in the hidden layer, they span
 * only 200 by 220, so sizes tell whether hidden layers count.
 */
const first = model(cell('a', '1', 50, 30) + cell('b', '2', -50, 0) + cell('c', '3', 150, 200));
/**
 * The first page has a name and cells; the second has neither, but the same layers.
 */
const file = `<qzfile><diagram id="p1" name="First">${first}</diagram><diagram id="p2">${model('')}</diagram></qzfile>`;

afterEach(() => document.body.replaceChildren());

/**
 * Without settings the element lacks the attribute "data-qzgraph" altogether. The text stands for
 * what the page shows until the diagram replaces it.
 */
function createElement(config: ViewerConfig | null, style = ''): HTMLElement {
  const element = document.createElement('div');
  element.className = 'qzgraph';
  element.style.cssText = style;
  element.textContent = 'A picture';
  if (config) element.setAttribute('data-qzgraph', JSON.stringify(config));
  document.body.append(element);
  return element;
}

/**
 * The viewer is returned right away, so this works only for settings with which the callback runs
 * before createViewerForElement returns, as with "xml".
 */
function createViewer(config: ViewerConfig, style = ''): GraphViewer {
  let viewer: GraphViewer | null = null;
  const element = createElement(config, style);
  element.textContent = '';
  GraphViewer.createViewerForElement(element, created => {
    viewer = created;
  });
  return viewer!;
}

/**
 * In the order of the root's children, so the entries stand for the layers 1, 2 and 3.
 */
const getVisibleLayers = ({ graph }: GraphViewer): boolean[] =>
  graph!.model.getChildren(graph!.model.getRoot())!.map(layer => graph!.model.isVisible(layer));

test('the page around a diagram has no say in how it looks', () => {
  // These rules hit everything in the page, the diagram included. They stand first in the head, so
  // later rules of equal weight win over them.
  const rules = document.createElement('style');
  rules.textContent = '* { letter-spacing: 3px; transition: all 1s } path { fill: none } rect { rx: 9px }';
  document.head.prepend(rules);
  const edge = '<qzCell id="e" edge="1" parent="1" source="a" target="d"><qzGeometry as="geometry"/></qzCell>';
  const { element } = createViewer({ xml: model(cell('a', '1', 0, 0) + cell('d', '1', 200, 0) + edge) });
  // Takes the last match, which for "path" and "rect" is the one drawn latest in the document.
  const getLook = (selector: string): CSSStyleDeclaration =>
    getComputedStyle([...element!.querySelectorAll(selector)].at(-1)!);
  const label = getLook('foreignObject div');
  expect([getLook('path').fill, getLook('rect').rx, label.letterSpacing, label.transitionDuration]).toEqual([
    'rgb(0, 0, 0)',
    'auto',
    'normal',
    '0s',
  ]);
  // The head is not emptied after a test, and these rules would change the measures of all that
  // follow.
  rules.remove();
});

test('a diagram that takes the place of another one has its own size and buttons', () => {
  const element = createElement({ xml: model(cell('a', '1', 0, 0)), toolbar: 'zoom' });
  const enter = (): unknown =>
    element
      .querySelector('svg')!
      .dispatchEvent(new PointerEvent('pointerover', { pointerType: 'mouse', bubbles: true }));
  GraphViewer.processElements();
  enter();
  // The style object is live, so the width has to be copied as text before the second diagram
  // changes it.
  const { width } = element.style;
  element.dataset.qzgraph = JSON.stringify({
    xml: model(cell('a', '1', 0, 0) + cell('b', '1', 300, 0)),
    toolbar: 'zoom',
  });
  GraphViewer.processElements();
  enter();
  // The second cell ends at 400 instead of 100, which makes the element exactly 300 wider.
  expect(Number.parseInt(element.style.width, 10)).toBe(Number.parseInt(width, 10) + 300);
  // The toolbar of the first diagram has to be gone, or there would be two.
  expect(document.querySelectorAll('.qzViewerToolbar')).toHaveLength(1);
});

test('a diagram that is wider than the paper becomes smaller there', () => {
  const room = document.createElement('div');
  document.body.append(room);
  const { element } = createViewer({ xml: model(cell('a', '1', 0, 0) + cell('b', '1', 300, 0)) });
  room.append(element!);
  // The diagram is cut when its rightmost shape ends beyond the right edge of its element.
  const isCut = (): boolean => {
    const shapes = [...element!.querySelectorAll('rect')].map(shape => shape.getBoundingClientRect().right);
    return Math.max(...shapes) > element!.getBoundingClientRect().right;
  };
  window.dispatchEvent(new Event('beforeprint'));
  // The room shrinks to 200 while the diagram spans 400, as on paper that is narrower than the
  // window.
  room.style.width = '200px';
  expect(isCut()).toBe(false);
  window.dispatchEvent(new Event('afterprint'));
  // After printing, the diagram has its full size again, so it is cut in the narrow room, and the
  // viewBox that would shrink it is gone.
  expect([isCut(), element!.querySelector('svg')!.hasAttribute('viewBox')]).toEqual([true, false]);
});

test.each(['onload', 'onerror'] as const)(
  'a diagram whose place is taken by the time it comes stays away: %s',
  event => {
    let answer = (): void => {};
    // The mock only keeps the reply, so the test decides when the slow request ends, after the
    // element has got its other diagram.
    vi.spyOn(GraphViewer, 'getUrl').mockImplementationOnce((_url, onload, onerror) => {
      answer = () => (event === 'onload' ? onload(file) : onerror?.(null));
    });
    const element = createElement({ url: '/slow' });
    GraphViewer.processElements();
    element.dataset.qzgraph = JSON.stringify({ xml: model(cell('new', '1', 0, 0)) });
    GraphViewer.processElements();
    answer();
    // Neither a late file nor a late failure may overwrite what has been drawn in the meantime.
    expect(element.textContent).toBe('new');
  },
);

test('a diagram in the shadow of another element is dark with its page and keeps its toolbar', async () => {
  const host = document.createElement('div');
  host.style.background = '#111';
  document.body.append(host);
  const element = createElement({ xml: file, toolbar: 'zoom' });
  // The dark background belongs to the host, so the viewer has to look beyond the shadow root to
  // find it.
  host.attachShadow({ mode: 'open' }).append(element);
  GraphViewer.createViewerForElement(element);
  const drawing = element.querySelector('svg')!;
  for (const name of ['pointerover', 'mousemove']) {
    // Only composed events leave the shadow tree, as those of a real mouse do.
    drawing.dispatchEvent(new PointerEvent(name, { pointerType: 'mouse', bubbles: true, composed: true }));
  }
  // A search from the document doesn't enter shadow trees, so the toolbar that it finds lies
  // outside.
  expect(document.querySelectorAll('.qzViewerToolbar')).toHaveLength(1);
  expect(element.classList.contains('geDarkMode')).toBe(true);
  // Drawings are inline by default, so "block" shows that the viewer's styles hold inside the
  // shadow tree too.
  expect(getComputedStyle(drawing).display).toBe('block');
});

test('the larger view leaves with its diagram, and lets the page scroll again', async () => {
  const viewer = createViewer({ xml: file });
  viewer.showLocalLightbox();
  // The observer has to see the diagram first
  await new Promise(requestAnimationFrame);
  await new Promise(requestAnimationFrame);
  expect(document.body.style.overflow).toBe('hidden');
  // Nobody tells the viewer about the removal. It has to notice by itself, which happens later,
  // hence the wait.
  viewer.element!.remove();
  await vi.waitFor(() => expect(document.querySelector('.qzViewerLightbox')).toBeNull());
  expect(document.body.style.overflow).toBe('');
});

test('one damaged diagram keeps none of the others from being shown', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  GraphViewer.cachedUrls['/cached'] = file;
  // In turn: no settings, XML without a model, a file cut off before its tags are closed, and a
  // cached file beside useless XML. The last one is drawn, so the cached file comes before "xml".
  const elements = [
    createElement(null),
    createElement({ xml: '<other/>' }),
    createElement({ xml: file.slice(0, 600) }),
    createElement({ url: '/cached', xml: 'x' }),
  ];
  GraphViewer.processElements();
  // Even without settings, the text that the page had there is gone.
  expect(elements[0].textContent).toBe('');
  const message = elements[1].textContent;
  expect(message).not.toBe('');
  // Not its first half
  expect(elements[2].textContent).toBe(message);
  expect(elements[3].querySelector('svg')).not.toBeNull();
  log.mockRestore();
});

test.each(['http://127.0.0.1:1/plan.kestle', '/no/plan.kestle'])(
  'the diagram at %s is named when it cannot be read',
  async url => {
    const log = vi.spyOn(console, 'error').mockImplementation(() => {});
    const element = createElement({ url });
    GraphViewer.processElements();
    // The text has to end with a colon and the address, and needs something before them. The
    // request fails later, so the test waits for it.
    await vi.waitFor(() => expect(element.textContent).toMatch(new RegExp(`.: ${url}$`)));
    log.mockRestore();
  },
);

test('a toolbar that is always there hides nothing of the page', () => {
  const text = document.createElement('p');
  text.textContent = 'Above';
  text.style.marginTop = '100px';
  document.body.append(text);
  const { toolbar } = createViewer({ xml: file, toolbar: 'pages', 'toolbar-nohide': true });
  // The toolbar may begin at the paragraph's lower edge at the earliest.
  expect(toolbar!.getBoundingClientRect().top).toBeGreaterThanOrEqual(text.getBoundingClientRect().bottom);
});

test('a toolbar stays at its diagram when a part of the page scrolls', async () => {
  const viewer = createViewer({ xml: file, toolbar: 'pages' });
  const { element, toolbar } = viewer;
  const part = document.createElement('div');
  // The part is lower than the diagram, so there is something to scroll.
  part.style.cssText = 'height: 100px; overflow: auto';
  document.body.append(part);
  part.append(element!);
  const getDistance = (): number => toolbar!.getBoundingClientRect().top - element!.getBoundingClientRect().top;
  viewer.showToolbar();
  const distance = getDistance();
  part.scrollTop = 50;
  // The toolbar follows after the scroll event, and less than half a pixel of difference is
  // accepted.
  await vi.waitFor(() => expect(getDistance()).toBeCloseTo(distance, 0));
});

test('a button stays under the pointer that presses it, though the diagram grows to both sides', async () => {
  // Automatic margins keep the element centred, so its left edge moves to the left when it grows.
  const viewer = createViewer({ xml: file, toolbar: 'zoom', resize: true }, 'margin: 50px auto');
  viewer.showToolbar();
  const { element, toolbar } = viewer;
  const getLefts = (): number[] => [element!, toolbar!].map(part => Math.round(part.getBoundingClientRect().left));
  const [left, buttons] = getLefts();
  await userEvent.click(toolbar!.querySelectorAll('.qzViewerButton')[1]);
  // The viewer follows the new size right before the next frame is painted
  await new Promise(requestAnimationFrame);
  await new Promise(requestAnimationFrame);
  expect(getLefts()[0]).toBeLessThan(left);
  // The element has moved but the toolbar has not, so a second click would hit the same button.
  expect(getLefts()[1]).toBe(buttons);
  await userEvent.hover(element!);
  // Once the pointer is over the diagram, no button can slip away from it, and the toolbar lines
  // up with the left edge again.
  expect(getLefts()[1]).toBe(getLefts()[0]);
});

test('a page may bring the script along with each of its diagrams', () => {
  const element = createElement({ xml: file, toolbar: 'zoom' });
  GraphViewer.processElements();
  const drawing = element.querySelector('svg');
  GraphViewer.processElements();
  // The same settings must not draw anew: the very same node is still there, not just an equal
  // one.
  expect(element.querySelector('svg')).toBe(drawing);
  // Changed settings do draw anew, here the second page, which has no cells and thus no text.
  element.setAttribute('data-qzgraph', JSON.stringify({ xml: file, page: 1 }));
  GraphViewer.processElements();
  expect(element.textContent).toBe('');
});

// Each row holds the style of the page, that of the element and whether the diagram turns dark.
// The last row shows that the element's own background counts before that of the page.
test.each([
  ['', '', false],
  ['color-scheme: dark', '', true],
  ['background: oklch(0.2 0.02 260)', '', true],
  ['background: #111', 'background: #fff', false],
])('diagrams follow the colours of a page with %o and an element with %o', async (page, style, isDark) => {
  const { element } = createViewer({ xml: file }, style);
  // The page changes after the viewer has been made, so the viewer has to notice it later.
  document.body.style.cssText = page;
  await vi.waitFor(() => expect(element!.classList.contains('geDarkMode')).toBe(isDark));
  // Emptying the body doesn't touch its own style, which would darken the tests that follow.
  document.body.style.cssText = '';
});

test('diagrams follow the colours of any element around them, also by another style sheet', async () => {
  const place = document.createElement('main');
  const { element } = createViewer({ xml: file });
  element!.replaceWith(place);
  place.append(element!);
  const isDark = (): boolean => element!.classList.contains('geDarkMode');
  // The class has no effect until the style sheet below gives it one, so the viewer must notice
  // both new sheets and changed classes.
  place.className = 'night';
  const theme = document.createElement('style');
  theme.textContent = '.night { background: #111 }';
  document.head.append(theme);
  await vi.waitFor(() => expect(isDark()).toBe(true));
  place.className = '';
  await vi.waitFor(() => expect(isDark()).toBe(false));
  theme.remove();
});

/**
 * "layers" counts positions from 0, while "layerIds" names ids and wins when both are given. A
 * position that doesn't exist leaves the visibility as the model has it.
 */
const layerSettings: [ViewerConfig, boolean[]][] = [
  [{}, [true, false, true]],
  [{ layers: '0 1' }, [true, true, false]],
  [{ layers: '7' }, [true, false, true]],
  [{ layers: '0', layerIds: ['3'] }, [false, false, true]],
];

test.each(layerSettings)('the page chooses layers with %o', (config, expected) => {
  expect(getVisibleLayers(createViewer({ xml: file, ...config }))).toEqual(expected);
});

test('the element is as large as the diagram with all of its layers, or the diagram as small as the element', () => {
  const { element, graph } = createViewer({ xml: file });
  // The visible cells alone span 200 by 220. Only with the hidden one at -50 does the diagram need
  // 300 by 250 and a border.
  expect([element!.clientWidth, element!.clientHeight]).toEqual([318, 267]);
  expect(graph!.view.scale).toBe(1);
  const small = createViewer({ xml: file }, 'width: 200px');
  // The whole diagram is over 300 wide, and 200 / 300 is about 0.67 even without a border. The
  // visible cells alone would allow a larger scale.
  expect(small.graph!.view.scale).toBeLessThan(0.65);
});

test('an empty page keeps the room of the one before it, so that readers find back', () => {
  const viewer = createViewer({ xml: file });
  const getSize = (): number[] => [viewer.element!.offsetWidth, viewer.element!.offsetHeight];
  const size = getSize();
  viewer.selectPage(1);
  // The second page has no cells, yet the element must not collapse and move the text below it.
  expect([viewer.currentPage, ...getSize()]).toEqual([1, ...size]);
});

test('hidden layers keep their room when the reader zooms or goes back to the whole', () => {
  const viewer = createViewer({ xml: file, resize: true });
  // Width without the border, in units of the diagram, so that it can be compared at different
  // scales.
  const getWidth = (): number => (viewer.element!.offsetWidth - 2 * viewer.border) / viewer.graph!.view.scale;
  const width = getWidth();
  viewer.zoomBy(1.5);
  // A precision of -1 accepts differences below 5, since sizes are rounded while zooming. Going
  // back to the whole has to give the exact width.
  expect(getWidth()).toBeCloseTo(width, -1);
  viewer.resetPlace();
  expect(getWidth()).toBe(width);
});

test('hidden layers keep their room when the reader comes back to their page', async () => {
  const viewer = createViewer({ xml: file });
  // Browsers tell of a new size with the frame that shows it.
  const nextFrame = (): Promise<unknown> => new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)));
  for (const page of [1, 0]) {
    viewer.selectPage(page);
    await nextFrame();
  }
  // The same width as when the diagram is first shown, although only cells spanning 200 are
  // visible.
  expect(viewer.element!.clientWidth).toBe(318);
});

test('in drawings that scale with their element, icons stay at their cells', () => {
  const swimlane =
    '<qzCell id="f" style="swimlane" vertex="1" parent="1"><qzGeometry x="40" width="100" height="60" as="geometry"/>' +
    '</qzCell>';
  const { element } = createViewer({ xml: model(swimlane), responsive: true }, 'width: 400px');
  const icon = element!.querySelector('image')!.getBoundingClientRect();
  const { left } = element!.getBoundingClientRect();
  // The cell has x = 40 but is the leftmost one, so its icon belongs at the edge of the element,
  // and it grows with the drawing.
  expect([icon.left - left < 40, icon.width > 20]).toEqual([true, true]);
});

test('in drawings that scale with their element, labels cover no other cells', () => {
  // The right cell comes first and the left one is drawn over it, so a label of the left one that
  // reached too far would lie on top.
  const cells = [200, 0].map(
    x =>
      `<qzCell id="c${x}" value="Text" style="html=1;whiteSpace=wrap" vertex="1" parent="1">` +
      `<qzGeometry x="${x}" width="100" height="60" as="geometry"/></qzCell>`,
  );
  const { element } = createViewer({ xml: model(cells.join('')), responsive: true }, 'width: 400px');
  const { left, bottom } = element!.querySelector('rect')!.getBoundingClientRect();
  // The point is near the lower left corner of the right cell, away from its own label, and must
  // hit the box itself.
  expect(document.elementFromPoint(left + 10, bottom - 10)!.localName).toBe('rect');
});

test('the element gives what is unfolded its room', () => {
  const folded =
    '<qzCell id="f" style="swimlane" vertex="1" parent="1" collapsed="1"><qzGeometry width="100" height="30" ' +
    'as="geometry"><qzRectangle width="100" height="300" as="alternateBounds"/></qzGeometry></qzCell>';
  const { element, graph } = createViewer({ xml: model(folded) });
  // Unfolding swaps in the alternate bounds, so the height of the cell goes from 30 to 300.
  graph!.foldCells(false, false, [graph!.model.getCell('f')!]);
  expect(element!.clientHeight).toBeGreaterThan(300);
});

test('swipes scroll the page except where they move the diagram, as all do in the larger view', async () => {
  const viewer = createViewer({ xml: file }, 'width: 317px; height: 100px');
  const { element, graph } = viewer;
  const getSwipes = (): string => graph!.container!.style.touchAction;
  // The diagram is fitted into the element, so nothing lies outside and the page gets swipes in
  // both directions.
  expect(getSwipes()).toBe('pan-x pan-y');
  graph!.zoomTo(1);
  // At full size the visible cells are 220 high in a room of 100, but only 200 wide in 317.
  // Sideways swipes therefore stay with the page.
  expect(getSwipes()).toBe('pan-x');
  element!.style.width = '200px';
  // A changed element is reported by an observer after the layout, so the new value comes later.
  await vi.waitFor(() => expect(getSwipes()).toBe('none'));
  viewer.showLocalLightbox();
  const larger = document.querySelector<HTMLElement>('.qzViewerLightbox .qzViewerDiagram')!;
  expect(larger.style.touchAction).toBe('none');
});

test('links lead to other pages, whose names and that of the file labels can show', () => {
  // "page" counts from 0 and "pagenumber" from 1. The second page has no name of its own, so it is
  // called by its number.
  const viewer = createViewer({ xml: file, page: 1, filename: 'plan.kestle' });
  const names = ['filename', 'page', 'pagenumber', 'pagecount'];
  const read = (): unknown[] => names.map(name => viewer.graph!.getGlobalVariable(name));
  expect(read()).toEqual(['plan.kestle', 'Page-2', 2, 2]);
  viewer.graph!.customLinkClicked('data:page/id,p1');
  expect(read()).toEqual(['plan.kestle', 'First', 1, 2]);
  const alert = vi.spyOn(window, 'alert').mockImplementation(() => {});
  viewer.graph!.customLinkClicked('data:page/id,missing');
  // A link to a page that doesn't exist tells the reader once instead of doing nothing.
  expect(alert).toHaveBeenCalledOnce();
  alert.mockRestore();
});

test('links scroll the page to what they lead to, below or above the window', () => {
  // The second cell lies 3000 down, far more than windows usually show.
  const high = model(cell('a', '1', 0, 0) + cell('far', '1', 0, 3000));
  const { element, graph } = createViewer({ xml: `<qzfile><diagram id="high">${high}</diagram></qzfile>` });
  graph!.customLinkClicked('data:action/json,{"actions":[{"scroll":{"cells":["far"]}}]}');
  const { bottom } = graph!.view.getState(graph!.model.getCell('far'))!.shape!.node!.getBoundingClientRect();
  // One pixel is allowed for rounding.
  expect(bottom).toBeLessThanOrEqual(window.innerHeight + 1);
  // A link to the page that is already shown still scrolls, this time back up to the top of the
  // diagram.
  graph!.customLinkClicked('data:page/id,high');
  expect(element!.getBoundingClientRect().top).toBeGreaterThanOrEqual(0);
});

test('the pages behind a damaged one can be reached', () => {
  // Compressing half a model gives text that unpacks well but can't be parsed.
  const damaged = `<diagram id="p3">${Graph.compress(first.slice(0, 500))}</diagram>`;
  // The pattern only looks ahead, so the damaged page is put in before the second one and nothing
  // is replaced. It gets the position 1, and the empty page moves to 2.
  const viewer = createViewer({ xml: file.replace(/(?=<diagram id="p2")/, damaged) });
  const alert = vi.spyOn(window, 'alert').mockImplementation(() => {});
  viewer.selectPage(1);
  // The damaged page is reported once and shows nothing of its first half.
  expect([alert.mock.calls.length, viewer.element!.textContent]).toEqual([1, '']);
  viewer.selectPage(2);
  expect(viewer.currentPage).toBe(2);
  alert.mockRestore();
});

test('the larger view shows the same page and layers, and leaves the page as it was', () => {
  const viewer = createViewer({ xml: file, toolbar: 'pages layers lightbox', layers: '0' });
  // The tests themselves run in a frame, from which the larger view would get a window of its own.
  viewer.showLocalLightbox();
  const cover = document.querySelector<HTMLElement>('.qzViewerLightbox')!;
  expect(cover.textContent).toContain('a');
  // "c" lies in the third layer, which the settings hide although the model shows it.
  expect(cover.textContent).not.toContain('c');
  // The event goes to the cover itself, so this works wherever the focus is.
  cover.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
  expect(document.querySelector('.qzViewerLightbox')).toBeNull();
});

test('the menus of the larger view open above it, below their buttons and dark as it is, however the body stands', async () => {
  // Each of these styles shifts or scales what is placed inside the body, so positions taken over
  // from the window without allowing for them would miss the button.
  document.body.style.cssText = 'position: relative; width: 600px; margin: 50px auto; border: 5px solid; zoom: 1.5';
  const tagged = `<object label="a" tags="x">${cell('a', '1', 0, 0)}</object>`;
  const viewer = createViewer({ xml: model(tagged), toolbar: 'layers tags lightbox', 'dark-mode': true });
  viewer.showLocalLightbox();
  const cover = document.querySelector<HTMLElement>('.qzViewerLightbox')!;
  // Opens a menu, which has to be the last element of the body and inverted, and gives what lies
  // one pixel inside and below the lower left corner of the button.
  const menuBelow = (button: HTMLElement): Element | null => {
    button.click();
    expect((document.body.lastElementChild as HTMLElement).style.filter).toContain('invert');
    const { left, bottom } = button.getBoundingClientRect();
    return document.elementFromPoint(left + 1, bottom + 1);
  };
  const [layers, tags] = [...cover.querySelectorAll<HTMLElement>('.qzViewerButton')].slice(-3);
  // If the menu lay below the larger view, the point would hit something inside the cover.
  for (const button of [layers, tags]) expect(cover.contains(menuBelow(button))).toBe(false);
  // The first press closes the menu, wherever the focus is
  (document.activeElement as HTMLElement).blur();
  const parts: boolean[] = [];
  for (let presses = 0; presses < 2; presses++) {
    await userEvent.keyboard('{Escape}');
    parts.push(document.querySelector('.qzViewerMenu') !== null, cover.isConnected);
  }
  // Two entries for each press: whether a menu is open and whether the larger view is there. The
  // first press closes only the menu, the second the view.
  expect(parts).toEqual([false, true, false, false]);
  document.body.style.cssText = '';
});

test('a window of its own gets the diagram when it asks, and nobody else does', () => {
  const viewer = createViewer({ xml: file, page: 1, highlight: '#0000ff', lightbox: 'open', editable: false });
  const opened = { closed: false, focus: vi.fn(), postMessage: vi.fn() };
  const open = vi.spyOn(window, 'open').mockReturnValue(opened as unknown as Window);
  viewer.showLightbox();
  viewer.showLightbox();
  // The second call finds the window still open and brings it to the front instead of opening
  // another.
  expect([open.mock.calls.length, opened.focus.mock.calls.length]).toEqual([1, 1]);
  // The settings travel as encoded JSON behind "#P". The highlight loses its "#" on the way.
  const parameters = JSON.parse(decodeURIComponent(String(open.mock.calls[0][0]).split('#P')[1]));
  expect(parameters).toEqual({
    client: 1,
    lightbox: 1,
    target: 'blank',
    close: 1,
    nav: 1,
    highlight: '0000ff',
    page: 1,
  });
  // The message comes from the page itself, not from the opened window, so it gets no diagram.
  window.dispatchEvent(new MessageEvent('message', { data: 'ready', source: window }));
  expect(opened.postMessage).not.toHaveBeenCalled();
  open.mockRestore();
});

test('the larger view opens in the page where no window can', () => {
  // A null is what browsers return when they block a window.
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  createViewer({ xml: file, lightbox: 'open' }).showLightbox();
  expect([open.mock.calls.length, document.querySelectorAll('.qzViewerLightbox').length]).toEqual([1, 1]);
  open.mockRestore();
});

test('with an automatic origin, a layer that would be cut off moves the diagram until it is hidden again', () => {
  const viewer = createViewer({ xml: file, 'auto-origin': true }, 'width: 400px; height: 400px');
  const { model: cells, view } = viewer.graph!;
  view.setTranslate(0, 0);
  // Remembers the moved view as the place to which the diagram returns.
  viewer.keepPlace();
  const layer = cells.getCell('2')!;
  cells.setVisible(layer, true);
  viewer.layersChanged();
  // "b" begins at -50, so a shift of 58 puts its left edge at 8, inside the element.
  expect(view.translate.x).toBe(58);
  cells.setVisible(layer, false);
  viewer.layersChanged();
  expect(view.translate.x).toBe(0);
});

/**
 * The ampersand has to go first, or those of the other replacements would be escaped once more.
 */
const escaped = (text: string): string =>
  text.replaceAll('&', '&amp;').replaceAll('"', '&quot;').replaceAll('<', '&lt;');

/**
 * All of them carry the same first page, in the forms that readDiagram has to unwrap. The open
 * "br" makes the web page invalid as XML, so parseDocument has to read it as HTML. Percent
 * encoding comes before btoa, which takes no characters beyond Latin-1.
 */
const carriers: [string, string][] = [
  ['a file', file],
  ['a compressed file', `<qzfile><diagram>${Graph.compress(first)}</diagram></qzfile>`],
  ['a picture', `<svg xmlns="http://www.w3.org/2000/svg" content="${escaped(file)}"/>`],
  ['an encoded picture', `<svg xmlns="http://www.w3.org/2000/svg" content="${btoa(encodeURIComponent(file))}"/>`],
  ['a web page', `<html><body><br><div class="qzgraph"><div>${Graph.compress(first)}</div></div></body></html>`],
];

test.each(carriers)('%s holds a diagram', (_name, text) => {
  // Three cells, so the whole first page has been read and nothing of it was lost.
  expect(readDiagram(text).model.getElementsByTagName('qzGeometry')).toHaveLength(3);
});

test('the keyboard reaches linked cells, then the toolbar, and goes on in the page', async () => {
  const linked =
    '<UserObject label="go" link="data:page/id,p2" id="a"><qzCell style="html=1" vertex="1" parent="1">' +
    '<qzGeometry x="0" y="0" width="50" height="50" as="geometry"/></qzCell></UserObject>';
  const viewer = createViewer({ xml: file.replace(first, model(linked)), toolbar: 'pages' }, 'margin-top: 50px');
  const next = document.createElement('button');
  next.textContent = 'next';
  document.body.append(next);
  viewer.element!.focus();
  const names: (string | null)[] = [];
  // The limit of nine ends the loop if the focus gets caught, and the comparison then shows where.
  while (document.activeElement !== next && names.length < 9) {
    await userEvent.keyboard('{Tab}');
    names.push(document.activeElement!.getAttribute('aria-label') ?? document.activeElement!.textContent);
  }
  expect(names).toEqual(['go', 'previousPage', 'nextPage', 'next']);
  // The link leads to the page with the id "p2", which has the position 1.
  viewer.element!.querySelector<HTMLElement>('[role=link]')!.focus();
  await userEvent.keyboard('{Enter}');
  expect(viewer.currentPage).toBe(1);
});

test('the keyboard leaves the last diagram of a page', async () => {
  const { element, toolbar } = createViewer({ xml: file, toolbar: 'zoom' }, 'margin-top: 50px');
  element!.focus();
  // The toolbar need not lie inside the element, so both have to be asked.
  const isInside = (): boolean => [element!, toolbar!].some(part => part.contains(document.activeElement));
  for (let presses = 0; presses < 9 && isInside(); presses++) await userEvent.keyboard('{Tab}');
  expect(isInside()).toBe(false);
});

test('links are followed one after the other, pressed on their shapes or on their labels', async () => {
  const link = (id: string, x: number): string =>
    `<UserObject label="${id}" link="data:action/json,{}" id="${id}"><qzCell style="html=1" vertex="1" parent="1">` +
    `<qzGeometry x="${x}" y="0" width="100" height="80" as="geometry"/></qzCell></UserObject>`;
  const { graph, element } = createViewer({ xml: model(link('a', 0) + link('b', 150)) });
  // Answers in place of the real method, so that only the calls count.
  const followed = vi.spyOn(graph!, 'customLinkClicked').mockReturnValue(true);
  const getNode = (id: string): Element => graph!.view.getState(graph!.model.getCell(id))!.shape!.node!;
  // Near the corner the click hits the shape and not the label in its middle.
  await userEvent.click(getNode('a'), { position: { x: 5, y: 5 } });
  // Clicks may focus a cell, but only the keyboard should make that visible.
  expect(getComputedStyle(getNode('a')).outlineStyle).toBe('none');
  // Labels are nested, and only the innermost elements have no children. The last of them belongs
  // to "b".
  const labels = [...element!.querySelectorAll('foreignObject div')].filter(({ children }) => !children.length);
  await userEvent.click(labels.at(-1)!);
  expect(followed.mock.calls.map(([, cell]) => cell?.getId())).toEqual(['a', 'b']);
});

test('a frame around a diagram makes none of its lines blurred', () => {
  const { graph } = createViewer({ xml: first }, 'border:1px solid transparent');
  // The frame takes two pixels of the element's width. If they were missing for the diagram, it
  // would be fitted to a scale just below 1.
  expect(graph!.view.scale).toBe(1);
});

test('a click on a linked shape of an embedded diagram opens one window', async () => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  const { graph } = new EmbeddedDiagram(createElement(null));
  // No text is shown here, so the listener has to be added by hand.
  graph.addMouseListener(new LinkListener(graph));
  const linked = graph.insertVertex(null, null, '', 0, 0, 100, 50);
  graph.setLinkForCell(linked, 'https://example.com/');
  await userEvent.click(graph.view.getState(linked)!.shape!.node);
  // Both the graph and the listener can follow a link; the listener consumes the release, which
  // leaves one window.
  expect(open).toHaveBeenCalledTimes(1);
  open.mockRestore();
});
