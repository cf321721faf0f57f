/*
 * Prepares the viewer and then shows the diagrams of the page. The settings must be complete
 * before `showEmbeddedDiagrams` is handed over, as it may run from then on.
 */
import { scriptHost } from '../viewer/scriptHost';
import '../editor/shapes';
import '../stencils';
import '../app/formats/resources/math';
import { Editor } from '../editor/ui/Editor';
import { embedSettings, showEmbeddedDiagrams } from '../viewer/embed';
import { whenFilesAreRead } from '../viewer/programFiles';

/** Shows diagrams in pages that hold them as compressed text. */

Editor.initMath(`${scriptHost}/math/es5/startup.js`);
embedSettings.host = scriptHost;
embedSettings.renderMath = nodes => {
  for (const node of nodes) Editor.MathJaxRender(node);
};
whenFilesAreRead(showEmbeddedDiagrams);
