/*
 * Fills the menus that align, distribute, layer and lay out cells, along with one for tables and
 * one for the language of labels. The window's graph and model are captured once, when `Menus` is
 * constructed; selection, layers and locks are read each time a menu is filled, so items show the
 * state of that moment. A layout item takes its description from `layoutGroups`, has
 * `createArrangement` turn it into a chain of steps, and hands the chain to `executeLayouts`.
 */
import { qzBesideOthersLayout } from '../../../core/layout/qzBesideOthersLayout';
import { qzBranchLabelsLayout } from '../../../core/layout/qzBranchLabelsLayout';
import { qzClearEdgesLayout } from '../../../core/layout/qzClearEdgesLayout';
import type { qzGraphLayout } from '../../../core/layout/qzGraphLayout';
import { qzLooseEdgesLayout } from '../../../core/layout/qzLooseEdgesLayout';
import { qzNamedShapesLayout } from '../../../core/layout/qzNamedShapesLayout';
import { qzConstants } from '../../../core/util/qzConstants';
import type { qzPopupMenu } from '../../../core/util/qzPopupMenu';
import { qzResources } from '../../../core/util/qzResources';
import { Graph } from '../../graph';
import type { LayoutDescription } from '../../graph/arranging/layouts';
import { Editor } from '../Editor';
import { defineMenus } from './defineMenus';

const { ALIGN_BOTTOM, ALIGN_CENTER, ALIGN_LEFT, ALIGN_MIDDLE, ALIGN_RIGHT, ALIGN_TOP } = qzConstants;

/**
 * Each inner list becomes one block of the align menu. A value is both the argument of
 * `alignCells` and the resource key of its label, so a new one needs a text under the same key.
 */
const alignments = [
  [ALIGN_LEFT, ALIGN_CENTER, ALIGN_RIGHT],
  [ALIGN_TOP, ALIGN_MIDDLE, ALIGN_BOTTOM],
];

/** Whoever has put branches into another order wants them to stay so. */
const tree = { edgeRouting: false, allTrees: true, keepsOrder: true };

/** The automatic layouts by their names, in the groups in which menus show them. */
export const layoutGroups: Record<string, LayoutDescription>[] = [
  {
    horizontalFlow: {
      layout: 'qzHierarchicalLayout',
      config: { orientation: qzConstants.DIRECTION_WEST, wrapsParts: true },
    },
    verticalFlow: {
      layout: 'qzHierarchicalLayout',
      config: { orientation: qzConstants.DIRECTION_NORTH, wrapsParts: true },
    },
  },
  {
    horizontalTree: { layout: 'qzCompactTreeLayout', config: { ...tree, horizontal: true } },
    verticalTree: { layout: 'qzCompactTreeLayout', config: { ...tree, horizontal: false } },
    orgChart: {
      layout: 'qzOrgChartLayout',
      // Arrowheads need half of the space between neighbours.
      config: { branchOptimizer: 7, parentChildSpacing: 40, siblingSpacing: 30, keepsOrder: true },
    },
    radialTree: { layout: 'qzRadialTreeLayout', config: { autoRadius: true, allTrees: true } },
  },
  {
    organic: { layout: 'qzFastOrganicLayout' },
    circle: { layout: 'qzCircleLayout' },
  },
];

/** The steps of a layout of the menu. Flows mind names beside shapes, and all edges, themselves. */
export function createArrangement(graph: Graph, description: LayoutDescription, fields: object = {}): qzGraphLayout[] {
  // `createLayouts` works on lists; one description goes in, so the first result is the layout.
  const [layout] = graph.createLayouts([description]) as qzGraphLayout[];
  // The fields go on the layout itself before it is wrapped, so they can't set anything on the
  // steps around it.
  Object.assign(layout, fields);
  const last = [new qzLooseEdgesLayout(graph), new qzBranchLabelsLayout(graph)];
  // A flow gives three steps: the wrapped layout, then the two in `last`.
  if (description.layout === 'qzHierarchicalLayout') return [new qzBesideOthersLayout(graph, [layout]), ...last];
  // Wrapping goes from the inside out. For `circle`, the layout sits in `qzNamedShapesLayout`, and
  // that in `qzBesideOthersLayout`; with the clearing of edges and the two in `last`, this makes
  // four steps.
  const named = new qzNamedShapesLayout(graph, [layout]);
  return [new qzBesideOthersLayout(graph, [named]), new qzClearEdgesLayout(graph), ...last];
}

