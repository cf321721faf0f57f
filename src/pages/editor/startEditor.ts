/*
 * Runs the modules that the editor needs for their side effects, then starts it: texts first, then
 * the application, pictures last.
 */
import { redrawWithLateStencils } from '../../app/lateStencils';
import { main } from '../../app/main';
import { restorePictures } from '../../app/restorePictures';
import { showFetchedTexts } from '../../app/start/texts';
import '../../editor/shapes';
import '../../stencils';
import '../../editor/pages';
import '../../editor/trees';
import '../../editor/sidebar';
import '../../editor/format';
import '../../editor/dialogs';
import '../../app/pluginSupport/globals';

export async function startEditor(): Promise<void> {
  showFetchedTexts();
  const app = await main();
  // Without an application there is nothing to redraw.
  if (app) redrawWithLateStencils(app);
  restorePictures();
}
