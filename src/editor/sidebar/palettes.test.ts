/*
 * Checks palettes, their items, the large picture and the cells of entries through a real sidebar,
 * opened anew for each test so that replaced operations and changed settings don't leak. Most
 * tests build a palette or an item by the sidebar's own operations and then read the resulting
 * elements, since open, closed and hidden exist as display styles. Filling, closing and the large
 * picture work with delays, so those tests wait for a state instead of expecting it at once.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { qzCell } from '../../core/model/qzCell';
import { qzGeometry } from '../../core/model/qzGeometry';
import { qzStencilRegistry } from '../../core/shape/qzStencilRegistry';
import type { Sidebar } from '.';
import { createCells } from './createCells';
import { openSidebar, search } from './sidebar.testing';

let sidebar: Sidebar;
// These texts are what later tests look for: the loading sign, the start of an error and a
// translated title.
beforeEach(() => {
  sidebar = openSidebar({ loading: 'Loading', error: 'Error', verticalContainerTitle: 'Контейнер' });
});

/**
 * A palette is a pair of elements, its title and a wrapper; the content is the wrapper's first
 * child.
 */
const contentOf = (id: string): HTMLElement => sidebar.palettes[id][1].firstElementChild as HTMLElement;
const item = (): HTMLElement => sidebar.createVertexTemplate('html=1;', 20, 20);

describe('a palette', () => {
  test('is filled once, when it opens first, and keeps what is in its title', async () => {
    const fill = vi.fn((content: HTMLElement) => content.append(item()));
    // Overrules the `true` passed to `addPalette`, so the palette starts closed and unfilled.
    sidebar.expandLibraries = false;
    const content = sidebar.addPalette('pumps', 'Pumps', true, fill);
    const [title] = sidebar.palettes.pumps;
    const button = title.appendChild(document.createElement('button'));
    expect(content.style.display).toBe('none');
    expect(fill).not.toHaveBeenCalled();

    title.click();
    // The loading text replaces the name for a while. The added button is empty and so doesn't
    // show in the text, but it must survive both changes of the title.
    expect(title.textContent).toBe('Loading...');
    await vi.waitFor(() => expect(fill).toHaveBeenCalledOnce());
    expect(title.lastChild).toBe(button);
    expect(title.querySelector('span')!.textContent).toBe('Pumps');

    title.click();
    await vi.waitFor(() => expect(content.style.display).toBe('none'));
    title.click();
    expect(content.style.display).toBe('block');
    // Closing and opening again shows the content that is there; a second fill would double the
    // items.
    expect(fill).toHaveBeenCalledOnce();
  });

  test('that is opened again while it closes stays open', async () => {
    const content = sidebar.addPalette('pumps', 'Pumps', true, () => {});
    const [title] = sidebar.palettes.pumps;
    title.click();
    title.click();
    // Closing ends after a delay. The wait is there to let a hiding that the second click failed
    // to cancel show up.
    await new Promise(done => setTimeout(done, 300));
    expect(content.style.display).toBe('block');
  });

  test('of many items shows the first at once and ends up complete', async () => {
    const made = Array.from({ length: 120 }, () => item);
    sidebar.addPaletteFunctions('many', 'Many', true, made);
    // Counted right after the call, without waiting: a first batch must be there, but not all 120,
    // or a large palette would block the window.
    const { length } = contentOf('many').children;
    expect(length).toBeGreaterThanOrEqual(6);
    expect(length).toBeLessThan(120);
    await vi.waitFor(() => expect(contentOf('many').children).toHaveLength(120), 20_000);
  });

  test('that comes with the program is added by the operation that plug-ins replace', () => {
    const titles: string[] = [];
    const add = sidebar.addPaletteFunctions;
    // Replaced on the instance as a plug-in would do it, passing the call on. The single entry of
    // the palette gives "Pumps: 1"; no record at all would mean that the family's palette went
    // round the operation.
    sidebar.addPaletteFunctions = function (id, title, expanded, entries) {
      titles.push(`${title}: ${entries.length}`);
      add.call(this, id, title, expanded, entries);
    };
    const palette = { title: 'Pumps', entries: () => [{ style: 'ellipse;', size: [20, 20] as [number, number] }] };
    sidebar.addFamilyPalette(
      { id: 'pumps', title: 'Pumps', operation: 'addPumps', palettes: [palette] } as any,
      palette,
    );
    expect(titles).toEqual(['Pumps: 1']);
  });

  test('shows its items in order, each once its stencils have come', async () => {
    let arrive = (): void => {};
    // Holds the stencil file back until the test calls `arrive`, which reports the loading as
    // ended.
    vi.spyOn(qzStencilRegistry, 'loadStencil').mockImplementation((_file, done) => {
      arrive = () => done!(null);
      return null;
    });
    const titled = (title: string, style: string) => () => sidebar.createVertexTemplate(style, 20, 20, '', title);
    const content = document.createElement('div');
    sidebar.wrapper.append(content);
    // "Ready" needs no stencil, yet it must wait behind "Late". Shown as soon as possible, it
    // would come first and the order would depend on the network.
    sidebar.fillPalette(content, [titled('Late', 'shape=qzgraph.slow.one;'), titled('Ready', '')]);
    expect(content.children).toHaveLength(0);
    arrive();
    await vi.waitFor(() => expect([...content.children].map(({ ariaLabel }) => ariaLabel)).toEqual(['Late', 'Ready']));
  });

  test('stays open, closed or hidden when all are built again, and is found once', () => {
    // `init` calls this operation on the instance, so both refreshes build these three palettes.
    // The one named "closed" is registered as expanded and the others aren't: after the second
    // refresh, the states can't come from the arguments.
    sidebar.initPalettes = function () {
      for (const id of ['open', 'closed', 'hidden']) {
        const entry = this.createVertexTemplateEntry('html=1;', 20, 20, '', id, null, null, 'pump');
        this.addPaletteFunctions(id, id, id === 'closed', [entry]);
      }
    };
    sidebar.refresh();
    contentOf('open').style.display = 'block';
    contentOf('closed').style.display = 'none';
    sidebar.showPalette('hidden', false);
    // Added outside a build, so the refresh must keep it, unlike the entries of the palettes.
    const own = sidebar.addEntry('pump', item);
    sidebar.refresh();
    expect(contentOf('open').style.display).not.toBe('none');
    expect(contentOf('open').children).toHaveLength(1);
    expect(contentOf('closed').style.display).toBe('none');
    expect(sidebar.palettes.hidden[0].style.display).toBe('none');
    // Three rebuilt entries and the own one make 4. Entries left over from the build before would
    // raise the number.
    expect(search(sidebar, 'pump').found).toHaveLength(4);
    expect(search(sidebar, 'pump').found).toContain(own);
  });
});