// The callback runs inside the constructor of `Menus`, so the window must already have its editor
// and graph by then.
defineMenus(menus => {
  const ui = menus.editorUi;
  const { graph } = ui.editor;
  const { model } = graph;
  // A function rather than a value, so that each opening asks the graph again.
  const isEnabled = (): boolean => graph.isEnabled();

  return {
    align: (menu, parent) => {
      for (const group of alignments) {
        for (const align of group) {
          menu.addItem(qzResources.get(align), null, () => graph.alignCells(align), parent);
        }
        menu.addSeparator(parent);
      }
    },

    distribute: (menu, parent) => {
      // The outermost two stay where they are.
      const isPossible = graph.getSelectionCount() > 2;
      // The word is the resource key of the label and also decides the argument: "horizontal"
      // passes true, "vertical" false.
      for (const direction of ['horizontal', 'vertical']) {
        const distribute = (): unknown => graph.distributeCells(direction === 'horizontal');
        // With two cells selected both items are there but disabled; the third cell enables them.
        menu.addItem(qzResources.get(direction), null, distribute, parent, null, isPossible);
      }
    },

    /** The layers as they lie, the topmost first. That of the selection is marked. */
    moveToLayer: (menu, parent) => {
      const current = graph.getLayerForCells(graph.getSelectionCells());
      const layers = model.getChildren(model.getRoot()) ?? [];
      // `toReversed` makes a copy. `reverse` would turn round the list that `getChildren` has
      // returned.
      for (const layer of layers.toReversed()) {
        const label = graph.convertValueToString(layer) || qzResources.get('background');
        const move = (): void => {
          const whole = graph.getCompositeParents(graph.getSelectionCells());
          // The offsets are zero, so the cells change their layer without being shifted.
          const moved = graph.moveCells(whole, 0, 0, false, layer);
          // The next key must not change what a hidden layer hides
          graph.setSelectionCells(moved.filter(cell => graph.isCellShown(cell)));
        };
        const isFree = isEnabled() && !graph.isCellLocked(layer);
        const item = menu.addItem(label, null, move, parent, null, isFree);
        // The lock goes first: a locked layer that also holds the selection shows the lock, not
        // the checkmark.
        if (graph.isCellLocked(layer)) menu.addCheckmark(item, Editor.lockedImage);
        else if (layer === current) menu.addCheckmark(item, Editor.checkmarkImage);
      }
    },

    layout: (menu, parent) => {
      for (const group of layoutGroups) {
        for (const [name, description] of Object.entries(group)) {
          // Layouts are left out unless their class is listed in `Graph.layoutNames`, which is
          // looked up at each opening.
          if (!Graph.layoutNames.includes(description.layout)) continue;
          // The steps are built when the item is chosen, inside `tryAndHandle`, so an error in
          // building them is handled like one in running them.
          const run = (): void => ui.tryAndHandle(() => ui.executeLayouts(createArrangement(graph, description)));
          menu.addItem(qzResources.get(name), null, run, parent, null, isEnabled());
        }
        menu.addSeparator(parent);
      }
    },

    table: (menu, parent) => menus.addInsertTableCellItem(menu, parent),

    /** In which of the languages that its labels have the diagram is shown. */
    diagramLanguage: (menu: qzPopupMenu, parent) => {
      const addLanguage = (label: string, language: string | null): void => {
        const show = (): void => {
          // Both settings are static, so they belong to `Graph` as a whole and not to this
          // diagram. `refresh` then applies them to this window's graph.
          Graph.diagramLanguage = language;
          Graph.translateDiagram = language !== null;
          graph.refresh();
        };
        const item = menu.addItem(label, null, show, parent);
        if (Graph.diagramLanguage === language) menu.addCheckmark(item, Editor.checkmarkImage);
      };
      addLanguage(qzResources.get('automatic'), null);
      menu.addSeparator(parent);
      for (const language of qzLanguages) {
        // Each language is named in itself: "es" gives "español", and the next line raises the
        // first letter to "Español".
        const name = new Intl.DisplayNames([language], { type: 'language' }).of(language) ?? language;
        addLanguage(name.charAt(0).toUpperCase() + name.slice(1), language);
      }
      menu.addSeparator(parent);
      menus.addMenuItems(menu, ['languageCode'], parent);
    },
  };
});
