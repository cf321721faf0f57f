/*
 * Checks differences between cell trees and page lists by computing one, applying it and comparing
 * the result with the goal. Trees are compared as encoded XML, page lists as joined ids. The
 * random cases all draw from one seeded generator, so a full run repeats exactly, while an added
 * or skipped test shifts the data of those behind it. Fixed cases pin down how few changes a move
 * takes, which fields may come in and what the hash values are.
 */
import { describe, expect, it } from 'vitest';
import '../../core/io/codecs';
import { qzCodec } from '../../core/io/qzCodec';
import { qzCell } from '../../core/model/qzCell';
import { qzGeometry } from '../../core/model/qzGeometry';
import { qzGraphModel } from '../../core/model/qzGraphModel';
import { qzUtils } from '../../core/util/qzUtils';
import '../settings';
import { DiagramPage } from '../pages/DiagramPage';
import { EditorUi } from '../ui/EditorUi/EditorUi';
import '../ui/EditorUi/diagnostics';
import './index';
import { removeCells } from './patchCells';
import { DIFF_INSERT, DIFF_REMOVE, DIFF_UPDATE, type PagePatch } from './patchFormat';

/** A window that shows none of the pages. */
const ui: EditorUi = Object.assign(Object.create(EditorUi.prototype), {
  codec: new qzCodec(qzUtils.createXmlDocument()),
  currentPage: null,
  // The helper page() sets the roots directly, so there is nothing to decode here, and no element
  // has to follow its cells.
  updatePageRoot: (page: DiagramPage) => page,
  updatePageNode: () => {},
});

/**
 * The modulus is prime, so the seed never becomes 0, and the products stay small enough to be
 * exact. The first call makes the seed 48271, so random(500) would give 271.
 */
let seed = 1;
const random = (count: number): number => {
  seed = (seed * 48271) % 2147483647;
  return seed % count;
};
const pick = <T>(list: T[]): T => list[random(list.length)];

/**
 * Counts on across all models, so cells drawn in two copies of one document never share an id.
 */
let nextId = 1;
function insertCell(model: qzGraphModel, parent: qzCell, id = `n${nextId++}`): qzCell {
  const cell = new qzCell(`label ${id}`, new qzGeometry(random(500), random(500), 80, 40), 'rounded=1;');
  cell.setId(id);
  cell.vertex = true;
  return model.add(parent, cell, random(parent.getChildCount() + 1))!;
}

/**
 * Every new cell becomes a possible parent for the next ones, which gives nested trees and not
 * just one flat layer.
 */
function randomModel(): qzGraphModel {
  const model = new qzGraphModel();
  const parents = [model.root.getChildAt(0)!];
  for (let i = 0; i < 12; i++) parents.push(insertCell(model, pick(parents)));
  return model;
}

const copy = (model: qzGraphModel): qzGraphModel => new qzGraphModel(model.cloneCell(model.root, true, true));
/**
 * Leaves out the root and its layer, so no edit removes or moves these two.
 */
const cellsOf = (model: qzGraphModel): qzCell[] => model.getDescendants(model.root).slice(2);

const edits: ((model: qzGraphModel, cell: qzCell) => void)[] = [
  (model, cell) => model.remove(cell),
  (model, cell) => void insertCell(model, cell),
  (model, cell) => void model.setValue(cell, `changed ${random(99)}`),
  (model, cell) => void model.setGeometry(cell, new qzGeometry(random(500), 0, 80, 40)),
  (model, cell) => {
    // Only the root is left out here, so a cell can also move straight into the layer.
    const parent = pick(model.getDescendants(model.root).slice(1));
    model.add(parent, cell, random(parent.getChildCount()));
  },
];

function edit(model: qzGraphModel, count: number): qzGraphModel {
  for (let i = 0; i < count; i++) {
    // Read anew for each edit, because the one before may have removed a whole branch. Once no
    // cell is left, the remaining edits do nothing.
    const cells = cellsOf(model);
    if (cells.length) pick(edits)(model, pick(cells));
  }
  return model;
}

/** Everything that a document stores about its cells, with their order. */
const contentOf = (root: qzCell): string => qzUtils.getXml(new qzCodec().encode(new qzGraphModel(root)));

function page(id: string, model = new qzGraphModel()): DiagramPage {
  const result = new DiagramPage(qzUtils.parseXml(`<diagram id="${id}"/>`).documentElement);
  result.root = model.root;
  return result;
}

