/*
 * Fills the toolbar with the items for the diagram: panels, zoom, history, colours, edge styles,
 * fonts and insertion. The methods are mixed into `Toolbar`, whose constructor calls `init`, so
 * this module has to be loaded before a toolbar is made. Zoom events of the view lead to
 * `updateZoom`, which writes the scale into all labels gathered in `zoomLabels`. The edge
 * drop-downs build their menus from the tables below and mark the choice whose picture the button
 * wears.
 */
import { extend, feature } from '../../../core/compose';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzPopupMenu } from '../../../core/util/qzPopupMenu';
import { qzResources } from '../../../core/util/qzResources';
import { zoomAtSelection } from '../zoomAtSelection';
import { Toolbar, type ToolbarItem } from './Toolbar';

const zoomLevels = [25, 50, 75, 100, 125, 150, 200, 300, 400];

/** The choices for new and selected edges: the icon, the tooltip, and the values of the style keys in this order. */
const edgeStyleKeys = ['edgeStyle', 'elbow', 'curved', 'noEdgeStyle'];
/**
 * Values pair with `edgeStyleKeys` by position: `verticalelbow` stands for
 * edgeStyle=elbowEdgeStyle and elbow=vertical, with null for the other two. The sprite name also
 * serves to find the present choice, so it must be unique within a table.
 */
const edgeStyles: [sprite: string, tooltip: string, values: (string | null)[]][] = [
  ['straight', 'straight', ['none', null, null, null]],
  ['orthogonal', 'orthogonal', ['orthogonalEdgeStyle', null, null, null]],
  ['horizontalelbow', 'vertical', ['elbowEdgeStyle', null, null, null]],
  ['verticalelbow', 'horizontal', ['elbowEdgeStyle', 'vertical', null, null]],
  ['horizontalisometric', 'verticalIsometric', ['isometricEdgeStyle', null, null, null]],
  ['verticalisometric', 'horizontalIsometric', ['isometricEdgeStyle', 'vertical', null, null]],
  ['curved', 'curved', ['orthogonalEdgeStyle', null, '1', null]],
  ['entity', 'entityRelation', ['entityRelationEdgeStyle', null, null, null]],
];
/**
 * One value each, since this menu is made with `shape` as its single key.
 */
const edgeShapes: [sprite: string, tooltip: string, values: (string | null)[]][] = [
  ['connection', 'line', [null]],
  ['linkedge', 'doubleLine', ['link']],
  ['arrow', 'arrow', ['flexArrow']],
  ['simplearrow', 'simpleArrow', ['arrow']],
];

const items = feature<Toolbar>()({
  /** The items of the diagram. Themes replace them. */
  init(): void {
    this.addPanelItems();
    this.addZoomItems();
    this.addSeparator();
    this.addItems(['undo', 'redo']);
    // Takes whatever the container holds by now, up to undo and redo, as the part that stays while
    // a label is edited. An item added above this line stays in place, one added below it gives
    // way to the text items.
    this.staticElements.push(...this.container.children);
    this.addItems(['delete']);
    this.addSeparator();
    this.addItems(['toFront', 'toBack']);
    this.addSeparator();
    this.addItems(['fillColor', 'strokeColor', 'shadow']);
    this.addSeparator();
    this.edgeShapeMenu = this.addEdgeMenu('connection', 'connection', ['shape'], edgeShapes, false);
    this.edgeStyleMenu = this.addEdgeMenu('orthogonal', 'waypoints', edgeStyleKeys, edgeStyles, true);
    this.addSeparator();
    this.addFontItems();
    this.addSeparator();
    const insert = this.addMenu('', qzResources.get('insert'), true, 'insert');
    // Replaces the empty label by a picture. The width comes to 42 - 10 = 32px in the compact
    // layout and 70 - 32 = 38px otherwise.
    if (insert) this.addDropDownArrow(insert, 'geSprite-insert', 42, 70);
    this.addTableDropDown();
  },

  /** Narrow windows, where the panels are mostly closed, have them at hand. */
  addPanelItems(): void {
    for (const item of this.addItems(['toggleShapes', 'format'])) item?.classList.add('geNarrowOnly');
  },

  // One set of listeners serves all labels, because `updateZoom` goes through the whole list.
  followZoom(): void {
    const { editor } = this.editorUi;
    const { graph } = editor;
    const update = (): void => this.updateZoom();
    graph.view.addListener(qzEvent.SCALE, update);
    graph.view.addListener(qzEvent.SCALE_AND_TRANSLATE, update);
    editor.addListener('resetGraphView', update);
    // Each page has a scale of its own.
    graph.addListener('viewStateChanged', update);
  },

  addZoomItems(): void {
    this.zoomMenu = this.addZoomMenu();
    this.addItems(['zoomOut', 'zoomIn']);
  },

  /** A drop-down that shows the scale of the diagram and offers others. */
  addZoomMenu(c?: HTMLElement | null): ToolbarItem {
    const { menus, editor } = this.editorUi;
    const { graph } = editor;
    const elt = this.addMenuFunction(
      '',
      qzResources.get('zoom'),
      true,
      (menu, parent) => {
        for (const level of zoomLevels) {
          // Levels are percentages and `zoomTo` takes a factor: 150 becomes 1.5.
          const zoom = (): void => zoomAtSelection(graph, () => graph.zoomTo(level / 100));
          menu.addItem(`${level}%`, null, zoom, parent);
        }
        menu.addSeparator(parent);
        menus.addMenuItems(menu, ['resetView', 'fitWindow', 'fitPage', 'customZoom'], parent);
      },
      c,
    );
    elt.classList.add('geZoomMenu');
    // Has to come before the push: afterwards the list is never empty, and nobody would listen to
    // the view. Further zoom menus, such as one in another container, just join the list.
    if (!this.zoomLabels.length) this.followZoom();
    // The inner label is kept rather than the button, as writing the button's text would wipe out
    // its arrow.
    this.zoomLabels.push(elt.querySelector('.geLabelText')!);
    this.updateZoom();
    return elt;
  },

  /** Shows the scale of the diagram. */
  updateZoom(): void {
    // Rounded to whole percents, so a scale of 0.333 reads 33%.
    const text = `${Math.round(this.editorUi.editor.graph.view.scale * 100)}%`;
    for (const label of this.zoomLabels) label.textContent = text;
  },

  /** A drop-down for the style of new edges and of the selected ones. */
  addEdgeMenu(
    sprite: string,
    tooltip: string,
    keys: string[],
    choices: typeof edgeStyles,
    reset: boolean,
  ): ToolbarItem {
    const fill = (menu: qzPopupMenu): void => {
      const { menus } = this.editorUi;
      for (const [name, label, values] of choices) {
        const icon = `geIcon geSprite geSprite-${name}`;
        const item = menus.edgeStyleChange(menu, qzResources.get(label), keys, values, icon, null, reset);
        // The button shows the present choice
        menus.showPresent(menu, item, elt.firstElementChild!.classList.contains(`geSprite-${name}`));
      }
    };
    const elt = this.addMenuFunction('', qzResources.get(tooltip), false, fill);
    this.addDropDownArrow(elt, `geSprite-${sprite}`, 42, 70);
    return elt;
  },
});

type Items = typeof items;
declare module './Toolbar' {
  interface Toolbar extends Items {}
}
extend(Toolbar, items);
