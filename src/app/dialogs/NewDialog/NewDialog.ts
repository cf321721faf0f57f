/*
 * Lets the user start a diagram from the blank page, a listed template, a search result, a
 * generated diagram or a document from outside. The fetched list becomes a column of category
 * buttons; a click on one fills the grid in portions, and a click on a tile loads its diagram into
 * `selection`. From there `create` makes a file or hands the diagram to the opener. While a
 * diagram loads, `requestedTile` names it and a wish to create is just noted, to be carried out on
 * arrival. `clearGrid` resets this state, so that a late diagram is ignored. `init` needs the
 * container to have a parent already.
 */
import { qzCodec } from '../../../core/io/qzCodec';
import { qzGraphModel } from '../../../core/model/qzGraphModel';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzResources } from '../../../core/util/qzResources';
import { createDialogButton, createDialogTitle, placeCancel } from '../../../editor/ui/dialogParts';
import { Editor } from '../../../editor/ui/Editor';
import { EditorUi } from '../../../editor/ui/EditorUi';
import { Spinner } from '../../../editor/ui/Spinner';
import { App } from '../../App/App';
import { offerFreeTitle } from '../freeTitle';
import { SaveDialog } from '../SaveDialog';
import { DiagramGenerator } from './DiagramGenerator';
import { OutsideDocuments, type OutsideSources } from './OutsideDocuments';
import { readFirstPage, TemplateTile } from './TemplateTile';
import { readTemplateIndex, TagIndex, type TemplateEntry, type TemplateIndex } from './templateIndex';

/**
 * What an opener can change. A `callback` also changes the wording of the title and the button.
 * For a document from outside, `openExtDocCallback` takes precedence over `callback`. The
 * inherited sources decide whether the bar for outside documents is made.
 */
export interface NewDialogOptions extends OutsideSources {
  /** Takes the chosen diagram instead of a new file. */
  callback?: (xml: string, name: string, address: string | null, libs: string | null) => void;
  /** Opens a document of an outside source. */
  openExtDocCallback?: (address: string, info: unknown, name: string) => void;
  /** The address of the list of templates. */
  templateFile?: string;
  /** The colours of the chosen category and template. */
  leftHighlight?: string;
  rightHighlightBorder?: string;
  /** Further templates of the opener, by category. */
  customCategories?: ReadonlyMap<string, TemplateEntry[]>;
}

/** What "create" makes a diagram from. */
interface Selection {
  tile: TemplateTile;
  /**
   * Null for a document from outside, which is passed on by its address without being loaded here.
   */
  xml: string | null;
  /** The address of a document from outside. */
  outsideAddress: string | null;
}

const TILE_SIZE = 130;
const SMALL_TILE_SIZE = 100;
/**
 * Templates added to the grid at a time; further ones follow when the user scrolls near the end.
 */
const PAGE_LENGTH = 30;
const LONGEST_TITLE = 18;
/** Milliseconds after the last key until the search begins. */
const TYPING_PAUSE = 150;

/** Texts of categories whose names mean something else in other places. */
const categoryKeys: Record<string, string> = { custom: 'myTemplates' };

const capitalize = (text: string): string => text.charAt(0).toUpperCase() + text.slice(1);

/** Starts a diagram from a template or from an empty page. */
export class NewDialog {
  /** What the search finds, by the address of the list of templates. */
  static readonly tagsList = new Map<string, TagIndex>();

