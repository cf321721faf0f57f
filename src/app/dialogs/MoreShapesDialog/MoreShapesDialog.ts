/*
 * Lists the shape libraries with checkboxes, a filter field and a preview, and shows the checked
 * ones in the sidebar when the user applies the choice. Until then the boxes alone hold the
 * choice, so cancelling changes nothing in the sidebar. The filter merely hides rows: a hidden
 * library keeps its check mark and is applied with the rest. The caller opens the container, then
 * calls init, and calls destroy on closing, because the preview may still be adding palettes.
 */
import { qzResources } from '../../../core/util/qzResources';
import { isNamed } from '../../../editor/sidebar/libraryFilter';
import { createDialogButton, createDialogTitle, placeCancel } from '../../../editor/ui/dialogParts';
import { Editor } from '../../../editor/ui/Editor';
import type { App } from '../../App/App';
import { qzSettings } from '../../start/qzSettings';
import { scratchpadTitle } from '../../storage/localDocuments';
import { type LibrarySection, listLibraries, type OfferedLibrary } from './offeredLibraries';
import { PalettePreview } from './PalettePreview';
import '../../sidebar/shownLibraries';

/** Lets the user choose the shape libraries of the sidebar. */
export class MoreShapesDialog {
  readonly container = document.createElement('div');
  private readonly filter = document.createElement('input');
  private readonly list = document.createElement('div');
  private readonly boxes = new Map<string, HTMLInputElement>();
  /** What each row is found by. */
  private readonly names = new Map<HTMLElement, string>();
  private readonly preview: PalettePreview;
  private readonly remember: HTMLInputElement;
  private readonly titles: HTMLInputElement;
  /** In themes with few menus, the dialog also offers the search and the scratchpad. */
  private readonly hasTools: boolean;

  constructor(private readonly app: App) {
    // The action that opens this dialog is offered only where there is a sidebar.
    const sidebar = app.sidebar!;
    this.hasTools = Editor.themes.includes(Editor.currentTheme);
    this.preview = new PalettePreview(sidebar);
    this.container.className = 'geMoreShapesDialog';
    this.filter.type = 'text';
    this.filter.placeholder = this.filter.ariaLabel = qzResources.get('findLibrary');
    this.filter.addEventListener('input', () => this.applyFilter());
    this.list.className = 'geLibraryList';
    this.fillList();

    const choice = document.createElement('div');
    choice.className = 'geLibraryChoice';
    const column = document.createElement('div');
    column.append(this.filter, this.list);
    choice.append(column, this.preview.element);

    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    const options = document.createElement('div');
    options.className = 'geDialogOptions';
    this.titles = app.addCheckbox(options, qzResources.get('shapeTitles'), sidebar.sidebarTitles, false, true);
    this.remember = app.addCheckbox(options, qzResources.get('rememberThisSetting'), true, false, true);
    const apply = createDialogButton(qzResources.get('apply'), () => this.apply());
    apply.classList.add('gePrimaryBtn');
    const cancel = createDialogButton(qzResources.get('cancel'), () => app.hideDialog(true));
    buttons.append(options, ...placeCancel(cancel, apply));
    this.container.append(createDialogTitle(qzResources.get('moreShapes')), choice, buttons);
  }

  /** Call it once the dialog is shown. */
  init(): void {
    this.filter.focus();
    // Previews the first library as if the pointer had entered its row, so the dialog doesn't
    // start with an empty preview.
    this.list.querySelector<HTMLElement>('label')?.dispatchEvent(new Event('pointerenter'));
  }

  /** Call it when the dialog is closed. */
  destroy(): void {
    this.preview.clear();
  }

  private fillList(): void {
    const sections = listLibraries(this.app.sidebar!, this.hasTools);
    this.list.replaceChildren(...sections.map(section => this.createSection(section)));
  }

  private createSection({ title, libraries }: LibrarySection): HTMLElement {
    const section = document.createElement('section');
    const heading = document.createElement('h3');
    heading.textContent = title;
    section.append(heading, ...libraries.map(library => this.createRow(library)));
    return section;
  }

  private createRow({ id, title, names = '' }: OfferedLibrary): HTMLElement {
    const row = document.createElement('label');
    // Custom libraries come without further names. The empty default keeps the word "undefined"
    // out of the text that is searched.
    this.names.set(row, `${title} ${names}`);
    const box = document.createElement('input');
    box.type = 'checkbox';
    // If the list is filled again, the earlier box of a library decides, so a choice not yet
    // applied is kept. The first time, the sidebar decides.
    box.checked = this.boxes.get(id)?.checked ?? this.app.sidebar!.isEntryVisible(id);
    this.boxes.set(id, box);
    row.append(box, title);
    const show = (): void => this.showPreview(row, id);
    row.addEventListener('pointerenter', show);
    // Gives the preview to those who move through the boxes with the keyboard.
    box.addEventListener('focus', show);
    return row;
  }

  private showPreview(row: HTMLElement, id: string): void {
    // Entering the active row again would clear its preview and start drawing it anew.
    if (row.classList.contains('geActive')) return;
    this.list.querySelector('.geActive')?.classList.remove('geActive');
    row.classList.add('geActive');
    this.preview.show(id);
  }

  private applyFilter(): void {
    const terms = this.filter.value;
    for (const section of this.list.children) {
      const rows = [...section.querySelectorAll('label')];
      for (const row of rows) row.hidden = !isNamed(this.names.get(row)!, terms);
      // Hides the heading along with its last row.
      (section as HTMLElement).hidden = rows.every(row => row.hidden);
    }
    // The preview stays while its row is still in view. Otherwise the first row left takes over,
    // and if none is left the old preview remains.
    if (this.list.querySelector('label.geActive:not([hidden])')) return;
    this.list.querySelector('label:not([hidden])')?.dispatchEvent(new Event('pointerenter'));
  }

  private apply(): void {
    const { app, hasTools } = this;
    const sidebar = app.sidebar!;
    const remember = this.remember.checked;
    app.hideDialog();
    const chosen = new Set([...this.boxes].filter(([, box]) => box.checked).map(([id]) => id));
    if (hasTools) {
      // The tools are not libraries, so they are taken out of the set before the rest goes to the
      // sidebar. The delete also tells whether the box was checked: true with no scratchpad open
      // differs, so it is toggled; true with one open does not.
      if (chosen.delete(scratchpadTitle) !== !!app.scratchpad) app.toggleScratchpad();
      const isSearched = chosen.delete('search');
      sidebar.showPalette('search', isSearched);
      // Takes effect for this session in any case, and is saved only if the user wants it
      // remembered.
      qzSettings.settings.search = isSearched;
      if (remember) qzSettings.save();
    }
    // Has to be looked up before showEntries, after which the chosen libraries are visible and
    // none would count as new.
    const added = [...chosen].find(id => !sidebar.isEntryVisible(id));
    // The sidebar takes the ids as one text: general and clipart become "general;clipart".
    sidebar.showEntries([...chosen].join(';'), remember, true);
    app.setSidebarTitles(this.titles.checked, remember);
    if (added) this.openLibrary(added);
  }

  /** Shows where a library has come: others above and below it may fill the sidebar. */
  private openLibrary(id: string): void {
    const sidebar = this.app.sidebar!;
    // A library without a configuration, or without parts, is opened by its id alone. Otherwise
    // its first part is named too: prefix "a" and parts "b" and "c" give "ab".
    const { prefix = '', libs } = sidebar.getConfigurationById(id) ?? {};
    sidebar.openLibraries([{ id, lib: libs && prefix + libs[0] }]);
  }
}
