/*
 * Puts the selection of a graph into short texts in the user's language. A single cell is told by
 * its kind and text, then by its connections and states, while several cells are only counted.
 * Where a cell is mentioned by another one, its text serves as its name and its kind stands in if
 * there is no text. Everything is read from the graph at the time of the call, and nothing is kept
 * between calls.
 */
import type { qzCell } from '../../core/model/qzCell';
import { convertHtmlToText } from '../../core/util/convertHtmlToText';
import { qzResources } from '../../core/util/qzResources';
import type { Graph } from '../graph';
import { getPaintedText } from '../shapes/paintedTexts';
import { findShownTitle } from '../sidebar/shownTitles';

/** Names of cells that are told at once; the others are counted. */
const MOST_NAMES = 4;
/**
 * A longer text is cut after this many UTF-16 units and gets an ellipsis behind it.
 */
const MOST_LETTERS = 100;

/** Shapes whose names in styles aren't those that users know. */
const titles: Record<string, string> = {
  ellipse: 'Ellipse',
  rhombus: 'Diamond',
  doubleEllipse: 'Ellipse',
  swimlane: 'Container',
  offPageConnector: 'Off-Page Reference',
  orEllipse: 'Or',
  sumEllipse: 'Summing Function',
  startState: 'Start',
  endState: 'End',
  folder: 'Package',
  umlActor: 'Actor',
  umlBoundary: 'Boundary',
  umlFrame: 'Frame',
  umlLifeline: 'Lifeline',
  umlState: 'State',
};

/**
 * A painted text goes before the label, even if it is empty, and is taken literally. A label is
 * converted from HTML only if it has a "<" or "&" and the graph treats it as markup, so "a < b" in
 * a plain label stays whole. Line breaks and runs of spaces become one space. An empty result
 * means that there is nothing to read, and callers then fall back to the kind.
 */
function getText(graph: Graph, cell: qzCell): string {
  const painted = getPaintedText(graph, cell);
  const label = painted ?? String(graph.getLabel(cell) ?? '');
  const hasMarkup = painted === null && /[<&]/.test(label) && graph.isMarkupLabel(cell);
  const text = (hasMarkup ? convertHtmlToText(label) : label).replaceAll(/\s+/g, ' ').trim();
  return text.length > MOST_LETTERS ? `${text.slice(0, MOST_LETTERS)}…` : text;
}

/**
 * Counts from 1 among the children of the parent, so the cell must have one.
 */
const getNumber = (cell: qzCell): number => cell.getParent()!.getIndex(cell) + 1;

/** What users call a cell of this kind. */
function getKind(graph: Graph, cell: qzCell): string {
  if (graph.model.isEdge(cell)) return qzResources.get('line');
  if (graph.isTableRow(cell)) return qzResources.get('tableRow', [getNumber(cell)]);
  // The third cell of the first row gives 3 and 1: its place in the row, then the place of the
  // row.
  if (graph.isTableCell(cell)) return qzResources.get('tableCell', [getNumber(cell), getNumber(cell.getParent()!)]);
  if (graph.isTable(cell)) return qzResources.get('table');
  // Splitting at the semicolons makes only a whole entry count: "text;html=1" is a text,
  // "shape=text" doesn't match here.
  const names = (cell.getStyle() ?? '').split(';');
  if (names.includes('text')) return qzResources.get('text');
  if (names.includes('group')) return findShownTitle('Group');
  const style = graph.getCurrentCellStyle(cell);
  // A style that names no shape counts as a rectangle, which is then told apart by its corners.
  const shape = String(style['shape'] ?? 'rectangle');
  if (shape === 'rectangle' || shape === 'label') {
    return findShownTitle(Number(style['rounded']) === 1 ? 'Rounded Rectangle' : 'Rectangle');
  }
  // "qzgraph.flowchart.stored_data" is "Stored Data", "cylinder3" a cylinder.
  const name = shape.split('.').at(-1)!.replace(/\d+$/, '');
  // The check for own keys keeps a shape called "constructor" from finding what the object
  // inherits. Names outside the table are looked up as they are, and an empty title gives way to
  // the general word for a shape.
  return findShownTitle(Object.hasOwn(titles, name) ? titles[name] : name) || qzResources.get('shape');
}

