/*
 * Checks that a view kept up to date through changes shows the same as one built afresh from the
 * same model. No coordinates are written down as expected: a graph is reduced to ids, fill colours
 * and rounded points, and the same is done with a second graph that is made for the comparison and
 * destroyed after it. Some tests hide, show or change chosen cells, another applies random but
 * repeatable changes, and the rest build one arrangement each.
 */
import { expect, test } from 'vitest';
import type { qzCell } from '../../model/qzCell';
import { transaction } from '../../model/transaction';
import { openGraph } from '../openGraph.testing';
import { qzGraph } from '../qzGraph';

/** The colours and places of all shapes and lines that a graph shows. */
const getLook = (graph: qzGraph): unknown[] =>
  Object.values(graph.model.cells!).flatMap(cell => {
    // A cell without a state adds no entry, so one that is shown in only one of the two graphs
    // makes the lists differ.
    const state = graph.view.getState(cell);
    if (!state || !(cell.vertex || cell.edge)) return [];
    // A state without points stands for itself with its x and y, so the width and height of a
    // shape are not compared.
    const points = state.absolutePoints ?? [state];
    return [[cell.id, state.style['fillColor'], ...points.flatMap(({ x, y }) => [Math.round(x), Math.round(y)])]];
  });

/** The same in another window. */
const getNewLook = ({ model, view }: qzGraph): unknown[] => {
  const other = new qzGraph(document.createElement('div'), model);
  // States hold places on the screen, so the new view needs the same scale and translation before
  // its look is taken.
  other.view.scaleAndTranslate(view.scale, view.translate.x, view.translate.y);
  const look = getLook(other);
  other.destroy();
  return look;
};

const edgeStyle = 'edgeStyle=orthogonalEdgeStyle';

type Meanwhile = (graph: qzGraph, cells: Record<string, qzCell>) => void;

const show = (graph: qzGraph, cells: qzCell[], isVisible: boolean): void =>
  transaction(graph.model, () => {
    for (const cell of cells) graph.model.setVisible(cell, isVisible);
  });

const move = (graph: qzGraph, cell: qzCell, x: number, y: number): void => {
  // The model gets a changed copy, so the geometry that the cell had until then stays as it was.
  const geometry = cell.geometry!.clone();
  geometry.translate(x, y);
  graph.model.setGeometry(cell, geometry);
};

// Each function runs while the branch is hidden, between the two comparisons.
test.each<[string, Meanwhile]>([
  ['nothing happens', () => {}],
  ['the view is somewhere else', graph => graph.view.scaleAndTranslate(0.5, 30, 40)],
  ['what they hang from moves', (graph, { a }) => move(graph, a, 90, 0)],
  ['one of them moves', (graph, { b2 }) => move(graph, b2, -200, 60)],
  ['one of them gets another colour', (graph, { b2 }) => graph.setCellStyles('fillColor', 'red', [b2])],
  ['what lies in their way goes', (graph, { a3, e3 }) => show(graph, [a3, e3], false)],
  ['some of them are shown before', (graph, { b1, f1 }) => show(graph, [b1, f1], true)],
  ['one of them is removed', (graph, { b1, f1 }) => void graph.removeCells([b1, f1])],
])('cells that are hidden and shown again look as in a new window when meanwhile %s', (_name, meanwhile) => {
  const graph = openGraph();
  const cells: Record<string, qzCell> = {};
  const addNode = (name: string, x: number, y: number): void => {
    cells[name] = graph.insertVertex(null, name, '', x, y, 80, 30);
  };
  const addEdge = (name: string, from: string, to: string): void => {
    cells[name] = graph.insertEdge(null, name, '', cells[from], cells[to], edgeStyle);
  };
  transaction(graph.model, () => {
    addNode('a', 200, 0);
    for (const i of [1, 2, 3]) {
      // The third child lies lower, at (200, 180), straight below `a` at (200, 0); the others are
      // at (0, 100) and (100, 100).
      addNode(`a${i}`, i * 100 - 100, i === 3 ? 180 : 100);
      addEdge(`e${i}`, 'a', `a${i}`);
      addNode(`b${i}`, i * 120 - 60, 260);
      addEdge(`f${i}`, `a${i}`, `b${i}`);
    }
    // It ends at another edge, and goes with that
    addEdge('g', 'a3', 'e1');
  });
  // `a3`, `b3` and their edges stay visible, so something remains that may run elsewhere once the
  // branch is gone.
  const branch = [
    cells['a1'],
    cells['a2'],
    cells['e1'],
    cells['e2'],
    cells['b1'],
    cells['b2'],
    cells['f1'],
    cells['f2'],
  ];
  show(graph, branch, false);
  meanwhile(graph, cells);
  expect(getLook(graph)).toEqual(getNewLook(graph));
  show(graph, branch, true);
  expect(getLook(graph)).toEqual(getNewLook(graph));
});

