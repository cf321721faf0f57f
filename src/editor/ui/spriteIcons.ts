import alignCenter from '@tabler/icons/outline/align-center.svg?raw';
import alignLeft from '@tabler/icons/outline/align-left.svg?raw';
import alignRight from '@tabler/icons/outline/align-right.svg?raw';
import arrowBackUp from '@tabler/icons/outline/arrow-back-up.svg?raw';
import arrowForwardUp from '@tabler/icons/outline/arrow-forward-up.svg?raw';
import arrowsJoin2 from '@tabler/icons/outline/arrows-join-2.svg?raw';
import arrowsMaximize from '@tabler/icons/outline/arrows-maximize.svg?raw';
import arrowsSplit2 from '@tabler/icons/outline/arrows-split-2.svg?raw';
import artboard from '@tabler/icons/outline/artboard.svg?raw';
import bold from '@tabler/icons/outline/bold.svg?raw';
import borderCornerRounded from '@tabler/icons/outline/border-corner-rounded.svg?raw';
import borderCornerSquare from '@tabler/icons/outline/border-corner-square.svg?raw';
import boxMultiple from '@tabler/icons/outline/box-multiple.svg?raw';
import boxPadding from '@tabler/icons/outline/box-padding.svg?raw';
import braces from '@tabler/icons/outline/braces.svg?raw';
import bucketDroplet from '@tabler/icons/outline/bucket-droplet.svg?raw';
import clearFormatting from '@tabler/icons/outline/clear-formatting.svg?raw';
import clipboard from '@tabler/icons/outline/clipboard.svg?raw';
import code from '@tabler/icons/outline/code.svg?raw';
import columnInsertLeft from '@tabler/icons/outline/column-insert-left.svg?raw';
import columnInsertRight from '@tabler/icons/outline/column-insert-right.svg?raw';
import columnRemove from '@tabler/icons/outline/column-remove.svg?raw';
import copy from '@tabler/icons/outline/copy.svg?raw';
import copyPlus from '@tabler/icons/outline/copy-plus.svg?raw';
import deviceFloppy from '@tabler/icons/outline/device-floppy.svg?raw';
import dots from '@tabler/icons/outline/dots.svg?raw';
import filePlus from '@tabler/icons/outline/file-plus.svg?raw';
import fileSettings from '@tabler/icons/outline/file-settings.svg?raw';
import flipHorizontal from '@tabler/icons/outline/flip-horizontal.svg?raw';
import flipVertical from '@tabler/icons/outline/flip-vertical.svg?raw';
import folderOpen from '@tabler/icons/outline/folder-open.svg?raw';
import forms from '@tabler/icons/outline/forms.svg?raw';
import heading from '@tabler/icons/outline/heading.svg?raw';
import helpCircle from '@tabler/icons/outline/help-circle.svg?raw';
import highlight from '@tabler/icons/outline/highlight.svg?raw';
import html from '@tabler/icons/outline/html.svg?raw';
import indentDecrease from '@tabler/icons/outline/indent-decrease.svg?raw';
import indentIncrease from '@tabler/icons/outline/indent-increase.svg?raw';
import italic from '@tabler/icons/outline/italic.svg?raw';
import layoutAlignBottom from '@tabler/icons/outline/layout-align-bottom.svg?raw';
import layoutAlignCenter from '@tabler/icons/outline/layout-align-center.svg?raw';
import layoutAlignLeft from '@tabler/icons/outline/layout-align-left.svg?raw';
import layoutAlignMiddle from '@tabler/icons/outline/layout-align-middle.svg?raw';
import layoutAlignRight from '@tabler/icons/outline/layout-align-right.svg?raw';
import layoutAlignTop from '@tabler/icons/outline/layout-align-top.svg?raw';
import layoutDistributeHorizontal from '@tabler/icons/outline/layout-distribute-horizontal.svg?raw';
import layoutDistributeVertical from '@tabler/icons/outline/layout-distribute-vertical.svg?raw';
import layoutSidebar from '@tabler/icons/outline/layout-sidebar.svg?raw';
import layoutSidebarRight from '@tabler/icons/outline/layout-sidebar-right.svg?raw';
import lineDashed from '@tabler/icons/outline/line-dashed.svg?raw';
import lineDotted from '@tabler/icons/outline/line-dotted.svg?raw';
import link from '@tabler/icons/outline/link.svg?raw';
import list from '@tabler/icons/outline/list.svg?raw';
import listNumbers from '@tabler/icons/outline/list-numbers.svg?raw';
import lock from '@tabler/icons/outline/lock.svg?raw';
import map2 from '@tabler/icons/outline/map-2.svg?raw';
import menu2 from '@tabler/icons/outline/menu-2.svg?raw';
import minus from '@tabler/icons/outline/minus.svg?raw';
import pencil from '@tabler/icons/outline/pencil.svg?raw';
import photo from '@tabler/icons/outline/photo.svg?raw';
import plus from '@tabler/icons/outline/plus.svg?raw';
import printer from '@tabler/icons/outline/printer.svg?raw';
import rotateClockwise from '@tabler/icons/outline/rotate-clockwise.svg?raw';
import rowInsertBottom from '@tabler/icons/outline/row-insert-bottom.svg?raw';
import rowInsertTop from '@tabler/icons/outline/row-insert-top.svg?raw';
import rowRemove from '@tabler/icons/outline/row-remove.svg?raw';
import scissors from '@tabler/icons/outline/scissors.svg?raw';
import search from '@tabler/icons/outline/search.svg?raw';
import selectAll from '@tabler/icons/outline/select-all.svg?raw';
import shadow from '@tabler/icons/outline/shadow.svg?raw';
import stack2 from '@tabler/icons/outline/stack-2.svg?raw';
import stackBack from '@tabler/icons/outline/stack-back.svg?raw';
import stackBackward from '@tabler/icons/outline/stack-backward.svg?raw';
import stackForward from '@tabler/icons/outline/stack-forward.svg?raw';
import stackFront from '@tabler/icons/outline/stack-front.svg?raw';
import strikethrough from '@tabler/icons/outline/strikethrough.svg?raw';
import subscript from '@tabler/icons/outline/subscript.svg?raw';
import superscript from '@tabler/icons/outline/superscript.svg?raw';
import table from '@tabler/icons/outline/table.svg?raw';
import tags from '@tabler/icons/outline/tags.svg?raw';
import textColor from '@tabler/icons/outline/text-color.svg?raw';
import textOrientation from '@tabler/icons/outline/text-orientation.svg?raw';
import textSize from '@tabler/icons/outline/text-size.svg?raw';
import trash from '@tabler/icons/outline/trash.svg?raw';
import underline from '@tabler/icons/outline/underline.svg?raw';
import zoomIn from '@tabler/icons/outline/zoom-in.svg?raw';
import zoomOut from '@tabler/icons/outline/zoom-out.svg?raw';
import zoomReset from '@tabler/icons/outline/zoom-reset.svg?raw';
import zoomScan from '@tabler/icons/outline/zoom-scan.svg?raw';

