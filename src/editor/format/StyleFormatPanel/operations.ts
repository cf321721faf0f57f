import { extend, feature } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import { whenAtRest } from '../../../core/util/whenIdle';
import type { LibraryReference } from '../../sidebar';
import { StyleFormatPanel } from './StyleFormatPanel';

/** Commands for one cell, behind the entry "edit". */
const editCommands = [
  'edit',
  'copyAsText',
  'editLink',
  'editShape',
  'editImage',
  'editData',
  'copyData',
  'pasteData',
  'editConnectionPoints',
  'editGeometry',
  'editTooltip',
  'editStyle',
];
const OPEN_LIBRARY = 'openLibrary';

const operations = feature<StyleFormatPanel>()({
  addOperations(): void {
    const { cells } = this.selection;
    const panel = this.createPanel();
    if (cells.length === 1) this.addEditOps(panel);
    if (cells.length > 0) this.addStyleOps(panel);
    if (panel.hasChildNodes()) this.container.append(panel);
  },

  /** A list of what can be edited about the cell. It works as a menu: it always goes back to "edit". */
  addEditOps(container: HTMLElement): HTMLElement {
    const { actions } = this.editorUi;
    const libraries = this.findLibraries();
    const names = editCommands.filter(name => actions.get(name)?.isEnabled() ?? false);
    if (names[0] !== 'edit') names.unshift('edit');
    if (libraries) names.push(OPEN_LIBRARY);
    if (names.length < 2) return container;

    const select = document.createElement('select');
    select.ariaLabel = qzResources.get('edit');
    for (const name of names) {
      const text = qzResources.get(name);
      const option = new Option(name === 'edit' ? text : `${text}...`, name);
      const shortcut = actions.get(name)?.shortcut;
      option.title = shortcut ? `${text} (${shortcut})` : text;
      select.append(option);
    }
    select.addEventListener('change', event => {
      const { value } = select;
      select.value = 'edit';
      if (value === OPEN_LIBRARY) this.openLibraries(libraries);
      else actions.get(value)?.funct(event, event);
    });
    container.append(select);
    if (this.canCrop()) {
      const label = qzResources.get('crop');
      const button = this.createButton(`${label}...`, event => actions.get('crop')?.funct(event, event));
      button.title = label;
      this.pairButtons([select, button]);
      container.append(button);
    }
    return container;
  },

  canCrop(): boolean {
    const { cells, image } = this.selection;
    return image && this.editorUi.editor.graph.view.getState(cells[0])?.style.image != null;
  },

  /** What tells the shape of the cell; empty for one that is everywhere. */
  getShapeKey(): string {
    const { sidebar, editor } = this.editorUi;
    return sidebar?.getKeyStyle(editor.graph.model.getStyle(this.selection.cells[0])) ?? '';
  },

  /** The libraries that offer the shape of the cell: null for none, empty when they have yet to be looked up. */
  findLibraries(): LibraryReference[] | null {
    const { sidebar } = this.editorUi;
    const key = this.getShapeKey();
    if (!sidebar || !key) return null;
    // Selecting a shape mustn't wait until all libraries are registered
    if (sidebar.laterWork.size > 0 || sidebar.unknownStyles.size > 0) {
      whenAtRest(() => sidebar.getLibsForStyle(key));
      return [];
    }
    const libraries = sidebar.getLibsForStyle(key);
    if (libraries) return libraries;
    const isStencil = String(this.selection.style.shape ?? '').startsWith('qzgraph.');
    return isStencil && !sidebar.isSearchIndexLoaded() ? [] : null;
  },

  openLibraries(known: LibraryReference[] | null): void {
    const sidebar = this.editorUi.sidebar!;
    let libraries = known;
    if (!libraries?.length) {
      sidebar.updateSearchIndex();
      libraries = sidebar.getLibsForStyle(this.getShapeKey());
    }
    if (libraries?.length) sidebar.openLibraries(libraries);
    else this.editorUi.handleError({ message: qzResources.get('objectNotFound') });
  },

  /** Buttons that hand looks from cell to cell. */
  addStyleOps(container: HTMLElement): HTMLElement {
    const isOne = this.selection.cells.length === 1;
    this.addActions(container, isOne ? ['copyStyle', 'pasteStyle'] : ['pasteStyle', 'pasteData']);
    if (isOne) this.addActions(container, ['setAsDefaultStyle']);
    return container;
  },
});

type Operations = typeof operations;
declare module './StyleFormatPanel' {
  interface StyleFormatPanel extends Operations {}
}
extend(StyleFormatPanel, operations);