  readonly container = document.createElement('form');
  private readonly nameInput = document.createElement('input');
  private readonly searchInput = document.createElement('input');
  private readonly list = document.createElement('div');
  private readonly grid = document.createElement('div');
  private readonly createButton: HTMLButtonElement;
  /**
   * It serves as a lock too: while it is active, `activate` starts no other load.
   */
  private readonly spinner = new Spinner(0);
  private readonly templateFile: string;
  private readonly outside: OutsideDocuments | null;
  /**
   * Recognized by identity in `createTile`, so a copy of this entry would not get the empty
   * diagram.
   */
  private readonly blank: TemplateEntry = { url: '', title: 'blankDiagram' };
  private index: TemplateIndex = { categories: new Map(), subCategories: new Map() };
  /**
   * What the present view can show, while `tiles` holds what has been built of it so far, in the
   * same order. The length of `tiles` is therefore the position of the next portion.
   */
  private templates: TemplateEntry[] = [];
  private tiles: TemplateTile[] = [];
  /** Diagrams that were made while the dialog is open, the latest first. */
  private readonly generated: TemplateTile[] = [];
  /**
   * Also decides when scrolling loads more and how far the up and down arrows go, so it has to
   * match the tiles in the grid.
   */
  private tileSize = TILE_SIZE;
  /**
   * Null while search results are shown.
   */
  private currentEntry: HTMLElement | null = null;
  /** Where the user was before searching. */
  private lastEntry: HTMLElement | null = null;
  private selection: Selection | null = null;
  /** The template that is shown as the chosen one. */
  private shownTile: TemplateTile | null = null;
  /** The chosen template, while its diagram is still on its way. */
  private requestedTile: TemplateTile | null = null;
  /** The user has asked for a diagram of it already. */
  private createsWhenLoaded = false;

  /**
   * With `compact` there is no catalogue: the blank page is chosen from the start and the form
   * holds just the footer. Otherwise the create button stays disabled until a tile is chosen.
   */
  constructor(
    private readonly editorUi: App,
    compact: boolean,
    private readonly showName: boolean,
    private readonly options: NewDialogOptions = {},
  ) {
    this.templateFile = options.templateFile ?? `${TEMPLATE_PATH}/index.xml`;
    this.container.className = 'geNewDialog';
    if (options.leftHighlight) this.container.style.setProperty('--left-highlight', options.leftHighlight);
    if (options.rightHighlightBorder) this.container.style.setProperty('--right-border', options.rightHighlightBorder);
    this.nameInput.type = 'text';
    this.nameInput.value = editorUi.defaultFilename;
    this.createButton = createDialogButton(qzResources.get(options.callback ? 'insertDiagram' : 'create'), () => {});
    this.createButton.type = 'submit';
    this.createButton.classList.add('gePrimaryBtn');

    // Has to exist before `addCatalogue` runs, which puts its bar into the form.
    this.outside = options.recentDocsCallback || options.searchDocsCallback ? this.createOutsideDocuments() : null;
    if (compact) {
      // This tile is not put into the page. It just carries the entry that `create` reads.
      const tile = new TemplateTile(editorUi, this.blank, TILE_SIZE, () => {}, editorUi.emptyDiagramXml);
      this.selection = { tile, xml: editorUi.emptyDiagramXml, outsideAddress: null };
    } else {
      this.createButton.disabled = true;
      this.addCatalogue();
      this.loadTemplateList();
    }
    this.addFooter();
    this.container.addEventListener('submit', event => {
      // The browser would otherwise send the form and leave the page.
      event.preventDefault();
      if (!this.createButton.disabled) this.create();
    });
  }

  /** Call it once the dialog is shown. */
  init(): void {
    if (this.showName) Editor.selectFilename(this.nameInput);
    if (this.showName && this.editorUi.mode === App.MODE_BROWSER) offerFreeTitle(this.editorUi, this.nameInput);
    // There is no parent until the dialog is in place, which is why this can't happen in the
    // constructor.
    const frame = this.container.parentElement!;
    frame.addEventListener('pointerdown', () => this.editorUi.sidebar?.hideTooltip());
  }

  private addFooter(): void {
    const row = document.createElement('div');
    row.className = 'geDialogButtons';
    // Without the label the field stays out of the page but keeps the default file name, which
    // `create` still passes to the callbacks.
    if (this.showName) {
      const label = document.createElement('label');
      label.append(qzResources.get('diagramName'), this.nameInput);
      row.append(label);
    }
    const cancel = createDialogButton(qzResources.get('cancel'), () => this.editorUi.hideDialog(true));
    row.append(...placeCancel(cancel, this.createButton));
    this.container.append(row);
  }

