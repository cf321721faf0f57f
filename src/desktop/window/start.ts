import { initPluginCallback, loadScript } from '../../app/App/plugins';
import { qzSettings } from '../../app/start/qzSettings';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { requestSync } from './bridge';
import { keepKeysFromBrowser } from './browserKeys';
import { installPolicy } from './contentPolicy';
import './oldDrawings';
import './opening';
import './dropping';
import './saving';
import './templates';
import './libraries';
import './closing';
import './clipboard';
import './exporting';
import './links';
import './preferences';

/** Plug-ins of the application lie beside its pages, the user's own in the data folder. */
async function getPluginAddress(entry: string): Promise<string | null> {
  if (entry.includes('..')) return null;
  const path = entry.replace(/^\/?plugins\//, './plugins/');
  if (path.startsWith('./plugins/')) return path;
  const file = await requestSync<string | null>({ action: 'getPluginFile', plugin: entry });
  return file && `./plugins/installed/${encodeURIComponent(entry)}`;
}

/** Prepares the page of a desktop window before the application starts in it. */
export async function prepareDesktop(): Promise<void> {
  const delay = qzSettings.getDraftSaveDelay();
  if (delay !== null) {
    EditorUi.draftSaveDelay = delay * 1000;
    EditorUi.enableDrafts = delay > 0;
  }
  installPolicy();
  keepKeysFromBrowser();
  initPluginCallback();
  for (const entry of qzSettings.getPlugins()) {
    try {
      const address = await getPluginAddress(entry);
      if (address) await loadScript(address);
    } catch (error) {
      console.warn(error);
    }
  }
  urlParams.plugins = '0';
}
