import pencil from '@tabler/icons/outline/pencil.svg?raw';
import type { qzCell } from '../../core/model/qzCell';
import { qzEvent } from '../../core/util/qzEvent';
import { qzResources } from '../../core/util/qzResources';
import { iconUri, pictures } from '../../editor/pictures';
import type { ShapeRecord } from '../../editor/sidebar/libraries';
import type { Sidebar } from '../../editor/sidebar/Sidebar';
import { Editor } from '../../editor/ui/Editor';
import type { App } from '../App/App';
import { LocalLibrary } from '../files/LocalLibrary';
import { readDroppedFiles } from './droppedFiles';
import { createEntryItem } from './entryItems';
import { readLibrary } from './libraryText';
import { createCellsEntry, createImageCellEntry, getTitleOfFile, readEntries } from './newEntries';

/** A shape library in the sidebar: what it holds, how it grows, and how it gets back to where it came from. */
export class LibraryPalette {
  /** The element for the items. */
  readonly div: HTMLElement;
  private readonly buttons = document.createElement('span');
  private hint: HTMLElement | null = null;
  private saveButton: HTMLElement | null = null;
  /** Closed palettes get their items when they are first opened. */
  private isFilled = false;
  private isSaving = false;
  /** Something was added while the library was being saved. */
  private isOutdated = false;

  /** `images` is the list that is shown, extended and written. */
  constructor(
    readonly app: App,
    readonly file: any,
    readonly images: ShapeRecord[],
    readonly title: string | null,
    readonly expand: boolean,
  ) {
    const { sidebar } = this;
    const hash = file.getHash();
    this.div = sidebar.addPalette(hash, title ?? file.getTitle(), expand, content => this.fill(content));
    this.div.classList.add('geLibrary');
    const titleElement = sidebar.palettes[hash][0];
    const hint = app.getLibraryStorageHint(file);
    titleElement.title = hint;
    // Screen readers would add the names of the buttons, and spell the id in the hint.
    titleElement.ariaLabel = title ?? file.getTitle();
    titleElement.setAttribute('aria-description', hint.replace(`\n${file.getHash()}`, ''));
    this.buttons.className = 'geLibraryButtons';
    titleElement.append(this.buttons);
    if (file.isEditable()) {
      this.addButton(iconUri(pencil, 16), 'edit', () => this.edit());
      this.acceptFiles();
    }
    this.addButton(pictures.close, 'close', () => this.close());
  }

  private get sidebar(): Sidebar {
    return this.app.sidebar!;
  }

  private addButton(image: string, key: string, run?: () => void): HTMLElement {
    const button = document.createElement('button');
    button.type = 'button';
    button.title = qzResources.get(key);
    button.ariaLabel = `${button.title}: ${this.title ?? this.file.getTitle()}`;
    const picture = document.createElement('img');
    picture.src = image;
    picture.alt = '';
    button.append(picture);
    button.disabled = !run;
    button.addEventListener('click', event => {
      event.stopPropagation();
      event.preventDefault();
      run?.();
    });
    this.buttons.append(button);
    return button;
  }

  private fill(content: HTMLElement): void {
    this.isFilled = true;
    const { sidebar } = this;
    const create = (entry: ShapeRecord) => (): HTMLElement =>
      createEntryItem(sidebar, entry) ?? document.createElement('template');
    sidebar.fillPalette(content, this.images.map(create));
    const hint = this.file.absence ?? (this.file.isEditable() ? qzResources.get('dragElementsHere') : null);
    if (this.images.length || !hint) return;
    this.hint = document.createElement('div');
    this.hint.className = 'geLibraryHint';
    this.hint.textContent = hint;
    content.append(this.hint);
  }

  /** Shows its shapes to a user who looks for them. */
  reveal(): void {
    const elements = this.sidebar.palettes[this.file.getHash()];
    if (this.div.style.display === 'none') elements[0].click();
    this.sidebar.scrollToPalette(elements);
  }

  private edit(): void {
    const { app, file, images, title, div } = this;
    app.showLibraryDialog(title ?? file.getTitle(), div, images, file, file.getMode());
  }