describe('the difference between two cell trees', () => {
  it('turns any tree into any other', () => {
    for (let run = 0; run < 1500; run++) {
      const before = randomModel();
      const after = edit(copy(before), 1 + random(8));
      const shown = page('p', before);
      ui.patchPage(shown, ui.diffCells(before.root, after.root));
      expect(contentOf(shown.root!), `run ${run}`).toBe(contentOf(after.root));
    }
  });

  it('loses nobody’s cells when two people edit at once', () => {
    for (let run = 0; run < 1500; run++) {
      const base = randomModel();
      const mine = edit(copy(base), 1 + random(5));
      const theirs = edit(copy(base), 1 + random(5));
      // What is drawn must be collected before the patch, which changes the tree of `mine`. Only
      // cells that are new in one of the copies count: those of the base may rightly be gone.
      const known = new Set(cellsOf(base).map(cell => cell.getId()));
      const drawn = [mine, theirs].flatMap(model => cellsOf(model).filter(cell => !known.has(cell.getId())));
      const merged = page('p', mine);
      ui.patchPage(merged, ui.diffCells(base.root, theirs.root), undefined, true);
      const ids = new Set(new qzGraphModel(merged.root).getDescendants(merged.root).map(cell => cell.getId()));
      for (const cell of drawn) expect(ids, `run ${run}`).toContain(cell.getId());
    }
  });

  it('moves one cell with few changes, however many siblings it has', () => {
    const before = new qzGraphModel();
    const layer = before.root.getChildAt(0)!;
    for (let i = 0; i < 2000; i++) insertCell(before, layer, `c${i}`);
    const after = copy(before);
    // With siblings s0 to s1999, s0 goes to the end and then s8 is removed. Three cells get a new
    // previous sibling: s0 has s1999, s1 has none and s9 has s7. With the removal that makes four
    // changes, whatever the number of siblings.
    after.add(after.root.getChildAt(0), after.root.getChildAt(0)!.getChildAt(0), 1999);
    after.remove(after.root.getChildAt(0)!.getChildAt(7));
    const diff = ui.diffCells(before.root, after.root);
    const model = new qzGraphModel(before.root);
    let changes = 0;
    model.addListener('change', (_sender: unknown, event: any) => {
      changes += event.getProperty('changes').length;
    });
    // Patches a model that the test holds itself, so that its listener sees the changes.
    ui.patchCellRecursive(page('p', model), model, model.root, ui.createParentLookup(model, diff), diff);
    removeCells(model, diff[DIFF_REMOVE]!);
    expect(changes).toBeLessThan(5);
    expect(contentOf(model.root)).toBe(contentOf(after.root));
  });

  it('keeps the user’s own style when another one comes in', () => {
    const model = randomModel();
    const [cell] = cellsOf(model);
    // The last argument of patchCell holds the user's own changes. That it names a style is enough
    // to keep the incoming one out: the cell stays at `rounded=1;` and doesn't become `mine`,
    // while the geometry still comes in.
    const change = { style: 'fillColor=red', geometry: '<qzGeometry x="7" as="geometry"/>' };
    ui.patchCell(model, cell, change, { style: 'mine' });
    expect([cell.style, cell.geometry!.x]).toEqual(['rounded=1;', 7]);
  });

  it('cannot replace what cells do', () => {
    // Parsed from text on purpose: JSON.parse makes `__proto__` an ordinary own field, whereas an
    // object literal would set the prototype.
    const cell = ui.getCellForJson(JSON.parse('{"id":"a","getId":"x","__proto__":{"y":1},"plugin":"kept"}'));
    expect([cell.getId(), (cell as any).plugin, (cell as any).y]).toEqual(['a', 'kept', undefined]);
  });
});

describe('the difference between two lists of pages', () => {
  const list = (ids: string): DiagramPage[] => [...ids].map(id => page(id));
  const idsOf = (pages: DiagramPage[]): string => pages.map(one => one.getId()).join('');
  const diff = (from: string, to: string): PagePatch => ui.diffPages(list(from), list(to));

  it('tells where pages came, went and moved', () => {
    expect(diff('ABC', 'ABC')).toEqual({});
    // X follows A, and B now follows X instead of A. C still follows B, so it has no entry.
    const inserted = diff('ABC', 'AXBC');
    expect(inserted[DIFF_INSERT]).toMatchObject([{ id: 'X', previous: 'A' }]);
    expect(inserted[DIFF_UPDATE]).toEqual({ B: { previous: 'X' } });
    expect(diff('ABC', 'BC')).toEqual({ [DIFF_REMOVE]: ['A'], [DIFF_UPDATE]: { B: { previous: '' } } });
  });

  it('turns any order into any other, and keeps pages that the patch does not know', () => {
    for (let run = 0; run < 2000; run++) {
      // A random(5) of 0 drops a page, about one in five, and the comparison by chance mixes the
      // rest.
      const shuffled = (ids: string): string =>
        [...ids]
          .filter(() => random(5))
          .sort(() => random(3) - 1)
          .join('');
      const [from, to] = [shuffled('ABCDEFG'), shuffled('ABCDEFGXYZ')];
      expect(idsOf(ui.patchPages(list(from), diff(from, to)))).toBe(to);
    }
    // The patch removes B and puts C behind A. X, which it doesn't know, stays but ends up after
    // C.
    expect(idsOf(ui.patchPages(list('ABXC'), diff('ABC', 'AC')))).toBe('ACX');
  });
});

describe('the checksum of content', () => {
  it('has fixed values, whatever the order of attributes', () => {
    const element = (xml: string): Element => qzUtils.parseXml(xml).documentElement;
    // Hashes are stored, so these numbers must not change. For `abc`: 97 * 31 + 98 = 3105, and
    // 3105 * 31 + 99 = 96354. For the element, the name gives 97 and the attribute 98 + 99 = 197,
    // and 97 XOR 197 is 164. XOR also makes the order of attributes irrelevant.
    expect(ui.hashValue('abc')).toBe(96354);
    expect(ui.hashValue(element('<a b="c"/>'))).toBe(164);
    expect(ui.hashValue(element('<a b="1" c="2"/>'))).toBe(ui.hashValue(element('<a c="2" b="1"/>')));
  });
});
