import { extend, feature } from '../../../core/compose';
import { copyElement } from '../../../core/io/elementValue';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../Graph';

/** The element that holds the cell's label and properties; null for a cell that has only a text. */
export const getUserObject = (cell: qzCell | null): Element | null => {
  const value = cell?.getValue();
  return qzUtils.isNode(value) ? value : null;
};

const createUserObject = (label: unknown): Element => {
  const element = copyElement(qzUtils.createXmlDocument().createElement('UserObject'), false);
  element.setAttribute('label', label == null ? '' : String(label));
  return element;
};

/** The attribute that holds the text in the language in which the diagram is shown; null when it is not translated. */
export const getTranslated = (name: string): string | null =>
  Graph.translateDiagram && Graph.diagramLanguage ? `${name}_${Graph.diagramLanguage}` : null;

/** The attribute that is read and written in place of `name`: a translation where the cell has one. */
const getShownAttribute = (element: Element | null, name: string): string => {
  const translated = getTranslated(name);
  return translated !== null && element?.hasAttribute(translated) ? translated : name;
};

/**
 * The data of cells. A value is a text, which is the label, or an element whose attributes are the label, the tooltip,
 * the link, the tags and whatever users add.
 */
const userObjects = feature<Graph>()({
  getAttributeForCell<T = null>(cell: qzCell, name: string, defaultValue: T = null as T): string | T {
    return cell.getAttribute(name, defaultValue);
  },

  /** Without a value the attribute is removed. */
  setAttributeForCell(cell: qzCell, name: string, value: string | null | undefined): void {
    const element = getUserObject(cell);
    if ((element?.getAttribute(name) ?? null) === (value ?? null)) return;
    const changed = element ? copyElement(element, true) : createUserObject(cell.getValue());
    if (value == null) changed.removeAttribute(name);
    else changed.setAttribute(name, value);
    this.storeValue(cell, changed);
  },

  /** Copies on their way to the clipboard or to another page are in no diagram: changing them is no edit of this one. */
  storeValue(cell: qzCell, value: unknown): void {
    if (this.model.contains(cell)) this.model.setValue(cell, value);
    else cell.setValue(value);
  },

  setTooltipForCell(cell: qzCell, text: string | null | undefined): void {
    this.setAttributeForCell(cell, getShownAttribute(getUserObject(cell), 'tooltip'), text);
  },

  convertValueToString(cell: qzCell): string {
    const element = getUserObject(cell);
    if (!element) return super.convertValueToString(cell);
    const property = this.getLabelProperty(cell);
    if (property === null) return element.getAttribute(getShownAttribute(element, 'label')) ?? '';
    for (let owner: qzCell | null = cell; owner; owner = this.model.getParent(owner)) {
      if (owner.hasAttribute(property)) return owner.getAttribute(property);
    }
    return '';
  },

  /** The property that the cell shows as its label, which may be that of a cell around it. */
  getLabelProperty(cell: qzCell): string | null {
    return this.isReplacePlaceholders(cell) ? cell.getAttribute('placeholder') : null;
  },

  /** Keeps the edited text where the label comes from. */
  cellLabelChanged(cell: qzCell, value: any, autoSize?: boolean): void {
    const text = Graph.zapGremlins(String(value ?? ''));
    transaction(this.model, () => {
      const property = this.getLabelProperty(cell);
      if (property !== null) this.setInheritedProperty(cell, property, text);
      // The cell itself may be the owner of that property.
      const element = getUserObject(cell);
      const changed = element && copyElement(element, true);
      changed?.setAttribute(getShownAttribute(changed, 'label'), text);
      if (this.model.contains(cell)) super.cellLabelChanged(cell, changed ?? text, autoSize);
      else cell.setValue(changed ?? text);
    });
  },

  /** Sets a property on the nearest cell that has it, or else for the whole diagram. */
  setInheritedProperty(cell: qzCell, name: string, value: string): void {
    let owner = cell;
    while (!owner.hasAttribute(name)) {
      const parent = this.model.getParent(owner);
      if (!parent) break;
      owner = parent;
    }
    this.setAttributeForCell(owner, name, value);
  },
});

type UserObjects = typeof userObjects;
declare module '../Graph' {
  interface Graph extends UserObjects {}
}
extend(Graph, userObjects);
