/*
 * Shows style keys as rows of a name and a control, and writes an edit back to the selected cells.
 * Unfolding the title builds the rows: a value is looked up, the record's type picks the control,
 * and array records get element rows placed right after their own. Edits from the controls meet in
 * one writing method, which either hands over to the record's own handler or changes the style
 * within a transaction. The element rows themselves hold the state of an array: their attributes
 * are read back to join the list, so their order and their place after the array's row matter.
 */
import { transaction } from '../../../core/model/transaction';
import { qzResources } from '../../../core/util/qzResources';
import type { SelectionState } from '../../ui/EditorUi/selectionState';
import { fireStyleChanged } from '../../ui/styleChanges';
import type { BaseFormatPanel } from '../BaseFormatPanel';
import { isTyped, readTyped, roundTo, showText } from '../fieldTexts';
import { isMixed, showMixed, showMixedChoice } from '../mixedValues';
import { translateChoices, translateName } from '../translatedNames';
import type { PropertyRecord, PropertySet } from './PropertyRecord';

const ROW_CLASS = 'gePropNonHeaderRow';
/** Texts with more characters have a row of their own below their name. */
const LONG_TEXT = 16;
/** A tenth of a degree, where a turn is 1, is still seen. */
const DECIMALS = 4;
/** What an element row stands for. */
const [NAME, VALUE] = ['data-pName', 'data-pValue'];

/** An element of an array as a property of its own. */
interface ElementRecord extends PropertyRecord {
  /**
   * Counts from 0, while the row shows it from 1.
   */
  index: number;
  /**
   * Row of the array itself; the search for its element rows starts here.
   */
  parentRow: HTMLElement;
}

/**
 * Compares with null rather than testing for truth, because the first element has index 0.
 */
const isElement = (record: PropertyRecord): record is ElementRecord => record.index != null;
const isOn = (value: unknown): boolean => value === true || value === 'true' || String(value) === '1';

/** Properties of the selected cells as a grid of names and values. */
export class PropertyGrid {
  private readonly rows = document.createElement('div');

  constructor(
    private readonly panel: BaseFormatPanel,
    private readonly properties: PropertySet,
    private readonly selection: SelectionState,
  ) {
    this.rows.className = 'geProperties';
  }

  /** Adds the grid with its title, which folds it. The rows are made when they are first shown. */
  addTo(container: HTMLElement): void {
    const ui = this.panel.editorUi;
    const header = document.createElement('button');
    header.type = 'button';
    header.className = 'geFormatTitle gePropHeader';
    header.textContent = qzResources.get('properties');
    // Brings the page in line with the stored flag and doesn't switch it, so the first call and
    // the clicks can share it. The flag lives on the editor's UI and outlasts this grid.
    const fold = (): void => {
      const isFolded = ui.propertiesCollapsed;
      header.ariaExpanded = String(!isFolded);
      // A later unfolding finds the rows in place and just reveals them, with what was typed in
      // the meantime.
      if (!isFolded && !this.rows.hasChildNodes()) this.addRows();
      this.rows.hidden = isFolded;
    };
    header.addEventListener('click', () => {
      ui.propertiesCollapsed = !ui.propertiesCollapsed;
      fold();
    });
    container.append(header, this.rows);
    fold();
  }

  private addRows(): void {
    for (const record of this.properties.values()) {
      // A record without a test is shown.
      if (record.isVisible && !record.isVisible(this.selection, this.panel)) continue;
      const value = this.getValue(record);
      // An array gets a row without a control. The list builders below need that row in the grid
      // first, since they insert their elements behind it.
      const cell = this.addRow(record, value);
      if (record.type === 'dynamicArr') this.createDynArrList(record, value, cell);
      else if (record.type === 'staticArr') this.createStaticArrList(record, value, cell);
    }
  }

