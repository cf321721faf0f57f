import { qzObjectIdentity } from '../util/qzObjectIdentity';
import { qzUtils } from '../util/qzUtils';
import type { qzCodec } from './qzCodec';

/** Fields whose text is the user's and stays as it was typed, also when it reads as a number. */
const TEXT_FIELDS = new Set(['value', 'style']);

/** `String` stands for text, every other class for its objects. */
type FieldClass = abstract new (...args: any[]) => any;

const hasOperation = (obj: any, name: string): boolean => name in Object.prototype || typeof obj[name] === 'function';

/**
 * Writes the fields of a class's objects as attributes and child elements, and reads them back.
 *
 * Fields that hold the same as in the template, a new object of the class, are not written. Codecs with special needs
 * replace the hooks, on their instance or in a class of their own.
 */
export class qzObjectCodec {
  template: any;
  /** Fields that are neither written nor read. */
  exclude: string[];
  /** Fields that refer to other objects and are written as their ids. */
  idrefs: string[];
  /** Attribute names of the fields whose name differs. */
  mapping: Record<string, string>;
  reverse: Record<string, string>;
  /** What the fields listed here may hold. A document that puts something else there loses only that. */
  fieldClasses: Record<string, FieldClass> = {};
  /** Those that come first in files, for classes whose objects get some of their fields late. */
  order: string[] = [];
  private name: string;

  /** Names end up in files: state them for classes whose files must outlive a renaming. */
  constructor(
    template: any,
    exclude?: string[] | null,
    idrefs?: string[] | null,
    mapping?: Record<string, string> | null,
    name: string = qzUtils.getFunctionName(template.constructor),
  ) {
    exclude ??= [];
    idrefs ??= [];
    mapping ??= {};
    this.template = template;
    this.exclude = exclude;
    this.idrefs = idrefs;
    this.mapping = mapping;
    this.reverse = Object.fromEntries(Object.entries(mapping).map(([field, attribute]) => [attribute, field]));
    this.name = name;
  }

  /** The name of the elements that this codec writes and reads. */
  getName(): string {
    return this.name;
  }

  /** True for codecs of cells, whose elements are linked with each other when they are read. */
  isCellCodec(): boolean {
    return false;
  }

  cloneTemplate(): any {
    return new this.template.constructor();
  }

  getFieldName<T extends string | null>(attributeName: T): string | T {
    return attributeName !== null && Object.hasOwn(this.reverse, attributeName)
      ? this.reverse[attributeName]
      : attributeName;
  }

  getAttributeName<T extends string | null>(fieldName: T): string | T {
    return fieldName !== null && Object.hasOwn(this.mapping, fieldName) ? this.mapping[fieldName] : fieldName;
  }

  isExcluded(fieldName: string): boolean {
    return fieldName === qzObjectIdentity.FIELD_NAME || this.exclude.includes(fieldName);
  }

  isReference(_obj: any, fieldName: string, _value: any, _write: boolean): boolean {
    return this.idrefs.includes(fieldName);
  }

  encode(enc: qzCodec, obj: any): Element {
    const node = enc.document.createElement(this.getName());
    if (obj.id != null) enc.setAttribute(node, 'id', obj.id);
    this.encodeObject(enc, this.beforeEncode(enc, obj, node), node);
    return this.afterEncode(enc, obj, node);
  }

  encodeObject(enc: qzCodec, obj: any, node: Element): void {
    if (Array.isArray(obj)) {
      for (const item of obj) this.encodeValue(enc, obj, null, item, node);
      return;
    }
    for (const field of [...this.order, ...Object.keys(obj).filter(field => !this.order.includes(field))]) {
      if (field !== 'id' && !this.isExcluded(field)) this.encodeValue(enc, obj, field, obj[field], node);
    }
  }

  encodeValue(enc: qzCodec, obj: any, fieldName: string | null, value: any, node: Element): void {
    if (value == null || typeof value === 'function') return;
    if (fieldName !== null && value === this.template[fieldName]) return;

    if (fieldName !== null && this.isReference(obj, fieldName, value, true)) {
      const id = value.id ?? null;
      if (id !== null) enc.setAttribute(node, this.getAttributeName(fieldName), id);
    } else if (typeof value === 'object') {
      const child = enc.encode(value);
      if (child === null) return;
      if (fieldName !== null) enc.setAttribute(child, 'as', this.getAttributeName(fieldName));
      node.appendChild(child);
    } else {
      const flag = this.isBooleanAttribute(enc, obj, fieldName, value);
      this.writePrimitiveAttribute(
        enc,
        obj,
        this.getAttributeName(fieldName),
        flag ? (value ? '1' : '0') : value,
        node,
      );
    }
  }

  /** Values without a name are the entries of a list. */
  writePrimitiveAttribute(enc: qzCodec, _obj: any, name: string | null, value: any, node: Element): void {
    if (name !== null) {
      enc.setAttribute(node, name, value);
      return;
    }
    const child = enc.document.createElement('add');
    enc.setAttribute(child, 'value', value);
    node.appendChild(child);
  }

