import './start/startParameters';
import '../editor/settings';
import './start/endpoints';
import './sidebar';
import { qzClient } from '../core/util/qzClient';
import { qzResources } from '../core/util/qzResources';
import { Graph } from '../editor/graph';
import { Editor } from '../editor/ui/Editor';
import { EditorUi } from '../editor/ui/EditorUi';
import { Menus } from '../editor/ui/Menus';
import { App } from './App';
import { isDarkAtStart, showDarkMode } from './appearance/darkMode';
import { loadStartTheme } from './appearance/themes';
import { receiveConfiguration } from './embed/configuration';
import { isEmbedded } from './embed/hostChannel';
import { CorvaneFile } from './files';
import { initPluginCallback, loadPlugins } from './pluginSupport/loading';
import { getRegisteredName } from './pluginSupport/registry';
import { applyStoredConfiguration } from './start/configuration';
import { qzSettings } from './start/qzSettings';

/** The leading digits of a setting; null for what is no number above 0. */
function readDelay(name: string): number | null {
  const value = Number.parseInt(qzSettings.settings[name], 10);
  return value > 0 ? value : null;
}

function applySettings(): void {
  const delay = readDelay('autosaveDelay');
  if (delay) CorvaneFile.prototype.autosaveDelay = delay;
  const length = readDelay('defaultEdgeLength');
  if (length) Graph.prototype.defaultEdgeLength = length;
}

/** The fonts of a company are there before the first diagram is shown. */
function addConfiguredFonts(): void {
  for (const font of Menus.prototype.defaultFonts) {
    if (typeof font !== 'string') Graph.addFont(font.fontFamily, font.fontUrl);
  }
}

/** Loads what only some windows need to be built. */
function loadAdditions(isReadOnly: boolean): Promise<unknown>[] {
  const loads: (Promise<unknown> | null)[] = [
    // Links to diagrams that are meant to be looked at open here too.
    isReadOnly ? import('./readOnly') : loadStartTheme(),
    urlParams.test === '1' ? import('./developer') : null,
  ];
  if (urlParams.plugins !== '0') {
    initPluginCallback();
    // In a browser of the web, only the program's own plug-ins run. The desktop has loaded the user's by now.
    const plugins = qzSettings.getPlugins().flatMap(entry => getRegisteredName(entry) ?? []);
    if (plugins.length) loads.push(loadPlugins(plugins));
  }
  return loads.filter(load => load !== null);
}

/** iOS enlarges the page for each small field that gets the keyboard, and no pinch would lead back. */
function keepPageScale(): void {
  const viewport = document.querySelector<HTMLMetaElement>('meta[name="viewport"]');
  if (qzClient.IS_IOS && viewport) viewport.content += ', maximum-scale=1';
}

/** Starts the application in this page, whose texts are loaded. Most windows stand when the call returns. */
export async function main(): Promise<App | null> {
  window.onerror = (message, url, line, column, error) => {
    EditorUi.logError(`Global: ${message ?? ''}`, url, line, column, error);
    console.error('Message:', message, 'URL:', url, 'Line:', line, 'Column:', column, 'Error:', error);
  };
  try {
    EditorUi.prototype.defaultFilename = qzResources.get('defaultFilename');
    applyStoredConfiguration();
    keepPageScale();
    // What is shown meanwhile is dark already.
    showDarkMode(isDarkAtStart());
    if (isEmbedded && urlParams.configure === '1') await receiveConfiguration();
    // The configuration decides whether the stored settings count.
    applySettings();
    addConfiguredFonts();
    const isReadOnly = urlParams.chrome === '0' || urlParams.lightbox === '1';
    const additions = loadAdditions(isReadOnly);
    if (additions.length) await Promise.all(additions);
    document.getElementById('geInfo')?.remove();
    return new App(new Editor(isReadOnly), document.body);
  } catch (error) {
    const text = document.createElement('pre');
    text.textContent = (error as Error).stack ?? String(error);
    document.body.replaceChildren(text);
    return null;
  }
}
