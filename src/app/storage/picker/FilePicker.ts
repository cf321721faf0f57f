import fileIcon from '@tabler/icons/outline/file.svg?raw';
import folderIcon from '@tabler/icons/outline/folder.svg?raw';
import { qzResources } from '../../../core/util/qzResources';
import type { Graph } from '../../../editor/graph';
import { AspectDialog } from '../../dialogs/AspectDialog';
import { createIcon } from '../../dialogs/elements';

export interface PickerOptions<Item> {
  /** Gets a file that the user has opened in the list. */
  pick: (item: Item) => void;
  fail: (message: string) => void;
  isFoldersOnly: boolean;
  /** Files of every kind can be chosen. There are no previews then. */
  isEveryFile: boolean;
}

/** What the path above the list shows. Without `open`, it's only a text. */
export interface Step {
  label: string;
  open?: () => void;
  /** Another step follows, or may follow. */
  isParent: boolean;
}

/**
 * Lets the user walk through the folders of a storage and choose a file or folder, with a look at the diagrams. A storage
 * adds how its folders are read.
 */
export abstract class FilePicker<Item extends object, Place> {
  /** The way to the folder that is shown. */
  protected trail: Place[] = [];
  protected isListing = false;
  /** Gets what follows the items on show, for storages that give long lists in parts; set by `fetchItems`. */
  protected fetchMore: (() => Promise<Item[]>) | null = null;
  private selectedItem: Item | null = null;
  private previewedItem: Item | null = null;
  private viewer: Graph | null = null;
  private rows: { item: Item; row: HTMLElement }[] = [];
  private readonly path = document.createElement('nav');
  private readonly list = document.createElement('div');
  private readonly preview = document.createElement('div');

  constructor(
    protected readonly container: HTMLElement,
    protected readonly options: PickerOptions<Item>,
  ) {
    container.classList.add('geFilePicker');
    this.path.className = 'geFilePath';
    this.list.className = 'geFileList';
    this.list.role = 'listbox';
    this.list.tabIndex = 0;
    this.list.addEventListener('keydown', event => this.onKeyDown(event));
    this.list.addEventListener('scroll', () => {
      const { scrollTop, scrollHeight, clientHeight } = this.list;
      // On scaled screens, the end lies between two pixels.
      if (this.fetchMore && scrollTop + 1 >= scrollHeight - clientHeight) this.showMore();
    });
    this.preview.className = 'geFilePreview';
    this.preview.hidden = options.isFoldersOnly || options.isEveryFile;
    const content = document.createElement('div');
    content.className = 'geFileContent';
    content.append(this.list, this.preview);
    container.append(this.path, content);
  }

  /** The items of a folder in the order in which they are shown; null is the place where everybody starts. */
  protected abstract fetchItems(place: Place | null): Promise<Item[]>;

  protected abstract fetchDocument(item: Item): Promise<XMLDocument>;

  abstract isFolder(item: Item): boolean;

  protected abstract getTitle(item: Item): string;

  protected getHint(item: Item): string {
    return this.getTitle(item);
  }

  /** Whether an item that is no folder may hold a diagram. */
  protected hasPreview(_item: Item): boolean {
    return true;
  }

  /** The folder that an item stands for. */
  protected abstract getPlace(item: Item): Place;

  protected abstract getSteps(): Step[];

  getSelectedItem(): Item | null {
    return this.selectedItem;
  }

  destroy(): void {
    this.clearPreview();
  }

  /** Shows the folder at the end of `trail`. If it can't be read, the present one stays. */
  protected showPlace(trail: Place[]): Promise<void> {
    return this.runListing(async () => {
      const { fetchMore } = this;
      this.fetchMore = null;
      try {
        const items = await this.fetchItems(trail.at(-1) ?? null);
        this.trail = trail;
        this.showItems(items);
      } catch (cause) {
        this.fetchMore = fetchMore;
        throw cause;
      }
    });
  }

  private async runListing(list: () => Promise<void>): Promise<void> {
    if (this.isListing) return;
    this.isListing = true;
    this.list.ariaBusy = 'true';
    try {
      await list();
    } catch (cause) {
      const reason = (cause as { message?: string } | undefined)?.message;
      this.options.fail(qzResources.get('errorFetchingFolder') + (reason ? ` (${reason})` : ''));
    } finally {
      this.isListing = false;
      this.list.ariaBusy = 'false';
    }
  }

  private showItems(items: Item[]): void {
    this.rows = [];
    this.list.replaceChildren();
    this.addItems(items);
    if (!this.rows.length) this.list.append(this.createNote('folderEmpty'));
    this.showPath();
    this.select(this.rows[0]?.item ?? null);
  }