  /**
   * The first source that isn't null or undefined wins: the record's own getter, the common style,
   * the computed default, the fixed default. An empty text in the style counts as a value and
   * stops the search. A float that doesn't parse is shown as it stands.
   */
  private getValue(record: PropertyRecord): string {
    const { panel, selection } = this;
    const value =
      record.getValue?.() ??
      selection.style[record.name] ??
      record.getDefaultValue?.(selection, panel) ??
      record.defVal ??
      '';
    // Drags leave shares such as 0.2547732166712652
    const number = record.type === 'float' ? Number.parseFloat(String(value)) : Number.NaN;
    return String(Number.isNaN(number) ? value : roundTo(number, DECIMALS));
  }

  /** Adds a row with the control for a value; returns the cell of the control. */
  private addRow(record: PropertyRecord, value: string, before: Node | null = null): HTMLElement {
    // The names of options switch them too
    const row = document.createElement(record.type === 'bool' ? 'label' : 'div');
    row.className = `${ROW_CLASS} gePropRow`;
    const name = document.createElement('span');
    name.textContent = isElement(record) ? `${record.index + 1}` : translateName(record.dispName);
    name.title = name.textContent;
    const cell = document.createElement('div');
    cell.className = 'gePropValue';
    row.append(name, cell);
    // These two attributes are the memory of the list: getElementRows finds the rows by the name,
    // and getArrayValue takes the values from them.
    if (isElement(record)) {
      row.classList.add('gePropElement');
      row.setAttribute(NAME, record.name);
      row.setAttribute(VALUE, value);
    }
    const control = this.createControl(record, value);
    // With 16 characters a field still fits beside its name, with 17 it moves below. Selects and
    // colour buttons stay beside theirs whatever the value.
    row.classList.toggle('gePropLong', control instanceof HTMLInputElement && value.length > LONG_TEXT);
    if (control) {
      control.ariaLabel = name.textContent;
      cell.append(control);
      // Elements carry the key of their array, so the question is put for the list as a whole and
      // not for one position.
      if (isMixed(this.panel.editorUi, record.name, record.defVal)) this.markMixed(control);
    }
    // Without a row to stand before, insertBefore appends at the end.
    this.rows.insertBefore(row, before);
    return cell;
  }

  private markMixed(control: HTMLElement): void {
    // Checkboxes are inputs too, so they must be picked out before the last branch, which is for
    // text fields and colour buttons.
    if (control instanceof HTMLInputElement && control.type === 'checkbox') control.indeterminate = true;
    else if (control instanceof HTMLSelectElement) {
      showMixedChoice(control, true);
      control.title = qzResources.get('mixedValues');
    } else showMixed(control, true);
  }

  /**
   * Null tells addRow that an array has no control of its own. Numbers, texts and unknown types
   * share the text field.
   */
  private createControl(record: PropertyRecord, value: string): HTMLElement | null {
    switch (record.type) {
      case 'bool':
        return this.createCheckbox(record, value);
      case 'color':
        return this.createColorBtn(record, value);
      case 'enum':
        return this.createSelect(record, value);
      case 'dynamicArr':
      case 'staticArr':
        return null;
      default:
        return this.createField(record, value);
    }
  }

  private createCheckbox(record: PropertyRecord, value: string): HTMLElement {
    const checkbox = document.createElement('input');
    checkbox.type = 'checkbox';
    checkbox.checked = isOn(value);
    // Writes "1" or "0", though isOn also reads "true". The checkbox goes along for records that
    // handle the edit themselves.
    checkbox.addEventListener('change', () => this.applyStyleVal(record, checkbox.checked ? '1' : '0', null, checkbox));
    return checkbox;
  }

  private createColorBtn(record: PropertyRecord, value: string): HTMLElement {
    // Follows the last choice, so the button is told the current colour and not the one from when
    // the row was made. An empty text is passed on as null.
    let color = value;
    const { button, show } = this.panel.createColorButton(
      translateName(record.dispName),
      () => color || null,
      chosen => {
        color = chosen;
        show(chosen);
        this.applyStyleVal(record, chosen, null, button);
      },
    );
    return button;
  }

