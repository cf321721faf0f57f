import { wrap } from '../core/compose';
import type { qzShape } from '../core/shape/qzShape';
import { qzStencilRegistry } from '../core/shape/qzStencilRegistry';
import type { StyleMap } from '../core/types';
import { keepTrying } from '../core/util/keepTrying';
import { qzEvent } from '../core/util/qzEvent';
import { qzEventObject } from '../core/util/qzEventObject';
import { whenIdle } from '../core/util/whenIdle';
import { qzCellRenderer } from '../core/view/qzCellRenderer';
import type { qzCellState } from '../core/view/qzCellState';
import type { qzGraph } from '../core/view/qzGraph';
import { qzGraphView } from '../core/view/qzGraphView';
import { whenStencilsComeLate } from '../editor/graph/styles/stencils';
import { paletteFamilies } from '../editor/sidebar/families';
import type { EditorUi } from '../editor/ui/EditorUi';
import { offerShapeClasses } from './pluginSupport/shapeClasses';
import './sidebar/shownLibraries';
import { qzSettings } from './start/qzSettings';
import { loadShapeTexts } from './start/texts';

/** Resolves once the shapes for special fields are known. */
export const loadShapes = (): Promise<void> => import('../stencils/library').then(offerShapeClasses);

/** Markers of lines that only the library has, too. */
const hasSpecialMarkers = ({ startArrow, endArrow }: StyleMap): boolean =>
  [startArrow, endArrow].some(name => typeof name === 'string' && name.startsWith('sysML'));

/** Whether a cell may look otherwise with the library. The stencils of some fields have such names as well. */
const needsLibrary = (style: StyleMap): boolean => {
  const { shape } = style;
  const isSpecial = typeof shape === 'string' && shape.startsWith('qzgraph.') && !qzCellRenderer.defaultShapes[shape];
  return isSpecial || hasSpecialMarkers(style);
};

/** Gets the library for a graph that shows a cell which needs it; null once it is there. */
let requestFor: ((graph: qzGraph) => void) | null = null;

// Whatever shows the cell, and however it has come: all ask for its style
wrap(
  qzGraphView.prototype,
  'resolveStyle',
  previous =>
    function (cell) {
      const style = previous.call(this, cell);
      if (requestFor && needsLibrary(style)) requestFor(this.graph);
      return style;
    },
);

/** Looks at what is painted already: asked for their shapes, all others would be painted now. */
const findPainted = ({ view }: qzGraph, test: (style: StyleMap, shape: qzShape) => boolean): qzCellState[] =>
  [...view.getStates().map.values()].filter(({ style, paintedShape }) => paintedShape && test(style, paintedShape));

/** Redrawing would show the label that is being typed twice. */
function whenStill(graph: qzGraph, redraw: () => void): void {
  if (!graph.isEditing()) {
    redraw();
    return;
  }
  const redrawNow = (): void => {
    graph.removeListener(redrawNow);
    redraw();
  };
  graph.addListener(qzEvent.EDITING_STOPPED, redrawNow);
}

/** Cells that were drawn without the library. */
function redrawUnknownShapes(graph: qzGraph): void {
  const isOutdated = (style: StyleMap, shape: qzShape): boolean => {
    const shapeClass = graph.cellRenderer.getShape(style.shape);
    return (shapeClass !== null && shape.constructor !== shapeClass) || hasSpecialMarkers(style);
  };
  if (!graph.container?.isConnected) return;
  const outdated = findPainted(graph, isOutdated);
  if (outdated.length === 0) return;
  whenStill(graph, () => {
    for (const { cell } of outdated) graph.view.clear(cell, false, false);
    graph.view.validate();
    graph.sizeDidChange();
    graph.fireEvent(new qzEventObject(qzEvent.REFRESH));
  });
}

function hasUnknownShapes({ editor: { graph } }: EditorUi): boolean {
  const isUnknown = ({ shape: name }: StyleMap, { stencil }: qzShape): boolean =>
    name != null && !stencil && !graph.cellRenderer.getShape(name);
  return findPainted(graph, isUnknown).length > 0;
}

/** Names such as "qzgraph.aws4.lambda": those of plain shapes have no dots. */
const hasSpecialShape = (style: StyleMap | null): boolean => String(style?.shape ?? '').includes('.');

