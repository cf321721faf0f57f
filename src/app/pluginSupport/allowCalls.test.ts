/*
 * Tests that a class passed through allowCalls can be called as a plain constructor and still
 * works with new. Base covers the hard cases: it has a parent, its listener captures the object
 * while it is built, and a field calls a method that Derived replaces.
 */
import { expect, test } from 'vitest';
import { allowCalls } from './allowCalls';

class Root {
  isRoot = true;
}

class Base extends Root {
  listeners = [(): unknown => this.paint()];
  color = this.getColor();
  getColor(): string {
    return 'black';
  }
  paint(): string {
    return this.color;
  }
}

test('plug-ins derive from classes by calling them, as constructors were once derived', () => {
  const Callable = allowCalls(Base);
  function Derived(this: Base): void {
    (Callable as any).call(this);
    this.color += '!';
  }
  Object.setPrototypeOf(Derived.prototype, Callable.prototype);
  Derived.prototype.getColor = () => 'red';

  // Base's field already gets "red" from the replaced getColor, and Derived then appends "!".
  const shape: Base = new (Derived as any)();
  expect([shape instanceof Base, shape.isRoot, shape.paint()]).toEqual([true, true, 'red!']);
  // What was handed out while the object was built works with its later state.
  shape.color = 'blue';
  // The listener holds the object that was built apart, whose reads now fall through to shape.
  expect(shape.listeners[0]()).toBe('blue');
  expect(new Callable().paint()).toBe('black');
  expect(new Base().constructor).toBe(Callable);
});