  isBooleanAttribute(_enc: qzCodec, _obj: any, _name: string | null, value: any): boolean {
    return typeof value === 'boolean';
  }

  convertAttributeFromXml(_dec: qzCodec, attribute: Attr, _obj: any): any {
    const text = attribute.value;
    const fieldName = this.getFieldName(attribute.name);
    const initial = this.template[fieldName];
    if (typeof initial === 'boolean') return text === '1' || text === 'true';
    if (typeof initial === 'string' || TEXT_FIELDS.has(fieldName)) return text;
    if (typeof initial !== 'number' && !qzUtils.isNumeric(text)) return text;
    // Scripts write decimal commas where their system does.
    const number = Number(text.replace(',', '.'));
    return Number.isFinite(number) ? number : 0;
  }

  /** Returns the object to write. */
  beforeEncode(_enc: qzCodec, obj: any, _node: Element): any {
    return obj;
  }

  /** Returns the element to use. */
  afterEncode(_enc: qzCodec, _obj: any, node: Element): Element {
    return node;
  }

  /** Reads an element into the given object or a new one. */
  decode(dec: qzCodec, node: Element, into?: any): any {
    const obj = into ?? this.cloneTemplate();
    const id = node.getAttribute('id');
    if (id) dec.objects[id] = obj;
    this.decodeNode(dec, this.beforeDecode(dec, node, obj), obj);
    return this.afterDecode(dec, node, obj);
  }

  decodeNode(dec: qzCodec, node: Element | null, obj: any): void {
    if (node === null) return;
    // The fields of a list are its length and its indices, which follow from its entries
    if (!Array.isArray(obj)) {
      // One by one: to iterate over attributes takes browsers twice as long
      const { attributes } = node;
      for (let i = 0; i < attributes.length; i++) this.decodeAttribute(dec, attributes.item(i)!, obj);
    }
    for (const child of qzUtils.getChildNodes(node)) this.decodeChild(dec, child, obj);
  }

  decodeAttribute(dec: qzCodec, attribute: Attr, obj: any): void {
    const fieldName = this.getFieldName(attribute.name);
    if (this.isIgnoredAttribute(dec, attribute, obj) || this.isExcluded(fieldName)) return;
    const value = this.isReference(obj, fieldName, attribute.value, false)
      ? dec.getObject(attribute.value)
      : this.convertAttributeFromXml(dec, attribute, obj);
    if (this.isValidValue(fieldName, value)) obj[fieldName] = value;
  }

  /** Documents give data: they must never replace what an object does. */
  isIgnoredAttribute(_dec: qzCodec, attribute: Attr, obj: any): boolean {
    const { name } = attribute;
    return name === 'as' || name === 'id' || name.startsWith('xmlns') || hasOperation(obj, this.getFieldName(name));
  }

  isValidValue(fieldName: string, value: any): boolean {
    if (value === null) return true;
    if (Object.hasOwn(this.fieldClasses, fieldName)) {
      const type = this.fieldClasses[fieldName];
      return type === String ? typeof value === 'string' : value instanceof type;
    }
    return typeof value !== 'object' || !/^(number|boolean)$/.test(typeof this.template[fieldName]);
  }

  decodeChild(dec: qzCodec, child: Element, obj: any): void {
    const fieldName = Array.isArray(obj) ? null : this.getFieldName(child.getAttribute('as'));
    if (fieldName && (this.isExcluded(fieldName) || hasOperation(obj, fieldName))) return;
    const template = this.getFieldTemplate(obj, fieldName, child);
    const value = child.nodeName === 'add' ? child.getAttribute('value') : dec.decode(child, template);
    try {
      this.addObjectValue(obj, fieldName, value, template);
    } catch (error) {
      throw new Error(`${(error as Error).message} for ${child.nodeName}`, { cause: error });
    }
  }

  /** The object of the field to read into. A list that has entries is replaced as a whole. */
  getFieldTemplate(obj: any, fieldName: string | null, _child: Element): any {
    const template = fieldName ? obj[fieldName] : null;
    return Array.isArray(template) && template.length > 0 ? null : template;
  }

  addObjectValue(obj: any, fieldName: string | null, value: any, template: any): void {
    if (value == null || value === template) return;
    if (fieldName) {
      if (this.isValidValue(fieldName, value)) obj[fieldName] = value;
    } else if (Array.isArray(obj)) {
      obj.push(value);
    } else {
      throw new Error('Could not add object');
    }
  }

  /** Returns the element to read. */
  beforeDecode(_dec: qzCodec, node: Element, _obj: any): Element | null {
    return node;
  }

  /** Returns the object to use. */
  afterDecode(_dec: qzCodec, _node: Element, obj: any): any {
    return obj;
  }
}
