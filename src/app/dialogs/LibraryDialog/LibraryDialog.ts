/*
 * Keeps a list of entries and a row of tiles side by side, with the same index for an entry and
 * its tile. Dropped files and links reach addEntry through addButton, while dragged tiles and
 * arrow keys reach moveTile; both methods change list and row together. Nothing leaves the dialog
 * before save, which first ends the editing of a title and then passes the entries to the
 * application.
 */
import { qzEvent } from '../../../core/util/qzEvent';
import { qzResources } from '../../../core/util/qzResources';
import { toReadableAddress } from '../../../editor/graph/links/readableAddress';
import type { ShapeRecord } from '../../../editor/sidebar/libraries';
import { addDialogRow, createDialogButton, placeCancel } from '../../../editor/ui/dialogParts';
import type { App } from '../../App/App';
import { readDroppedFiles } from '../../libraries/droppedFiles';
import { getTitleOfFile, readEntries } from '../../libraries/newEntries';
import { LibraryTile } from './LibraryTile';

/**
 * The ending must be followed by a query or by nothing: picture.PNG?size=2 passes,
 * picture.png.html does not.
 */
const isPictureLink = (link: string): boolean => /\.(jpg|png|gif|svg)($|\?)/i.test(link);

/** Lets the user build a shape library, or change one: its name, and the order and the titles of its entries. */
export class LibraryDialog {
  readonly container = document.createElement('div');
  /** In the order of the tiles. What is open in the sidebar stays as it is until the library is saved. */
  private readonly images: ShapeRecord[] = [];
  private readonly tiles = document.createElement('div');
  /**
   * A child of the tiles only while there are no entries; otherwise it would upset the shared
   * indices.
   */
  private readonly hint = document.createElement('div');
  private readonly name = document.createElement('input');
  /** The tile that is being dragged. */
  private dragSourceIndex: number | null = null;
  /**
   * Ends the editing of the title that is open; null when there is none.
   */
  private stopEditing: (() => void) | null = null;

  constructor(
    private readonly app: App,
    name: string | null,
    _sidebar: HTMLElement | null,
    images: ShapeRecord[] | null,
    private readonly file: any,
    private readonly mode?: string | null,
  ) {
    this.container.className = 'geLibraryDialog';
    this.name.type = 'text';
    this.name.value = name ?? qzResources.get('newLibraryName');
    this.name.disabled = file?.isScratchpad?.() ?? false;
    this.name.ariaLabel = qzResources.get('libraryName');
    addDialogRow(this.container, qzResources.get('libraryName')).append(this.name);

    this.hint.className = 'geLibraryHint';
    this.hint.textContent = qzResources.get('dropFilesHere');
    this.tiles.className = 'geLibraryTiles';
    this.acceptDrops();
    // The copy is shallow, which is enough for a changed title to stay out of the entry that was
    // passed in.
    for (const entry of images ?? []) this.addEntry({ ...entry });
    this.updateHint();
    this.container.append(this.tiles, this.createButtons());
  }

  /** Call it once the dialog is shown. */
  init(): void {
    // Compares contents rather than counting changes: a tile moved away and back again leaves the
    // dialog unchanged. The application's dialog must exist by now.
    const read = (): string => JSON.stringify([this.name.value, this.images]);
    const original = read();
    this.app.dialog!.isChanged = () => read() !== original;
    if (this.name.disabled) return;
    this.name.focus();
    this.name.select();
  }

  private createButtons(): HTMLElement {
    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    const cancel = createDialogButton(qzResources.get('cancel'), () => this.app.hideDialog(true));
    const save = createDialogButton(qzResources.get('save'), () => this.save());
    save.classList.add('gePrimaryBtn');
    if (this.file?.getPublicUrl) buttons.append(createDialogButton(qzResources.get('share'), () => this.share()));
    buttons.append(...placeCancel(cancel, save));
    return buttons;
  }

