import { extend, feature } from '../../../../../core/compose';
import { qzCodec } from '../../../../../core/io/qzCodec';
import type { qzCell } from '../../../../../core/model/qzCell';
import { qzGraphModel } from '../../../../../core/model/qzGraphModel';
import { qzConstants } from '../../../../../core/util/qzConstants';
import { qzUtils } from '../../../../../core/util/qzUtils';
import { Graph } from '../../../../../editor/graph';
import { textScale } from '../../../ownPackages';
import { ownRows } from '../../../ownRows';
import type { qzVsdxPage } from '../../model/qzVsdxPage';
import { qzVsdxUtils } from '../../qzVsdxUtils';
import { getText } from '../lanes/titleBar';
import { nameCell, removePieces } from '../lanes/titles';
import { getAnchors, placeAlong } from '../lineAnchors';
import { qzVsdxCodec } from './qzVsdxCodec';

/** What cells look like that say nothing about it. */
const usualColors = { fillColor: '#ffffff', strokeColor: '#000000', fontColor: '#000000' };

/** Colours that somebody has changed in another program stay as they are drawn. */
function keepNewColors(style: string, drawing: qzCell[]): string {
  const [known, ...drawn] = [style, ...drawing.map(cell => cell.getStyle() ?? '')].map(text =>
    qzVsdxUtils.getStyleMap(text, '='),
  );
  return Object.entries(usualColors).reduce((text, [key, usual]) => {
    // Those of an icon are its own.
    if (known.has('image') && key !== 'fontColor') return text;
    const color = (known.get(key) ?? usual).toLowerCase();
    const colors = drawn.flatMap(look => look.get(key)?.toLowerCase() ?? []).filter(found => found.startsWith('#'));
    const isSame = !color.startsWith('#') || !colors.length || colors.includes(color);
    return isSame ? text : qzUtils.setStyle(text, key, colors[0]);
  }, style);
}

/** A name whose markup formats all of it is drawn as plain text with these formats, which the style doesn't know. */
function keepFont(graph: Graph, cell: qzCell, name: qzCell): void {
  const known = graph.getCellStyle(cell);
  const drawn = qzVsdxUtils.getStyleMap(name.getStyle() ?? '', '=');
  const { fontStyle = 0, fontFamily = qzConstants.DEFAULT_FONTFAMILY, fontSize = qzConstants.DEFAULT_FONTSIZE } = known;
  const change = (key: string, former: unknown, value: string | number | undefined): void => {
    if (drawn.has(key) && String(former) !== String(value))
      cell.setStyle(qzUtils.setStyle(cell.getStyle(), key, value));
  };
  change('fontStyle', fontStyle, drawn.get('fontStyle'));
  change('fontFamily', fontFamily.split(',')[0], drawn.get('fontFamily')?.split(',')[0]);
  // Another program that has saved the package leaves texts as small as they were written.
  const size = Number(drawn.get('fontSize'));
  if (size < fontSize * textScale - 0.1 || size > fontSize) change('fontSize', fontSize, size);
}

/** A cell that was packed into a text; null if another program has damaged that. */
function unpack(text: string): qzCell | null {
  const model = new qzGraphModel();
  try {
    const node = qzUtils.parseXml(Graph.decompress(text)).documentElement;
    new qzCodec(node.ownerDocument).decode(node, model);
  } catch {
    return null;
  }
  return model.getChildAt(model.getChildAt(model.getRoot(), 0), 0);
}

/** What this editor has written becomes what it was: lanes, classes, tables, and edges with labels. */
const ownCells = feature<qzVsdxCodec>()({
  restoreCells(page: qzVsdxPage, graph: Graph): void {
    const restored: qzCell[] = [];
    for (const { id, value: shape } of this.vertexShapeMap.getPage(page.getId())) {
      const cell = this.vertexMap.get(id);
      if (!cell) continue;
      const [groupStyle, ownStyle] = [ownRows.groupStyle, ownRows.style].map(row => shape.getUserValue(row));
      if (groupStyle || ownStyle) {
        const label = shape.getUserValue(ownRows.label);
        this.restoreContainer(graph, cell, groupStyle || ownStyle, !!groupStyle, label);
        graph.mathEnabled ||= !!label;
        const folded = shape.getUserValue(ownRows.folded);
        if (folded) this.restoreFolded(graph, cell, folded);
        restored.push(cell);
      } else if (shape.getUserValue(ownRows.edge)) this.restoreEdge(graph, cell);
      else if (shape.getUserValue(ownRows.paper)) this.restorePaper(graph, cell);
    }
    for (const cell of restored) graph.model.updateEdgeParents(cell);
  },

  restoreContainer(graph: Graph, cell: qzCell, style: string, isGroup: boolean, label: string): void {
    const children = cell.children ?? [];
    const pieces = isGroup ? children.slice(0, 1) : [...children];
    const drawing = [...(isGroup ? [] : [cell]), ...pieces.flatMap(piece => graph.model.getDescendants(piece))];
    const title = drawing.find(getText);
    const text = title ? getText(title) : '';
    const isMarkup = /[<&]/.test(text);
    let look = keepNewColors(style, drawing);
    // What is drawn comes as markup, also for cells that had plain text.
    if (!label && isMarkup) look = qzUtils.setStyle(look, 'html', 1);
    cell.setStyle(look);
    if (!label && title && !isMarkup) keepFont(graph, cell, title);
    nameCell(graph, cell, label || text, pieces);
  },

  /** Gives a folded cell what is in it, in place of shapes without a drawing. */
  restoreFolded(graph: Graph, cell: qzCell, text: string): void {
    const { model } = graph;
    const former = unpack(text);
    if (!former) return;
    removePieces(graph, cell, cell.children ?? []);
    for (const child of [...(former.children ?? [])]) {
      // Other cells of the page may have these ids now
      for (const part of model.getDescendants(child)) part.setId(null);
      model.add(cell, child);
    }
    cell.getGeometry()!.alternateBounds = former.getGeometry()?.alternateBounds ?? null;
    model.setCollapsed(cell, true);
  },

  /** The page has its colour again, which may have been changed in another program, in place of the shape. */
  restorePaper(graph: Graph, cell: qzCell): void {
    graph.background = qzVsdxUtils.getStyleMap(cell.getStyle() ?? '', '=').get('fillColor') ?? null;
    graph.model.remove(cell);
  },

  /** Takes an edge out of the group with its labels, which become its own. */
  restoreEdge(graph: Graph, group: qzCell): void {
    const edge = group.children?.find(child => child.edge);
    const { x, y } = group.getGeometry()!;
    const parent = group.getParent();
    if (!edge || !parent) return;
    const anchors = getAnchors(graph, edge);
    for (const label of group.children!.filter(child => child.vertex)) {
      placeAlong(label.getGeometry()!, anchors);
      graph.model.add(edge, label);
    }
    edge.getGeometry()!.translate(x, y);
    graph.model.add(parent, edge, parent.getIndex(group));
    const text = getText(edge);
    edge.setValue(group.getValue());
    nameCell(graph, edge, text, []);
    graph.model.remove(group);
  },
});

type OwnCells = typeof ownCells;
declare module './qzVsdxCodec' {
  interface qzVsdxCodec extends OwnCells {}
}
extend(qzVsdxCodec, ownCells);