/** Icons by the lower-case name that menus and buttons ask for. */
export const spriteIcons: Record<string, string> = {
  undo: arrowBackUp,
  redo: arrowForwardUp,
  delete: trash,
  tofront: stackFront,
  toback: stackBack,
  fillcolor: bucketDroplet,
  strokecolor: pencil,
  shadow,
  insert: plus,
  table,
  bold,
  italic,
  underline,
  zoomin: zoomIn,
  zoomout: zoomOut,
  cut: scissors,
  copy,
  paste: clipboard,
  duplicate: copyPlus,
  selectall: selectAll,
  new: filePlus,
  open: folderOpen,
  save: deviceFloppy,
  print: printer,
  pagesetup: fileSettings,
  bringforward: stackForward,
  sendbackward: stackBackward,
  resetview: zoomReset,
  fitwindow: zoomScan,
  fitpage: artboard,
  plus,
  image: photo,
  link,
  strikethrough,
  left: alignLeft,
  center: alignCenter,
  right: alignRight,
  justifyfull: menu2,
  top: layoutAlignTop,
  middle: layoutAlignMiddle,
  bottom: layoutAlignBottom,
  orderedlist: listNumbers,
  unorderedlist: list,
  outdent: indentDecrease,
  indent: indentIncrease,
  subscript,
  superscript,
  fontcolor: textColor,
  fontbackground: highlight,
  removeformat: clearFormatting,
  code,
  formattedtext: html,
  horizontalrule: minus,
  fontsize: textSize,
  formatblock: heading,
  fit: boxPadding,
  insertrowbefore: rowInsertTop,
  insertrowafter: rowInsertBottom,
  insertcolumnbefore: columnInsertLeft,
  insertcolumnafter: columnInsertRight,
  deleterow: rowRemove,
  deletecolumn: columnRemove,
  mergecells: arrowsJoin2,
  unmergecells: arrowsSplit2,
  alignleft: layoutAlignLeft,
  aligncenter: layoutAlignCenter,
  alignright: layoutAlignRight,
  aligntop: layoutAlignTop,
  alignmiddle: layoutAlignMiddle,
  alignbottom: layoutAlignBottom,
  horizontal: layoutDistributeVertical,
  vertical: layoutDistributeHorizontal,
  fliph: flipHorizontal,
  flipv: flipVertical,
  turn: rotateClockwise,
  rotation: rotateClockwise,
  group: boxMultiple,
  lockunlock: lock,
  edit: pencil,
  editdata: forms,
  editstyle: braces,
  findreplace: search,
  format: layoutSidebarRight,
  toggleshapes: layoutSidebar,
  outline: map2,
  layers: stack2,
  tags,
  help: helpCircle,
  dots,
  fullscreen: arrowsMaximize,
  rounded: borderCornerRounded,
  sharp: borderCornerSquare,
  solid: minus,
  dashed: lineDashed,
  dotted: lineDotted,
  verticaltext: textOrientation,
};