  private addCatalogue(): void {
    const { searchInput, list, grid } = this;
    searchInput.type = 'text';
    searchInput.placeholder = searchInput.ariaLabel = qzResources.get('findTemplate');
    let timer = 0;
    const search = (): void => {
      // Enter may come while a delayed search is waiting, which would then run a second time.
      window.clearTimeout(timer);
      this.filterTemplates();
    };
    searchInput.addEventListener('keydown', event => {
      if (event.key !== 'Enter') return;
      // Enter in a text field would submit the form and so create a diagram in the middle of a
      // search.
      event.preventDefault();
      search();
    });
    searchInput.addEventListener('input', () => {
      window.clearTimeout(timer);
      // Emptying the field ends the search.
      if (searchInput.value) timer = window.setTimeout(search, TYPING_PAUSE);
      else search();
    });
    list.className = 'geTemplateCategories';
    grid.className = 'geTemplates';
    grid.addEventListener('scroll', () => {
      // More is added when less than one tile's height is left below. With tiles of 130, a visible
      // height of 400 and a content height of 1000, that begins once `scrollTop` exceeds 470.
      const isAtEnd = grid.scrollTop + grid.clientHeight > grid.scrollHeight - this.tileSize;
      if (isAtEnd && this.tiles.length < this.templates.length) this.addTemplates();
    });
    grid.addEventListener('keydown', event => this.onGridKey(event));
    const column = document.createElement('div');
    column.append(searchInput, list);
    const main = document.createElement('div');
    main.append(createDialogTitle(qzResources.get(this.options.callback ? 'insertTemplate' : 'newDiagram')), grid);
    const body = document.createElement('div');
    body.className = 'geTemplateChoice';
    body.append(column, main);
    if (this.outside) this.container.append(this.outside.bar);
    this.container.append(body);
  }

  private async loadTemplateList(): Promise<void> {
    this.spinner.spin(this.grid);
    let isOffline = false;
    try {
      const response = await fetch(this.templateFile);
      // `fetch` resolves for statuses such as 404 too, so they are turned into errors here.
      if (!response.ok) throw new Error(`${this.templateFile}: ${response.status}`);
      this.index = readTemplateIndex(await response.text(), this.templateFile);
    } catch (error) {
      // An empty page can be had without the list.
      console.warn(error);
      // `fetch` rejects with a TypeError when the network fails. A bad status throws a plain Error
      // above and leads to no message about being offline.
      isOffline = error instanceof TypeError;
    }
    this.spinner.stop();
    this.initUi();
    // Comes after `initUi`, whose click on a category empties the grid and would remove the
    // message.
    if (isOffline) this.showMessage(qzResources.get('notInOffline'));
  }

  /** Builds the list of categories. All templates together come first. */
  private initUi(): void {
    const { categories, subCategories } = this.index;
    const custom = this.options.customCategories ?? new Map<string, TemplateEntry[]>();
    const all = [...categories.values(), ...custom.values()].flat();
    // The blank page is part of this list and is counted: 75 templates give 76 here.
    const first = this.addEntryHandler('allTemplates', [this.blank, ...all]);
    for (const [category, entries] of custom) this.addEntryHandler(category, entries);
    for (const [category, entries] of categories) {
      this.addEntryHandler(category, entries);
      for (const [name, part] of subCategories.get(category) ?? []) this.addEntryHandler(category, part, name);
    }
    const generator = GENERATE_URL && !this.editorUi.isOffline() ? this.addGenerator() : null;
    // A click takes the same path as the user's, so the category is marked, its grid filled and a
    // template chosen.
    (urlParams['smart-template'] && generator ? generator : first).click();
  }

  /** A category for diagrams that are made while the dialog is open. */
  private addGenerator(): HTMLElement {
    const { generated } = this;
    let chosenBefore: TemplateTile | null = null;
    const start = (): void => {
      // Remembered when generating begins, so that `add` can tell whether the user has chosen
      // another tile in the meantime.
      chosenBefore = this.shownTile;
    };
    const add = (template: TemplateEntry, xml: string): void => {
      // The tile brings its own diagram, so there is no address it has to be fetched from.
      const tile = this.createTile(template, xml);
      generated.unshift(tile);
      // While another category is shown, the generator has no parent and this inserts nothing. The
      // tile then appears when the category is opened again, from `generated`.
      generator.element.after(tile.element);
      // Who has chosen something else meanwhile keeps that
      if (this.shownTile === chosenBefore) tile.button.click();
    };
    const returnToLatest = (): string | null => {
      generated[0]?.button.click();
      return generated[0]?.entry.title ?? null;
    };
    const generator = new DiagramGenerator(this.editorUi, start, add, returnToLatest);
    const entry = this.createEntry(this.getEntryTitle('smartTemplate'), () => {
      // Empties the grid first, since doing so later would remove the generator, and leaves no
      // templates for scrolling to add.
      this.showTemplates([]);
      this.grid.append(generator.element, ...generated.map(tile => tile.element));
      generated[0]?.button.click();
      generator.focus();
    });
    this.list.prepend(entry);
    return entry;
  }