  private share(): void {
    // The code for sharing is loaded on demand, so a failed load and a failed share end in the
    // same handler.
    const load = async (): Promise<void> => (await import('./shareLibrary')).shareLibrary(this.app, this.file);
    load().catch(error => this.app.handleError(error));
  }

  /** The window closes the dialog once the library is written. */
  private save(): void {
    // Has to come before the entries are passed on, or a title still being typed would be missing
    // from them.
    this.finishEditing();
    const name = this.name.value.trim();
    if (!name) {
      this.app.handleError({ message: qzResources.get('invalidName') });
      return;
    }
    this.app.saveLibrary(name, this.images, this.file, this.mode);
  }

  private finishEditing(): void {
    this.stopEditing?.();
    this.stopEditing = null;
  }

  private updateHint(): void {
    if (this.images.length) this.hint.remove();
    else this.tiles.append(this.hint);
  }

  private addEntry(entry: ShapeRecord): void {
    this.images.push(entry);
    this.hint.remove();
    // Ends the editing of another tile before this one's is remembered, so there is one open title
    // at most.
    const beginEditing = (stop: () => void): void => {
      this.finishEditing();
      this.stopEditing = stop;
    };
    const tile = new LibraryTile(this.app, entry, beginEditing, () => {
      // The index is looked up at the time of removal, since the tile may have been moved since it
      // was added.
      this.images.splice(this.images.indexOf(entry), 1);
      const { element } = tile;
      // The neighbour gets the focus while the tile is still in place, as a removed element has no
      // siblings. The last tile falls back on the one before it.
      (element.nextElementSibling ?? element.previousElementSibling)?.querySelector('button')?.focus();
      element.remove();
      this.updateHint();
    });
    const { element } = tile;
    element.addEventListener('dragstart', event => {
      this.dragSourceIndex = [...this.tiles.children].indexOf(element);
      if (event.dataTransfer) event.dataTransfer.effectAllowed = 'move';
    });
    // Also comes when the drag ends outside or is cancelled. A source left behind would make the
    // next dropped file count as a moved tile.
    element.addEventListener('dragend', () => {
      this.dragSourceIndex = null;
      this.markPlace(null);
    });
    element.addEventListener('keydown', event => this.moveByKey(event, element));
    this.tiles.append(element);
  }

  /** Adds an image, or what the text of a diagram or another library holds. */
  addButton(
    data: string,
    mimeType: string | null,
    _x: number,
    _y: number,
    w: number,
    h: number,
    _fileName?: string | null,
    aspect?: string | null,
    title?: string | null,
  ): void {
    // Links to pictures come without a type, so null stands for an image.
    const isImage = mimeType === null || mimeType.startsWith('image/');
    const entries: ShapeRecord[] = isImage ? [{ data, w, h }] : readEntries(this.app, data, mimeType);
    if (isImage && aspect) entries[0].aspect = aspect;
    // One title can't serve several entries, and a title that the entry brings along wins.
    if (title != null && entries.length === 1) entries[0].title ??= title;
    for (const entry of entries) this.addEntry(entry);
    this.tiles.scrollTop = this.tiles.scrollHeight;
  }

  /** The number of the tile under the pointer. */
  getIndexForEvent(event: MouseEvent): number | null {
    // Null when the pointer is beside the tiles or on the hint, which moveTile takes as the end.
    const element = document.elementFromPoint(qzEvent.getClientX(event), qzEvent.getClientY(event));
    const index = [...this.tiles.children].findIndex(tile => tile !== this.hint && tile.contains(element));
    return index < 0 ? null : index;
  }

  private acceptDrops(): void {
    this.tiles.addEventListener('dragover', event => {
      const types = event.dataTransfer?.types ?? [];
      // During dragover a browser tells the types of the data but not the data itself, so whether
      // a link leads to a picture is checked on drop. The event must be consumed, or no drop
      // follows.
      const isWanted = this.dragSourceIndex !== null || types.includes('Files') || types.includes('text/uri-list');
      if (isWanted) qzEvent.consume(event);
      if (this.dragSourceIndex !== null) this.markTarget(this.dragSourceIndex, this.getIndexForEvent(event));
    });
    this.tiles.addEventListener('dragleave', event => {
      // The event also comes when the pointer passes from one tile to another; the marks go only
      // when it leaves the whole area.
      if (!this.tiles.contains(event.relatedTarget as Node | null)) this.markPlace(null);
    });
    this.tiles.addEventListener('drop', event => {
      this.dropHandler(event);
      qzEvent.consume(event);
    });
  }

