/*
 * Shows one library entry as a draggable tile whose title can be edited and which can be removed.
 * The title is written to the entry object that was passed in, so whoever holds that object sees
 * the change without being told. A click or Enter on the title starts the editing, in place or, on
 * iOS and in Firefox, through a small dialog. Both ways end in setTitle, which updates the entry
 * and redraws the label. Removal is left to the callback of the caller.
 */
import { qzClient } from '../../../core/util/qzClient';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzResources } from '../../../core/util/qzResources';
import { pictures } from '../../../editor/pictures';
import type { ShapeRecord } from '../../../editor/sidebar/libraries';
import { explainError } from '../../../editor/ui/explainError';
import { FilenameDialog } from '../../../editor/ui/FilenameDialog';
import type { App } from '../../App/App';
import { expandXml } from '../../libraries/libraryText';

const WIDTH = 104;
const HEIGHT = 78;

/** One entry in the dialog of a library: its picture, and its title, which a click edits. */
export class LibraryTile {
  readonly element = document.createElement('div');
  private readonly label = document.createElement('div');
  private readonly removeButton: HTMLButtonElement;

  /** `onEdit` gets what ends the editing of this title, and ends that of another one. */
  constructor(
    private readonly app: App,
    readonly entry: ShapeRecord,
    private readonly onEdit: (stop: () => void) => void,
    onRemove: () => void,
  ) {
    this.element.className = 'geLibraryTile';
    this.element.draggable = true;
    // Has to exist before updateLabel runs at the end, which builds the button's spoken name from
    // its tooltip.
    this.removeButton = this.createRemoveButton(onRemove);
    this.element.append(this.createPicture(), this.removeButton, this.label);
    this.label.tabIndex = 0;
    this.label.role = 'button';
    this.label.addEventListener('click', event => this.startEditing(event));
    this.label.addEventListener('keydown', event => {
      // The keys belong to the text, not to the dialog
      if (!this.label.isContentEditable && event.key === 'Enter') this.startEditing(event);
      else if (this.label.isContentEditable && (event.key === 'Enter' || event.key === 'Escape')) {
        // Put the old title back before the blur, since the blur saves whatever the label holds.
        // With "Pump" restored, setTitle compares "Pump" to "Pump" and leaves the entry alone.
        if (event.key === 'Escape') this.label.textContent = this.entry.title ?? '';
        this.label.blur();
        // The keyboard goes on from here
        this.label.focus();
        qzEvent.consume(event);
      }
    });
    this.updateLabel();
  }

  private createPicture(): HTMLElement {
    const { data, xml } = this.entry;
    const picture = document.createElement('div');
    // Image data wins over XML, and an entry with neither keeps an empty picture.
    if (data) {
      const image = document.createElement('img');
      image.src = data;
      image.alt = '';
      // Browsers let images be dragged on their own, which would take the place of dragging the
      // tile.
      image.draggable = false;
      picture.append(image);
    } else if (xml) {
      // XML that can't be read puts its error in the picture, so the tile still appears and can be
      // removed.
      this.app.tryAndHandle(
        () => {
          const cells = this.app.stringToCells(expandXml(xml));
          if (cells.length) this.app.sidebar!.drawThumb(cells, picture, { width: WIDTH, height: HEIGHT });
        },
        error => {
          picture.textContent = `${qzResources.get('error')}: ${explainError(error)}`;
        },
      );
    }
    return picture;
  }

  private createRemoveButton(remove: () => void): HTMLButtonElement {
    const button = document.createElement('button');
    button.type = 'button';
    button.title = qzResources.get('delete');
    const cross = document.createElement('img');
    cross.src = pictures.close;
    cross.alt = '';
    button.append(cross);
    button.addEventListener('click', remove);
    return button;
  }

  private updateLabel(): void {
    const { label, entry, removeButton } = this;
    // The placeholder is shown but never stored: the entry keeps its empty title, and the class
    // marks the difference.
    label.textContent = label.title = entry.title || qzResources.get('untitled');
    removeButton.ariaLabel = `${removeButton.title}: ${label.title}`;
    label.classList.toggle('geUntitled', !entry.title);
  }

  private setTitle(title: string): void {
    // A missing title counts as an empty one, so leaving an untitled entry blank doesn't add a
    // title to it.
    if (title !== (this.entry.title ?? '')) this.entry.title = title;
    this.updateLabel();
  }

  private startEditing(event: Event): void {
    if (qzClient.IS_IOS || qzClient.IS_FF) this.askForTitle();
    else if (!this.label.isContentEditable) this.editInPlace();
    qzEvent.consume(event);
  }

  private editInPlace(): void {
    const { label, element } = this;
    let isEditing = true;
    const stop = (): void => {
      // Both the blur and the owner, through onEdit, can call this. Whichever comes second finds
      // the flag cleared and does nothing.
      if (!isEditing) return;
      isEditing = false;
      label.contentEditable = 'false';
      label.role = 'button';
      label.ariaLabel = null;
      element.draggable = true;
      // Text of nothing but spaces is trimmed to an empty title, for which setTitle brings the
      // placeholder back.
      this.setTitle(label.textContent.trim());
    };
    this.onEdit(stop);
    // Left in the label, the placeholder would be saved as a real title on blur.
    if (!this.entry.title) label.textContent = '';
    label.classList.remove('geUntitled');
    label.contentEditable = 'plaintext-only';
    label.role = 'textbox';
    label.ariaLabel = qzResources.get('shapeName');
    // The text can be selected with the pointer
    element.draggable = false;
    label.focus();
    window.getSelection()?.selectAllChildren(label);
    // Each editing adds its own listener. If the owner has ended the editing without a blur, the
    // listener stays until the next one, where its cleared flag makes it harmless.
    label.addEventListener('blur', stop, { once: true });
  }

  private askForTitle(): void {
    const { app, entry } = this;
    const [ok, text] = [qzResources.get('ok'), qzResources.get('enterValue')];
    const dialog = new FilenameDialog(app, entry.title ?? '', ok, title => this.setTitle(title), text);
    app.openDialog(dialog.container, { width: 300 });
    dialog.init();
  }
}