  private createSelect(record: PropertyRecord, value: string): HTMLElement {
    const select = this.panel.createSelect(record.dispName, translateChoices(record.enumList ?? []), value);
    const explain = (): void => {
      select.title = select.selectedOptions[0]?.text ?? '';
    };
    explain();
    select.addEventListener('change', () => {
      explain();
      this.applyStyleVal(record, select.value, null, select);
    });
    return select;
  }

  /** A field for numbers within their bounds, and for texts. */
  private createField(record: PropertyRecord, value: string): HTMLElement {
    const input = document.createElement('input');
    input.type = 'text';
    input.autocomplete = 'off';
    // The last accepted value as the style holds it, so lengths are in pixels here; show turns
    // them into the unit of the view.
    let shown = value;
    const show = (): void => {
      const isNumber = record.type === 'int' || record.type === 'float';
      // An empty value skips the formatting, because Number('') is 0 and would be shown as a
      // length.
      showText(input, record.isLength && shown ? this.panel.formatLength(Number(shown)) : shown, isNumber);
      input.title = input.value;
    };
    const apply = (): void => {
      // Both change and blur lead here. Without this test, leaving an untouched field would write
      // back its displayed text, which may be rounded.
      if (!isTyped(input)) return;
      const typed = this.readField(record, input);
      // Rejected input leaves the old value in place, and show then puts it back into the field.
      if (typed !== null) shown = typed;
      show();
      if (typed !== null) this.applyStyleVal(record, typed, null, input);
    };
    show();
    input.addEventListener('focus', () => input.select());
    input.addEventListener('change', apply);
    input.addEventListener('blur', apply);
    this.panel.addKeyHandler(input, show);
    return input;
  }

  /** Null for what is no value of this kind. */
  private readField({ type, min, max, isLength }: PropertyRecord, input: HTMLInputElement): string | null {
    // A ";" would begin another key of the style.
    if (type !== 'int' && type !== 'float') return input.value.replaceAll(';', '');
    const typed = readTyped(input, isLength || type === 'float');
    if (Number.isNaN(typed)) return null;
    // The bounds are in the measure of the style, so a length is converted before it is compared
    // with them.
    const number = isLength ? roundTo(this.panel.fromUnit(typed), DECIMALS) : typed;
    // A missing bound is replaced by the number itself and has no effect. With bounds 0 and 100,
    // typing 150 gives 100 and -5 gives 0.
    return String(Math.min(max ?? number, Math.max(min ?? number, number)));
  }

  /** Builds a list of as many elements as the user adds, each with a button that deletes it. */
  private createDynArrList(record: PropertyRecord, value: string, cell: HTMLElement): void {
    const parentRow = cell.parentElement!;
    const add = (index: number, element: string): void => {
      // The new row goes behind the last element, or behind the array's row when there is none
      // yet.
      const before = this.getElementRows(parentRow, record.name).at(-1) ?? parentRow;
      const elementCell = this.addRow(this.toElement(record, index, parentRow), element, before.nextSibling);
      const remove = this.createSmallButton('geRemove', qzResources.get('delete'));
      // The empty text isn't used for the list: with an index to delete, getArrayValue removes
      // that entry and writes nothing.
      remove.addEventListener('click', () => this.applyStyleVal(this.toElement(record, index, parentRow), '', index));
      elementCell.append(remove);
    };
    // Splitting an empty text would give one empty element, so an empty value is skipped.
    if (value) for (const [index, element] of value.split(',').entries()) add(index, element);
    const more = this.createSmallButton('geAdd', qzResources.get('add'));
    more.addEventListener('click', () => {
      // The number of rows is the index after the last one, so the write appends: "a,b" with the
      // default "c" becomes "a,b,c".
      const index = this.getElementRows(parentRow, record.name).length;
      const element = String(record.subDefVal ?? '');
      this.applyStyleVal(this.toElement(record, index, parentRow), element);
      add(index, element);
    });
    cell.append(more);
  }

