/*
 * Adds named constants to shape classes that are already registered. Small groups of names are put
 * together by spreading, the table assigns one group to each shape name, and the loop at the end
 * copies the group into the `cst` object on the prototype of the class. It runs once, while the
 * module loads, so each shape in the table has to be registered by then. The import of the BPMN
 * shapes is there for that effect and brings in no names.
 */
import { qzCellRenderer } from '../core/view/qzCellRenderer';
import './bpmn';

/**
 * From the name of a constant to its text. Several shapes share one group object, so a change to a
 * group reaches each entry that uses it.
 */
type Constants = Readonly<Record<string, string>>;

/** Marks the selected one in a list of texts. */
const selected = { SELECTED: '+' };
/**
 * ON and DIR_ON have the same text, so code that compares values can't tell them apart.
 */
const numbering = { NUMBER_DISPLAY: 'numDisp', OFF: 'off', ON: 'on', DIR_ON: 'on' };
const directions = { DIR_ASC: 'ascend', DIR_DESC: 'descend' };
/**
 * Spreading copies the entries of `selected`, which leaves that object as it is for the shapes
 * that use it alone.
 */
const tabs = { ...selected, STYLE_FILLCOLOR2: 'fillColor2', BLOCK: 'block', ROUND: 'round' };
/**
 * The horizontal tab bar and the wedge bar take the two cone forms as well; the vertical tab bar
 * gets `tabs` without them.
 */
const rowOfTabs = { ...tabs, CONE: 'cone', HALF_CONE: 'halfCone' };
const buttons = { ROUND: 'round', CHEVRON: 'chevron' };
/**
 * STATE is the style key itself, while the other two are values that it can have.
 */
const states = { STATE: 'buttonState', STATE_ON: 'on', STATE_OFF: 'off' };
const ruler = { ORIENTATION: 'rulerOrient', FACE_DOWN: 'down', FACE_UP: 'up' };
/**
 * These are all style keys, not values: one for the margin in general and one for each side.
 */
const margins = {
  MARGIN: 'rectMargin',
  MARGIN_TOP: 'rectMarginTop',
  MARGIN_LEFT: 'rectMarginLeft',
  MARGIN_BOTTOM: 'rectMarginBottom',
  MARGIN_RIGHT: 'rectMarginRight',
};
/**
 * Shared by the instrument symbols below; the indicator spreads it and adds its own kinds.
 */
const mounting = { FIELD: 'field', ROOM: 'room', INACCESSIBLE: 'inaccessible', LOCAL: 'local' };
/**
 * Used as it is for the block and bleed valve, and spread into the entry of the general valve,
 * which adds its states and valve types. A new actuator here therefore reaches both.
 */
const actuators = {
  NONE: 'none',
  MANUAL: 'man',
  MOTOR: 'motor',
  SOLENOID: 'solenoid',
  SOLENOID_MANUAL_RESET: 'solenoidManRes',
  DIAPHRAGM: 'diaph',
  BALANCED_DIAPHRAGM: 'balDiaph',
  SPRING: 'spring',
  SINGLE_ACTING: 'singActing',
  DOUBLE_ACTING: 'dblActing',
  PILOT_CYLINDER: 'pilotCyl',
  ELECTRO_HYDRAULIC: 'elHyd',
  PILOT: 'pilot',
  POWERED: 'powered',
  DIGITAL: 'digital',
  WEIGHT: 'weight',
  KEY: 'key',
};

/**
 * The values of style keys, and keys by further names. A class has its own name and those of its style keys among its
 * constants anyway.
 */
