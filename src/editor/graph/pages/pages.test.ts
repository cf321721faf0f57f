/*
 * Checks page layout, page breaks, grid, zoom steps and cell badges on a real graph in a container
 * of fixed size. Every test starts with a new graph whose pages measure 400 by 500, and the
 * expected numbers follow from that size. Results are read from the view, from the lists of page
 * break lines or from the styles of the elements on the page.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { Graph } from '..';

let container: HTMLElement;
let graph: Graph;

beforeEach(() => {
  document.body.replaceChildren();
  container = document.body.appendChild(document.createElement('div'));
  // The size matters: the fitting tests compute scales from the client width, and scrolling needs
  // the overflow.
  container.style.cssText = 'width:1000px;height:600px;overflow:auto;position:absolute;left:0;top:0';
  graph = new Graph();
  graph.pageFormat = new qzRectangle(0, 0, 400, 500);
  graph.pageVisible = true;
  graph.pageBreaksVisible = true;
  graph.resetViewOnRootChange = false;
  graph.init(container);
});

const vertex = (x: number, y: number, width = 80, height = 40, style = '') =>
  graph.insertVertex(null, null, '', x, y, width, height, style);
const page = (): HTMLElement => container.querySelector('.geBackgroundPage')!;
const bounds = ({ x, y, width, height }: qzRectangle): number[] => [x, y, width, height];
/**
 * Horizontal lines first, then vertical ones. A list stays null until its first line is wanted,
 * which counts as 0.
 */
const breaks = (): number[] => [graph.horizontalPageBreaks?.length ?? 0, graph.verticalPageBreaks?.length ?? 0];

describe('pages', () => {
  test('cover the whole diagram and always the first one', () => {
    expect(bounds(graph.view.getBackgroundPageBounds())).toEqual([0, 0, 400, 500]);
    vertex(-50, 20);
    vertex(300, 480);
    // The cells span about -50 to 380 across and 20 to 520 down: columns -1 and 0, rows 0 and 1.
    // Two pages each way have one line between them.
    expect(bounds(graph.view.getBackgroundPageBounds())).toEqual([-400, 0, 800, 1000]);
    expect(breaks()).toEqual([1, 1]);
    // A page is now only 16 by 20 pixels, too small for its breaks to be shown.
    graph.view.setScale(0.04);
    expect(breaks()).toEqual([0, 0]);
  });

  test('stay one for shapes that reach exactly to its edges', () => {
    vertex(0, 0, 400, 500);
    expect(bounds(graph.view.getBackgroundPageBounds())).toEqual([0, 0, 400, 500]);
  });

  test('are neither divided by lines nor guides up to a cell that is immensely far away', () => {
    // At 400 units a page this makes about 25 billion columns. Page breaks give up above 2000
    // lines, while guides keep only the pages within reach of the visible part.
    vertex(1e13, 20);
    expect(breaks()).toEqual([0, 0]);
    expect(graph.graphHandler.getGuideStates().length).toBeLessThan(1000);
  });

  test('lie behind the diagram while they are switched on', () => {
    // The page must come right before the drawing, since `showBackgroundPage` inserts it there.
    expect(page().nextElementSibling?.nodeName).toBe('svg');
    expect(container.classList).toContain('geDiagramBackdrop');
    graph.pageVisible = false;
    graph.view.validateBackground();
    expect(page()).toBeNull();
    expect(container.classList).not.toContain('geDiagramBackdrop');
  });

  test('are part of the canvas for the pointer', () => {
    const seen: string[] = [];
    for (const name of [qzEvent.MOUSE_DOWN, qzEvent.MOUSE_UP]) graph.addListener(name, () => seen.push(name));
    for (const type of ['pointerdown', 'pointerup']) {
      // The events are sent to the page element itself, so they arrive through the listeners of
      // `routePageEvents`.
      page().dispatchEvent(new PointerEvent(type, { bubbles: true, clientX: 9, clientY: 9, pointerType: 'mouse' }));
    }
    expect(seen).toEqual([qzEvent.MOUSE_DOWN, qzEvent.MOUSE_UP]);
  });

  test('keep their room in the window', () => {
    graph.getPagePadding = () => new qzPoint(100, 50);
    vertex(-50, 20);
    vertex(300, 480);
    expect(bounds(graph.getPageLayout())).toEqual([-1, 0, 2, 2]);
    graph.updateMinimumSize();
    // Padding counts on both sides: 2 × 100 + 2 × 400 = 1000 across and 2 × 50 + 2 × 500 = 1100
    // down.
    expect(bounds(graph.minimumGraphSize!)).toEqual([0, 0, 1000, 1100]);
    const { x, y } = graph.getDefaultTranslate(graph.getPageLayout());
    // The first column is -1, so the origin moves one page to the right of the padding: 100 + 400
    // = 500.
    expect([x, y]).toEqual([500, 50]);
  });
});