  /** Adds a category, or a part of one, to the list. */
  private addEntryHandler(category: string, entries: TemplateEntry[], subCategory?: string): HTMLElement {
    const title = this.getEntryTitle(subCategory ?? category, entries);
    const entry = this.createEntry(title, () => this.showTemplates(entries));
    entry.classList.toggle('geSubCategory', subCategory !== undefined);
    this.list.append(entry);
    return entry;
  }

  private createEntry(title: string, show: () => void): HTMLElement {
    const entry = document.createElement('button');
    // The default type inside a form is submit, which would create a diagram.
    entry.type = 'button';
    entry.className = 'geTemplateCategory';
    entry.textContent = title;
    entry.addEventListener('click', () => {
      // A click on the open category changes nothing. Code that wants to rebuild it has to unset
      // the current entry first, as the return from outside documents does.
      if (entry === this.currentEntry) return;
      this.setCurrentEntry(entry);
      show();
    });
    return entry;
  }

  private setCurrentEntry(entry: HTMLElement | null): void {
    this.currentEntry?.removeAttribute('aria-current');
    entry?.setAttribute('aria-current', 'true');
    this.currentEntry = entry;
  }

  getEntryTitle(category: string, entries?: readonly TemplateEntry[] | null): string {
    // The check for an own property keeps a category called `constructor` from picking up an
    // inherited member. A category `custom` gets the text of `myTemplates`.
    const key = Object.hasOwn(categoryKeys, category) ? categoryKeys[category] : category;
    // A category without a text of its own falls back to its capitalized name.
    const title = qzResources.get(key, null, capitalize(category));
    // A title of 18 characters stays whole; one of 19 is cut to 18 and gets the ellipsis.
    const short = title.length > LONGEST_TITLE ? `${title.slice(0, LONGEST_TITLE)}…` : title;
    return entries ? `${short} (${entries.length})` : short;
  }

  private clearGrid(): void {
    this.grid.scrollTop = 0;
    this.grid.replaceChildren();
    this.spinner.stop();
    // A load that is still running compares its tile with this field, so it finds itself outdated
    // and leaves the new view alone.
    this.requestedTile = null;
    this.tiles = [];
    // Nobody wants what can't be seen any more.
    this.selection = null;
    // This disables the create button as well, until something in the new view is chosen.
    this.showChosen(null);
  }

  private showTemplates(entries: TemplateEntry[], small = false): void {
    this.clearGrid();
    this.templates = entries;
    // Without entries the grid stays empty and nothing is chosen.
    if (entries.length) this.addTemplates(small);
  }

  /** Adds the next templates to the grid and chooses the first of them. */
  addTemplates(small?: boolean | null): void {
    // Scrolling passes no size, so later portions get the same tiles as the first.
    if (small != null) this.tileSize = small ? SMALL_TILE_SIZE : TILE_SIZE;
    const start = this.tiles.length;
    // The end is the next multiple of 30: from 0 to 30, from 30 to 60. With 75 templates the last
    // slice simply stops at 75.
    const end = (Math.floor(start / PAGE_LENGTH) + 1) * PAGE_LENGTH;
    const added = this.templates.slice(start, end).map(entry => this.createTile(entry));
    this.tiles.push(...added);
    this.grid.append(...added.map(tile => tile.element));
    // An entry marked with `select` is preferred, but only within the portion just added.
    const first = added.find(tile => tile.entry.select) ?? added[0];
    // The last argument says that the user did not ask for this, so a failure to load is not
    // reported unless a wish to create comes meanwhile.
    if (first) this.activate(first, false, false);
  }

