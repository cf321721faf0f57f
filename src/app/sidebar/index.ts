/** Which shapes the sidebar offers in the application, and how they are found. */

import '../../editor/sidebar';
import '../../palettes';
import './stencilIndex';
import './iconSearch';
import './shapeRecords';
import './shownLibraries';
import './edgeEnds';
import './tooltipPlaces';
import './paletteExport';
