import { wrap } from '../../core/compose';
import type { qzGraph } from '../../core/view/qzGraph';
import { Graph } from './Graph';

type Arguments<F> = F extends (...args: infer A) => any ? A : never;
type Result<F> = F extends (...args: any[]) => infer R ? R : never;

/**
 * Replaces an operation of a core class wherever it works for a graph of the editor. The plain graphs of plug-ins keep the
 * previous one: they know neither tables nor pages.
 */
export function wrapInGraph<T extends { graph: qzGraph | null }, K extends keyof T>(
  target: T,
  name: K,
  replace: (
    previous: (this: T, ...args: Arguments<T[K]>) => Result<T[K]>,
  ) => (this: T & { graph: Graph }, ...args: Arguments<T[K]>) => Result<T[K]>,
): void {
  wrap<any, any>(target, name, previous => {
    const replacement: any = replace(previous as any);
    return function (this: T, ...args: any[]) {
      return (this.graph instanceof Graph ? replacement : previous).apply(this, args);
    };
  });
}