  private createTile(entry: TemplateEntry, xml: string | null = null): TemplateTile {
    // The blank page takes the application's empty diagram instead of being fetched by its empty
    // address.
    const ownXml = entry === this.blank ? this.editorUi.emptyDiagramXml : xml;
    const tile = new TemplateTile(this.editorUi, entry, this.tileSize, event => this.loadTooltip(tile, event), ownXml);
    tile.button.addEventListener('click', () => this.activate(tile, false));
    tile.button.addEventListener('dblclick', () => this.activate(tile, true));
    return tile;
  }

  /** Chooses a template; with `doCreate`, the diagram is made at once. */
  private activate(tile: TemplateTile, doCreate: boolean, byUser = true): void {
    // An entry's own handler replaces choosing and creating altogether. Documents from outside are
    // chosen at once by address. Other templates have to be loaded, and during a load a click on
    // another tile is ignored, while a double click on the loading one makes it create on arrival.
    if (tile.entry.onClick) tile.entry.onClick();
    else if (this.outside?.isShown) {
      this.selectElement(tile, null, tile.entry.url);
      if (doCreate) this.create();
    } else if (!this.spinner.active) void this.loadChosen(tile, doCreate, byUser);
    else if (doCreate && tile === this.requestedTile) this.createsWhenLoaded = true;
  }

  /** Fetches the diagram of a template. What the user asks for meanwhile waits for it. */
  private async loadChosen(tile: TemplateTile, doCreate: boolean, byUser: boolean): Promise<void> {
    this.spinner.spin(this.grid);
    this.requestedTile = tile;
    this.createsWhenLoaded = doCreate;
    // The tile looks chosen before `selection` changes. Until then `selection` holds the former
    // choice, and `create` therefore checks `requestedTile` first.
    this.showChosen(tile);
    // The user may go on to another category.
    const finish = (): boolean => {
      // Another view or a newer load has taken over, and the spinner may belong to that one, so it
      // is not stopped here.
      if (tile !== this.requestedTile) return false;
      this.requestedTile = null;
      this.spinner.stop();
      return tile.element.isConnected;
    };
    let xml: string;
    try {
      xml = await tile.loadXmlData();
    } catch (error) {
      if (!finish()) return;
      // Marks the former choice again. If there is none, the create button is disabled.
      this.showChosen(this.selection?.tile ?? null);
      // An automatic choice that fails stays silent, unless the user asked for its diagram in the
      // meantime.
      if (byUser || this.createsWhenLoaded) this.editorUi.handleError(error, qzResources.get('errorLoadingFile'));
      return;
    }
    if (!finish()) return;
    this.selectElement(tile, xml);
    // Reads the field and not the parameter, since the wish may have been added during the wait.
    if (this.createsWhenLoaded) this.create();
  }

  /** False for a template that is chosen already. */
  selectElement(tile: TemplateTile, xml: string | null, outsideAddress: string | null = null): boolean {
    // Loading the chosen tile once more leaves the stored diagram as it is.
    if (this.selection?.tile === tile) return false;
    this.selection = { tile, xml, outsideAddress };
    this.showChosen(tile);
    return true;
  }

  private showChosen(tile: TemplateTile | null): void {
    // Deselecting comes first, so that the same tile passed again ends up selected.
    this.shownTile?.setSelected(false);
    this.shownTile = tile;
    tile?.setSelected(true);
    this.createButton.disabled = !tile;
  }

