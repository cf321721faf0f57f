/*
 * Turns graph cells into Visio shape elements. `convertQzCell2Shape` places a cell and makes it a
 * group, a vertex or an edge; `createGroup` calls it again for the members, so the two recurse
 * down the tree. Vertices get their look by painting themselves on the shared canvas, which fills
 * the current shape and may begin further parts. The canvas state and `cell.geometry` are changed
 * on the way and put back afterwards. Visio measures y upwards, which is why the height of the
 * parent is handed down at each level.
 */
import { extend, feature } from '../../../../core/compose';
import type { qzCell } from '../../../../core/model/qzCell';
import type { qzGeometry } from '../../../../core/model/qzGeometry';
import type { qzShape } from '../../../../core/shape/qzShape';
import type { qzCellState } from '../../../../core/view/qzCellState';
import type { Graph } from '../../../../editor/graph';
import { getFill, getLine, getShadow, noFill, noLine } from '../Look';
import type { SheetDocument, SheetElement } from '../SheetDocument';
import { type CellValue, createElement, createLengthCell, setCells, sortChildren } from '../sheetElements';
import { isHidden } from './pages';
import { VsdxExport } from './VsdxExport';

/** Follows the number of a cell in that of the group which it is with its children. */
const groupEnding = '10000';

type Place = Pick<qzGeometry, 'x' | 'y' | 'width' | 'height'>;

