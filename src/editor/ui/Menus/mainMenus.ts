import { defineMenus } from './defineMenus';

/** The menus of the menubar and those inside them that only hold commands. */
defineMenus(() => ({
  file: ['new', 'open', '-', 'save', 'saveAs', '-', 'import', '-', 'pageSetup', 'print'],
  edit: [
    ...['undo', 'redo', '-'],
    ...['cut', 'copy', 'copyAsImage', 'paste', 'duplicate', 'delete', '-'],
    ...['findReplace', '-'],
    ...['editLink', 'editTooltip', 'editData', 'editStyle', 'editGeometry', 'editConnectionPoints', '-'],
    ...['selectAll', 'selectNone', 'selectVertices', 'selectEdges', '-'],
    'lockUnlock',
  ],
  view: [
    ...['toggleShapes', 'format', 'outline', 'layers', 'tags', '-'],
    ...['pageView', 'pageScale', '>units', '-'],
    ...['grid', 'guides', 'tooltips', 'connectionArrows', 'connectionPoints', '-'],
    ...['zoomIn', 'zoomOut', 'resetView', '>viewZoom', '-'],
    'fullscreen',
  ],
  arrange: [
    ...['toFront', 'toBack', 'bringForward', 'sendBackward', '-'],
    ...['>align', '>distribute', '>direction', 'snapToGrid', 'autosize', '-'],
    ...['group', 'ungroup', 'removeFromGroup', '>navigation', '-'],
    ...['clearWaypoints', 'clearAnchors', '-'],
    ...['>insert', '>layout'],
  ],
  extras: ['copyConnect', 'collapseExpand', 'animations', '-', 'toggleReadOnly', '-', 'editDiagram'],

  insert: ['insertLink', 'insertImage', '-', '>table'],
  viewPanels: ['toggleShapes', 'format', '-', 'findReplace', 'layers', 'tags', 'outline', '-', 'fullscreen'],
  viewZoom: ['smartFit', 'fitWindow', 'fitPageWidth', 'fitPage', 'fitTwoPages', '-', 'customZoom'],
  units: ['points', 'millimeters', 'meters', 'inches'],
  direction: ['flipH', 'flipV', '-', 'turn', 'rotation'],
  navigation: ['enterGroup', 'exitGroup', 'home', '-', 'expand', 'collapse', 'collapsible'],
  line: ['solid', 'dashed', 'dotted', '-', 'sharp', 'rounded', 'curved'],
}));
