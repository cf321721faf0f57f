/*
 * Loads the user's chosen plug-ins as scripts at start, and lets the plug-in dialog pick, install
 * and remove plug-in files by requests over the bridge. At start, each stored entry is turned into
 * an address and its script loaded from there. The dialog works through `folder` instead, which it
 * gets only if the answer to 'isPluginsEnabled' is true.
 */
import { loadScript } from '../../app/loadScript';
import { initPluginCallback } from '../../app/pluginSupport/loading';
import { type PluginFolder, showPlugins } from '../../app/pluginSupport/PluginsDialog';
import { getPluginPath, getRegisteredName } from '../../app/pluginSupport/registry';
import { qzSettings } from '../../app/start/qzSettings';
import { qzResources } from '../../core/util/qzResources';
import { defineActions } from '../../editor/ui/Actions/defineActions';
import { requestSync } from './bridge';
import { explainReadFault } from './fileFaults';

/** Plug-ins of the program lie beside its pages, the user's own in the data folder. */
async function getAddress(entry: string): Promise<string | null> {
  const name = getRegisteredName(entry);
  if (name) return `.${getPluginPath(name)}`;
  const file = await requestSync<string | null>({ action: 'getPluginFile', plugin: entry });
  // Null passes through, and the entry is then skipped. Encoding keeps a name in one piece: 'my
  // plug#1.js' becomes 'my%20plug%231.js', where a bare '#' would end the path.
  return file && `./plugins/installed/${encodeURIComponent(entry)}`;
}

async function loadChosen(entries: string[]): Promise<void> {
  // One after the other, so the scripts are requested in the order of the settings. The `try` is
  // inside the loop: a plug-in that fails is logged, and the next ones still load.
  for (const entry of entries) {
    try {
      const address = await getAddress(entry);
      if (address) await loadScript(address);
    } catch (error) {
      console.warn(error);
    }
  }
}

/** Runs the scripts of the plug-ins that the user has chosen, before there is an application. Null for none. */
export function loadChosenPlugins(): Promise<void> | null {
  initPluginCallback();
  const entries = qzSettings.getPlugins();
  return entries.length ? loadChosen(entries) : null;
}

const folder: PluginFolder = {
  async choose() {
    const filters = [{ name: qzResources.get('plugins'), extensions: ['js'] }];
    const title = qzResources.get('open');
    const properties = ['openFile'];
    const paths = await requestSync<string[] | null>({ action: 'showOpenDialog', title, filters, properties });
    // Null when the dialog gives no list or an empty one.
    return paths?.[0] ?? null;
  },
  async install(filePath) {
    try {
      await requestSync({ action: 'installPlugin', filePath, replaces: true });
    } catch (error) {
      const message = explainReadFault(error);
      // A fault that can be explained gets the path in front; any other is thrown on unchanged.
      throw message ? new Error(`${filePath}: ${message}`) : error;
    }
  },
  uninstall: plugin => requestSync({ action: 'uninstallPlugin', plugin }),
};

defineActions(({ ui }) => ({
  'plugins...': async () => {
    showPlugins(ui, (await requestSync<boolean>('isPluginsEnabled')) ? folder : null);
  },
}));
