import { main } from '../app/main';
import '../editor/shapes';
import '../stencils';
import '../stencils/library';
import '../editor/pages';
import '../editor/trees';
import '../editor/sidebar';
import '../editor/format';
import '../editor/dialogs';

/** The desktop replaces how files are opened and saved before the application starts. */
if (qzIsElectron) {
  const { prepareDesktop } = await import('../desktop/window/start');
  await prepareDesktop();
}
await main();
