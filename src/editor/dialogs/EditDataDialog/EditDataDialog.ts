/*
 * Builds a form with one text area for each attribute of a cell's value, and writes the edits back
 * when the user applies them. The attributes are copied once on opening; that copy fills the form
 * and is later compared with it, so only differences reach the model. Two parallel arrays hold the
 * names and their text areas, and adding or removing a property must keep them in step. The id
 * takes another path: it changes at once through a dialog of its own, so cancelling this one does
 * not bring the old id back.
 */
import { defaults } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzForm } from '../../../core/util/qzForm';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { Dialog } from '../../ui/Dialog';
import { createDialogButton, createDialogTitle, placeCancel } from '../../ui/dialogParts';
import type { EditorUi } from '../../ui/EditorUi';
import { FilenameDialog } from '../../ui/FilenameDialog';
import { changeCellId, changePageId } from './changeId';
import { canBeStored, isPropertyName, reservedNames } from './propertyNames';

interface PropertySettings {
  editable?: boolean;
}

/** Edits the properties of a cell and its id; for the root cell, those of the page. */
export class EditDataDialog {
  /** Settings by the name of a property, for deployments that fill some properties by themselves. */
  meta!: Record<string, PropertySettings>;

  readonly container = document.createElement('div');
  private readonly form = new qzForm('geDataForm');
  /** The properties in the order in which they are shown. One without a text area has been removed. */
  private readonly names: string[] = [];
  private readonly texts: (HTMLTextAreaElement | null)[] = [];
  private readonly nameInput = document.createElement('input');
  private readonly addButton: HTMLButtonElement;
  private readonly placeholders: HTMLInputElement;
  /** The properties as they were when the dialog opened: others may change them meanwhile. */
  private readonly former: ReadonlyMap<string, string>;
  private id: string | null;

  constructor(
    private readonly ui: EditorUi,
    private readonly cell: qzCell,
  ) {
    const { container, form } = this;
    container.className = 'geEditDataDialog';
    this.id = this.isPage() ? (ui.currentPage?.getId() ?? null) : cell.getId();
    // Without a current page there is no id to show for the root cell, so the row is left out.
    if (this.id !== null) form.addField(`${qzResources.get('id')}:`, this.createIdButton());
    const { value } = cell;
    // A value that is not an XML node, such as a plain text label, has no attributes, and the form
    // starts empty.
    const attributes = qzUtils.isNode(value) ? [...(value as Element).attributes] : [];
    this.former = new Map(attributes.map(({ name, value }) => [name, value]));
    for (const [name, text] of this.former) {
      if (!reservedNames.includes(name)) this.addTextArea(this.names.length, name, text);
    }
    // Has to exist before createNameRow, which places it beside the name field.
    this.addButton = createDialogButton(qzResources.get('addProperty'), () => this.addProperty());
    const scrolled = document.createElement('div');
    scrolled.className = 'geDataProperties';
    scrolled.append(form.getTable(), this.createNameRow());

    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    this.placeholders = ui.addCheckbox(
      buttons,
      qzResources.get('placeholders'),
      this.former.get('placeholders') === '1',
      false,
      true,
    );
    this.placeholders.parentElement!.title = qzResources.get('placeholdersHint');
    const apply = createDialogButton(qzResources.get('apply'), () => this.apply());
    apply.classList.add('gePrimaryBtn');
    const cancel = createDialogButton(qzResources.get('cancel'), () => ui.hideDialog(true));
    buttons.append(...placeCancel(cancel, apply));
    container.append(createDialogTitle(qzResources.get('editData')), scrolled, buttons);
    container.addEventListener('keydown', event => this.onKeyDown(event));
  }

  /** Call it once the dialog is shown. */
  init(): void {
    this.ui.dialog!.isChanged = () => this.getChanges().length > 0;
    // Takes the first property that can be edited, passing over removed and disabled ones; if
    // there is none, the user can start with a new name.
    (this.texts.find(text => text && !text.disabled) ?? this.nameInput).focus();
  }

  private isPage(): boolean {
    return this.cell === this.ui.editor.graph.model.getRoot();
  }

  private createIdButton(): HTMLElement {
    const button = document.createElement('button');
    button.type = 'button';
    button.className = 'geLink';
    button.textContent = this.id;
    button.title = qzResources.get('changeId');
    button.addEventListener('click', () => {
      const change = (id: string): void => {
        this.changeId(id);
        button.textContent = this.id;
      };
      const dialog = new FilenameDialog(this.ui, this.id, qzResources.get('apply'), change, qzResources.get('id'));
      this.ui.openDialog(dialog.container, { width: 300, height: 80 });
      dialog.init();
    });
    return button;
  }

  private changeId(id: string): void {
    if (id === '' || id === this.id) return;
    this.ui.tryAndHandle(() => {
      if (this.isPage()) changePageId(this.ui, this.id!, id);
      else changeCellId(this.ui, this.cell, id);
      // Reached only if the change went through: an error thrown for an id already in use skips
      // it, and the button goes on showing the old id.
      this.id = id;
    });
  }