/**
 * Gives the sidebar the palettes for special fields, and the names of their shapes, as soon as somebody may ask for them.
 * Thousands of texts would lie in the memory of all windows otherwise, of which most never show one.
 */
function addPalettesLater({ sidebar, editor }: EditorUi, addShapes: () => Promise<void>): void {
  if (!sidebar) return;
  let loading: Promise<void> | null = null;
  const load = async (): Promise<void> => {
    const known = paletteFamilies.length;
    await Promise.all([keepTrying(() => import('../palettes/library')), loadShapeTexts(), addShapes()]);
    sidebar.loadFamilies = () => null;
    sidebar.addFamilies(paletteFamilies.slice(known));
  };
  sidebar.loadFamilies = () => {
    loading ??= load();
    return loading;
  };
  const look = (): void => {
    if (![...editor.graph.view.states.map.values()].some(({ style }) => hasSpecialShape(style))) return;
    editor.removeListener(look);
    sidebar.loadFamilies();
  };
  // Plug-ins may add any of them
  if (sidebar.isExpectingQuestions || qzSettings.settings?.plugins?.length || sidebar.isMissingLibraries()) {
    sidebar.loadFamilies();
  } else {
    editor.addListener('fileLoaded', look);
    look();
  }
}

/** Pictures in the sidebar that were drawn without the library are made once more with it. */
function waitForShapes(addShapes: () => Promise<void>): void {
  const { drawOrWait } = qzStencilRegistry;
  qzStencilRegistry.drawOrWait = (draw, retry) => {
    const request = requestFor;
    let isMissing = false;
    requestFor &&= () => {
      isMissing = true;
    };
    try {
      const drawn = drawOrWait(draw, retry);
      if (!isMissing || drawn === null) return drawn;
    } finally {
      requestFor = request;
    }
    addShapes().then(retry);
    return null;
  };
}

/**
 * Shapes for special fields are many, and most windows never show one: they come when a cell needs them. A document that
 * names such shapes is shown once these are there, not with boxes in their places.
 */
export function addShapeLibrary(ui: EditorUi): void {
  const { diagramContainer, editor } = ui;
  const { graph } = editor;
  const lacking = new Set<qzGraph>([graph]);
  let loading: Promise<void> | null = null;
  const load = async (): Promise<void> => {
    await keepTrying(loadShapes);
    requestFor = null;
    editor.removeListener(showWhole);
    for (const source of [editor, graph.model]) source.removeListener(lookAtPages);
    for (const other of lacking) redrawUnknownShapes(other);
    lacking.clear();
    // Only now is it known what can be set for such a shape
    if (graph.getSelectionCells().some(cell => hasSpecialShape(graph.getCurrentCellStyle(cell)))) ui.format?.refresh();
  };
  const addShapes = (): Promise<void> => {
    loading ??= load();
    return loading;
  };
  requestFor = other => {
    lacking.add(other);
    addShapes();
  };
  waitForShapes(addShapes);

  /** Nobody has asked for the cells of other pages yet, but these may be exported. */
  const lookAtPages = (): void => {
    if (ui.pages && ui.pages.length > 1) addShapes();
  };
  graph.model.addListener(qzEvent.CHANGE, lookAtPages);
  for (const name of ['fileLoaded', 'pagesPatched']) editor.addListener(name, lookAtPages);

  const showWhole = (): void => {
    if (!hasUnknownShapes(ui)) return;
    diagramContainer.classList.add('geWaitingForShapes');
    const show = (): void => {
      redrawUnknownShapes(graph);
      diagramContainer.classList.remove('geWaitingForShapes');
    };
    loadShapes().then(show, show);
  };
  whenStencilsComeLate(() => whenStill(graph, () => graph.refresh()));
  editor.addListener('fileLoaded', showWhole);
  showWhole();
  lookAtPages();
  if ([...graph.view.states.map.values()].some(({ style }) => needsLibrary(style))) addShapes();
  // Once the window is painted
  whenIdle(() => {
    addPalettesLater(ui, addShapes);
    // The page around an editor may ask for a picture as soon as it has sent a diagram
    if (urlParams.embed === '1') addShapes();
  }, 1000);
}
