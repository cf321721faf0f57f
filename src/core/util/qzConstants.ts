import { colors, sizes } from './look';
import { qzRectangle } from './qzRectangle';

/**
 * Names and fixed values shared by the whole program.
 *
 * Style keys and style values are written into diagram files: their texts never change.
 */
export const qzConstants = {
  // Shape and placement
  STYLE_SHAPE: 'shape',
  STYLE_PERIMETER: 'perimeter',
  STYLE_DIRECTION: 'direction',
  STYLE_ANCHOR_POINT_DIRECTION: 'anchorPointDirection',
  STYLE_ROTATION: 'rotation',
  STYLE_FLIPH: 'flipH',
  STYLE_FLIPV: 'flipV',
  STYLE_STENCIL_FLIPH: 'stencilFlipH',
  STYLE_STENCIL_FLIPV: 'stencilFlipV',
  STYLE_ASPECT: 'aspect',
  STYLE_HORIZONTAL: 'horizontal',
  STYLE_BACKGROUND_OUTLINE: 'backgroundOutline',
  STYLE_MARGIN: 'margin',
  STYLE_CLIP_PATH: 'clipPath',

  // Fill, stroke and effects
  STYLE_FILLCOLOR: 'fillColor',
  STYLE_GRADIENTCOLOR: 'gradientColor',
  STYLE_GRADIENT_DIRECTION: 'gradientDirection',
  STYLE_FILL_OPACITY: 'fillOpacity',
  STYLE_STROKECOLOR: 'strokeColor',
  STYLE_STROKEWIDTH: 'strokeWidth',
  STYLE_STROKE_OPACITY: 'strokeOpacity',
  STYLE_DASHED: 'dashed',
  STYLE_DASH_PATTERN: 'dashPattern',
  STYLE_FIX_DASH: 'fixDash',
  STYLE_OPACITY: 'opacity',
  STYLE_ROUNDED: 'rounded',
  STYLE_ARCSIZE: 'arcSize',
  STYLE_ABSOLUTE_ARCSIZE: 'absoluteArcSize',
  STYLE_GLASS: 'glass',
  STYLE_SHADOW: 'shadow',
  STYLE_SHADOWCOLOR: 'shadowColor',
  STYLE_SHADOW_OFFSET_X: 'shadowOffsetX',
  STYLE_SHADOW_OFFSET_Y: 'shadowOffsetY',
  STYLE_SHADOW_OPACITY: 'shadowOpacity',
  STYLE_SHADOW_BLUR: 'shadowBlur',
  STYLE_SEPARATORCOLOR: 'separatorColor',

  // Containers and swimlanes
  STYLE_STARTSIZE: 'startSize',
  STYLE_SWIMLANE_FILLCOLOR: 'swimlaneFillColor',
  STYLE_SWIMLANE_HEAD: 'swimlaneHead',
  STYLE_SWIMLANE_BODY: 'swimlaneBody',
  STYLE_SWIMLANE_LINE: 'swimlaneLine',

  // Labels and text
  STYLE_FONTCOLOR: 'fontColor',
  STYLE_FONTFAMILY: 'fontFamily',
  STYLE_FONTSIZE: 'fontSize',
  STYLE_FONTSTYLE: 'fontStyle',
  STYLE_TEXTCOLOR: 'textColor',
  STYLE_TEXT_OPACITY: 'textOpacity',
  STYLE_TEXT_DIRECTION: 'textDirection',
  STYLE_ALIGN: 'align',
  STYLE_VERTICAL_ALIGN: 'verticalAlign',
  STYLE_LABEL_POSITION: 'labelPosition',
  STYLE_VERTICAL_LABEL_POSITION: 'verticalLabelPosition',
  STYLE_LABEL_WIDTH: 'labelWidth',
  STYLE_LABEL_BACKGROUNDCOLOR: 'labelBackgroundColor',
  STYLE_LABEL_BORDERCOLOR: 'labelBorderColor',
  STYLE_LABEL_PADDING: 'labelPadding',
  STYLE_SPACING: 'spacing',
  STYLE_SPACING_TOP: 'spacingTop',
  STYLE_SPACING_RIGHT: 'spacingRight',
  STYLE_SPACING_BOTTOM: 'spacingBottom',
  STYLE_SPACING_LEFT: 'spacingLeft',
  STYLE_WHITE_SPACE: 'whiteSpace',
  STYLE_OVERFLOW: 'overflow',

  // Images
  STYLE_IMAGE: 'image',
  STYLE_IMAGE_WIDTH: 'imageWidth',
  STYLE_IMAGE_HEIGHT: 'imageHeight',
  STYLE_IMAGE_ASPECT: 'imageAspect',
  STYLE_IMAGE_BACKGROUND: 'imageBackground',
  STYLE_IMAGE_BORDER: 'imageBorder',

  // Edges
  STYLE_EDGE: 'edgeStyle',
  STYLE_NOEDGESTYLE: 'noEdgeStyle',
  /** Set for an edge whose bends come from a layout: it keeps them only as long as they help. */
  STYLE_ARRANGED_BENDS: 'arrangedBends',
  STYLE_ELBOW: 'elbow',
  STYLE_CURVED: 'curved',
  STYLE_STARTARROW: 'startArrow',
  STYLE_ENDARROW: 'endArrow',
  STYLE_ENDSIZE: 'endSize',
  STYLE_STARTFILL: 'startFill',
  STYLE_ENDFILL: 'endFill',
  STYLE_STARTFILLCOLOR: 'startFillColor',
  STYLE_ENDFILLCOLOR: 'endFillColor',
  STYLE_EXIT_X: 'exitX',
  STYLE_EXIT_Y: 'exitY',
  STYLE_EXIT_DX: 'exitDx',
  STYLE_EXIT_DY: 'exitDy',
  STYLE_EXIT_PERIMETER: 'exitPerimeter',
  STYLE_ENTRY_X: 'entryX',
  STYLE_ENTRY_Y: 'entryY',
  STYLE_ENTRY_DX: 'entryDx',
  STYLE_ENTRY_DY: 'entryDy',
  STYLE_ENTRY_PERIMETER: 'entryPerimeter',
  STYLE_PERIMETER_SPACING: 'perimeterSpacing',
  STYLE_SOURCE_PERIMETER_SPACING: 'sourcePerimeterSpacing',
  STYLE_TARGET_PERIMETER_SPACING: 'targetPerimeterSpacing',
  STYLE_PORT_CONSTRAINT: 'portConstraint',
  STYLE_SOURCE_PORT_CONSTRAINT: 'sourcePortConstraint',
  STYLE_TARGET_PORT_CONSTRAINT: 'targetPortConstraint',
  STYLE_PORT_CONSTRAINT_ROTATION: 'portConstraintRotation',

  // Permissions and behaviour
  STYLE_MOVABLE: 'movable',
  STYLE_RESIZABLE: 'resizable',
  STYLE_RESIZE_WIDTH: 'resizeWidth',
  STYLE_RESIZE_HEIGHT: 'resizeHeight',
  STYLE_ROTATABLE: 'rotatable',
  STYLE_CLONEABLE: 'cloneable',
  STYLE_DELETABLE: 'deletable',
  STYLE_EDITABLE: 'editable',
  STYLE_FOLDABLE: 'foldable',
  STYLE_AUTOSIZE_GRID: 'autosizeGrid',
  STYLE_POINTER_EVENTS: 'pointerEvents',

  /** Switches a colour, a marker, a perimeter or an edge style off. */
  NONE: 'none',

  ALIGN_LEFT: 'left',
  ALIGN_CENTER: 'center',
  ALIGN_RIGHT: 'right',
  ALIGN_TOP: 'top',
  ALIGN_MIDDLE: 'middle',
  ALIGN_BOTTOM: 'bottom',

  DIRECTION_NORTH: 'north',
  DIRECTION_SOUTH: 'south',
  DIRECTION_EAST: 'east',
  DIRECTION_WEST: 'west',
  /** A gradient that runs from the centre outwards. */
  DIRECTION_RADIAL: 'radial',

  // Sets of directions. The orthogonal routing counts the sides west, north, east, south from 1 to 4.
  DIRECTION_MASK_NONE: 0,
  DIRECTION_MASK_WEST: 1,
  DIRECTION_MASK_NORTH: 2,
  DIRECTION_MASK_SOUTH: 4,
  DIRECTION_MASK_EAST: 8,
  DIRECTION_MASK_ALL: 15,

  ELBOW_VERTICAL: 'vertical',
  ELBOW_HORIZONTAL: 'horizontal',

  TEXT_DIRECTION_AUTO: 'auto',
  TEXT_DIRECTION_LTR: 'ltr',
  TEXT_DIRECTION_RTL: 'rtl',
  TEXT_DIRECTION_VERTICAL_LR: 'vertical-lr',
  TEXT_DIRECTION_VERTICAL_RL: 'vertical-rl',
  /** None: the label follows the direction of the page. */
  DEFAULT_TEXT_DIRECTION: '',

  SHAPE_RECTANGLE: 'rectangle',
  SHAPE_CONNECTOR: 'connector',
  SHAPE_LINE: 'line',
  SHAPE_LABEL: 'label',
  SHAPE_SWIMLANE: 'swimlane',

  ARROW_CLASSIC: 'classic',
  ARROW_CLASSIC_THIN: 'classicThin',
  ARROW_BLOCK: 'block',
  ARROW_BLOCK_THIN: 'blockThin',
  ARROW_OPEN: 'open',
  ARROW_OPEN_THIN: 'openThin',
  ARROW_OVAL: 'oval',
  ARROW_DIAMOND: 'diamond',
  ARROW_DIAMOND_THIN: 'diamondThin',

  EDGESTYLE_ELBOW: 'elbowEdgeStyle',
  EDGESTYLE_ENTITY_RELATION: 'entityRelationEdgeStyle',
  EDGESTYLE_LOOP: 'loopEdgeStyle',
  EDGESTYLE_ORTHOGONAL: 'orthogonalEdgeStyle',
  EDGESTYLE_SEGMENT: 'segmentEdgeStyle',
  EDGESTYLE_SIDETOSIDE: 'sideToSideEdgeStyle',
  EDGESTYLE_TOPTOBOTTOM: 'topToBottomEdgeStyle',

  PERIMETER_ELLIPSE: 'ellipsePerimeter',
  PERIMETER_RECTANGLE: 'rectanglePerimeter',
  PERIMETER_RHOMBUS: 'rhombusPerimeter',
  PERIMETER_TRIANGLE: 'trianglePerimeter',
  PERIMETER_HEXAGON: 'hexagonPerimeter',

  // Bits of a font style
  FONT_BOLD: 1,
  FONT_ITALIC: 2,
  FONT_UNDERLINE: 4,
  FONT_STRIKETHROUGH: 8,

  NODETYPE_ELEMENT: 1,
  NODETYPE_TEXT: 3,
  NODETYPE_CDATA: 4,
  NODETYPE_COMMENT: 8,
  NODETYPE_DOCUMENT: 9,
  NODETYPE_DOCUMENT_FRAGMENT: 11,

  NS_SVG: 'http://www.w3.org/2000/svg',
  NS_XHTML: 'http://www.w3.org/1999/xhtml',
  NS_XLINK: 'http://www.w3.org/1999/xlink',

  DIALECT_SVG: 'svg',
  DIALECT_MIXEDHTML: 'mixedHtml',
  DIALECT_STRICTHTML: 'strictHtml',

  // Units of lengths. Screen pixels, called points, are the unit of the model.
  POINTS: 1,
  MILLIMETERS: 2,
  INCHES: 3,
  METERS: 4,
  PIXELS_PER_INCH: 100,
  PIXELS_PER_MM: 100 / 25.4,

  PAGE_FORMAT_A4_PORTRAIT: new qzRectangle(0, 0, 827, 1169),
  PAGE_FORMAT_LETTER_PORTRAIT: new qzRectangle(0, 0, 850, 1100),

  DEFAULT_FONTFAMILY: 'Helvetica,Arial,sans-serif',
  DEFAULT_FONTSIZE: 12,
  /** Distance of two lines of text as a factor of the font size. */
  LINE_HEIGHT: 1.2,
  /** Whether labels state their line height in pixels instead of as a factor. */
  ABSOLUTE_LINE_HEIGHT: false,
  WORD_WRAP: 'normal',

  /** Size of a swimlane's title. */
  DEFAULT_STARTSIZE: 40,
  /** Size of the rounded corners of lines. */
  LINE_ARCSIZE: 20,
  /** Rounded corners of rectangles, as a share of the shorter side. */
  RECTANGLE_ROUNDING_FACTOR: 0.15,

  SHADOWCOLOR: '#000000',
  VML_SHADOWCOLOR: '#808080',
  SHADOW_OFFSET_X: 2,
  SHADOW_OFFSET_Y: 3,
  SHADOW_OPACITY: 0.25,
  SHADOW_BLUR: 3,

  /** Share of a vertex, around its centre, where a new edge starts. */
  DEFAULT_HOTSPOT: 0.3,
  HANDLE_SIZE: sizes.handle,
  HANDLE_FILLCOLOR: colors.handleFill,
  HANDLE_STROKECOLOR: colors.handleStroke,
  LABEL_HANDLE_SIZE: sizes.handle,
  LABEL_HANDLE_FILLCOLOR: colors.detailFill,
  LOCKED_HANDLE_FILLCOLOR: colors.locked,
  HIGHLIGHT_SIZE: sizes.highlight,
  VALID_COLOR: colors.valid,
  INVALID_COLOR: colors.invalid,
  DEFAULT_VALID_COLOR: colors.accent,
  EDGE_SELECTION_COLOR: colors.accent,
  EDGE_SELECTION_STROKEWIDTH: sizes.line,
  EDGE_SELECTION_DASHED: false,
  VERTEX_SELECTION_COLOR: colors.accent,
  VERTEX_SELECTION_STROKEWIDTH: sizes.line,
  VERTEX_SELECTION_DASHED: false,
  GUIDE_COLOR: colors.guide,
  CURSOR_MOVABLE_VERTEX: 'move',
  CURSOR_LABEL_HANDLE: 'move',
  /** Keeps a tooltip clear of the pointer. */
  TOOLTIP_VERTICAL_OFFSET: 16,
};