  private addTextArea(index: number, name: string, value: string): HTMLTextAreaElement {
    const text = this.form.addTextarea(`${name}:`, value, 2);
    this.names[index] = name;
    this.texts[index] = text;
    this.addRemoveButton(text, name);
    // Object.hasOwn keeps a property called "constructor" from finding what each object inherits.
    // Only an explicit false locks the text; a missing setting leaves it editable.
    text.disabled = Object.hasOwn(this.meta, name) && this.meta[name].editable === false;
    return text;
  }

  private addRemoveButton(text: HTMLTextAreaElement, name: string): void {
    const box = document.createElement('div');
    box.className = 'geDataProperty';
    // The box first takes the place of the text area in its table cell, and the text area then
    // moves into the box. The other way round, there would be no place left to put the box.
    text.replaceWith(box);
    const button = document.createElement('button');
    button.type = 'button';
    button.title = qzResources.get('delete');
    button.ariaLabel = `${button.title}: ${name}`;
    const image = qzUtils.createImage(Dialog.closeImage);
    image.className = 'geAdaptiveAsset';
    button.append(image);
    button.addEventListener('click', () => {
      // The index is looked up on each click because addProperty can shift the entries. The name
      // stays in the list with null for its text, which getChanges reads as a removal.
      this.texts[this.names.indexOf(name)] = null;
      box.closest('tr')!.remove();
      this.nameInput.focus();
    });
    box.append(text, button);
  }

  private createNameRow(): HTMLElement {
    const { nameInput, addButton } = this;
    const row = document.createElement('div');
    row.className = 'geDataName';
    nameInput.type = 'text';
    nameInput.placeholder = nameInput.ariaLabel = qzResources.get('propertyName');
    nameInput.spellcheck = false;
    addButton.disabled = true;
    nameInput.addEventListener('input', () => {
      addButton.disabled = nameInput.value === '';
    });
    nameInput.addEventListener('keydown', event => {
      // Ctrl+Enter and Cmd+Enter are left to the handler on the container, which applies the
      // dialog.
      if (event.key !== 'Enter' || event.ctrlKey || event.metaKey) return;
      // What gets the keyboard next must not see this key.
      event.preventDefault();
      if (nameInput.value) this.addProperty();
      else this.apply();
    });
    row.append(nameInput, addButton);
    return row;
  }

  private addProperty(): void {
    const { names, texts, nameInput } = this;
    const name = nameInput.value;
    const isAllowed = isPropertyName(name);
    const listed = names.indexOf(name);
    // For a name not in the list the index is -1, which gives undefined and so counts as not
    // existing.
    const existing = isAllowed ? texts[listed] : null;
    if (existing) {
      existing.focus();
    } else {
      if (!isAllowed || !canBeStored(name)) {
        this.ui.alert(qzResources.get(isAllowed ? 'invalidPropertyName' : 'invalidName'));
        return;
      }
      // A removed property that is added again moves to the end, like its new row in the table.
      // With names a, b, c and b removed, adding b cuts both arrays down to a, c and then puts b
      // at index 2.
      if (listed >= 0) {
        names.splice(listed, 1);
        texts.splice(listed, 1);
      }
      this.addTextArea(names.length, name, '').focus();
    }
    // Clearing the field from code fires no input event, so the button has to be disabled here.
    this.addButton.disabled = true;
    nameInput.value = '';
  }

  /**
   * Pairs each name with its new value, null standing for removal. A property added and removed
   * again gives null against a missing former value, so it is no change; one added and left empty
   * gives '' against null and is stored.
   */
  private getChanges(): [name: string, value: string | null][] {
    const { former, names, texts, placeholders } = this;
    const values = names.map((name, i): [string, string | null] => [name, texts[i]?.value ?? null]);
    // Any other value than "1" means the same as none.
    if (placeholders.checked !== (former.get('placeholders') === '1')) {
      values.push(['placeholders', placeholders.checked ? '1' : null]);
    }
    return values.filter(([name, value]) => value !== (former.get(name) ?? null));
  }

  /** Writes what has changed as one step of the history. */
  private apply(): void {
    const { graph } = this.ui.editor;
    // The text areas keep their values after the dialog is hidden, so the changes can still be
    // read below.
    this.ui.hideDialog();
    transaction(graph.model, () => {
      for (const [name, value] of this.getChanges()) graph.setAttributeForCell(this.cell, name, value);
    });
  }

  private onKeyDown(event: KeyboardEvent): void {
    // Enter alone has to go on making line breaks in the text areas.
    if (event.key !== 'Enter' || !(event.ctrlKey || event.metaKey)) return;
    this.apply();
    event.preventDefault();
    event.stopPropagation();
  }
}

defaults(EditDataDialog, { meta: {} });
