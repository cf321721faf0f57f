import type { ContainerLayout } from '../../../core/view/qzLayoutManager';
import type { Graph } from '../Graph';

type LayoutClass = new (graph: Graph, ...options: any[]) => ContainerLayout;

const modules = import.meta.glob<Record<string, LayoutClass>>('../../../core/layout/qz*Layout.ts', { eager: true });

/** The layouts that can be asked for by name. Those that are loaded later add themselves. */
export const layoutClasses = new Map<string, LayoutClass>();
for (const module of Object.values(modules)) {
  for (const [name, layout] of Object.entries(module)) if (name.endsWith('Layout')) layoutClasses.set(name, layout);
}
