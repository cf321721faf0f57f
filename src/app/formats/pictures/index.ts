/** Pictures of diagrams: as exports, and as files that open again. */
import './capabilities';
import './canvasExport';
import './imageExport';
import './embeddedPng';
import './pngForPlugins';
import './embeddedSvg';
import './inlineSvg';
import './labelPictures';
import './svgExport';
import './libraryNames';
