/** The editor's own shapes and what belongs to them; each module registers what it defines. */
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
import './FilledEdge';
import './markers';
import './perimeters';
import './connectionPoints';