describe('an item', () => {
  const vertex = (width: number, height: number): qzCell => {
    const cell = new qzCell('', new qzGeometry(0, 0, width, height), 'strokeWidth=0;');
    cell.vertex = true;
    return cell;
  };

  // The numbers fit 34 usable pixels of the 38: 34 / 68 = 0.5 and 34 / 136 = 0.25, by the longer
  // side. 34 / 74.4 is about 0.457 and gives 0.45, so the scale is rounded down and the shape
  // can't outgrow its room.
  test.each([
    [68, 34, 0.5],
    [34, 136, 0.25],
    [74.4, 20, 0.45],
  ])('shows %d × %d at a scale of %d, in the middle', (width, height, scale) => {
    const zoom = vi.spyOn(sidebar.graph.view, 'scaleAndTranslate');
    const parent = document.createElement('div');
    sidebar.createThumb([vertex(width, height)], 38, 38, parent);
    // Calls with a scale of 1 are passed over; the one that fits the shape has another scale in
    // each row.
    const [fitted, dx, dy] = zoom.mock.calls.find(([value]) => value !== 1)!;
    expect(fitted).toBe(scale);
    // The shift applies before the scale, so the scaled middle of the shape must lie at 38 / 2 =
    // 19, give or take half a pixel.
    expect((dx + width / 2) * scale).toBeCloseTo(19, 0);
    expect((dy + height / 2) * scale).toBeCloseTo(19, 0);
    // The cells are in the shared graph just for the drawing; left there, they would show in the
    // next item.
    expect(sidebar.graph.model.getChildCount(sidebar.graph.getDefaultParent())).toBe(0);
  });

  test('has its title in the language of the user, unless it is not to have one', () => {
    sidebar.sidebarTitles = true;
    const titleOf = (showTitle?: boolean): string | undefined =>
      sidebar.createItem([vertex(20, 20)], 'Vertical Container', true, showTitle).querySelector('.geItemTitle')
        ?.textContent;
    // "Vertical Container" becomes the key `verticalContainerTitle`, whose text was given when the
    // sidebar opened. Leaving `showTitle` out counts as wanting a title.
    expect(titleOf()).toBe('Контейнер');
    expect(titleOf(false)).toBeUndefined();
  });

  test('without readable cells says why', () => {
    // The text can't be read as cells. An item must come back all the same, with the reason as its
    // title and a picture as its background, so that one bad entry doesn't stop a palette.
    const broken = sidebar.createVertexTemplateFromData('no diagram', 20, 20, 'Pump');
    expect(broken.title).toMatch(/^Error: ./);
    expect(broken.style.backgroundImage).toContain('svg');
  });

  test('shows very many cells, and a few that are far apart', () => {
    // Rows hold 30 cells. 1100 cells at a distance of 100 reach beyond 29 × 100 = 2900, and 5
    // cells at 20,000 beyond 4 × 20,000 = 80,000. One `rect` for each cell shows that none is left
    // out.
    for (const [count, distance] of [
      [1100, 100],
      [5, 20_000],
    ]) {
      const cells = Array.from({ length: count }, (_, i) => {
        const cell = new qzCell('', new qzGeometry((i % 30) * distance, Math.floor(i / 30) * distance, 60, 40), '');
        cell.vertex = true;
        return cell;
      });
      const picture = sidebar.createVertexTemplateFromCells(cells, 100, 100).querySelector('svg')!;
      const [, , width] = picture.getAttribute('viewBox')!.split(' ').map(Number);
      expect(width).toBeGreaterThan((Math.min(count, 30) - 1) * distance);
      expect(picture.querySelectorAll('rect')).toHaveLength(count);
    }
  });

  test('shows thousands of cells as a sketch of few elements', () => {
    const createCell = (x: number, y: number, style: string): qzCell => {
      const cell = new qzCell('', new qzGeometry(x, y, 60, 40), style);
      cell.vertex = true;
      return cell;
    };
    const group = createCell(500, 600, 'fillColor=#00ff00;');
    for (let i = 0; i < 4000; i++) group.insert(createCell(i, 10, i % 2 ? 'fillColor=#ff0000;' : 'fillColor=none;'));
    const picture = sidebar.createVertexTemplateFromCells([group], 100, 100).querySelector('svg')!;
    // Children are placed relative to the group at (500, 600). The last begins at 500 + 3999 and
    // is 60 wide, so the width is 3999 + 60 = 4059; they end at 10 + 40 = 50 below the group's
    // top.
    expect(picture.getAttribute('viewBox')).toBe('500 600 4059 50');
    // One path for each fill, in the order in which the fills first occur: the group, then child 0
    // without a fill, then child 1 in red.
    expect(Array.from(picture.children, path => path.getAttribute('fill'))).toEqual(['#00ff00', 'none', '#ff0000']);
  });

  test('keeps its gradient when another palette with the same one is closed', () => {
    const style = 'fillColor=#ff0000;gradientColor=#0000ff;';
    // Ids count for the whole document. With a shared one, both pictures would refer to the
    // gradient of the first and lose it when that is removed.
    const ids = [1, 2].map(() => {
      const picture = sidebar.createVertexTemplate(style, 20, 20).querySelector('svg')!;
      const { id } = picture.querySelector('linearGradient')!;
      expect(picture.querySelector(`[fill*="#${id}"]`)).not.toBeNull();
      return id;
    });
    expect(ids[0]).not.toBe(ids[1]);
  });
});