  private addItems(items: Item[]): void {
    const shown = this.options.isFoldersOnly ? items.filter(item => this.isFolder(item)) : items;
    const rows = shown.map(item => ({ item, row: this.createRow(item) }));
    this.rows.push(...rows);
    this.list.append(...rows.map(({ row }) => row));
    if (!this.fetchMore) return;
    const more = document.createElement('button');
    more.type = 'button';
    more.className = 'geLink geFileMore';
    more.textContent = `${qzResources.get('more')}...`;
    more.addEventListener('click', () => this.showMore());
    this.list.append(more);
  }

  private showMore(): Promise<void> {
    const { fetchMore } = this;
    return this.runListing(async () => {
      const items = await fetchMore!();
      this.list.querySelector('.geFileMore')?.remove();
      this.addItems(items);
    });
  }

  private createRow(item: Item): HTMLElement {
    const row = document.createElement('div');
    row.className = 'geFileRow';
    row.role = 'option';
    row.title = this.getHint(item);
    const title = document.createElement('span');
    title.textContent = this.getTitle(item);
    row.append(createIcon(this.isFolder(item) ? folderIcon : fileIcon), title);
    row.addEventListener('click', () => {
      if (this.selectedItem !== item) this.select(item);
    });
    row.addEventListener('dblclick', () => this.openSelected());
    return row;
  }

  private showPath(): void {
    const steps = this.getSteps().flatMap(({ label, open, isParent }) => {
      const step = document.createElement(open ? 'button' : 'span');
      if (open) {
        (step as HTMLButtonElement).type = 'button';
        step.className = 'geLink';
        step.addEventListener('click', open);
      }
      step.textContent = label;
      return isParent ? [step, ' > '] : [step];
    });
    this.path.replaceChildren(...steps);
  }

  protected select(item: Item | null): void {
    this.selectedItem = item;
    for (const { item: other, row } of this.rows) {
      row.ariaSelected = String(other === item);
      if (other === item) row.scrollIntoView({ block: 'nearest' });
    }
    if (!this.preview.hidden) this.showPreview(item);
  }

  private onKeyDown(event: KeyboardEvent): void {
    const index = this.rows.findIndex(({ item }) => item === this.selectedItem);
    const moves: Record<string, () => void> = {
      ArrowDown: () => this.select(this.rows[Math.min(index + 1, this.rows.length - 1)]?.item ?? null),
      ArrowUp: () => this.select(this.rows[Math.max(index - 1, 0)]?.item ?? null),
      Enter: () => this.openSelected(),
    };
    if (!Object.hasOwn(moves, event.key)) return;
    event.preventDefault();
    moves[event.key]();
  }

  /** Shows the selected folder. False when there is none. */
  enterFolder(): boolean {
    const isFolder = !!this.selectedItem && this.isFolder(this.selectedItem);
    if (isFolder) this.openSelected();
    return isFolder;
  }

  protected openSelected(): void {
    const item = this.selectedItem;
    if (!item || this.isListing) return;
    if (this.isFolder(item)) this.showPlace([...this.trail, this.getPlace(item)]);
    else this.options.pick(item);
  }

  // Previews

  private clearPreview(): void {
    this.previewedItem = null;
    this.viewer?.destroy();
    this.viewer = null;
    this.preview.replaceChildren();
    this.preview.ariaBusy = 'false';
  }

  private createNote(key: string): HTMLElement {
    const note = document.createElement('p');
    note.textContent = qzResources.get(key);
    return note;
  }

  private showNote(key: string): void {
    this.clearPreview();
    this.preview.append(this.createNote(key));
  }

  private async showPreview(item: Item | null): Promise<void> {
    if (!item || this.isFolder(item) || !this.hasPreview(item)) {
      this.showNote('noPreview');
      return;
    }
    this.clearPreview();
    this.previewedItem = item;
    this.preview.ariaBusy = 'true';
    try {
      const document = await this.fetchDocument(item);
      if (this.previewedItem === item) this.showDocument(document);
    } catch {
      if (this.previewedItem !== item) return;
      this.showNote('notADiagramFile');
      // What can't be opened can't be chosen.
      this.selectedItem = null;
    }
  }

  private showDocument({ documentElement }: XMLDocument): void {
    if (documentElement.nodeName === 'qzlibrary') {
      this.showNote('noPreview');
      return;
    }
    const page = documentElement.getElementsByTagName('diagram')[0] ?? documentElement;
    this.clearPreview();
    const view = document.createElement('div');
    this.preview.append(view);
    this.viewer = AspectDialog.createViewer(view, page, null, 'transparent');
  }
}
