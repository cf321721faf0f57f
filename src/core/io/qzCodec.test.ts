/*
 * Sends models, single cells and recorded changes through XML and checks what arrives. `read` and
 * `write` are the two directions for whole models, and `outline` shrinks a tree to its ids, so
 * that misplaced or lost cells show at once. Damaged input must either be repaired without losing
 * cells or fail with a message that names the trouble. The tests of changes keep two models with
 * the same start: one is edited, the other gets only the encoded changes, and both must then be
 * written alike.
 */
import { describe, expect, it } from 'vitest';
import type { qzCell } from '../model/qzCell';
import { qzGraphModel } from '../model/qzGraphModel';
import { qzUtils } from '../util/qzUtils';
import { qzCodec } from './qzCodec';

const read = (cells: string): qzGraphModel => {
  const doc = qzUtils.parseXml(`<qzGraphModel><root>${cells}</root></qzGraphModel>`);
  return new qzCodec(doc).decode(doc.documentElement);
};

const write = (model: qzGraphModel): string => qzUtils.getXml(new qzCodec().encode(model));

const LAYER = '<qzCell id="0"/><qzCell id="1" parent="0"/>';

/** The ids of the tree: "0(1(2,3))". */
const outline = (cell: qzCell): string =>
  cell.id + (cell.children?.length ? `(${cell.children.map(outline).join()})` : '');

