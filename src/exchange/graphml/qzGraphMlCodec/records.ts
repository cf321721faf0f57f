/*
 * Turns elements of the document into plain nested records, whose members later code can look up
 * by path. `initializeKeys` comes first, because it fills the key tables and `sharedData`, through
 * which references are resolved. `dataElem2Obj` then either follows a reference or reads the
 * element itself; its attributes go through `parseAttributes` and its children through
 * `readChild`, which calls `dataElem2Obj` again for what is nested. Records of shared elements
 * stay in `cachedRefObj`, so two references to one key give the same object.
 */
import { extend, feature } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import {
  createRecord,
  type DataRecord,
  type DataValue,
  findText,
  type KeyEntries,
  type KeyEntry,
} from '../dataRecords';
import { qzGraphMlConstants as names } from '../qzGraphMlConstants';
import { qzGraphMlCodec } from './qzGraphMlCodec';

const nodeKeys = [names.NODE_GEOMETRY, names.USER_TAGS, names.NODE_STYLE, names.NODE_LABELS, names.NODE_GRAPHICS];
const edgeKeys = [names.EDGE_GEOMETRY, names.EDGE_STYLE, names.EDGE_LABELS];
const portKeys = [names.PORT_LOCATION_PARAMETER, names.PORT_STYLE, names.PORT_VIEW_STATE];
/**
 * Known names start with an empty entry, so that a lookup finds one even if the document declares
 * no such key. A declared key replaces it.
 */
const createKeys = (known: string[]): KeyEntries => new Map(known.map(name => [name, {}]));

const reference = /^\{y:GraphMLReference\s([^}]+)\}$/;
/**
 * The first group is greedy and the second takes no dots, so the split is at the last dot:
 * `{x:Static a:Colors.Red}` gives `a:Colors` and `Red`.
 */
const staticMember = /^\{x:Static\s([^}]+)\.([^.}]+)\}$/;

/**
 * A name that occurs once keeps its bare value, and from the second value on it holds an array.
 * Readers have to expect both.
 */
const add = (record: DataRecord, name: string, value: DataValue): void => {
  const previous = record[name];
  if (previous === undefined) record[name] = value;
  else if (Array.isArray(previous)) previous.push(value);
  else record[name] = [previous, value];
};

