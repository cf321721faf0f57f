import { EditorUi } from '../../editor/ui/EditorUi';
import type { App } from '../App';
import { pluginRegistry } from './registry';

/** Gets the application object and adds whatever it adds. */
type Plugin = (ui: App) => void;

declare global {
  /** What plug-in scripts call once they run. */
  var Kestle: { loadPlugin(plugin: Plugin): void };
}

/** Plug-ins that registered before there was an application; null until scripts may register. */
let queue: Plugin[] | null = null;
const requested = new Map<string, Promise<void>>();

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

/** Adds a script to the page; rejects when it cannot be loaded. */
export function loadScript(address: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const script = document.createElement('script');
    script.src = address;
    script.onload = () => resolve();
    script.onerror = () => reject(new Error(`Failed to load ${address}`));
    document.head.append(script);
  });
}

/** Requests registered plug-ins by their names, each once. Resolves when all have run or failed. */
export async function loadPlugins(names: string[]): Promise<void> {
  EditorUi.debug('Loading plugins', names);
  const load = async (name: string): Promise<void> => {
    const path = pluginRegistry.get(name);
    if (!path) {
      console.warn('Unknown plugin:', name);
      return;
    }
    const address = PLUGINS_BASE_PATH + path;
    if (!requested.has(address)) requested.set(address, loadScript(address));
    await requested.get(address)!.catch(error => console.error('Error loading plugin:', name, error));
  };
  await Promise.all(names.filter(Boolean).map(load));
}
