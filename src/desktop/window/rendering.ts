import type { ExportRenderer, Rendering } from '../../app/rendering/ExportRenderer';
import { getSvgData } from '../../app/rendering/getSvgData';
import type { RenderRequest } from '../../app/rendering/RenderRequest';
import { installPolicy } from './contentPolicy';
import './bridge';

/**
 * Draws documents for the main process, which opens the export page off the screen and then prints or photographs it.
 * Every "render" is answered by "render-finished", after some "render-progress", and every "get-svg-data" by "svg-data";
 * null tells of a failure.
 */
export function serveExports(renderer: ExportRenderer, ready: Promise<void>): void {
  installPolicy({ 'frame-src': "'none'", 'child-src': "'self'" });
  let latest: RenderRequest | null = null;
  let rendering: Rendering | null = null;

  const answer = async (channel: string, work: () => Promise<unknown>): Promise<void> => {
    try {
      desktop.sendMessage(channel, await work());
    } catch (error) {
      console.error(error);
      desktop.sendMessage(channel, null);
    }
  };

  desktop.registerMsgListener('render', async (request: RenderRequest) => {
    latest = request;
    await ready.catch(() => {}); // Texts are only missed in names.
    // The main process has asked for something else meanwhile.
    if (latest !== request) return;
    await answer('render-finished', async () => {
      rendering = await renderer.render(request, share => desktop.sendMessage('render-progress', share));
      const { bounds, pageCount, missing } = rendering;
      return { bounds: JSON.stringify(bounds), pageCount, missing };
    });
  });
  desktop.registerMsgListener('get-svg-data', () => answer('svg-data', async () => getSvgData(rendering!)));
  desktop.sendMessage('app-load-finished');
}
