import { strFromU8, unzipSync } from 'fflate';
import { expect, test } from 'vitest';
import { qzCodec } from '../../../core/io/qzCodec';
import { qzGraphModel } from '../../../core/model/qzGraphModel';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../../../editor/graph';
import { openWindow, type TestWindow } from '../../../editor/ui/openWindow.testing';
import '../import';
import { VsdxExport } from './VsdxExport';

type Package = Record<string, Uint8Array>;

const writePackage = (win: TestWindow, currentPage?: boolean): Promise<Uint8Array> =>
  new Promise(resolve => {
    const ui = Object.assign(win.ui as any, {
      saveData: (_name: string, _format: string, data: string) =>
        resolve(Uint8Array.from(atob(data), character => character.charCodeAt(0))),
    });
    expect(new VsdxExport(ui).exportCurrentDiagrams(currentPage)).toBe(true);
  });

const readXml = (parts: Package, path: string): Document => {
  const doc = qzUtils.parseXml(strFromU8(parts[path])) as Document;
  expect(doc.querySelector('parsererror'), path).toBeNull();
  return doc;
};

/** What the rules for such packages ask for: a type for every part, and targets for all relationships. */
function checkPackage(parts: Package): void {
  const types = readXml(parts, '[Content_Types].xml');
  const attribute = (name: string, key: string): (string | null)[] =>
    [...types.getElementsByTagName(name)].map(element => element.getAttribute(key));
  const overrides = attribute('Override', 'PartName');
  expect(new Set(overrides).size).toBe(overrides.length);
  for (const path of overrides) expect(parts).toHaveProperty([path!.slice(1)]);
  const extensions = attribute('Default', 'Extension');
  for (const path of Object.keys(parts)) {
    expect(extensions, path).toContain(/\.(\w+)$/.exec(path)![1]);
    if (!path.endsWith('.rels')) continue;
    const folder = path.replace(/_rels\/[^/]*$/, '');
    const relationships = [...readXml(parts, path).getElementsByTagName('Relationship')];
    const ids = relationships.map(relationship => relationship.getAttribute('Id'));
    expect(new Set(ids).size).toBe(ids.length);
    for (const relationship of relationships) {
      const target = new URL(relationship.getAttribute('Target')!, `file:///${folder}`).pathname.slice(1);
      expect(parts, path).toHaveProperty([target]);
    }
  }
  for (const path of Object.keys(parts).filter(name => /pages\/page\d+\.xml$/.test(name))) checkPage(parts, path);
}

function checkPage(parts: Package, path: string): void {
  const page = readXml(parts, path);
  const shapes = [...page.getElementsByTagName('Shape')];
  const ids = shapes.map(shape => shape.getAttribute('ID'));
  expect(new Set(ids).size).toBe(ids.length);
  for (const connect of page.getElementsByTagName('Connect')) {
    expect(ids).toContain(connect.getAttribute('FromSheet'));
    expect(ids).toContain(connect.getAttribute('ToSheet'));
  }
  for (const parent of page.querySelectorAll('Shape, Row, Section')) {
    const names = [...parent.children].filter(child => child.nodeName === 'Cell').map(cell => cell.getAttribute('N'));
    expect(new Set(names).size, names.join()).toBe(names.length);
  }
  for (const cell of page.getElementsByTagName('Cell')) expect(cell.getAttribute('V')).not.toMatch(/NaN|Infinity/);
}

const openAgain = async (win: TestWindow, data: Uint8Array): Promise<qzGraphModel[]> => {
  const text = await new Promise<string>((resolve, reject) => {
    win.ui.doImportVisio(new File([data as Uint8Array<ArrayBuffer>], 'a.vsdx'), resolve, reject);
  });
  return [...qzUtils.parseXml(text).getElementsByTagName('diagram')].map(diagram => {
    const model = new qzGraphModel();
    new qzCodec().decode(qzUtils.parseXml(Graph.decompress(diagram.textContent!)).documentElement, model);
    return model;
  });
};

const picture =
  'data:image/svg+xml,PHN2ZyB4bWxucz0iaHR0cDovL3d3dy53My5vcmcvMjAwMC9zdmciIHdpZHRoPSI0MCIgaGVpZ2h0PSI0MCI+PHJlY3Qgd2lkdGg9IjQwIiBoZWlnaHQ9IjQwIiBmaWxsPSJyZWQiLz48L3N2Zz4=';

test('a document opens again with its shapes, texts, connectors and pages where they were', async () => {
  const win = openWindow();
  const { graph, ui } = win;
  const insert = (value: string, box: number[], style: string, parent = graph.getDefaultParent()) =>
    graph.insertVertex(parent, null, value, box[0], box[1], box[2], box[3], style);
  const first = insert('First', [100, 100, 120, 60], 'fillColor=#ff0000;whiteSpace=wrap;html=1;');
  const second = insert('Два &lt; <b>три</b>', [400, 300, 80, 80], 'ellipse;whiteSpace=wrap;html=1;rotation=30;');
  const edge = graph.insertEdge(null, null, 'goes', first, second, 'edgeStyle=none;html=1;endArrow=block;endFill=0;');
  edge.geometry!.points = [{ x: 300, y: 130 }] as any;
  const group = insert('', [600, 100, 200, 100], 'group');
  insert('Member', [20, 10, 60, 40], '', group);
  insert('', [100, 500, 40, 40], `shape=image;imageAspect=0;image=${picture};`);
  graph.view.revalidate();

  const data = await writePackage(win);
  const parts = unzipSync(data);
  checkPackage(parts);
  expect([...parts['visio/media/image1.png'].slice(1, 4)]).toEqual([80, 78, 71]);

  const [model] = await openAgain(win, data);
  const cells = model.getCell('1')!.children!;
  const find = (text: string) =>
    Object.values(model.cells!).find(cell => graph.convertValueToString(cell).includes(text))!;
  const boxOf = (text: string): number[] => {
    const { x, y, width, height } = find(text).geometry!;
    return [x, y, width, height];
  };
  expect(boxOf('First')).toEqual([100, 100, 120, 60]);
  expect(find('First').style).toMatch(/fillColor=#ff0000/);
  expect(boxOf('три')).toEqual([400, 300, 80, 80]);
  expect(find('три').style).toMatch(/shape=ellipse.*rotation=30;/);
  const imported = cells.find(cell => cell.edge)!;
  expect([imported.source, imported.target]).toEqual([find('First'), find('три')]);
  expect(imported.geometry!.points).toMatchObject([{ x: 300, y: 130 }]);
  expect(imported.style).toMatch(/endArrow=block;endFill=0/);
  expect(graph.convertValueToString(imported)).toContain('goes');
  expect(boxOf('Member')).toEqual([20, 10, 60, 40]);
  expect(cells.at(-1)!.style).toMatch(/image=data:image\/png,/);
  ui.destroy();
});