test.each(Array.from({ length: 40 }, (_, seed) => seed))(
  'after any changes all edges run as in a new window (%i)',
  seed => {
    let state = seed * 7919 + 1;
    const pick = <T>(from: T[]): T => {
      // The state stays below 2 ** 31, so the index stays below the length; the list must not be
      // empty. Seed 0 starts with 1, which becomes 1103527590, about 0.514 of the range: of 12
      // places that picks index 6, so the first shape gets x = 360.
      state = (state * 1103515245 + 12345) % 2 ** 31;
      return from[Math.floor((state / 2 ** 31) * from.length)];
    };
    const graph = openGraph();
    const places = Array.from({ length: 12 }, (_, i) => 60 * i);
    // Edges also go around shapes with a text that they have nothing to do with
    const text = seed % 2 === 0 ? '' : 'Step';
    // Turned shapes end in fractions
    const style = seed % 3 === 0 ? 'rotation=20' : '';
    const addNode = (): qzCell => graph.insertVertex(null, null, text, pick(places), pick(places), 50, 30, style);
    const nodes: qzCell[] = [];
    const edges: qzCell[] = [];
    const connect = (from: qzCell, to: qzCell): number =>
      edges.push(graph.insertEdge(null, null, '', from, to, edgeStyle));
    transaction(graph.model, () => {
      nodes.push(addNode());
      for (let i = 1; i < 25; i++) {
        // Picked before the new node is added, so no node becomes its own parent: 25 nodes and 24
        // edges form one tree.
        const parent = pick(nodes);
        nodes.push(addNode());
        connect(parent, nodes[i]);
      }
    });
    // A removed edge also leaves `edges`, so it isn't picked again. With 14 rounds at least 10 of
    // the first 24 remain, and `pick` never meets an empty list.
    const changes = [
      () => move(graph, pick(nodes), 70, 0),
      () => graph.model.setTerminal(pick(edges), pick(nodes), pick([true, false])),
      () => connect(pick(nodes), pick(nodes)),
      () => graph.removeCells(edges.splice(edges.indexOf(pick(edges)), 1)),
      () => graph.model.setValue(pick(nodes), pick(['', text])),
      () => graph.view.setTranslate(pick([...places, 7.5]), pick(places)),
    ];
    for (let i = 0; i < 14; i++) {
      pick(changes)();
      // Comparing after every change shows which one led to a difference, before later ones can
      // cover it.
      expect(getLook(graph)).toEqual(getNewLook(graph));
    }
  },
);

test('lines make room for the name of an icon whose letters have become larger', () => {
  const graph = openGraph();
  const style = 'verticalLabelPosition=bottom;verticalAlign=top';
  const icon = graph.insertVertex(null, null, 'Name', 100, 0, 40, 40, style);
  const next = graph.insertVertex(null, null, '', 100, 200, 40, 40);
  graph.insertEdge(null, null, '', icon, next, edgeStyle);
  // Only the label grows; the geometry of both shapes and the edge itself stay untouched.
  graph.setCellStyles('fontSize', 40, [icon]);
  expect(getLook(graph)).toEqual(getNewLook(graph));
});

test('lines that begin at a shape on another line stay where they are in a new window when something else comes', () => {
  const graph = openGraph();
  const [a, b, c] = [0, 400, 200].map(x => graph.insertVertex(null, null, '', x, x === 200 ? 200 : 0, 80, 30));
  const line = graph.insertEdge(null, null, '', a, b, edgeStyle);
  const shape = graph.insertVertex(line, null, '', 0, 0, 20, 20, null, true);
  for (const name of ['first', 'second']) graph.insertEdge(null, name, '', shape, c, edgeStyle);
  // Far from everything else, this only makes the first view validate once more.
  graph.insertVertex(null, null, '', 900, 0, 80, 30);
  expect(getLook(graph)).toEqual(getNewLook(graph));
});

test('lines lie where they do in a new window, however many others end at something hidden', () => {
  const graph = openGraph();
  const [a, b, hidden] = [0, 200, 400].map(x => graph.insertVertex(null, null, '', x, 0, 80, 30));
  transaction(graph.model, () => {
    graph.model.setVisible(hidden, false);
    // `a` ends up with 1002 edges, of which 1000 lead to the hidden shape, so the number in the
    // model says little about what is shown.
    for (let i = 0; i < 1000; i++) graph.insertEdge(null, null, '', a, hidden, edgeStyle);
    for (const name of ['first', 'second']) graph.insertEdge(null, name, '', a, b, edgeStyle);
  });
  graph.insertVertex(null, null, '', 900, 0, 80, 30);
  expect(getLook(graph)).toEqual(getNewLook(graph));
});
