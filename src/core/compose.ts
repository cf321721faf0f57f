/**
 * Classes with hundreds of operations are composed from features: a file for each concern.
 *
 * Every operation is an ordinary prototype method that is called through `this`, so later layers,
 * plug-ins and single windows can replace it in place with `wrap`.
 */

/** Lets operations refer to the class that they will belong to as `this`. */
export const feature =
  <T>() =>
  <F extends object>(operations: F & ThisType<T>): F =>
    operations;

/** Gives a class the operations of a feature; `super` in them reaches the class's base. */
export const extend = (target: { prototype: object }, operations: object): void => {
  const { prototype } = target;
  Object.setPrototypeOf(operations, Object.getPrototypeOf(prototype));
  const names = Object.keys(operations);
  const taken = names.find(name => Object.hasOwn(prototype, name));
  if (taken) throw new Error(`${taken} is taken: replace it with wrap`);
  Object.defineProperties(prototype, Object.getOwnPropertyDescriptors(operations));
  // Not enumerable, as in any class. Browsers take ten times as long to add properties that are hidden from the start,
  // which counts with the thousands of operations that the program starts with.
  for (const name of names) Object.defineProperty(prototype, name, { enumerable: false });
};

type Operation<T, K extends keyof T> = T[K] extends (...args: infer A) => infer R ? (this: T, ...args: A) => R : never;

/** Replaces an operation of a class's prototype or of one object; the new one gets the previous one to call. */
export function wrap<T extends object, K extends keyof T>(
  target: T,
  name: K,
  replace: (previous: Operation<T, K>) => Operation<T, K>,
): void {
  target[name] = replace(target[name] as Operation<T, K>) as T[K];
}

/**
 * Sets defaults that configuration, themes or plug-ins may change for all objects at once.
 * They stand on the prototype; the class only declares the fields (`gridSize!: number`).
 */
export const defaults = <T extends object>(target: { prototype: T }, values: Partial<T>): void => {
  Object.assign(target.prototype, values);
};