const shapes = feature<VsdxExport>()({
  /** A cell with children becomes a group of its own drawing and its children, unless it is `isChild` in its own. */
  convertQzCell2Shape(
    cell: qzCell,
    layer: number,
    graph: Graph,
    xmlDoc: SheetDocument,
    parentHeight: number,
    parentGeo: qzGeometry | null,
    isChild: boolean,
    isSingle = false,
  ): SheetElement | null {
    const original = cell.geometry;
    // A cell without geometry has no shape; createGroup leaves such members out.
    if (!original) return null;
    // Hidden cells go to the index after the last layer: with three layers, 0 to 2, that is 3.
    const layerIndex = isHidden(cell) ? graph.model.getChildCount(graph.model.getRoot()) : layer;
    try {
      // The geometry is replaced while the cell is converted, because the methods called below
      // read it from the cell. The `finally` puts the original back even when painting throws, so
      // the diagram stays unchanged.
      cell.geometry = this.getPlaceInParent(cell, original, graph, parentGeo);
      const geo = cell.geometry;
      const id = this.getCellVsdxId(cell.id!);
      let shape: SheetElement;
      // `isSingle` marks the cell's own drawing inside its group. Without it a cell with children
      // would become a group in itself endlessly.
      if (cell.getChildCount() > 0 && !isSingle) {
        shape = this.createGroup(cell, id, layerIndex, graph, xmlDoc, parentHeight, isChild);
      } else if (cell.vertex) {
        shape = this.createShape(id, geo, layerIndex, xmlDoc, parentHeight, isChild);
        const state = graph.view.getState(cell);
        if (state?.shape) this.paintVertex(state, shape, xmlDoc, layerIndex);
      } else shape = this.createEdge(cell, layerIndex, graph, xmlDoc, parentHeight, isChild);
      // Data and own row belong to the group, or to the shape if there is none, and aren't
      // repeated on the drawing inside a group.
      if (!isSingle) {
        this.addCellData(cell, shape);
        this.addOwnRow(cell, graph, shape);
      }
      return shape;
    } finally {
      cell.geometry = original;
    }
  },

  /** Relative places are shares of the parent's size; those at an edge are known by the view. */
  getPlaceInParent(cell: qzCell, original: qzGeometry, graph: Graph, parentGeo: qzGeometry | null): qzGeometry {
    // Returns the very object of the cell if nothing is to be converted, so callers must clone it
    // before changing it.
    if (!original.relative || !parentGeo || !cell.vertex) return original;
    const geometry = original.clone();
    geometry.relative = false;
    const state = cell.parent?.edge ? graph.view.getState(cell) : null;
    if (state) {
      const { dx, dy } = this.canvas.state;
      const { scale } = graph.view;
      // Labels of edges have no size but that of their text.
      const box = original.width && original.height ? state : (state.labelBox ?? state);
      // View coordinates contain the zoom, and the canvas offset leads from the diagram to the
      // group. With box.x 300, scale 2 and dx -100 the result is 300 / 2 - 100 = 50.
      geometry.x = box.x / scale + dx;
      geometry.y = box.y / scale + dy;
      geometry.width = box.width / scale;
      geometry.height = box.height / scale;
    } else {
      // An x of 0.5 in a parent 200 wide with an offset of 10 gives 110.
      geometry.x = original.x * parentGeo.width + (original.offset?.x ?? 0);
      geometry.y = original.y * parentGeo.height + (original.offset?.y ?? 0);
    }
    return geometry;
  },

  createGroup(
    cell: qzCell,
    id: string,
    layerIndex: number,
    graph: Graph,
    xmlDoc: SheetDocument,
    parentHeight: number,
    isChild: boolean,
  ): SheetElement {
    const { canvas } = this;
    const geo = cell.vertex ? cell.geometry! : this.getEdgeBox(cell, graph);
    // The longer number keeps the group apart from the cell's own drawing in it, which is numbered
    // from the same cell id.
    const group = this.createShape(id + groupEnding, geo, layerIndex, xmlDoc, parentHeight, isChild);
    group.setAttribute('Type', 'Group');
    const members = createElement(xmlDoc, 'Shapes');
    group.append(members);
    canvas.save();
    try {
      // Moves the origin to the corner of the group, from which its members are measured.
      canvas.translate(-geo.x, -geo.y);
      const add = (member: qzCell, isSingle: boolean): void => {
        const shape = this.convertQzCell2Shape(member, layerIndex, graph, xmlDoc, geo.height, geo, true, isSingle);
        if (shape) members.append(shape);
      };
      const placed = cell.geometry;
      // The cell's own drawing fills the group and so starts at 0, 0 in it. Working on a clone
      // leaves `placed` as it was.
      if (cell.vertex) {
        cell.geometry = geo.clone();
        cell.geometry.x = cell.geometry.y = 0;
      }
      // The own drawing comes first, as later members lie above earlier ones.
      add(cell, true);
      cell.geometry = placed;
      for (const child of cell.children ?? []) add(child, false);
    } finally {
      canvas.restore();
    }
    return group;
  },

  createShape(
    id: string,
    geo: Place,
    layerIndex: number,
    xmlDoc: SheetDocument,
    parentHeight: number,
    isChild: boolean,
  ): SheetElement {
    const shape = createElement(xmlDoc, 'Shape', { ID: id, NameU: `Shape${id}`, ...sheetStyles });
    const [halfWidth, halfHeight] = [geo.width / 2, geo.height / 2];
    // Only outermost shapes take the shift of the page; members move along with their group.
    const shiftX = isChild ? 0 : this.canvas.shiftX;
    const shiftY = isChild ? 0 : this.canvas.shiftY;
    // The pin is the centre of the shape, with y measured from the bottom of the parent. In a
    // parent 1100 high, a shape at y 100 with height 60 has PinY 1100 - 100 - 30 = 970.
    const lengths = {
      PinX: geo.x + halfWidth + shiftX,
      PinY: parentHeight - geo.y - halfHeight - shiftY,
      Width: geo.width,
      Height: geo.height,
      LocPinX: halfWidth,
      LocPinY: halfHeight,
    };
    for (const [name, length] of Object.entries(lengths)) shape.append(createLengthCell(xmlDoc, name, length));
    shape.append(this.createCellElem('LayerMember', String(layerIndex), xmlDoc));
    this.writtenShapes.add(id);
    return shape;
  },

  /** Lets the cell paint itself. What doesn't fit into one shape makes it a group of several. */
  paintVertex(state: qzCellState, shape: SheetElement, xmlDoc: SheetDocument, layerIndex: number): void {
    const { canvas } = this;
    this.applyQzCellStyle(state, shape, xmlDoc);
    canvas.newShape(shape, state, xmlDoc);
    this.paintContents(canvas.showsFormulas(state) ? [state.shape, state.text] : [state.text, state.shape]);
    // Can be decided only after painting, when the number of parts is known.
    shape.setAttribute('Type', canvas.parts.length > 1 ? 'Group' : canvas.getShapeType());
    if (canvas.parts.length > 1) this.splitShape(state, shape, xmlDoc, layerIndex);
    for (const part of canvas.parts) sortChildren(part);
  },

  /** Completes the shape that the canvas has begun with what is painted into it, in this order. */
  paintContents(contents: (qzShape | null | undefined)[]): void {
    const { canvas } = this;
    for (const painted of contents) {
      // Skips a missing shape or label and whatever has no valid bounds.
      if (!painted?.checkBounds()) continue;
      canvas.save();
      try {
        painted.paint(canvas);
      } finally {
        canvas.restore();
      }
    }
    // The rules come before the geometry is fetched, and an empty geometry section isn't written.
    canvas.drawRules();
    const rows = canvas.getShapeGeo();
    if (rows?.firstChild) canvas.shape.append(rows);
    canvas.endShape();
  },

  /** The shape keeps its place, turn and label; its figures and the other parts become members. */
  splitShape(state: qzCellState, shape: SheetElement, xmlDoc: SheetDocument, layerIndex: number): void {
    // Members cover the whole shape from 0, 0, so figures given as shares of the size keep their
    // place.
    const { width, height } = state.cell.geometry!;
    const members = createElement(xmlDoc, 'Shapes');
    const own = createElement(xmlDoc, 'Shape');
    // Appending moves the elements out of `shape`, so the children are copied into an array first.
    // `own` stands in for the first of the canvas parts, which the loop therefore skips.
    own.append(...[...shape.children].filter(isDrawing));
    for (const [i, part] of [own, ...this.canvas.parts.slice(1)].entries()) {
      // Each member needs an id of its own, so it is asked for under a made-up name such as "5
      // part 0".
      const id = this.getCellVsdxId(`${state.cell.id} part ${i}`);
      const member = this.createShape(id, { x: 0, y: 0, width, height }, layerIndex, xmlDoc, height, true);
      const isPicture = [...part.children].some(child => child.nodeName === 'ForeignData');
      member.setAttribute('Type', isPicture ? 'Foreign' : 'Shape');
      for (const child of [...part.children]) {
        const name = child.nodeName === 'Cell' && child.getAttribute('N');
        // createShape has already written cells such as PinX. A cell of the same name from the
        // part replaces it, since a name may occur only once in a shape.
        if (name) for (const cell of [...member.children]) if (cell.getAttribute('N') === name) cell.remove();
        member.append(child);
      }
      sortChildren(member);
      members.append(member);
    }
    shape.append(members);
  },

  applyQzCellStyle(state: qzCellState, shape: SheetElement, _xmlDoc: SheetDocument): void {
    setCells(shape, this.getStyleCells(state.shape!));
  },

  /** The colours and lines with which a shape starts to paint. */
  getStyleCells(shape: qzShape): Record<string, CellValue> {
    const { canvas } = this;
    // Configuring the canvas changes its state, which is only read here and then restored.
    canvas.save();
    try {
      shape.configureCanvas(canvas, 0, 0, 1, 1);
      canvas.setStrokeWidth(shape.strokewidth);
      const { state } = canvas;
      return {
        ...(getFill(state) ?? noFill),
        ...(getLine(state) ?? noLine),
        ...(state.shadow ? getShadow(shape) : {}),
      };
    } finally {
      canvas.restore();
    }
  },
});

const sheetStyles = { LineStyle: 0, FillStyle: 0, TextStyle: 0 };

/**
 * Decides by the start of the cell name: FillForegnd and FlipX go to the member, PinX and TxtWidth
 * stay with the group.
 */
const drawingCells = /^(Fill|Line|Shdw|ShapeShdw|Img|Flip)/;

/** What belongs to the figures of a shape rather than to its place and label. */
const isDrawing = (child: SheetElement): boolean => {
  const name = child.getAttribute('N') ?? '';
  if (child.nodeName === 'Cell') return drawingCells.test(name);
  return child.nodeName === 'ForeignData' || (child.nodeName === 'Section' && name === 'Geometry');
};

type Shapes = typeof shapes;
declare module './VsdxExport' {
  interface VsdxExport extends Shapes {}
}
// Importing this module is what gives VsdxExport these methods.
extend(VsdxExport, shapes);
