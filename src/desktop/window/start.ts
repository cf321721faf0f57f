/*
 * Importing the modules above installs the desktop features, since several of them wrap or replace
 * methods of shared classes as they load. The function below then sets what depends on the user's
 * settings and the page's address, and its result tells the caller whether there is something to
 * wait for.
 */
import { qzSettings } from '../../app/start/qzSettings';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { keepKeysFromBrowser } from './browserKeys';
import { keepBrowserMenuFromWindow } from './browserMenu';
import { keepZoomFromBrowser } from './browserZoom';
import { installPolicy } from './contentPolicy';
import { loadChosenPlugins } from './plugins';
import './oldDrawings';
import './opening';
import './pluginOperations';
import './dropping';
import './saving';
import './templates';
import './libraries';
import './unsavedShapes';
import './closing';
import './windowPlace';
import './clipboard';
import './exporting';
import './printedPages';
import './webFiles';
import './links';
import './preferences';

/** Prepares the page of a desktop window before the application starts in it; ends later if there are plug-ins. */
export function prepareDesktop(): Promise<void> | null {
  // Seconds become milliseconds: 3 gives 3000, and 0 turns drafts off. Null keeps the 5000 that
  // the saving module has set on import.
  const delay = qzSettings.getDraftSaveDelay();
  if (delay !== null) {
    EditorUi.draftSaveDelay = delay * 1000;
    EditorUi.enableDrafts = delay > 0;
  }
  installPolicy();
  keepKeysFromBrowser();
  keepBrowserMenuFromWindow();
  keepZoomFromBrowser();
  urlParams.plugins = '0';
  // The export page loads its own module first, then the plug-ins; it sends no settings.
  if (urlParams.desktop === 'export') return import('./exportingFiles').then(() => loadChosenPlugins() ?? undefined);
  if (!urlParams.desktop) {
    const configuration = localStorage.getItem(Editor.configurationKey);
    desktop.sendMessage('settingsLoaded', { configuration, plugins: qzSettings.getPlugins() });
  }
  return loadChosenPlugins();
}
