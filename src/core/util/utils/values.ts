import type { qzCell } from '../../model/qzCell';
import { qzConstants } from '../qzConstants';
import { qzUtils } from '../qzUtils';
import { clone } from './clone';

type ValueMap = Record<string, any> | null | undefined;
type List = any[] | null | undefined;

/** Objects are equal only if they are the same; a number equals a text that reads as that number. */
const isSame = (a: any, b: any): boolean => {
  if (a === b || (a == null && b == null)) return true;
  if (typeof a === 'number' && typeof b === 'string') return a === Number(b);
  return typeof a === 'string' && typeof b === 'number' && b === Number(a);
};

/** Entries of style maps, lists and objects. */
export const values = {
  clone,

  bind<F extends (...args: any[]) => any>(scope: any, fn: F): (...args: Parameters<F>) => ReturnType<F> {
    return fn.bind(scope);
  },

  /** Derives one class from another, for plug-ins that don't use `class`. */
  extend(derived: { prototype: object }, base: { prototype: object }): void {
    Object.setPrototypeOf(derived.prototype, base.prototype);
  },

  /** The position of the first element that is loosely equal to the object, or -1. */
  indexOf(list: List, object: any): number {
    if (list == null || object == null) return -1;
    return typeof object === 'object' ? list.indexOf(object) : list.findIndex(item => isSame(item, object));
  },

  lastIndexOf(list: List, object: any): number {
    if (list == null || object == null) return -1;
    return list.findLastIndex(item => isSame(item, object));
  },

  forEach<T>(list: T[] | null | undefined, fn: ((item: T) => void) | null | undefined): T[] | null | undefined {
    if (list != null && fn != null) for (const item of list) fn(item);
    return list;
  },

  /** Appends the items of `source`, and those of lists in it, that `target` doesn't have yet. */
  addItems(target: any[], source: any[]): any[] {
    const known = new Set(target);
    const add = (items: any[]): void => {
      for (const item of items) {
        if (item == null) continue;
        if (Array.isArray(item)) {
          add(item);
        } else if (typeof item === 'object' ? !known.has(item) : qzUtils.indexOf(target, item) < 0) {
          known.add(item);
          target.push(item);
        }
      }
    };
    add(source);
    return target;
  },

  /** Removes every occurrence of the object from the list. */
  remove(object: any, list: any[]): void {
    for (let i = list.length - 1; i >= 0; i--) {
      if (isSame(list[i], object)) list.splice(i, 1);
    }
  },

  removeDuplicates<T>(list: T[]): T[] {
    return [...new Set(list)];
  },

  /** The cells in the order of the tree: parents before their children, from back to front. */
  sortCells(cells: qzCell[], ascending = true): qzCell[] {
    // One walk that only enters branches with listed cells, since comparing paths is slow for many cells
    const wanted = new Set(cells);
    const branches = new Set<qzCell>();
    const roots = new Set<qzCell>();
    for (const cell of cells) {
      let top = cell;
      while (top.parent && !branches.has(top.parent)) {
        top = top.parent;
        branches.add(top);
      }
      if (!top.parent) roots.add(top);
    }

    const sorted: qzCell[] = [];
    const visit = (cell: qzCell): void => {
      if (wanted.has(cell)) sorted.push(cell);
      if (branches.has(cell)) cell.children?.forEach(visit);
    };
    roots.forEach(visit);
    return ascending ? sorted : sorted.reverse();
  },

  isEmptyObject(map: object | null | undefined): boolean {
    for (const _ in map) return false;
    return true;
  },

  equalPoints(
    a: ({ x: number; y: number } | null)[] | null | undefined,
    b: ({ x: number; y: number } | null)[] | null | undefined,
  ): boolean {
    if (a == null || b == null) return a == null && b == null;
    return (
      a.length === b.length &&
      a.every((p, i) => {
        const q = b[i];
        return p == null || q == null ? p == null && q == null : isSame(p.x, q.x) && isSame(p.y, q.y);
      })
    );
  },

  /** Tells whether two style maps hold the same entries. */
  equalEntries(a: ValueMap, b: ValueMap): boolean {
    if (a == null || b == null) return a == null && b == null;
    const keys = Object.keys(a);
    if (keys.length !== Object.keys(b).length) return false;
    for (const key of keys) {
      const x = a[key];
      const y = b[key];
      // Mostly that is all: thousands of styles are compared after a change
      if (x === y && x !== undefined) continue;
      if (!Object.hasOwn(b, key) || !(isSame(x, y) || (qzUtils.isNaN(x) && qzUtils.isNaN(y)))) return false;
    }
    return true;
  },

  /** The entry as it is stored, or the default when it is missing or null. */
  getValue(map: ValueMap, key: string, defaultValue?: any): any {
    return map?.[key] ?? defaultValue;
  },

  getNumber(map: ValueMap, key: string, defaultValue?: any): number {
    return Number(map?.[key] ?? defaultValue ?? 0);
  },

  /** Null for a colour that is switched off, whatever the default is. */
  getColor(map: ValueMap, key: string, defaultValue?: any): any {
    const value = map?.[key];
    return value === qzConstants.NONE ? null : (value ?? defaultValue);
  },

  /** True only for the number NaN, not for texts. */
  isNaN(value: any): boolean {
    return Number.isNaN(value);
  },

  /** True when the value is written exactly like a whole number: not for "012", "1.0" or "12px". */
  isInteger(value: any): boolean {
    return String(Number.parseInt(value, 10)) === String(value);
  },

  /** True for a finite number and for a text that reads as one from its start to its end. */
  isNumeric(value: any): boolean {
    if (typeof value === 'string')
      return /^[-+]?(\d+\.?\d*|\.\d+)(e[-+]?\d+)?$/i.test(value) && Number.isFinite(Number(value));
    return typeof value === 'number' && Number.isFinite(value);
  },

  /** Rounded to two decimals. */
  format(value: any): number {
    return Number(Number.parseFloat(value).toFixed(2));
  },

  getFunctionName(type: { name: string } | null | undefined): string {
    return type?.name ?? '';
  },

  getCurrentStyle(element: Element | null | undefined): CSSStyleDeclaration | null {
    return element == null ? null : getComputedStyle(element);
  },
};
