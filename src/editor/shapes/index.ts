/** The editor's own shapes; each module registers those that it defines. */
import './solids';
import './documents';
import './flowchart';
import './blocks';
import './ellipses';
import './components';
import './uml';
import './lines';
import './partialRectangle';
import './tables';
import './doubles';
import './cornerRectangle/qzShapeBasicRect2';
import './handDrawn';
