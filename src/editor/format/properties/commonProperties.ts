/*
 * Describes the style keys offered for vertices and edges in general, as two ordered lists of
 * records. Small builders fill in type, bounds and default for the recurring kinds, and tests on
 * the selection decide whether a row is shown or what an unset key counts as. The records hold no
 * values: the grid looks these up in the selection, and falls back on a computed default before
 * the fixed one.
 */
import { qzShape } from '../../../core/shape/qzShape';
import { qzConstants } from '../../../core/util/qzConstants';
import type { SelectionState } from '../../ui/EditorUi/selectionState';
import type { BaseFormatPanel } from '../BaseFormatPanel';
import type { PropertyRecord } from './PropertyRecord';

/**
 * One signature for two uses: as isVisible the result shows or hides a row, as getDefaultValue it
 * is the state of an option whose key is missing.
 */
type Test = (selection: SelectionState, panel: BaseFormatPanel) => boolean;

/**
 * What is passed in "more" is spread last, so it adds to the fields above or replaces them.
 */
const bool = (name: string, dispName: string, defVal: boolean, more?: Partial<PropertyRecord>): PropertyRecord => ({
  name,
  dispName,
  type: 'bool',
  defVal,
  ...more,
});
/**
 * A missing key reads as 100, and typed numbers are held between 0 and 100: 130 becomes 100.
 */
const percentage = (name: string, dispName: string): PropertyRecord => ({
  name,
  dispName,
  type: 'int',
  min: 0,
  max: 100,
  defVal: 100,
});
/**
 * Has no upper bound. The number is shown as stored, without conversion to the unit of the view.
 */
const size = (name: string, dispName: string, defVal: number): PropertyRecord => ({
  name,
  dispName,
  type: 'float',
  min: 0,
  defVal,
});
/**
 * Like size, but marked as a length, so the field converts between pixels and the unit of the
 * view. The lower bound can be moved below 0, as the distances of connectors do with -999; it is
 * compared in pixels.
 */
const length = (name: string, dispName: string, defVal: number, min = 0): PropertyRecord => ({
  ...size(name, dispName, defVal),
  min,
  isLength: true,
});
/**
 * Needs at least one pair, since the first value becomes the default. For the sides this is the
 * empty text, and choosing it removes the key, because the grid writes an empty text as null.
 */
const choice = (name: string, dispName: string, ...values: [val: string, dispName: string][]): PropertyRecord => ({
  name,
  dispName,
  type: 'enum',
  defVal: values[0][0],
  enumList: values.map(([val, text]) => ({ val, dispName: text })),
});

/** What the one selected vertex says itself; the common style of the selection would do for several. */
const isSetOnVertex =
  (key: string): Test =>
  ({ vertices, edges }, { editorUi }) =>
    vertices.length === 1 && edges.length === 0 && String(editorUi.editor.graph.getCellStyle(vertices[0])[key]) === '1';

/** Some shapes hold others without being told to. */
const isContainer: Test = ({ vertices }, { editorUi }) =>
  vertices.length > 0 && vertices.every(cell => editorUi.editor.graph.isContainer(cell));

/**
 * Reflects that containers can be collapsed unless told otherwise, while other shapes must ask for
 * it. With the key missing, String gives "undefined", which is neither "0" nor "1": the result is
 * true for a container and false for another shape.
 */
const isCollapsible: Test = ({ vertices, edges, style }, { editorUi }) => {
  // With several cells or an edge there is no single answer, so the option counts as off. It also
  // makes sure that vertices[0] exists below.
  if (vertices.length !== 1 || edges.length > 0) return false;
  const value = String(style.collapsible);
  return editorUi.editor.graph.isContainer(vertices[0]) ? value !== '0' : value === '1';
};

/** The option makes a difference for shapes with holes only. */
const mayHaveHoles: Test = ({ vertices, style }, { editorUi }) =>
  !qzShape.forceFilledPointerEvents ||
  editorUi.editor.graph.isSwimlane(vertices[0]) ||
  style.fillColor == null ||
  style.fillColor === 'none' ||
  String(style.fillOpacity) === '0' ||
  String(style.opacity) === '0' ||
  style.pointerEvents != null;

/**
 * One matching vertex is enough, unlike in isContainer, which asks it of all. Counting children
 * also lets in shapes that hold cells without being containers. An empty selection gives false.
 */
const holdsOthers: Test = ({ vertices }, { editorUi }) => {
  const { graph } = editorUi.editor;
  return vertices.some(cell => graph.isContainer(cell) || graph.model.getChildCount(cell) > 0);
};

