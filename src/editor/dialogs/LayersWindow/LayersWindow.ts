/*
 * Shows the page's layers as rows and builds these anew from the model at each refresh. Row
 * controls and footer commands change the model, whose events lead through update() back to
 * refresh(). Two things hold a refresh back: update() skips it while the window is hidden or a
 * name is being typed, and refresh() itself postpones it while a row is pressed. Model order runs
 * from the bottom layer up and the list from the top down, so positions are converted between
 * them.
 */
import copyIcon from '@tabler/icons/outline/copy.svg?raw';
import eyeIcon from '@tabler/icons/outline/eye.svg?raw';
import eyeOffIcon from '@tabler/icons/outline/eye-off.svg?raw';
import lockIcon from '@tabler/icons/outline/lock.svg?raw';
import lockOpenIcon from '@tabler/icons/outline/lock-open-2.svg?raw';
import plusIcon from '@tabler/icons/outline/plus.svg?raw';
import mergeIcon from '@tabler/icons/outline/stack-pop.svg?raw';
import insertIcon from '@tabler/icons/outline/transfer-in.svg?raw';
import trashIcon from '@tabler/icons/outline/trash.svg?raw';
import { qzCell } from '../../../core/model/qzCell';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzEventSource } from '../../../core/util/qzEventSource';
import { qzResources } from '../../../core/util/qzResources';
import type { Graph } from '../../graph';
import type { EditorUi } from '../../ui/EditorUi';
import { createIconButton } from '../iconButton';
import { ToolWindow } from '../ToolWindow';
import { editText } from './editText';
import {
  addLayer,
  duplicateLayer,
  getCurrentLayer,
  getLayerName,
  getLayers,
  mergeDown,
  moveLayer,
  removeLayer,
  selectLayer,
  toggleLocked,
} from './layerCommands';
import { installLayerDragging } from './layerDragging';

/** Lists the layers of the page, the topmost first. Commands below the list work on the current layer. */
export class LayersWindow extends ToolWindow {
  /**
   * Holds the rows of the last refresh, topmost layer first. refresh() uses it to find the row
   * with the keyboard, renameLayer() to find the name to edit.
   */
  readonly layerDivs = new Map<qzCell, HTMLElement>();
  layerCount = 0;
  /** Opens the menu that moves the selected shapes to a layer. */
  readonly insertLink: HTMLButtonElement;

  private readonly graph: Graph;
  private readonly list = document.createElement('div');
  private readonly buttons: Record<'add' | 'duplicate' | 'merge' | 'remove', HTMLButtonElement>;
  /**
   * While this is set, events must not rebuild the list, or the element in which the user types
   * would be lost.
   */
  private isRenaming = false;
  private isPressed = false;
  /** The list was to be refreshed while a row was pressed. */
  private isStale = false;
  /**
   * A field instead of a method, so that adding and removing the listener use the same function
   * and `this` stays bound.
   */
  private readonly update = (): void => {
    if (this.window.isVisible() && !this.isRenaming) this.refresh();
  };

  constructor(editorUi: EditorUi, x: number, y: number, width: number, height: number) {
    super(editorUi, qzResources.get('layers'), x, y, width, height, {
      minimumSize: [200, 120],
      // Runs long after the constructor, when the graph and the editor are set. Without it,
      // sources that outlive the window would go on calling update().
      onDestroy: () => {
        for (const [source] of this.getSources()) source.removeListener(this.update);
      },
    });
    this.graph = editorUi.editor.graph;
    const { graph, list, content } = this;
    content.classList.add('geLayersWindow');
    list.className = 'geLayers';
    const createCommand = (
      icon: string,
      key: string,
      run: (graph: Graph, layer: qzCell) => qzCell,
    ): HTMLButtonElement =>
      createIconButton(icon, qzResources.get(key), () => {
        const current = getCurrentLayer(graph);
        if (!current) return;
        // Gives the layer to go on with: the copy, the layer below, or a neighbor of the removed
        // one.
        const next = run(graph, current);
        selectLayer(graph, next);
        // Model events fired before the selection changed, so a list they refreshed still marks
        // the former layer.
        this.refresh();
        // When refresh() has moved the keyboard into the list, the focused name speaks for itself.
        if (!list.contains(document.activeElement)) editorUi.announce(getLayerName(graph, next));
      });
    this.insertLink = createIconButton(insertIcon, qzResources.get('moveSelectionTo'), event =>
      this.showMoveMenu(event),
    );
    this.insertLink.ariaHasPopup = 'menu';
    // `detail` counts clicks and is 0 when the keyboard pressed the button.
    this.buttons = {
      add: createIconButton(plusIcon, qzResources.get('addLayer'), event => this.addLayer(event.detail > 0)),
      duplicate: createCommand(copyIcon, 'duplicateLayer', duplicateLayer),
      merge: createCommand(mergeIcon, 'mergeDown', mergeDown),
      remove: createCommand(trashIcon, 'removeLayer', removeLayer),
    };
    const footer = document.createElement('div');
    footer.className = 'geLayerCommands';
    footer.append(this.insertLink, ...Object.values(this.buttons));
    content.append(list, footer);
    installLayerDragging(list, (from, to) => {
      // Dragging counts from the top, the model from the bottom. With four layers, dropping at 0
      // gives index 3, and dropping at 3 gives index 0.
      const layers = getLayers(graph).toReversed();
      moveLayer(graph, layers[from], layers.length - 1 - to);
    });
    // A finger takes the keyboard from a name only once it has left the screen. Browsers tell of its press then.
    list.addEventListener('mousedown', () => this.keepRows());
    this.leaveKeysToCanvas();

    for (const [source, name] of this.getSources()) source.addListener(name, this.update);
  }