const records = feature<qzGraphMlCodec>()({
  getDirectChildElements(parent: Element): Element[] {
    return [...parent.children];
  },

  // Compares the whole node name with its prefix, so the same local name under another prefix is
  // not found.
  getDirectChildNamedElements(parent: Element, name: string): Element[] {
    return this.getDirectChildElements(parent).filter(child => child.nodeName === name);
  },

  getDirectFirstChildNamedElements(parent: Element, name: string): Element | undefined {
    return this.getDirectChildNamedElements(parent, name)[0];
  },

  /** Learns under which ids the document keeps which data, and what its elements share. */
  initializeKeys(root: Element): void {
    this.nodesKeys = createKeys(nodeKeys);
    this.edgesKeys = createKeys(edgeKeys);
    this.portsKeys = createKeys(portKeys);
    this.sharedData.clear();
    const maps: Record<string, KeyEntries[]> = {
      [names.NODE]: [this.nodesKeys],
      [names.EDGE]: [this.edgesKeys],
      [names.PORT]: [this.portsKeys],
      [names.ALL]: [this.nodesKeys, this.edgesKeys, this.portsKeys],
    };
    let sharedKey: string | undefined;
    for (const element of this.getDirectChildNamedElements(root, names.KEY)) {
      const keyObj = this.dataElem2Obj(element);
      const key = findText(keyObj, names.ID);
      const name = findText(keyObj, names.KEY_NAME) ?? findText(keyObj, names.KEY_YTYPE) ?? '';
      const kind = findText(keyObj, names.KEY_FOR) ?? '';
      if (name === names.SHARED_DATA) sharedKey = key;
      const entry: KeyEntry = { key, keyObj };
      // A key for all kinds puts one entry object into all three maps. Kinds that `maps` does not
      // list are skipped.
      if (Object.hasOwn(maps, kind)) for (const map of maps[kind]) map.set(name, entry);
    }
    // Needs the finished loop over the keys: only then is it known which data element holds the
    // shared data, and so which attribute names its items.
    for (const data of this.getDirectChildNamedElements(root, names.DATA)) {
      const isShared = sharedKey !== undefined && data.getAttribute(names.KEY) === sharedKey;
      const attribute = isShared ? names.X_KEY : names.ID;
      for (const list of this.getDirectChildNamedElements(data, isShared ? names.Y_SHARED_DATA : names.Y_RESOURCES)) {
        for (const item of this.getDirectChildElements(list)) {
          this.sharedData.set(item.getAttribute(attribute) ?? '', item);
        }
      }
    }
  },

  // An unknown key throws, so a broken reference ends the reading instead of leaving a gap in a
  // record.
  getSharedElement(key: string): Element {
    const element = this.sharedData.get(key);
    if (!element) throw new Error(qzResources.get('graphDataMissing', [key]));
    return element;
  },

  /** Everything that an element holds, with the shared element that it refers to. */
  dataElem2Obj(element: Element): DataRecord {
    // With `||`, an empty attribute counts as no reference, just like a missing one.
    const key =
      this.getDirectFirstChildNamedElements(element, names.GRAPHML_REFERENCE)?.getAttribute(names.RESOURCE_KEY) ||
      element.getAttribute(names.REFID);
    if (!key) return this.readElement(element);
    let record = this.cachedRefObj.get(key);
    if (!record) {
      const shared = this.getSharedElement(key);
      // The node name of the shared element becomes the only member, which is the shape that the
      // same element would give as an inline child.
      record = createRecord({ [shared.nodeName]: this.readElement(shared) });
      this.cachedRefObj.set(key, record);
    }
    this.parseAttributes(element, record);
    return record;
  },

  readElement(element: Element): DataRecord {
    const record = createRecord();
    // Attributes go first. A child with the name of an attribute does not replace it: `add` makes
    // an array with the attribute's value in front.
    this.parseAttributes(element, record);
    for (const child of element.childNodes) {
      if (child instanceof Element) this.readChild(child, record);
      else if ((child instanceof Text || child.nodeType === Node.CDATA_SECTION_NODE) && child.nodeValue?.trim()) {
        // Whitespace between elements never gets here. The text is stored untrimmed, and a later
        // piece replaces an earlier one.
        record['#text'] = child.nodeValue;
      }
    }
    return record;
  },

  readChild(child: Element, record: DataRecord): void {
    const name = child.nodeName;
    if (name === names.X_LIST) {
      const items = this.getDirectChildElements(child);
      // A list is stored under the name of its last item: two `y:Row` children give `{ 'y:Row':
      // [first, second] }`. An empty list has no item to name it and keeps its own name.
      record[items.at(-1)?.nodeName ?? name] = items.map(item => this.dataElem2Obj(item));
    } else if (name === names.X_STATIC) {
      const member = child.getAttribute(names.MEMBER) ?? '';
      const dot = member.lastIndexOf('.');
      // `a:Colors.Red` gives `{ 'a:Colors': 'Red' }`. Without a dot the index is -1, and
      // `Math.max` keeps `slice` from cutting off the last character instead of giving an empty
      // name.
      record[member.slice(0, Math.max(dot, 0))] = member.slice(dot + 1);
    } else {
      // Properties that are elements are named after their owner too.
      const dot = name.lastIndexOf('.');
      add(record, dot > 0 ? name.slice(dot + 1) : name, this.dataElem2Obj(child));
    }
  },

  parseAttributes(element: Element, record: DataRecord): void {
    for (const { name, value } of element.attributes) {
      const key = reference.exec(value)?.[1].trim();
      const member = staticMember.exec(value);
      if (key) {
        let shared = this.cachedRefObj.get(key);
        if (!shared) {
          const source = this.getSharedElement(key);
          // Read with `dataElem2Obj`, so a shared element that is itself a reference is followed
          // further.
          shared = createRecord({ [source.nodeName]: this.dataElem2Obj(source) });
          this.cachedRefObj.set(key, shared);
        }
        record[name] = shared;
      } else {
        record[name] = member ? createRecord({ [member[1].trim()]: member[2] }) : value;
      }
    }
  },
});

type Records = typeof records;
/**
 * The merged interface only tells the type checker about the methods; it adds nothing to the class
 * at run time.
 */
declare module './qzGraphMlCodec' {
  interface qzGraphMlCodec extends Records {}
}
extend(qzGraphMlCodec, records);