describe('a model', () => {
  it('comes back as it was written', () => {
    // Compared letter by letter below, so this has to be in the writer's own form, with its order
    // of attributes and with defaults left out, as in `<qzPoint/>`. Edge 4 stands before its
    // terminals 2 and 3, which makes the decoder resolve references to cells further down.
    const cells =
      `${LAYER}<qzCell id="4" edge="1" parent="1" source="2" target="3" style="endArrow=none">` +
      '<qzGeometry relative="1" as="geometry"><Array as="points"><qzPoint x="0.5" y="120.25"/><qzPoint/></Array>' +
      '<qzPoint x="5" as="offset"/></qzGeometry></qzCell>' +
      '<qzCell id="2" vertex="1" connectable="0" visible="0" collapsed="1" parent="1" value="007" style="html=1">' +
      '<qzGeometry x="10" y="-20" width="100" height="1e-7" as="geometry">' +
      '<qzRectangle width="40" height="30" as="alternateBounds"/></qzGeometry></qzCell>' +
      '<UserObject label="A &amp;&#10;B" id="3"><qzCell vertex="1" parent="1"><qzGeometry as="geometry"/></qzCell></UserObject>';
    const model = read(cells);

    expect(outline(model.root)).toBe('0(1(4,2,3))');
    const [two, three, four] = ['2', '3', '4'].map(id => model.getCell(id)!);
    expect([two.value, two.connectable, two.visible, two.collapsed]).toEqual(['007', false, false, true]);
    expect(two.edges).toEqual([four]);
    expect([four.source, four.target]).toEqual([two, three]);
    expect(four.geometry!.points).toHaveLength(2);
    expect(qzUtils.isNode(three.value, 'userobject', 'label', 'A &\nB')).toBe(true);

    // The line break in the label may be written as a decimal or a hexadecimal reference, so both
    // sides are brought to a plain newline.
    const same = write(model).replace(/&#x?[0-9a-f]+;/gi, '\n');
    expect(same).toBe(`<qzGraphModel><root>${cells}</root></qzGraphModel>`.replace(/&#10;/g, '\n'));
  });

  it('keeps the text of labels, styles and ids, whatever it looks like', () => {
    // Read as numbers, "1.10" and "1e3" would come back as 1.1 and 1000. "constructor" and
    // "__proto__" would find inherited members if ids were kept in a plain object.
    for (const text of ['1.10', '1e3', ' ', 'a\tb\nc', '"<&>\'', '|', 'constructor', '__proto__', '\u{1F600}']) {
      const model = new qzGraphModel();
      const layer = model.root.getChildAt(0)!;
      layer.value = layer.style = layer.id = text;
      // `read` adds the wrapper again, so it is cut off here. The lengths fit only while both
      // outer elements are written without attributes.
      const copy = read(write(model).slice('<qzGraphModel><root>'.length, -'</root></qzGraphModel>'.length));
      const { value, style, id } = copy.root.getChildAt(0)!;
      expect([value, style, id]).toEqual([text, text, text]);
    }
  });

  it('has its shapes in their places, also with decimal commas', () => {
    const cell = '<qzCell id="2" vertex="1" parent="1"><qzGeometry x="40,5" y="-0,25" as="geometry"/></qzCell>';
    expect(read(LAYER + cell).getCell('2')!.geometry).toMatchObject({ x: 40.5, y: -0.25 });
  });

  it('has geometries for all edges, so that they are drawn', () => {
    expect(read(`${LAYER}<qzCell id="2" edge="1" parent="1"/>`).getCell('2')!.geometry?.relative).toBe(true);
  });

  it('can still be read when a label holds control characters', () => {
    const model = new qzGraphModel();
    // XML allows neither of these two characters, so a parser would refuse the whole model if they
    // were written.
    model.root.getChildAt(0)!.value = 'a\u0001b\u0000';
    const doc = qzUtils.parseXml(write(model));
    expect(new qzCodec(doc).decode(doc.documentElement).root.getChildAt(0).value).toBe('ab');
  });
});

describe('a damaged model', () => {
  const vertex = (id: string, parent: string) => `<qzCell id="${id}" vertex="1" parent="${parent}"/>`;

  // Cells without a usable parent go into the layer, and what hangs on them stays there. In the
  // circle, 2 asks for 3, 3 for 4 and 4 for 2: only the link of 2 is replaced by the layer, which
  // leaves 4 in 2 and 3 in 4. A second cell with the id 2 gets the free id 3.
  it.each([
    ['an unknown parent', LAYER + vertex('2', '9') + vertex('3', '2'), '0(1(2(3)))'],
    ['a circle of parents', LAYER + vertex('2', '3') + vertex('3', '4') + vertex('4', '2'), '0(1(2(4(3))))'],
    ['no parent at all', `${LAYER}<qzCell id="2" edge="1"/>`, '0(1(2))'],
    ['an unknown parent in the first place', `${vertex('2', '9')}${LAYER}`, '0(1(2))'],
    ['a second top, which was a layer', `${LAYER}<qzCell id="5"/>${vertex('6', '5')}`, '0(1,5(6))'],
    ['no root', `<qzCell id="1" parent="0"/>${vertex('2', '1')}`, '0(1(2))'],
    ['the same id twice', LAYER + vertex('2', '1') + vertex('2', '1'), '0(1(2,3))'],
    ['elements that are no cells', `${LAYER}<Array/><qzPoint x="1"/>`, null],
    ['something else in the first place', `<note id="7"/>${LAYER}${vertex('2', '1')}`, '0(1(2),7)'],
  ])('with %s loses no cell', (_name, cells, expected) => {
    const model = read(cells);
    if (expected) expect(outline(model.root)).toBe(expected);
    // Each opening tag must have become a cell, even `note` or `Array`; closing tags don't match
    // the pattern. One more is expected when the text has no cell 0, as a root is then added.
    expect(model.getDescendants(model.root)).toHaveLength(
      cells.match(/<\w+/g)!.length + (cells.includes('id="0"') ? 0 : 1),
    );
  });

  it('says what is wrong when it can not be read', () => {
    expect(() => read(`${LAYER}${vertex('5', '5')}`)).toThrow('5: Self Reference');
    // Only a reference to an id that was not read yet needs the table of ids
    expect(() => read(`${LAYER}${vertex('3', '2')}${vertex('2', '1')}${vertex('2', '1')}`)).toThrow('2: Duplicate ID');
    expect(() => read(`${LAYER}<qzCell parent="1"><qzPoint/></qzCell>`)).toThrow('Could not add object for qzPoint');
  });

  it('leaves the model that it was read into alone', () => {
    const model = read(LAYER + vertex('2', '1'));
    const doc = qzUtils.parseXml(`<qzGraphModel><root>${LAYER}${vertex('5', '5')}</root></qzGraphModel>`);
    // The bad cell stands last: a decoder that filled the given model while reading would have
    // changed it before failing.
    expect(() => new qzCodec(doc).decode(doc.documentElement, model)).toThrow();
    expect(outline(model.root)).toBe('0(1(2))');
  });

  it('can not replace what cells do or are', () => {
    const model = read(
      `${LAYER}<qzCell id="2" vertex="1" parent="1" getStyle="x" qzObjectId="0" children="x" geometry="x" toString="x">` +
        '<Object as="__proto__"/><Array as="clone"/><Array as="style"/><add as="insert" value="x"/>' +
        '<qzGeometry width="abc" height="1e999" x="Infinity" points="5" clone="x" as="geometry">' +
        '<Array as="y"/><qzCell as="offset"/><Array as="points" length="4000000000"><add value="x"/><qzPoint as="length"/></Array>' +
        '</qzGeometry><Function as="value"/><script as="value">alert(1)</script></qzCell>',
    );
    const cell = model.getCell('2')!;
    // Both calls would throw if the attribute `getStyle` or the element for `clone` had replaced
    // the method. The style is null because an `Array` is not accepted for it.
    expect(cell.clone().getStyle()).toBeNull();
    // A field counts as foreign if the root cell has nothing of that name, whether own or
    // inherited. Replaced methods therefore don't show here, but in the calls above.
    expect(Object.keys(cell).filter(key => !(key in model.root))).toEqual([]);
    const { x, y, width, height, offset, points } = cell.getGeometry()!;
    // Text, overflow to infinity and elements of the wrong kind all leave the default of the
    // field.
    expect([x, y, width, height, offset]).toEqual([0, 0, 0, 0, null]);
    // The claimed length of 4000000000 must neither be applied nor lead to that many entries.
    expect(points).toHaveLength(1);
    expect(cell.getValue()).toBeNull();
  });

  it('disconnects edges from themselves and from what is no cell', () => {
    const edge = read(
      `${LAYER}<qzCell id="2" edge="1" source="2" target="7" parent="1"/><note id="3"><p id="7"><qzCell/></p></note>`,
    ).getCell('2')!;
    // The source is the edge itself, and 7 is a `p` inside the value of cell 3, so neither end may
    // be connected. The edge must not be listed among its own edges either.
    expect([edge.source, edge.target, edge.edges ?? []]).toEqual([null, null, []]);
  });

  it('is read without exhausting the stack', () => {
    // Each cell stands before its parent
    const chain = Array.from({ length: 3000 }, (_, i) => vertex(String(i + 2), i === 2999 ? '1' : String(i + 3)));
    // Cell 2 asks for parent 3, that one for 4, and so on up to 3001, which lies in the layer.
    // Fetching parents by recursion would go 3000 calls deep. The expected 3002 are these cells
    // and the two of `LAYER`.
    const model = read(LAYER + chain.join(''));
    expect(model.getDescendants(model.root)).toHaveLength(3002);
  });
});

describe('single cells', () => {
  it('are linked in the order of the document, also when others have referred to them before', () => {
    const doc = qzUtils.parseXml(
      '<ChangePage><qzCell id="0"/><qzCell id="4" edge="1" parent="1" source="2"/><qzCell id="1" parent="0"/>' +
        '<qzCell id="2" value="A" vertex="1" parent="1"/></ChangePage>',
    );
    const codec = new qzCodec(doc);
    const [first, ...rest] = doc.documentElement.children;
    const root = codec.decodeCell(first, false)!;
    // Cell 4 refers to 1 and 2 further down, so reading it may already have read them. Known ids
    // are skipped, as decoding them again would give second copies.
    for (const element of rest) if (codec.lookup(element.id) === null) codec.decodeCell(element);
    expect(outline(root)).toBe('0(1(4,2))');
    // The value shows that the source is the completely read cell.
    expect(root.getChildAt(0)!.getChildAt(0)!.source!.value).toBe('A');
  });
});

describe('changes', () => {
  /** Executes what one model has recorded in another one. */
  const replay = (change: any, model: qzGraphModel): void => {
    const node = new qzCodec().encode(change)!;
    const codec = new qzCodec(node.ownerDocument);
    node.ownerDocument.appendChild(node);
    // Ids of cells that are not written in the change lead to the cells of the receiving model, so
    // the change works on those.
    codec.lookup = id => model.getCell(id);
    const copy = codec.decode(node);
    // Codecs of changes leave `model` out, so it has to be set before the change is executed.
    copy.model = model;
    copy.execute();
  };

  it('apply the same to another copy of the model', () => {
    const start = `${LAYER}<qzCell id="2" vertex="1" parent="1"/><qzCell id="3" vertex="1" parent="1"/>`;
    const mine = read(start);
    const theirs = read(start);
    const [two, three] = [mine.getCell('2')!, mine.getCell('3')!];
    const value = qzUtils.parseXml('<object label="A"/>').documentElement;
    const group = two.clone();
    group.insert(two.clone());
    const edge = two.clone();
    edge.vertex = false;
    edge.edge = true;
    // Ties the edge to a cell of the model before the edge itself is added, so its change has to
    // carry a connection to a cell that the other model already has.
    two.insertEdge(edge, true);

    // Each step builds on the ones before: `group` must be in the model before `three` moves into
    // it, and `edge` before its terminals change. Replacing the root comes last since it drops
    // everything else.
    const steps = [
      () => mine.setValue(two, value),
      () => mine.setValue(three, '007'),
      () => mine.setValue(two, null),
      () => mine.setStyle(two, 'a=1'),
      () => mine.setCollapsed(two, true),
      () => mine.setVisible(two, false),
      () => mine.add(mine.root.getChildAt(0), group, 1),
      () => mine.add(group, three),
      () => mine.add(mine.root.getChildAt(0), edge),
      () => mine.setTerminal(edge, three, false),
      () => mine.setTerminal(edge, null, true),
      () => mine.remove(three),
      () => mine.setRoot(mine.createRoot()),
    ];
    for (const step of steps) {
      mine.beginUpdate();
      step();
      // Taken before `endUpdate`, while the edit with the changes of this step is still open.
      const { changes } = mine.openEdit;
      for (const change of changes) replay(change, theirs);
      mine.endUpdate();
      // Compared after each step, so that a difference shows up at the change that causes it.
      expect(write(theirs)).toBe(write(mine));
    }
  });

  it('of one edit move cells into a new group instead of doubling them', () => {
    const start = `${LAYER}<qzCell id="2" vertex="1" parent="1"/><qzCell id="3" edge="1" parent="1" source="2"/>`;
    const mine = read(start);
    const theirs = read(start);
    const group = mine.getCell('2')!.clone();
    mine.beginUpdate();
    mine.add(mine.root.getChildAt(0), group);
    for (const id of ['2', '3']) mine.add(group, mine.getCell(id));
    // All three changes are encoded after the whole edit, so the first one writes the group with 2
    // and 3 already inside. The receiver still has these two in the layer: they are left out of
    // the new branch, and the later changes move them by their ids.
    for (const change of mine.openEdit.changes) replay(change, theirs);
    mine.endUpdate();
    expect(write(theirs)).toBe(write(mine));
  });
});
