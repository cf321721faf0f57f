import { EditorUi } from '../../editor/ui/EditorUi';
import type { App } from '../App';
import { loadScript } from '../loadScript';
import { getPluginPath } from './registry';

/** Gets the application object and adds whatever it adds. */
type Plugin = (ui: App) => void;

declare global {
  /** What plug-in scripts call once they run. */
  var Kestle: { loadPlugin(plugin: Plugin): void };
}

/** Plug-ins that registered before there was an application; null until scripts may register. */
let queue: Plugin[] | null = null;

export function initPluginCallback(): void {
  if (queue) return;
  const waiting: Plugin[] = [];
  queue = waiting;
  globalThis.Kestle = { loadPlugin: plugin => void waiting.push(plugin) };
}

function runPlugin(plugin: Plugin, ui: App): void {
  try {
    plugin(ui);
  } catch (error) {
    console.error('Plugin Error:', error, plugin);
  }
}

export function runQueuedPlugins(ui: App): void {
  if (!queue) return;
  for (const plugin of queue) runPlugin(plugin, ui);
  globalThis.Kestle = { loadPlugin: plugin => runPlugin(plugin, ui) };
}

/** Milliseconds that a window waits for its plug-ins. What comes later is added then. */
const LONGEST_WAIT = 5000;

/** Requests registered plug-ins by their names, each once. Resolves when all have run or failed, or take too long. */
export async function loadPlugins(names: string[]): Promise<void> {
  EditorUi.debug('Loading plugins', names);
  const load = async (name: string): Promise<void> => {
    const path = getPluginPath(name);
    if (!path) {
      console.warn('Unknown plugin:', name);
      return;
    }
    await loadScript(PLUGINS_BASE_PATH + path).catch(error => console.error('Error loading plugin:', name, error));
  };
  const loaded = Promise.all(names.filter(Boolean).map(load));
  await Promise.race([loaded, new Promise(resolve => setTimeout(resolve, LONGEST_WAIT))]);
}
