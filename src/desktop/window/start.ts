import { initPluginCallback, loadScript } from '../../app/App/plugins';
import { qzSettings } from '../../app/start/qzSettings';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { requestSync } from './bridge';
import './opening';
import './saving';
import './closing';
import './clipboard';
import './exporting';

const googleFonts = 'https://fonts.googleapis.com';

/** What the editor's page may load and run. */
const policy: Record<string, string> = {
  'default-src': "'self'",
  'connect-src': `'self' data: ${googleFonts} https://fonts.gstatic.com`,
  'img-src': '* data: blob:',
  'media-src': '*',
  'font-src': '* data:',
  'style-src': `'self' 'unsafe-inline' ${googleFonts}`,
  'script-src': "'self'",
  'object-src': "'none'",
  'base-uri': "'none'",
};

function installPolicy(): void {
  const meta = document.createElement('meta');
  meta.httpEquiv = 'Content-Security-Policy';
  meta.content = Object.entries(policy)
    .map(([name, sources]) => `${name} ${sources}`)
    .join('; ');
  document.head.prepend(meta);
}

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
