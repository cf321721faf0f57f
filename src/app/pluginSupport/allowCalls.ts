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

/**
 * Plug-ins may derive from a class as it was done before there were classes: `qzShape.call(this)` in the constructor and
 * `qzUtils.extend(MyShape, qzShape)` below it. Everything else passes through to the class itself.
 */
export const allowCalls = <C extends Class>(Base: C): C =>
  new Proxy(Base, {
    apply(_target, derived: object, args) {
      // Constructors call operations that the derived class may have replaced.
      const Derived = Base.bind(null);
      // Defined, since assigning would meet the fixed one that it inherits where the class has a parent.
      Object.defineProperty(Derived, 'prototype', { value: Object.getPrototypeOf(derived) });
      merge(Reflect.construct(Base, args, Derived), derived);
    },
  });