  /** Whatever tells that the list is out of date. */
  private getSources(): [source: qzEventSource, event: string][] {
    const { graph, editorUi } = this;
    return [
      [graph.model, qzEvent.CHANGE],
      [graph.selectionModel, qzEvent.CHANGE],
      [graph, 'enabledChanged'],
      [editorUi.editor, 'pageSelected'],
      // These may lead back to another layer
      [editorUi.editor.undoManager, qzEvent.UNDO],
      [editorUi.editor.undoManager, qzEvent.REDO],
      [this.window, qzEvent.SHOW],
    ];
  }

  /** Keeps the rows until the pointer is released: a press ends the typing of a name, but is also meant for its row. */
  private keepRows(): void {
    this.isPressed = true;
    const release = (): void => {
      window.removeEventListener('mouseup', release);
      window.removeEventListener('pointercancel', release);
      // The click comes first.
      setTimeout(() => {
        this.isPressed = false;
        // Goes through update(), so a rename begun meanwhile isn't disturbed; its end refreshes
        // the list anyway.
        if (this.isStale) this.update();
      });
    };
    // Listens on the window, since the pointer may be released outside the list.
    window.addEventListener('mouseup', release);
    window.addEventListener('pointercancel', release);
  }

  /** Lists the layers anew. What has the keyboard keeps it. */
  refresh(): void {
    // During a press this only notes that a refresh is due; otherwise it clears the note.
    this.isStale = this.isPressed;
    if (this.isStale) return;
    const { graph, list, layerDivs } = this;
    const focused = document.activeElement as HTMLButtonElement | null;
    // Must be found before the rows are replaced, because removing the focused element loses the
    // focus. Undefined if the focus is outside the list.
    const owner = [...layerDivs].find(([, row]) => row.contains(focused))?.[0];
    const layers = getLayers(graph);
    layerDivs.clear();
    this.layerCount = layers.length;
    // The map keeps the order of insertion, which becomes the order on screen.
    for (const layer of layers.toReversed()) layerDivs.set(layer, this.createRow(layer));
    list.replaceChildren(...layerDivs.values());
    const row = owner && layerDivs.get(owner);
    // Focuses the same control in the new row. If the layer is gone, there is no row and nothing
    // happens here.
    row?.querySelector<HTMLElement>(`[data-part="${focused!.dataset.part}"]`)?.focus();
    // Has to come before the next check, which asks whether the focused button has just been
    // disabled.
    this.updateCommands(layers);
    // A command that has done what it can, such as removing all layers but one, leaves the keyboard to the list.
    if (this.content.contains(focused) && focused?.disabled) {
      list.querySelector<HTMLElement>('[aria-current="true"] [data-part="name"]')?.focus();
    }
  }

  private updateCommands(layers: qzCell[]): void {
    const { graph, insertLink, buttons } = this;
    const current = getCurrentLayer(graph);
    const index = current ? layers.indexOf(current) : -1;
    const isEnabled = graph.isEnabled();
    const canChange = isEnabled && current !== null && !graph.isCellLocked(current);
    insertLink.disabled = !isEnabled || graph.isSelectionEmpty();
    buttons.add.disabled = buttons.duplicate.disabled = !isEnabled;
    // The bottom layer has index 0 and nothing to merge into. That test comes first, so
    // `layers[index - 1]` exists when its lock is checked.
    buttons.merge.disabled = !canChange || index < 1 || graph.isCellLocked(layers[index - 1]);
    buttons.remove.disabled = !canChange || layers.length < 2;
  }

