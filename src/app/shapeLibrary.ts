import type { qzShape } from '../core/shape/qzShape';
import type { StyleMap } from '../core/types';
import { keepTrying } from '../core/util/keepTrying';
import { qzEvent } from '../core/util/qzEvent';
import { whenIdle } from '../core/util/whenIdle';
import type { Graph } from '../editor/graph';
import { whenStencilsComeLate } from '../editor/graph/styles/stencils';
import { paletteFamilies } from '../editor/sidebar/families';
import type { Sidebar } from '../editor/sidebar/Sidebar';
import type { EditorUi } from '../editor/ui/EditorUi';
import { offerShapeClasses } from './pluginSupport/shapeClasses';
import './sidebar/shownLibraries';
import { qzSettings } from './start/qzSettings';
import { loadShapeTexts } from './start/texts';

/** Resolves once the shapes for special fields are known. */
export const loadShapes = (): Promise<void> => import('../stencils/library').then(offerShapeClasses);

/** Looks at what is painted already: asked for their shapes, all others would be painted now. */
const hasPainted = ({ view }: Graph, test: (style: StyleMap, shape: qzShape) => boolean): boolean =>
  [...view.getStates().map.values()].some(({ style, paintedShape }) => paintedShape && test(style, paintedShape));

/** Cells of shapes that weren't known when they were drawn. */
function redrawUnknownShapes({ editor: { graph } }: EditorUi): void {
  const isOutdated = (style: StyleMap, shape: qzShape): boolean => {
    const shapeClass = graph.cellRenderer.getShape(style.shape);
    return shapeClass !== null && shape.constructor !== shapeClass;
  };
  if (hasPainted(graph, isOutdated)) graph.refresh();
}

/** Redrawing would show the label that is being typed twice. */
function redrawWhenStill(graph: Graph): void {
  if (!graph.isEditing()) {
    graph.refresh();
    return;
  }
  const redraw = (): void => {
    graph.removeListener(redraw);
    graph.refresh();
  };
  graph.addListener(qzEvent.EDITING_STOPPED, redraw);
}

function hasUnknownShapes({ editor: { graph } }: EditorUi): boolean {
  const isUnknown = ({ shape: name }: StyleMap, { stencil }: qzShape): boolean =>
    name != null && !stencil && !graph.cellRenderer.getShape(name);
  return hasPainted(graph, isUnknown);
}

/** Names such as "qzgraph.aws4.lambda": those of plain shapes have no dots. */
const hasSpecialShapes = ({ view }: Graph): boolean =>
  [...view.getStates().map.values()].some(({ style }) => String(style?.shape ?? '').includes('.'));

/** The user has chosen libraries that aren't there yet. */
const isMissingLibraries = (sidebar: Sidebar): boolean =>
  [...sidebar.getShownEntries()].some(id => id && !sidebar.getConfigurationById(id));

/**
 * Gives the sidebar the palettes for special fields, and the names of their shapes, as soon as somebody may ask for them.
 * Thousands of texts would lie in the memory of all windows otherwise, of which most never show one.
 */
function addPalettesLater({ sidebar, editor }: EditorUi, shapes: Promise<void>): void {
  if (!sidebar) return;
  let loading: Promise<void> | null = null;
  const load = async (): Promise<void> => {
    const known = paletteFamilies.length;
    await Promise.all([keepTrying(() => import('../palettes/library')), loadShapeTexts(), shapes]);
    sidebar.loadFamilies = () => null;
    sidebar.addFamilies(paletteFamilies.slice(known));
  };
  sidebar.loadFamilies = () => {
    loading ??= load();
    return loading;
  };
  const look = (): void => {
    if (!hasSpecialShapes(editor.graph)) return;
    editor.removeListener(look);
    sidebar.loadFamilies();
  };
  // Plug-ins may add any of them
  if (sidebar.isExpectingQuestions || qzSettings.settings?.plugins?.length || isMissingLibraries(sidebar)) {
    sidebar.loadFamilies();
  } else {
    editor.addListener('fileLoaded', look);
    look();
  }
}

/**
 * Shapes for special fields are many, and most windows open without them. They come into a window that stands already; a
 * document that names such shapes is shown once these are there, not with boxes in their places.
 */
export function addShapeLibrary(ui: EditorUi): void {
  const { diagramContainer, editor } = ui;
  const showWhole = (): void => {
    if (!hasUnknownShapes(ui)) return;
    diagramContainer.classList.add('geWaitingForShapes');
    const show = (): void => {
      redrawUnknownShapes(ui);
      diagramContainer.classList.remove('geWaitingForShapes');
    };
    loadShapes().then(show, show);
  };
  whenStencilsComeLate(() => redrawWhenStill(editor.graph));
  editor.addListener('fileLoaded', showWhole);
  showWhole();

  const addRest = async (): Promise<void> => {
    await keepTrying(loadShapes);
    editor.removeListener(showWhole);
    redrawUnknownShapes(ui);
  };
  // Once the window is painted
  whenIdle(() => addPalettesLater(ui, addRest()), 1000);
}
