/**
 * Sets fields that mostly have the values of the prototype: those get none of their own. There are thousands of shapes with
 * dozens of such fields.
 */
export function setFields<T extends object>(target: T, fields: Partial<T>): void {
  for (const name in fields) if (target[name] !== fields[name]) target[name] = fields[name]!;
}
