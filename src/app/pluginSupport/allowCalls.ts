export type Class = new (...args: any[]) => object;

/**
 * Makes an object that was built apart from `target` the same as it: the fields go over, and whoever has met the object
 * while it was built, such as a listener, works with those of `target` from then on.
 */
function merge(built: object, target: object): void {
  for (const name of Reflect.ownKeys(built)) {
    Object.defineProperty(target, name, Object.getOwnPropertyDescriptor(built, name)!);
    Reflect.deleteProperty(built, name);
  }
  Object.setPrototypeOf(
    built,
    new Proxy(target, {
      get: (fields, name) => Reflect.get(fields, name),
      set: (fields, name, value) => Reflect.set(fields, name, value),
    }),
  );
}

function construct(this: Class, derived: object, ...args: unknown[]): void {
  // Constructors call operations that the derived class may have replaced.
  const Derived = this.bind(null);
  // Defined, since assigning would meet the fixed one that it inherits where the class has a parent.
  Object.defineProperty(Derived, 'prototype', { value: Object.getPrototypeOf(derived) });
  merge(Reflect.construct(this, args, Derived), derived);
}

/**
 * Plug-ins may derive from a class as it was done before there were classes: `qzShape.call(this)` in the constructor and
 * `qzUtils.extend(MyShape, qzShape)` below it. The class stays the one that its objects name as their constructor.
 */
export const allowCalls = <C extends Class>(Base: C): C =>
  Object.defineProperties(Base, {
    call: { value: construct, configurable: true, writable: true },
    apply: {
      value(this: Class, derived: object, args: ArrayLike<unknown> = []) {
        construct.call(this, derived, ...Array.from(args));
      },
      configurable: true,
      writable: true,
    },
  });
