import { qzResources } from '../../../core/util/qzResources';
import type { App } from '../../App/App';
import { createPickerDialog } from './createPickerDialog';
import { FilePicker, type PickerOptions } from './FilePicker';

/** Something to choose, or a way to more of it. */
export interface TreeItem<Id> {
  title: string;
  /** What choosing it gives; null where a file or folder can't be. */
  id: Id | null;
  /** Absent for files. Pages are counted from 1. */
  fetchItems?: (page: number) => Promise<TreePage<Id>>;
}

interface TreePage<Id> {
  items: TreeItem<Id>[];
  hasMore?: boolean;
  /** A single item leaves nothing to choose: the next list comes at once. */
  skipsSingle?: boolean;
}

/** Lets the user walk through whatever a storage has in place of folders. */
class TreePicker<Id> extends FilePicker<TreeItem<Id>, TreeItem<Id>> {
  /** Stands for the folder on show: without it, only folders inside could be chosen. */
  private ownItem: TreeItem<Id> | null = null;
  private hasSingle = false;

  constructor(
    container: HTMLElement,
    options: PickerOptions<TreeItem<Id>>,
    private readonly root: TreeItem<Id>,
  ) {
    super(container, options);
    this.showPlace([]);
  }

  protected async fetchItems(place: TreeItem<Id> | null): Promise<TreeItem<Id>[]> {
    const folder = place ?? this.root;
    const { items, skipsSingle = false } = await this.fetchPage(folder, 1);
    this.hasSingle = skipsSingle && items.length === 1;
    const isChoice = this.options.isFoldersOnly && folder.id !== null;
    this.ownItem = isChoice ? { ...folder, title: qzResources.get('thisFolder') } : null;
    return this.ownItem ? [this.ownItem, ...items] : items;
  }

  private async fetchPage(folder: TreeItem<Id>, page: number): Promise<TreePage<Id>> {
    const result = await folder.fetchItems!(page);
    this.fetchMore = result.hasMore ? async () => (await this.fetchPage(folder, page + 1)).items : null;
    return result;
  }

  protected async showPlace(trail: TreeItem<Id>[]): Promise<void> {
    const isDeeper = trail.length > this.trail.length;
    await super.showPlace(trail);
    if (isDeeper && this.hasSingle && this.trail === trail) this.openSelected();
  }

  protected openSelected(): void {
    const item = this.getSelectedItem();
    if (item && item === this.ownItem) this.options.pick(item);
    else super.openSelected();
  }

  getSelectedItem(): TreeItem<Id> | null {
    const item = super.getSelectedItem();
    return item?.id == null ? null : item;
  }

  /** Where folders are chosen, only those are entered that can't be. */
  enterFolder(): boolean {
    return !(this.options.isFoldersOnly && this.getSelectedItem()) && super.enterFolder();
  }

  isFolder(item: TreeItem<Id>): boolean {
    return !!item.fetchItems;
  }

  protected getTitle(item: TreeItem<Id>): string {
    return item.title;
  }

  protected getPlace(item: TreeItem<Id>): TreeItem<Id> {
    return item;
  }

  protected getSteps(): { label: string; open?: () => void; isParent: boolean }[] {
    return [this.root, ...this.trail].map(({ title }, index) => {
      const isParent = index < this.trail.length;
      const open = (): void => void this.showPlace(this.trail.slice(0, index));
      return { label: title, isParent, ...(isParent && { open }) };
    });
  }

  /** Files are of every kind here, and have no previews. */
  protected async fetchDocument(): Promise<XMLDocument> {
    throw new Error('No preview');
  }
}

/** Lets the user choose a file, or a folder, below `root`. Rejected without a reason when there is no choice. */
export function chooseFromTree<Id>(ui: App, root: TreeItem<Id>, isFoldersOnly: boolean): Promise<Id> {
  const resume = ui.spinner.pause();
  return new Promise((resolve, reject) => {
    const accept = ({ id }: TreeItem<Id>): void => {
      resume();
      resolve(id!);
    };
    const create = (container: HTMLElement, options: PickerOptions<TreeItem<Id>>): TreePicker<Id> =>
      new TreePicker(container, options, root);
    createPickerDialog<TreeItem<Id>>(ui, {
      isFoldersOnly,
      isEveryFile: true,
      create,
      accept,
      cancel: () => reject(),
      entersFolders: true,
    })();
  });
}
