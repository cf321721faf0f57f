/*
 * Adds the sections of `ArrangePanel` that mostly offer named actions: buttons for the layers,
 * entries for grouping and sizes, and a list of resets. Labels, shortcuts and availability are
 * taken from the actions when the panel is built, and the callbacks pass the event on to them. A
 * name without an action gets no icon button.
 */
import { extend, feature } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import { ArrangePanel } from './ArrangePanel';

/** Actions, with the resource keys of their entries. */
const resets: [action: string, label: string][] = [
  ['clearWaypoints', 'waypoints'],
  ['clearAnchors', 'connectionPoints'],
];

const commands = feature<ArrangePanel>()({
  /** Which cells lie above others. */
  addLayerOps(container: HTMLElement): HTMLElement {
    this.addIconButtons(container, ['toFront', 'bringForward', 'sendBackward', 'toBack']);
    return container;
  },

  /** Small buttons for commands; those that aren't available stay in their places. */
  addIconButtons(container: HTMLElement, names: string[]): void {
    const { actions, toolbar } = this.editorUi;
    const row = this.createRow();
    for (const name of names) {
      const action = actions.get(name);
      if (!action) continue;
      const tooltip = action.shortcut ? `${action.label} (${action.shortcut})` : action.label;
      const sprite = `geSprite-${name.toLowerCase()}`;
      const button = toolbar!.addButton(sprite, tooltip, (event: MouseEvent) => action.funct(event, event), row);
      button.setEnabled(action.isEnabled());
    }
    this.styleButtons([...row.children] as HTMLElement[]);
    container.append(row);
  },

  /** What cells do with each other. */
  addGroupOps(container: HTMLElement): HTMLElement {
    const ui = this.editorUi;
    const { graph } = ui.editor;
    const { vertices, edges, row, cell } = this.selection;
    this.addActions(container, ['group', 'ungroup']);
    this.addActions(container, ['removeFromGroup']);
    if (!cell && !row) this.addActions(container, ['copySize', 'pasteSize', 'swap']);
    this.addResets(container);
    const lock = this.addAction(container, 'lockUnlock');
    // The entry names what a press will do: with the action selected it reads "unlock", otherwise
    // "lock".
    if (lock)
      lock.textContent = qzResources.get(this.editorUi.actions.get('lockUnlock')!.isSelected() ? 'unlock' : 'lock');
    // A function, so that `vertices[0]` is read only after the check below has found exactly one
    // vertex and no edge.
    const hasNeighbours = (): boolean => graph.getOpposites(graph.getEdges(vertices[0]), vertices[0]).length > 0;
    if (vertices.length === 1 && edges.length === 0 && hasNeighbours()) this.addActions(container, ['explore']);
    container.hidden = !container.hasChildNodes();
    return container;
  },

  /** A list that works as a menu: it always goes back to its first entry. */
  addResets(container: HTMLElement): void {
    const { actions } = this.editorUi;
    // Unlike the icon buttons, unavailable resets are left out, and without any the whole list is.
    const available = resets.filter(([name]) => actions.get(name)?.isEnabled());
    if (available.length === 0) return;
    const select = document.createElement('select');
    select.ariaLabel = qzResources.get('reset');
    // The first entry serves as the caption of the list. It is selected from the start, so
    // choosing it again fires no change.
    for (const [name, key] of [['reset', 'reset'], ...available]) {
      const label = qzResources.get(key);
      const option = new Option(label, name);
      const shortcut = actions.get(name)?.shortcut;
      option.title = shortcut ? `${label} (${shortcut})` : label;
      select.append(option);
    }
    select.addEventListener('change', event => {
      // The value has to be read before the list goes back. Staying on the chosen entry would keep
      // a second choice of it from firing a change; setting the value from code fires none.
      const { value } = select;
      select.value = 'reset';
      actions.get(value)?.funct(event, event);
    });
    container.append(select);
  },
});

type Commands = typeof commands;
declare module './ArrangePanel' {
  interface ArrangePanel extends Commands {}
}
extend(ArrangePanel, commands);