  private createStaticArrList(record: PropertyRecord, value: string, cell: HTMLElement): void {
    const parentRow = cell.parentElement!;
    const elements = value ? value.split(',') : [];
    // Rows missing from the value are filled with the default: size 3, value "5,6" and default "0"
    // show 5, 6, 0. Showing them writes nothing, but the first edit stores all three, as the list
    // is read from the rows.
    for (let index = 0; index < (record.size ?? 0); index++) {
      const before = this.getElementRows(parentRow, record.name).at(-1) ?? parentRow;
      const element = elements[index] ?? String(record.subDefVal ?? '');
      this.addRow(this.toElement(record, index, parentRow), element, before.nextSibling);
    }
  }

  private createSmallButton(className: string, title: string): HTMLButtonElement {
    const button = document.createElement('button');
    button.type = 'button';
    button.className = `gePropButton ${className}`;
    button.title = button.ariaLabel = title;
    return button;
  }

  /**
   * The copy keeps the key, bounds and handlers of the array and changes its type to that of an
   * element, so the same controls and the same writing method serve both.
   */
  private toElement(record: PropertyRecord, index: number, parentRow: HTMLElement): ElementRecord {
    return { ...record, type: record.subType ?? 'string', index, parentRow };
  }

  /**
   * Stops at the first row with another name or none, so element rows must follow their array
   * without a gap.
   */
  private getElementRows(parentRow: HTMLElement, name: string): HTMLElement[] {
    const rows: HTMLElement[] = [];
    let row = parentRow.nextElementSibling as HTMLElement | null;
    while (row?.getAttribute(NAME) === name) {
      rows.push(row);
      row = row.nextElementSibling as HTMLElement | null;
    }
    return rows;
  }

  /** The value of the whole array after an edit of one element, or its removal. */
  private getArrayValue(record: ElementRecord, value: string, deleteIndex: number | null): string[] {
    const elements = this.getElementRows(record.parentRow, record.name).map(row => row.getAttribute(VALUE) ?? '');
    if (deleteIndex !== null) elements.splice(deleteIndex, 1);
    else elements[Math.min(record.index, elements.length)] = value;
    // Without a size, slice gets undefined and keeps the whole list.
    return elements.slice(0, record.size);
  }

  /** Writes a value, with everything that depends on it, in one step of the history. */
  applyStyleVal(
    record: PropertyRecord,
    newValue: string,
    deleteIndex: number | null = null,
    input?: HTMLElement | null,
  ): void {
    // Such a record takes over completely: no style is written and no event is fired from here.
    if (record.valueChanged) {
      record.valueChanged(newValue, input);
      return;
    }
    const style = new Map<string, string>();
    let value = newValue;
    if (isElement(record)) {
      const elements = this.getArrayValue(record, newValue, deleteIndex);
      if (record.countProperty) style.set(record.countProperty, String(elements.length));
      value = elements.join(',');
    }
    style.set(record.name, value);
    // Cuts or fills each dependent list to the new count: with "a,b" and the default "c", a value
    // of 3 gives "a,b,c" and 1 gives "a". A value that isn't a number counts as 0 and empties the
    // list.
    record.dependentProps?.forEach((key, i) => {
      const count = Number(value) || 0;
      const elements = (record.dependentPropsVals?.[i] ?? this.getList(key)).slice(0, count);
      while (elements.length < count) elements.push(record.dependentPropsDefVal?.[i] ?? '');
      style.set(key, elements.join(','));
    });

    const { panel } = this;
    const { graph } = panel.editorUi.editor;
    const cells = panel.getCells();
    // The record's own change and the fitting of labels run inside the transaction too, after the
    // style is set, so they belong to the same step as the edit.
    transaction(graph.model, () => {
      // Without a value a cell looks as if the key had never been set.
      graph.formatCells(
        cells,
        Object.fromEntries(Array.from(style, ([key, text]) => [key, text === '' ? null : text])),
      );
      record.onChange?.(graph, value);
      panel.fitLabels(cells);
      fireStyleChanged(panel.editorUi, [...style.keys()], [...style.values()], cells);
    });
  }

  /**
   * An empty text means no elements here; split alone would report one.
   */
  private getList(key: string): string[] {
    const value = this.selection.style[key];
    return value == null || value === '' ? [] : String(value).split(',');
  }
}