  /**
   * The handlers keep the state read here, such as `isVisible`, so a row is right only until the
   * next change and must then be replaced.
   */
  private createRow(layer: qzCell): HTMLElement {
    const { graph } = this;
    const { model } = graph;
    const isEnabled = graph.isEnabled();
    const isVisible = model.isVisible(layer);
    const isLocked = graph.isCellLocked(layer);
    const name = getLayerName(graph, layer);
    const row = document.createElement('div');
    row.className = 'geLayer';
    row.classList.toggle('geHiddenLayer', !isVisible);
    row.draggable = isEnabled;
    row.ariaCurrent = String(layer === getCurrentLayer(graph));

    const eye = createIconButton(
      isVisible ? eyeIcon : eyeOffIcon,
      qzResources.get(isVisible ? 'hideIt' : 'show', [name]),
      () => model.setVisible(layer, !isVisible),
    );
    const text = document.createElement('span');
    text.className = 'geLayerName';
    text.textContent = text.title = name;
    text.role = 'button';
    text.tabIndex = 0;
    text.ariaCurrent = row.ariaCurrent;
    text.addEventListener('keydown', event => this.onRowKeyDown(event, layer));
    const lock = createIconButton(
      isLocked ? lockIcon : lockOpenIcon,
      qzResources.get(isLocked ? 'unlockLayer' : 'lockLayer', [name]),
      () => toggleLocked(graph, layer),
    );
    lock.classList.toggle('geQuietIcon', !isLocked);
    lock.disabled = !isEnabled;
    // refresh() finds the focused control again by these names.
    [eye.dataset.part, text.dataset.part, lock.dataset.part] = ['eye', 'name', 'lock'];
    row.append(eye, text, lock);

    row.addEventListener('click', event => {
      // Buttons do their own work. The name is a span, whose role doesn't make it match here, so
      // clicks on it select the layer.
      if ((event.target as Element).closest('button') || this.isRenaming) return;
      if (event.detail === 2) this.renameLayer(layer, true);
      else this.select(layer);
    });
    return row;
  }

  private select(layer: qzCell): void {
    if (!this.graph.isEnabled() || layer === getCurrentLayer(this.graph)) return;
    selectLayer(this.graph, layer);
    this.refresh();
  }

  private onRowKeyDown(event: KeyboardEvent, layer: qzCell): void {
    // The name is edited in this same element. Without this, a space would select the layer
    // instead of being typed.
    if (this.isRenaming) return;
    // Counted from the bottom, so moving up the list adds one. Moving past either end is ignored
    // by the command.
    const index = this.graph.model.getRoot().getIndex(layer);
    if (event.key === 'Enter' || event.key === ' ') this.select(layer);
    else if (event.key === 'F2') this.renameLayer(layer);
    else if (event.altKey && event.key === 'ArrowUp') this.moveLayer(layer, index + 1);
    else if (event.altKey && event.key === 'ArrowDown') this.moveLayer(layer, index - 1);
    else return;
    // Reached only by keys handled above; others, such as Tab, keep their usual effect.
    qzEvent.consume(event);
  }

  private moveLayer(layer: qzCell, index: number): void {
    if (this.graph.isEnabled()) moveLayer(this.graph, layer, index);
  }

  /** The user names a new layer at once. */
  private addLayer(isByPointer: boolean): void {
    const layer = new qzCell(qzResources.get('untitledLayer'));
    addLayer(this.graph, layer);
    // Creates the row that renameLayer() looks up; without a row it would do nothing.
    this.refresh();
    this.renameLayer(layer, isByPointer);
  }

  /** Lets the user type a layer's name in its row. After a click, the keys that follow it are for the canvas again. */
  renameLayer(layer: qzCell, isByPointer = false): void {
    const { graph } = this;
    const row = this.layerDivs.get(layer);
    const text = row?.querySelector('span');
    if (!graph.isEnabled() || !row || !text) return;
    // Otherwise dragging across the name could move the row instead of selecting text. The next
    // refresh brings a new, draggable row.
    row.draggable = false;
    this.isRenaming = true;
    editText(text, qzResources.get('layerName'), name => {
      this.isRenaming = false;
      // Null means given up or unchanged. An emptied name becomes the untitled label.
      if (name !== null) graph.cellLabelChanged(layer, name || qzResources.get('untitledLayer'));
      // Needed even if nothing has changed, as it replaces the editable element with an ordinary
      // row.
      this.refresh();
      // Comes after the refresh, which may have put the keyboard back into the list. If the user
      // has moved on to something outside this window, the focus stays there.
      if (isByPointer && this.content.contains(document.activeElement)) this.editorUi.returnFocus();
    });
  }

  private showMoveMenu(event: MouseEvent): void {
    const { graph, editorUi, insertLink } = this;
    // The same conditions disable the button, but they may have changed since the last refresh.
    if (!graph.isEnabled() || graph.isSelectionEmpty()) return;
    const { left, bottom } = insertLink.getBoundingClientRect();
    const fill = (menu: unknown, parent?: unknown): void => editorUi.menus.get('moveToLayer')?.execute(menu, parent);
    editorUi.showPopupMenu(fill, left, bottom, event, insertLink);
  }
}
