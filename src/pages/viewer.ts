import { scriptHost } from '../viewer/scriptHost';
import '../editor/shapes';
import '../stencils';
import '../stencils/library';
import '../app/formats/resources/math';
import { qzResources } from '../core/util/qzResources';
import { Graph } from '../editor/graph';
import { Editor } from '../editor/ui/Editor';
import { bundle } from '../texts';
import { CorvaneViewer, CorvaneViewerButton } from '../viewer/CorvaneViewer';
import { GraphViewer } from '../viewer/GraphViewer';

/** Shows the diagrams in any web page that loads this script. */

declare global {
  /** A page that defines this starts the viewers itself, with `GraphViewer.processElements`. */
  var onCorvaneViewerLoad: (() => void) | undefined;
}

qzResources.parse(bundle('ru'));
GraphViewer.lightboxHost = scriptHost;
Editor.initMath(`${scriptHost}/math/es5/startup.js`);
GraphViewer.initCss();
Object.assign(globalThis, { GraphViewer, CorvaneViewer, CorvaneViewerButton, Graph, Editor });
if (globalThis.onCorvaneViewerLoad) globalThis.onCorvaneViewerLoad();
else GraphViewer.processElements();
