import '../app/rendering/pageGlobals';
import '../editor/shapes';
import '../stencils';
import { ExportRenderer } from '../app/rendering/ExportRenderer';
import type { RenderRequest } from '../app/rendering/RenderRequest';
import { loadTexts } from '../app/start/texts';
import { serveExports } from '../desktop/window/rendering';
import { Editor } from '../editor/ui/Editor';

declare global {
  /** Draws a document. The element "LoadingComplete" tells that the page is ready to be printed or photographed. */
  var render: (request: RenderRequest) => Promise<unknown>;
}

if (remoteMath) Editor.initMath(`${CORVANE_SERVER_URL}/math/es5/startup.js`);
const renderer = new ExportRenderer();
const ready = loadTexts();
if (qzIsElectron) serveExports(renderer, ready);
else globalThis.render = request => ready.then(() => renderer.render(request));