/**
 * Null stands for the loose end of an edge and gets a phrase of its own.
 */
export const getName = (graph: Graph, cell: qzCell | null): string =>
  cell ? getText(graph, cell) || getKind(graph, cell) : qzResources.get('nothingConnected');

/** The cells at the other ends of edges, with what the edges say. */
function listEnds(graph: Graph, edges: qzCell[], isSource: boolean): string {
  // isSource picks the far end: for incoming edges that is their source, for outgoing ones their
  // target.
  const names = edges.slice(0, MOST_NAMES).map(edge => {
    const text = getText(graph, edge);
    const name = getName(graph, graph.model.getTerminal(edge, isSource));
    return text ? `${name} (${text})` : name;
  });
  // Of six edges, four are named and the rest is 2; with four or fewer nothing is appended.
  const rest = edges.length - names.length;
  return names.join(', ') + (rest > 0 ? ` ${qzResources.get('andMore', [rest])}` : '');
}

/** What signs beside a cell, or missing handles, tell those who see them. */
function listStates(graph: Graph, cell: qzCell): string[] {
  // A cell that isn't displayed may have no state; then only its own link counts, not those found
  // through the state.
  const state = graph.view.getState(cell);
  const states = {
    lockedCell: graph.isCellLocked(cell),
    collapsedCell: graph.isCellCollapsed(cell),
    linkedCell: !!graph.getLinkForCell(cell) || (!!state && graph.getLinksForState(state).length > 0),
  };
  // The keys of the object above are resource keys, and their order is the order in which the
  // states are told.
  return Object.entries(states).flatMap(([key, isOn]) => (isOn ? [qzResources.get(key)] : []));
}

/** The kind of a cell, its text and what it is connected to, in few words: "Diamond: Paid?; from: Order; to: Parcel (yes)". */
export function describeCell(graph: Graph, cell: qzCell): string {
  const { model } = graph;
  const text = getText(graph, cell);
  const parts = [text ? `${getKind(graph, cell)}: ${text}` : getKind(graph, cell)];
  if (model.isEdge(cell)) {
    // Both ends are told even if one is loose, whereas a vertex without edges says nothing about
    // connections.
    const [source, target] = [true, false].map(isSource => getName(graph, model.getTerminal(cell, isSource)));
    parts.push(qzResources.get('comesFrom', [source]), qzResources.get('leadsTo', [target]));
  } else {
    const parent = cell.getParent();
    const isPiece = graph.isTableRow(cell) || graph.isTableCell(cell);
    // A parent that isn't a vertex goes unmentioned. So does that of a table row or cell, whose
    // kind already tells its position.
    if (model.isVertex(parent) && !isPiece) parts.push(qzResources.get('liesIn', [getName(graph, parent)]));
    const incoming = model.getIncomingEdges(cell);
    const outgoing = model.getOutgoingEdges(cell);
    if (incoming.length > 0) parts.push(qzResources.get('comesFrom', [listEnds(graph, incoming, true)]));
    if (outgoing.length > 0) parts.push(qzResources.get('leadsTo', [listEnds(graph, outgoing, false)]));
  }
  return [...parts, ...listStates(graph, cell)].join('; ');
}

/** Where a selected shape lies, and how large it is, in the units of the diagram. */
export function describePlace(graph: Graph): string[] {
  const cell = graph.getSelectionCount() === 1 ? graph.getSelectionCell()! : null;
  const geometry = cell && graph.model.isVertex(cell) ? graph.getCellGeometry(cell) : null;
  // Gives an empty list for no selection, several cells, an edge, or a geometry that is relative
  // and so has no plain position to report.
  if (!geometry || geometry.relative) return [];
  const { x, y, width, height } = geometry;
  return [
    qzResources.get('cellPlace', [Math.round(x), Math.round(y)]),
    qzResources.get('cellSize', [Math.round(width), Math.round(height)]),
  ];
}

/**
 * Only a single cell is described in full; none and several get a fixed phrase, the latter with
 * the count.
 */
export function describeSelection(graph: Graph): string {
  const count = graph.getSelectionCount();
  if (count === 1) return describeCell(graph, graph.getSelectionCell()!);
  return count === 0 ? qzResources.get('nothingSelected') : qzResources.get('selectedShapes', [count]);
}
