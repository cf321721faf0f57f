import { qzUtils } from './qzUtils';

/** A form of rows with a label and a field. */
export class qzForm {
  table: HTMLTableElement;
  body: HTMLTableSectionElement;

  constructor(className?: string) {
    this.table = document.createElement('table');
    if (className) this.table.className = className;
    this.body = this.table.createTBody();
  }

  getTable(): HTMLTableElement {
    return this.table;
  }

  /** Adds a row and returns the field. */
  addField<T extends HTMLElement>(label: string, field: T): T {
    const row = this.body.insertRow();
    qzUtils.write(row.insertCell(), label);
    // The text of a button tells more: it is what is set.
    if (!field.matches('button')) field.ariaLabel = label;
    row.insertCell().append(field);
    return field;
  }

  addTextarea(label: string, value: string, rows = 2): HTMLTextAreaElement {
    const field = document.createElement('textarea');
    field.rows = rows;
    field.value = value;
    return this.addField(label, field);
  }
}
