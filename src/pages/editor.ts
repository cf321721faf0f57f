import { main } from '../app/main';
import { addShapeLibrary } from '../app/shapeLibrary';
import '../editor/shapes';
import '../stencils';
import '../editor/pages';
import '../editor/trees';
import '../editor/sidebar';
import '../editor/format';
import '../editor/dialogs';
import '../app/pluginSupport/globals';

/** The desktop replaces how files are opened and saved before the application starts. */
if (qzIsElectron) {
  const { prepareDesktop } = await import('../desktop/window/start');
  await prepareDesktop();
}
const app = await main();
// Once the window is painted
if (app) requestIdleCallback(() => addShapeLibrary(app), { timeout: 1000 });
