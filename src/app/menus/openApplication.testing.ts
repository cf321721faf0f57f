import '../main';
import '../../editor/shapes';
import '../../editor/trees';
import '../../editor/pages';
import '../../editor/sidebar';
import '../../editor/format';
import '../../editor/dialogs';
import { wrap } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import { texts } from '../../texts';
import { App } from '../App';
import { LocalFile } from '../files/LocalFile';
import { qzSettings } from '../start/qzSettings';

/** What starts by itself would get in the way of tests. */
App.prototype.load = () => {};

/** The application's window with an empty document and English texts, for a new user or with stored settings. */
export function openApplication(settings?: string): App {
  localStorage.clear();
  if (settings) localStorage.setItem(qzSettings.key, settings);
  qzSettings.load();
  const earlierTexts = qzResources.resources;
  qzResources.resources = Object.fromEntries(Object.entries(texts).map(([key, [, english]]) => [key, english]));
  const container = document.createElement('div');
  Object.assign(container.style, { position: 'relative', width: '1200px', height: '800px' });
  const contrast = document.createElement('link');
  Object.assign(contrast, { id: 'high-contrast-stylesheet', media: '(forced-colors: active)' });
  document.body.replaceChildren(contrast, container);
  const app = new App(new Editor(), container);
  app.fileLoaded(new LocalFile(app, app.emptyDiagramXml, 'plan.kestle', true));
  // Other tests see the keys of texts.
  wrap(app, 'destroy', destroy => () => {
    destroy.call(app);
    qzResources.resources = earlierTexts;
  });
  return app;
}
