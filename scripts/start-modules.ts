import path from 'node:path';
import type { Rolldown } from 'vite';

type Naming = (id: string, context: { getModuleInfo(id: string): Rolldown.ModuleInfo | null }) => string | null;

/**
 * Names a script for the modules that pages need at their start, which are found by following the imports of `entries`.
 * Other modules stay in scripts that load with what needs them.
 */
export function nameStartModules(name: string, entries: string[]): Naming {
  let found: Set<string> | null = null;
  return (id, context) => {
    if (!found) {
      found = new Set(entries.map(entry => path.resolve(entry)));
      // The set grows while it's walked.
      for (const module of found) for (const next of context.getModuleInfo(module)?.importedIds ?? []) found.add(next);
    }
    return found.has(id) ? name : null;
  };
}