/** The test of what only shapes with a title bar have. */
const isVisible: Test = ({ swimlane }) => swimlane;

/** Shapes that can't be rounded mostly don't ask for this size. Some have one of their own by the same name. */
const hasRoundCorners: Test = ({ rounded, style }) => rounded || style.arcSize != null;

/** The first one stands for a missing key. */
const sides: [string, string][] = [
  ['', 'Any'],
  ['north', 'Top'],
  ['east', 'Right'],
  ['south', 'Bottom'],
  ['west', 'Left'],
];

/** What every vertex has beside the properties of its shape. */
export const commonVertexProperties: PropertyRecord[] = [
  percentage('fillOpacity', 'Fill Opacity'),
  percentage('strokeOpacity', 'Line Opacity'),
  { ...size('arcSize', 'Corner Size', 15), isVisible: hasRoundCorners },
  bool('absoluteArcSize', 'Absolute Corner Size', false, { isVisible: hasRoundCorners }),
  bool('fixDash', 'Fixed Dashes', false),
  bool('backgroundOutline', 'Outline in Background', false),
  length('perimeterSpacing', 'Distance of Connectors', 0, -999),
  bool('snapToPoint', 'Connect to Points Only', false),
  choice('portConstraint', 'Connect at Side', ...sides),
  bool('allowArrows', 'Connection Arrows', true),

  { ...length('startSize', 'Title Size', qzConstants.DEFAULT_STARTSIZE), isVisible },
  bool('swimlaneHead', 'Title Outline', true, { isVisible }),
  { name: 'swimlaneFillColor', dispName: 'Body Fill', type: 'color', defVal: qzConstants.NONE, isVisible },
  bool('swimlaneBody', 'Body Outline', true, { isVisible }),

  bool('container', 'Container', false, { getDefaultValue: isContainer }),
  bool('dropTarget', 'Takes Dropped Shapes', true),
  bool('collapsible', 'Collapsible', false, { getDefaultValue: isCollapsible }),
  bool('expand', 'Grows with its Contents', true, { isVisible: holdsOthers }),
  bool('recursiveResize', 'Resizes its Contents', true, { isVisible: holdsOthers }),
  bool('resizeLast', 'Last Column Takes the Rest', false, {
    getDefaultValue: isSetOnVertex('resizeLast'),
    isVisible: holdsOthers,
  }),
  bool('resizeLastRow', 'Last Row Takes the Rest', false, {
    getDefaultValue: isSetOnVertex('resizeLastRow'),
    // Asks for a table, whereas the option for the last column is offered for whatever holds
    // others.
    isVisible: ({ table }) => table,
  }),

  bool('autosize', 'Fits its Text', false),
  bool('resizeWidth', 'Width Follows Container', false),
  bool('resizeHeight', 'Height Follows Container', false),
  bool('enumerate', 'Numbered', false),
  bool('pointerEvents', 'Clickable Inside', true, { isVisible: mayHaveHoles }),
  bool('movable', 'Movable', true),
  bool('resizable', 'Resizable', true),
  bool('rotatable', 'Rotatable', true),
  bool('connectable', 'Connectable', true),
  bool('cloneable', 'Cloneable', true),
  bool('deletable', 'Deletable', true),
  bool('editable', 'Editable', true),
];

/** The same for edges. */
export const commonEdgeProperties: PropertyRecord[] = [
  percentage('strokeOpacity', 'Line Opacity'),
  size('arcSize', 'Corner Size', 20),
  bool('fixDash', 'Fixed Dashes', false),
  length('startSize', 'Start Marker Size', 6),
  length('endSize', 'End Marker Size', 6),
  length('sourcePerimeterSpacing', 'Distance at Start', 0, -999),
  length('targetPerimeterSpacing', 'Distance at End', 0, -999),
  choice('sourcePortConstraint', 'Start at Side', ...sides),
  choice('targetPortConstraint', 'End at Side', ...sides),
  bool('orthogonalLoop', 'Orthogonal Loops', false),
  bool('noJump', 'No Line Jumps', false),
  { name: 'flowAnimationDuration', dispName: 'Flow Duration', type: 'int', min: 1, max: 60000, defVal: 500 },
  choice(
    'flowAnimationDirection',
    'Flow Direction',
    ['normal', 'Forwards'],
    ['reverse', 'Backwards'],
    ['alternate', 'To and Fro'],
  ),
  bool('movable', 'Movable', true),
  bool('cloneable', 'Cloneable', true),
  bool('deletable', 'Deletable', true),
  bool('editable', 'Editable', true),
];