test('the large picture follows the pointer and stays inside the window', async () => {
  const cells = [new qzCell('', new qzGeometry(0, 0, 100, 60), 'html=1;')];
  cells[0].vertex = true;
  const [first, second] = [item(), item()];
  sidebar.getEntryContainer().append(first, second);
  sidebar.tooltipDelay = 10;
  sidebar.showTooltip(first, cells, 100, 60, 'First');
  expect(sidebar.tooltip).toBeNull();
  await vi.waitFor(() => expect(sidebar.tooltip!.textContent).toBe('First'));
  // The first picture waits for the delay; while one is visible, the next replaces it at once.
  sidebar.showTooltip(second, cells, 100, 60, 'Second');
  expect(sidebar.tooltip!.textContent).toBe('Second');
  expect(Number.parseFloat(sidebar.tooltip!.style.top)).toBeGreaterThanOrEqual(0);
  // Bubbles up to the listener on the document, which hides the picture because the press is
  // outside it.
  document.body.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
  expect(sidebar.tooltip!.style.display).toBe('none');
});

describe('cells of an entry', () => {
  test('are connected by name, inside one another, new each time', () => {
    const create = () =>
      createCells([
        {
          style: 'swimlane;',
          size: [200, 100],
          children: [
            { edge: 'endArrow=none;', from: 'a', to: [50, 60], points: [[10, 20]] },
            {
              name: 'a',
              value: 'A',
              style: '',
              size: [20, 20],
              anchor: [1, 0],
              offset: [-27, 7],
              attributes: { k: 'v' },
            },
          ],
        },
      ])[0];
    const [edge, vertex] = create().children!;
    expect(edge.source).toBe(vertex);
    expect(edge.geometry).toMatchObject({ relative: true, targetPoint: { x: 50, y: 60 }, points: [{ x: 10, y: 20 }] });
    // An anchor becomes a relative position: [1, 0] is the parent's upper right corner, and the
    // offset leads 27 to the left and 7 down from there.
    expect(vertex.geometry).toMatchObject({ relative: true, x: 1, y: 0, offset: { x: -27, y: 7 } });
    // With attributes, the value is kept as the attribute `label` beside them.
    expect([vertex.getAttribute('label'), vertex.getAttribute('k')]).toEqual(['A', 'v']);
    // Cells are changed once they are inserted somewhere, so two calls may not share any.
    expect(create().children![1]).not.toBe(vertex);
  });

  test('that refer to an unknown name are a mistake', () => {
    // The message quotes the name, so that the faulty entry can be found.
    expect(() => createCells([{ edge: '', from: 'a', to: [0, 0] }])).toThrow('"a"');
  });
});