  private close(): void {
    const close = (): void => this.app.closeLibrary(this.file);
    if (this.file.isModified()) this.app.confirmDiscarding(close);
    else close();
  }

  /** Adds copies of the cells as one entry. */
  addCells(cells: qzCell[]): void {
    this.app.tryAndHandle(() => {
      const entry = createCellsEntry(this.app.editor.graph, cells);
      if (entry) this.addEntries([entry], false);
    });
  }

  addEntries(entries: ShapeRecord[], allowCellsInserted = true): void {
    if (entries.length) this.append(entries, this.createItems(entries, allowCellsInserted));
  }

  private createItems(entries: ShapeRecord[], allowCellsInserted: boolean): HTMLElement[] {
    const create = (entry: ShapeRecord): HTMLElement | null => createEntryItem(this.sidebar, entry, allowCellsInserted);
    return this.isFilled ? entries.map(create).filter(item => item !== null) : [];
  }

  /** Takes what is new, whichever way it was added, with the items for it. */
  append(entries: ShapeRecord[], items: HTMLElement[]): void {
    this.div.append(...items);
    this.images.push(...entries);
    this.save();
    this.hint?.remove();
    this.hint = null;
  }

  setHighlighted(isHighlighted: boolean): void {
    this.div.classList.toggle('geDropTarget', isHighlighted);
  }

  private acceptFiles(): void {
    const { div } = this;
    div.addEventListener('dragover', event => {
      if (!event.dataTransfer?.types.includes('Files')) return;
      event.dataTransfer.dropEffect = 'copy';
      this.setHighlighted(true);
      qzEvent.consume(event);
    });
    div.addEventListener('dragleave', event => {
      if (!div.contains(event.relatedTarget as Node | null)) this.setHighlighted(false);
    });
    div.addEventListener('drop', event => {
      this.setHighlighted(false);
      const files = event.dataTransfer?.files;
      if (files?.length) this.addFiles(files, event.altKey);
      qzEvent.consume(event);
    });
  }

  /** Images become shapes with the name of their file, unless they are to have none. */
  private addFiles(files: FileList, isUntitled: boolean): void {
    const { app } = this;
    readDroppedFiles(app, files, (data, type, width, height, name) => {
      if (type.startsWith('image/')) {
        const title = isUntitled ? null : getTitleOfFile(name);
        this.addEntries([createImageCellEntry(app, data, width, height, title)], false);
      } else {
        this.addEntries(readEntries(app, data, type));
      }
    });
  }

  /** Writes the library where that costs nothing, else offers to. */
  save(): void {
    const { file } = this;
    file.setModified(true);
    if (!file.isAutosave()) this.offerSaving();
    else if (this.isSaving) this.isOutdated = true;
    else this.write(true);
  }

  private offerSaving(): void {
    if (this.saveButton) return;
    this.saveButton = this.addButton(Editor.saveImage, 'save', () => this.write(this.file instanceof LocalLibrary));
    this.buttons.prepend(this.saveButton);
  }

  /** Shows what is stored, with the shapes of other windows, and what was added to it here in the meantime. */
  private showMerged(added: ShapeRecord[]): void {
    this.images.splice(0, this.images.length, ...readLibrary(this.file.getData()).entries, ...added);
    if (!this.isFilled) return;
    this.div.replaceChildren();
    this.fill(this.div);
  }

  write(noSpin: boolean, done?: () => void): void {
    const { app, file, images } = this;
    const indicator = file.isAutosave() ? this.addButton(Editor.spinImage, 'saving') : null;
    if (indicator) this.buttons.prepend(indicator);
    this.isSaving = true;
    this.isOutdated = false;
    const { length } = images;
    let written: string | null = null;
    app.saveLibrary(file.getTitle(), images, file, file.getMode(), noSpin, true, () => {
      this.isSaving = false;
      indicator?.remove();
      if (written !== null && file.getData() !== written) this.showMerged(images.slice(length));
      if (this.isOutdated) {
        this.save();
      } else if (file.isModified()) {
        // The user can try again
        this.offerSaving();
      } else {
        this.saveButton?.remove();
        this.saveButton = null;
      }
      done?.();
    });
    written = file.getData();
  }
}