  /** Shows where a dragged tile will stand, unless that is where it is. */
  private markTarget(from: number, to: number | null): void {
    const { children, lastElementChild } = this.tiles;
    const next = to ?? children.length;
    // A tile already stands before itself and before its next neighbour: tile 0 has no new place
    // at 0 or 1. For the last of three, the end is 3, which is also where it is.
    if (next === from || next === from + 1) this.markPlace(null);
    else if (to === null) this.markPlace(lastElementChild, 'geDropAfter');
    else this.markPlace(children[to], 'geDropBefore');
  }

  private markPlace(tile: Element | null, side?: string): void {
    for (const other of this.tiles.children) other.classList.remove('geDropBefore', 'geDropAfter');
    if (side) tile?.classList.add(side);
  }

  dropHandler(event: DragEvent): void {
    const { dragSourceIndex, app } = this;
    const { files } = event.dataTransfer ?? {};
    // Comes first, so that a tile from this dialog is moved and not added again as a file or link.
    if (dragSourceIndex !== null) {
      this.moveTile(dragSourceIndex, this.getIndexForEvent(event));
    } else if (files?.length) {
      const isUntitled = event.altKey;
      readDroppedFiles(app, files, (data, type, width, height, name) => {
        this.addButton(data, type, 0, 0, width, height, name, 'fixed', isUntitled ? null : getTitleOfFile(name));
      });
    } else {
      app.tryAndHandle(() => {
        const link = toReadableAddress(event.dataTransfer?.getData('text/uri-list').trim() ?? '');
        if (!isPictureLink(link)) return;
        // The picture is loaded for its size, and its entry is added only once that is known.
        app.loadImage(link, image => this.addButton(link, null, 0, 0, image.width, image.height));
      });
    }
  }

  /** With Alt, arrow keys do what dragging does. */
  private moveByKey(event: KeyboardEvent, tile: Element): void {
    const step = { ArrowLeft: -1, ArrowUp: -1, ArrowRight: 1, ArrowDown: 1 }[event.key];
    const focused = event.target as HTMLElement;
    // While a title is edited, Alt with an arrow belongs to the text.
    if (!step || !event.altKey || focused.isContentEditable) return;
    qzEvent.consume(event);
    const { children } = this.tiles;
    const from = [...children].indexOf(tile);
    const to = from + step;
    // The first tile can't go back and the last can't go on. Of three tiles, the first goes on by
    // being put before index 2, the second by being put at the end.
    if (to < 0 || to >= children.length) return;
    // A tile that goes on comes before the one after next
    this.moveTile(from, step < 0 ? to : to + 1 < children.length ? to + 1 : null);
    // Taking an element out of its place in the page can cost it the focus, so it is given back.
    focused.focus();
    this.app.announce(String(to + 1));
  }

  /** Puts a tile before another one, or to the end. */
  private moveTile(from: number, to: number | null): void {
    const { images, tiles } = this;
    const tile = tiles.children[from];
    const next = to === null ? null : tiles.children[to];
    if (next === tile) return;
    const [entry] = images.splice(from, 1);
    // Taking the entry out moves those behind it up by one, hence the smaller index on the way
    // forward: from 0 to 2, the entry goes in at 1 and 1, 2, 3 becomes 2, 1, 3.
    images.splice(to === null ? images.length : to > from ? to - 1 : to, 0, entry);
    // The neighbour was looked up before anything moved, so it needs no such correction; with null
    // the tile goes to the end.
    tiles.insertBefore(tile, next);
  }
}