  /** Arrow keys go through the grid. Escape closes the preview first, then the dialog. */
  private onGridKey(event: KeyboardEvent): void {
    const { sidebar } = this.editorUi;
    if (event.key === 'Escape' && sidebar?.currentElt) {
      sidebar.hideTooltip();
      // Marks the key as used, so that the same press does not close the dialog too.
      event.preventDefault();
      return;
    }
    // Keys pressed on the preview button or in the generator match no tile and keep their usual
    // effect.
    const index = this.tiles.findIndex(tile => tile.button === event.target);
    if (index < 0) return;
    // Each tile takes 8 pixels beyond its size. A grid 700 wide holds 700 / 138, so 5 columns, and
    // the down arrow goes from index 2 to 7. A grid narrower than one tile still counts as one
    // column.
    const columns = Math.max(1, Math.floor(this.grid.clientWidth / (this.tileSize + 8)));
    const steps: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -columns, ArrowDown: columns };
    // Steps beyond either end give undefined, and so do other keys, whose missing step makes the
    // index NaN.
    const next = this.tiles[index + steps[event.key]]?.button;
    if (event.key === 'Enter') this.activate(this.tiles[index], true);
    else if (next) {
      // The focus moves even if a diagram is still loading, when the click may be ignored.
      next.focus();
      next.click();
    } else return;
    event.preventDefault();
  }

  /** Shows the diagram of a template beside the button for that. */
  private async loadTooltip(tile: TemplateTile, event: MouseEvent): Promise<void> {
    const { sidebar } = this.editorUi;
    if (!sidebar || tile.loading) return;
    // Asked before hiding, because a second press of the same button should just close the
    // preview.
    const isShown = sidebar.currentElt === tile.element;
    sidebar.hideTooltip();
    if (isShown) return;
    // The position is that of the click, even if the grid scrolls while the diagram loads.
    const { right, bottom } = (event.target as Element).getBoundingClientRect();
    // Claims the preview before there is one. If another tile claims it during the wait,
    // `isWanted` turns false and the late diagram is dropped.
    sidebar.currentElt = tile.element;
    tile.loading = true;
    const isWanted = (): boolean => sidebar.currentElt === tile.element && tile.element.isConnected;
    try {
      const xml = await tile.loadXmlData();
      if (isWanted()) this.showTooltip(tile, xml, new qzPoint(right, bottom));
    } catch (error) {
      if (!isWanted()) return;
      // Gives up the claim, since the next press would otherwise be taken for closing a preview
      // and not try again.
      sidebar.currentElt = null;
      this.editorUi.handleError(error);
    } finally {
      tile.loading = false;
    }
  }

  private showTooltip(tile: TemplateTile, xml: string, place: qzPoint): void {
    // Data without a readable first page gets no preview.
    const node = readFirstPage(xml);
    if (!node) return;
    // The preview is decoded into a model of its own, so the open diagram is not touched.
    const model = new qzGraphModel();
    new qzCodec(node.ownerDocument).decode(node, model);
    // In a window of 1200 by 700 the limits are 1000 by 580: the width hits its maximum, the
    // height leaves a margin of 120.
    const [width, height] = [Math.min(1000, innerWidth - 120), Math.min(800, innerHeight - 120)];
    const { sidebar } = this.editorUi;
    const title = tile.button.title;
    const choose = (): void => tile.button.click();
    const layers = model.getChildren(model.getRoot()) ?? [];
    sidebar!.createTooltip(tile.element, layers, width, height, title, true, place, true, choose);
    // The size has to be known for this, so it follows the creation of the tooltip.
    this.keepInWindow(sidebar!.tooltip!);
  }

  private keepInWindow({ style, offsetLeft, offsetTop, offsetWidth, offsetHeight }: HTMLElement): void {
    // A tooltip 400 wide at 900 in a window of 1200 moves to 792. If it is wider than the window,
    // the outer maximum wins and its left edge stays visible at 8. All sizes were read before the
    // first style changes.
    style.left = `${Math.max(8, Math.min(offsetLeft, innerWidth - offsetWidth - 8))}px`;
    style.top = `${Math.max(8, Math.min(offsetTop, innerHeight - offsetHeight - 8))}px`;
  }

  /** Shows what the typed words find; without any, the category from before. */
  filterTemplates(): void {
    const text = this.searchInput.value.trim();
    if (!text) {
      this.resetTemplates();
      return;
    }
    // The search index is built at the first search and shared by later dialogs with the same
    // address of the list.
    const tags = NewDialog.tagsList.get(this.templateFile) ?? new TagIndex(this.index);
    NewDialog.tagsList.set(this.templateFile, tags);
    tags.addCustom(this.options.customCategories ?? new Map());
    const found = tags.find(text);
    // Just the first of several searches finds a current entry. The following ones must not
    // overwrite the place to return to.
    if (this.currentEntry && !this.lastEntry) this.lastEntry = this.currentEntry;
    this.setCurrentEntry(null);
    this.showTemplates(found);
    // Added after the tiles, because filling the grid begins with emptying it.
    this.showMessage(qzResources.get(found.length ? 'resultsFor' : 'noResultsFor', [text]));
  }

  private resetTemplates(): void {
    const { lastEntry } = this;
    // Cleared before the click, so that the next search can remember a new place. If nothing was
    // remembered, nothing happens.
    this.lastEntry = null;
    lastEntry?.click();
  }

  /**
   * The message lies in the grid but is no tile, so it disappears with the next change of view.
   */
  private showMessage(text: string): void {
    const message = document.createElement('p');
    message.className = 'geTemplateMessage';
    message.role = 'status';
    message.textContent = text;
    this.grid.prepend(message);
  }

  private createOutsideDocuments(): OutsideDocuments {
    return new OutsideDocuments(this.options, {
      showTemplates: () => {
        this.list.parentElement!.hidden = false;
        const entry = this.currentEntry;
        // The entry would ignore the click if it still counted as the current one.
        this.setCurrentEntry(null);
        entry?.click();
      },
      start: () => {
        // The parent is the whole column, so the search field is hidden along with the categories.
        this.list.parentElement!.hidden = true;
        // Has to precede the spinner, which `clearGrid` stops.
        this.clearGrid();
        this.spinner.spin(this.grid);
      },
      finish: (entries, message) => {
        this.spinner.stop();
        this.showTemplates(entries, true);
        if (message) this.showMessage(message);
      },
    });
  }

  /** Makes the diagram, or hands what was chosen to whoever asked for it. */
  create(): void {
    const { editorUi, options, selection } = this;
    // The stored selection is still the former one at this point, and creating now would use the
    // wrong template. `loadChosen` calls this method again when the diagram has come.
    if (this.requestedTile) {
      this.createsWhenLoaded = true;
      return;
    }
    if (!selection) return;
    const { tile, xml, outsideAddress } = selection;
    const { info, libs = null, clibs = null, title } = tile.entry;
    if (this.generated.includes(tile)) {
      EditorUi.logEvent({ category: 'OPENAI-DIAGRAM', action: 'templateGenerated', label: title });
    }
    const name = this.nameInput.value;
    // With a name to check, the callee closes the dialog.
    const close = (): void => {
      if (!this.showName) editorUi.hideDialog();
    };
    // Checked first, since such a selection has an address but no diagram to give to `callback`.
    if (outsideAddress && options.openExtDocCallback) {
      close();
      options.openExtDocCallback(outsideAddress, info, name);
    } else if (options.callback) {
      close();
      // An entry without an address, such as the blank page, is reported with null.
      options.callback(xml ?? '', name, tile.entry.url ? tile.address : null, libs);
    } else if (name.trim()) {
      // A name of nothing but blanks does not get here, and the dialog stays open.
      this.createFile(name, xml, libs, clibs);
    }
  }

  /**
   * The storage mode decides how the place is found: Google and OneDrive ask for name, mode and
   * folder in a further dialog, other modes ask for a folder, and without a mode the file is made
   * with no place.
   */
  private createFile(name: string, xml: string | null, libs: string | null, clibs: string | null): void {
    const { editorUi } = this;
    const create = (title: string, mode: string | null, folderId?: string | null): void => {
      // On the device, a document gets its place when it is saved for the first time.
      const isPlacedLater = !mode || mode === App.MODE_DEVICE;
      // Closing is left to this callback, so the dialog is still there while the document is being
      // created.
      const done = (): void => {
        editorUi.hideDialog(false, false, this.container);
        editorUi.showNewDiagram();
      };
      editorUi.createDocument(title, {
        data: xml,
        libs: libs || null,
        mode,
        done,
        folderId,
        tempFile: isPlacedLater,
        clibs: clibs || null,
      });
    };
    const { mode } = editorUi;
    if (mode === App.MODE_GOOGLE || mode === App.MODE_ONEDRIVE) {
      const dialog = new SaveDialog(editorUi, name, (input, chosenMode, folderId) => {
        editorUi.hideDialog();
        // Title and mode come from the save dialog, where they may differ from what was given to
        // it.
        create(input.value, chosenMode, folderId);
      });
      editorUi.openDialog(dialog.container, { width: 420, closable: false });
      dialog.init();
    } else if (mode) editorUi.pickFolder(mode, folderId => create(name, mode, folderId));
    else create(name, null);
  }
}
