import { scriptHost } from '../viewer/scriptHost';
import '../editor/shapes';
import '../stencils';
import { createTypesetterConfiguration } from '../app/formats/resources/math';
import { qzResources } from '../core/util/qzResources';
import { Editor } from '../editor/ui/Editor';
import { texts } from '../texts';
import { bundle } from '../texts/bundle';
import * as classes from '../viewer/classes';
import { GraphViewer } from '../viewer/GraphViewer';
import { getCarriedFile, whenFilesAreRead } from '../viewer/programFiles';

/** Shows the diagrams in any web page that loads this script. */

declare global {
  /** A page that defines this starts the viewers itself, with `GraphViewer.processElements`. */
  var onCorvaneViewerLoad: (() => void) | undefined;
}

const typesetter = 'math/es5';

function runScript(text = ''): void {
  const script = document.createElement('script');
  script.textContent = text;
  document.head.append(script);
}

/** The typesetter loads its parts itself, also out of the page. */
function initMath(): void {
  const startup = getCarriedFile(`${typesetter}/startup.js`);
  if (startup === undefined) {
    Editor.initMath(`${scriptHost}/${typesetter}/startup.js`);
    return;
  }
  const load = (path: string): void => runScript(getCarriedFile(path));
  const configuration = createTypesetterConfiguration({ paths: { mathjax: typesetter }, require: load });
  Editor.initMath(URL.createObjectURL(new Blob([startup], { type: 'text/javascript' })), configuration);
}

qzResources.parse(bundle(texts, 'ru'));
// Pages that carry this script are read where there may be no editor.
GraphViewer.lightboxHost = globalThis.CORVANE_FILES ? '' : scriptHost;
initMath();
GraphViewer.initCss();
Object.assign(globalThis, classes);
whenFilesAreRead(() => {
  if (globalThis.onCorvaneViewerLoad) {
    globalThis.onCorvaneViewerLoad();
    return;
  }
  GraphViewer.processElements();
  // A script in the head of the page runs before most elements are there.
  if (document.readyState === 'loading')
    document.addEventListener('DOMContentLoaded', () => GraphViewer.processElements());
});