describe('the grid', () => {
  // The grid is a base64 SVG in the background of the page; decoding it lets the tests look at the
  // size and colour of the tile.
  const lines = (): string => atob(/base64,([^"]+)/.exec(page().style.backgroundImage)![1]);

  test('gets coarser instead of too dense', () => {
    expect(lines()).toContain('width="50"');
    graph.view.setScale(0.25);
    expect(lines()).toContain('width="25"');
  });

  test('follows its size at once', () => {
    graph.setGridSize(20);
    expect(lines()).toContain('width="100"');
  });

  test('shows on a page of its own colour', () => {
    // Upper case shows that the colours are compared without regard to case.
    graph.background = graph.view.gridColor.toUpperCase();
    graph.view.validateBackground();
    expect(lines()).toContain('stroke="#ffffff"');
    graph.setGridEnabled(false);
    graph.view.validateBackground();
    expect(page().style.backgroundImage).toBe('none');
  });

  test('keeps its origin while a zoom is previewed', () => {
    // Without a page the drawing itself carries the grid, so the position is read from the svg
    // element.
    graph.pageVisible = false;
    graph.view.setTranslate(30, 0);
    const position = (factor?: number, cx?: number): number => {
      graph.view.validateBackgroundStyles(factor, cx, 0);
      return Number.parseFloat((container.querySelector('svg') as SVGElement).style.backgroundPositionX);
    };
    // The position is written as a shift back by up to one tile, here -20 with a tile of 50.
    // Adding the tile gives the place of the origin again.
    expect(position() + 50).toBe(30);
    // The origin moves from 30 to 110 − 2 × 80, with lines 100 apart
    expect(position(2, 110) + 100).toBe(50);
  });
});

describe('zooming', () => {
  // Below 0.15 the steps are hundredths; above it results are rounded to twentieths, so 1.2 × 1.2
  // = 1.44 becomes 1.45. The last case would reach 0, but the scale stops at 0.01.
  test.each([
    ['zoomIn', 0.14, 0.15],
    ['zoomOut', 0.15, 0.14],
    ['zoomIn', 1, 1.2],
    ['zoomIn', 1.2, 1.45],
    ['zoomOut', 0.01, 0.01],
  ] as const)('%s takes %f to %f', (step, from, to) => {
    graph.view.setScale(from);
    graph[step]();
    expect(graph.view.scale).toBeCloseTo(to, 10);
  });

  test('fits an area or the width of pages', () => {
    const room = container.clientWidth;
    graph.fitWindow(new qzRectangle(0, 0, 2 * room, 10));
    // The default border of 10 leaves slightly less than half of the needed width, and rounding
    // down to a twentieth turns that into 0.45.
    expect(graph.view.scale).toBeCloseTo(0.45, 10);
    graph.fitPages(2, true);
    // Two pages are 800 wide. With a room of 1000, 990 / 800 = 1.2375 is rounded down to 1.2.
    expect(graph.view.scale).toBeCloseTo(Math.floor(((room - 10) / 800) * 20) / 20, 10);
    graph.fitWindow(new qzRectangle(0, 0, 1e9, 1e9));
    // Rounding down would give 0 here, so the tiny scale is kept as it is and zooming then stops
    // at its lower limit.
    expect(graph.view.scale).toBe(0.01);
  });
});

test('badges number cells in the order in which they are drawn', () => {
  const badges = (): (string | null)[] => [...container.querySelectorAll('[style*="yellow"]')].map(e => e.textContent);
  const first = vertex(0, 0, 80, 40, 'enumerate=1');
  vertex(100, 0, 80, 40, 'enumerate=1;enumerateValue=%3Cb%3E');
  const last = vertex(200, 0, 80, 40, 'enumerate=1');
  // A cell with its own value takes no number, so the third cell gets 2. The encoded value appears
  // as plain text and not as markup.
  expect(badges()).toEqual(['1', '<b>', '2']);
  graph.setCellStyles('enumerate', null, [first]);
  // Without the first badge the count starts again at the last cell, which changes from 2 to 1.
  expect(badges()).toEqual(['<b>', '1']);
  graph.removeCells([last]);
  expect(badges()).toEqual(['<b>']);
});