const constants: Readonly<Record<string, Constants>> = {
  'android.checkboxGroup': selected,
  'android.radioGroup': selected,
  'android.tabBar': selected,
  'bpmn.sendMarker': { SEND: 'qzgraph.bpmn.sendMarker' },
  'bootstrap.rrect': { PACKAGE: 'qzgraph.bootstrap.rrect' },
  'cabinets.dimensionBottom': { DIMENSION: 'qzgraph.cabinets.dimensionBottom' },
  'cisco19.rect': { SHAPE_RECT: 'qzgraph.cisco19.rect' },
  'cisco_safe.compositeIcon': { SHAPE_COMPOSITE_ICON: 'qzgraph.cisco_safe.compositeIcon' },
  'eip.anchor': { SHAPE_ANCHOR: 'qzgraph.eip.anchor' },
  'eip.messExp': { SHAPE_MESS_EXP: 'qzgraph.eip.messExp' },
  'eip.retAddr': { SHAPE_RET_ADDR: 'qzgraph.eip.retAddr' },
  'floorplan.dimensionBottom': { DIMENSION: 'qzgraph.floorplan.dimensionBottom' },
  'floorplan.stairsRest': { STAIRS: 'qzgraph.floorplan.stairsRest' },
  'gcp2.doubleRect': { SHAPE_DOUBLE_RECT: 'qzgraph.gcp2.doubleRect' },
  'gmdl.marginRect': margins,
  'gmdl.sliderDisabled': { HANDLE_POSITION: 'hPos' },
  'gmdl.switch': states,
  'ibm.box': { IBM_BOX: 'qzgraph.ibm.box' },
  'ios7ui.marginRect': margins,
  'mockup.buttons.button': buttons,
  'mockup.buttons.horButtonBar': selected,
  'mockup.buttons.multiButton': buttons,
  'mockup.buttons.onOffButton': states,
  'mockup.buttons.verButtonBar': selected,
  'mockup.containers.accordion': selected,
  'mockup.containers.horTabBar': rowOfTabs,
  'mockup.containers.verTabBar': tabs,
  'mockup.forms.checkboxGroup': selected,
  'mockup.forms.horSlider': {
    STYLE: 'sliderStyle',
    SLIDER_BASIC: 'basic',
    SLIDER_FANCY: 'fancy',
    HANDLE_CIRCLE: 'circle',
    HANDLE_TRIANGLE: 'triangle',
    HANDLE_HANDLE: 'handle',
  },
  'mockup.forms.listBox': selected,
  'mockup.forms.menuBar': selected,
  'mockup.forms.radioGroup': selected,
  'mockup.forms.spinner': {
    LAYOUT: 'spinLayout',
    LAYOUT_RIGHT: 'right',
    LAYOUT_LEFT: 'left',
    LAYOUT_TOP: 'top',
    LAYOUT_BOTTOM: 'bottom',
    LAYOUT_VERTICAL: 'vertical',
    LAYOUT_HORIZONTAL: 'horizontal',
  },
  'mockup.forms.wedgeBar': rowOfTabs,
  'mockup.misc.pin': { SHAPE_PIN: 'qzgraph.mockup.misc.pin' },
  'mockup.misc.ruler': ruler,
  'mockup.misc.ruler2': ruler,
  'mockup.navigation.stepBar': selected,
  'mockup.text.bulletedList': { STYLE_NUM: 'number', STYLE_HYPHEN: 'hyphen', STYLE_DOT: 'dot' },
  'mockup.text.linkBar': selected,
  'pid2inst.compFunc': mounting,
  'pid2inst.discInst': mounting,
  'pid2inst.indicator': { ...mounting, INSTRUMENT: 'inst', CONTROL: 'ctrl', FUNCTION: 'func', PLC: 'plc' },
  'pid2inst.logic': mounting,
  'pid2inst.progLogCont': mounting,
  'pid2inst.sharedCont': mounting,
  'pid2misc.fan': { COMMON: 'common', AXIAL: 'axial', RADIAL: 'radial' },
  'pid2valves.blockBleedValve': actuators,
  'pid2valves.valve': {
    ...actuators,
    DEFAULT_STATE: 'defState',
    OPEN: 'open',
    CLOSED: 'closed',
    GATE: 'gate',
    BALL: 'ball',
    GLOBE: 'globe',
    PLUG: 'plug',
    NEEDLE: 'needle',
    SELF_DRAINING: 'selfDrain',
    ANGLE: 'angle',
    ANGLE_GLOBE: 'angleGlobe',
    THREE_WAY: 'threeWay',
    ANGLE_BLOWDOWN: 'angBlow',
    BUTTERFLY: 'butterfly',
    CHECK: 'check',
  },
  'rack.general.container': { ...numbering, ...directions },
  'rack.general.rackCabinet': { ...numbering, ...directions },
  'rack.general.rackCabinet2': { ...numbering, ...directions },
  'rack.general.rackCabinet3': { ...numbering, ...directions },
  'rack.general.rackNumbering': directions,
};

// The table leaves out the common prefix: 'gmdl.switch' is looked up as 'qzgraph.gmdl.switch'. A
// name without a registered class ends the loading of this module with a TypeError, because
// `prototype` is then read from undefined.
for (const [name, own] of Object.entries(constants)) {
  // Merges into the existing object instead of replacing it, so the constants already there stay;
  // where a name occurs in both, the text from the table wins.
  Object.assign(qzCellRenderer.defaultShapes[`qzgraph.${name}`].prototype.cst!, own);
}
