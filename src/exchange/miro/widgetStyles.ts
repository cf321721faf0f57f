/*
 * Holds the looks of widgets by kind and of shapes by name, as MiroImporter looks them up. An
 * entry is either a style string, to which the importer adds the widget's own fields, or a
 * function that sets the vertex's style on its own. note makes such functions for stickers and
 * cards and hangs their tags on the vertex as small child cells; picture makes an image of the
 * first usable address. The strings are put together from parts that end in a semicolon, which
 * buildStyleString relies on when it appends keys.
 */
import { qzCell } from '../../core/model/qzCell';
import { qzGeometry } from '../../core/model/qzGeometry';
import { qzPoint } from '../../core/util/qzPoint';
import { qzUtils } from '../../core/util/qzUtils';
import type { Graph } from '../../editor/graph';
import { lostPictureStyle } from '../../editor/ui/lostPicture';
import { toStyleAddress } from '../../editor/ui/toStyleAddress';
import type { Tag, WidgetRecord } from './boardTypes';
import { buildStyleString, parseStyles, type Styles } from './styleFields';

/** Sets the style of a vertex that needs more than a text. */
type StyleFunction = (vertex: qzCell, widget: WidgetRecord, tags: Tag[], graph: Graph) => void;
export type WidgetStyle = string | StyleFunction;

const BASE = 'whiteSpace=wrap;html=1;';
/**
 * connectable=0 keeps edges from attaching to a chip instead of its note. The font size must agree
 * with the one that addTags measures with.
 */
const CHIP = 'rounded=1;arcSize=20;html=1;strokeColor=none;fontColor=#ffffff;fontSize=10;connectable=0;part=1;';
const CHIP_HEIGHT = 16;
const CHIP_GAP = 4;

/** A note without a colour of its own is yellow. */
const NOTE_COLOR: Styles = new Map([['fillColor', '#fff9b1']]);

/** Shows the tags of a note along its lower side. */
function addTags(vertex: qzCell, widget: WidgetRecord, tags: Tag[]): void {
  // The field comes from the board unchecked; what isn't a list gives no chips.
  const chosen = Array.isArray(widget.tags) ? widget.tags : [];
  let x = CHIP_GAP;
  for (const reference of chosen) {
    // A reference is a tag's text or its position, compared strictly: 0 means the first tag, while
    // "0" means a tag with that text. Of tags with the same text the first is taken.
    const tag = tags.find((candidate, i) => candidate.text === reference || i === reference);
    // x hasn't moved yet, so an unknown tag leaves no gap in the row.
    if (!tag) continue;
    // The chip shows its label as HTML, so the plain text of the tag is escaped to appear as it
    // was typed.
    const label = qzUtils.htmlEntities(tag.text);
    // Room of 4 on both sides: a text 22 wide makes a chip of 30.
    const width = qzUtils.getSizeForString(label, 10).width + 2 * CHIP_GAP;
    const geometry = new qzGeometry(0, 1, width, CHIP_HEIGHT);
    geometry.relative = true;
    // The relative y of 1 is the lower edge of the note. Going up by 16 + 4 leaves the chip 4
    // above that edge, and it stays there when the note is resized.
    geometry.offset = new qzPoint(x, -CHIP_HEIGHT - CHIP_GAP);
    const chip = new qzCell(label, geometry, `${CHIP}fillColor=${tag.color};`);
    chip.setVertex(true);
    // The note isn't in the graph yet; importVertex adds it afterwards, together with its chips.
    vertex.insert(chip);
    // After a chip of 30 at 4 the next starts at 38. There is a single row, which may run past the
    // right side of the note.
    x += width + CHIP_GAP;
  }
}

const note =
  (style: string, defaults: Styles): StyleFunction =>
  (vertex, widget, tags) => {
    // The inner call has to come first, since keys that are set stay. A sticker with its own fill
    // keeps it; one without gets "#fff9b1". With the calls swapped, yellow would always win.
    vertex.style = buildStyleString(buildStyleString(style, parseStyles(widget)), defaults);
    addTags(vertex, widget, tags);
  };

const picture: StyleFunction = (vertex, widget) => {
  // Takes the first field with a web address or an embedded image. Other values, such as a bare
  // id, are passed over, and with none left the widget becomes a frame.
  const address = [widget['url'], widget['src'], widget['imageUrl']].find(
    (value): value is string => typeof value === 'string' && /^(https?:|data:image\/)/i.test(value),
  );
  // Pictures that stay in the service leave their frame.
  vertex.style = address
    ? `shape=image;imageAspect=0;html=1;verticalLabelPosition=bottom;verticalAlign=top;image=${toStyleAddress(address)};`
    : `${BASE}${lostPictureStyle}`;
};

/** Kinds of widgets. */
export const typeStylesMap: Readonly<Record<string, WidgetStyle>> = {
  sticker: note(`${BASE}shadow=1;strokeColor=none;spacing=8;`, NOTE_COLOR),
  text: `text;${BASE}verticalAlign=middle;`,
  card: note(
    `${BASE}rounded=1;absoluteArcSize=1;arcSize=8;align=left;verticalAlign=top;spacing=10;spacingTop=-5;`,
    new Map(),
  ),
  frame: `${BASE}container=1;collapsible=0;recursiveResize=0;pointerEvents=0;labelPosition=center;verticalLabelPosition=top;verticalAlign=bottom;align=left;`,
  image: picture,
  embed: picture,
  preview: picture,
  document: picture,
  emoji: `text;${BASE}align=center;verticalAlign=middle;`,
};

const ELLIPSE = `ellipse;${BASE}`;
const RHOMBUS = `rhombus;${BASE}`;
/**
 * The extra keys go before BASE and need their own semicolon: "cross" alone gives
 * "shape=cross;whiteSpace=wrap;html=1;".
 */
const shape = (name: string, more = ''): string => `shape=${name};${more}${BASE}`;
const stencil = (name: string, more = ''): string => shape(`qzgraph.${name}`, more);
const PROCESS = shape('process');
const CYLINDER = shape('cylinder3', 'size=12;boundedLbl=1;');
const PARALLELOGRAM = shape('parallelogram', 'perimeter=parallelogramPerimeter;');
/**
 * Just a part, unlike its neighbours, because the manual operation adds a direction to it before
 * it becomes a style.
 */
const TRAPEZOID = 'perimeter=trapezoidPerimeter;';
const HEXAGON = shape('hexagon', 'perimeter=hexagonPerimeter2;');

/** Shapes by their names on the board. */
export const shapesMap: Readonly<Record<string, WidgetStyle>> = {
  rectangle: BASE,
  square: BASE,
  rounded_rectangle: `rounded=1;${BASE}`,
  circle: ELLIPSE,
  ellipse: ELLIPSE,
  oval: ELLIPSE,
  triangle: `triangle;direction=north;${BASE}`,
  rhombus: RHOMBUS,
  diamond: RHOMBUS,
  parallelogram: PARALLELOGRAM,
  trapezoid: shape('trapezoid', TRAPEZOID),
  pentagon: stencil('basic.pentagon'),
  hexagon: HEXAGON,
  octagon: stencil('basic.octagon'),
  star: stencil('basic.star'),
  cross: shape('cross'),
  cloud: `ellipse;${shape('cloud')}`,
  can: CYLINDER,
  wedge_round_rectangle_callout: shape('callout', 'rounded=1;perimeter=calloutPerimeter;'),
  callout: shape('callout', 'perimeter=calloutPerimeter;'),
  right_arrow: shape('singleArrow'),
  left_arrow: shape('singleArrow', 'direction=west;'),
  left_right_arrow: shape('doubleArrow'),
  left_brace: shape('curlyBracket', 'rounded=1;'),
  right_brace: shape('curlyBracket', 'rounded=1;flipH=1;'),
  flow_chart_process: BASE,
  flow_chart_terminator: `rounded=1;arcSize=50;${BASE}`,
  flow_chart_decision: RHOMBUS,
  flow_chart_connector: ELLIPSE,
  flow_chart_input_output: PARALLELOGRAM,
  flow_chart_predefined_process: PROCESS,
  flow_chart_predefined_process_2: PROCESS,
  flow_chart_document: shape('document', 'boundedLbl=1;'),
  flow_chart_multidocuments: stencil('flowchart.multi-document'),
  flow_chart_magnetic_disk: CYLINDER,
  flow_chart_magnetic_drum: stencil('flowchart.direct_data'),
  flow_chart_online_storage: shape('dataStorage'),
  flow_chart_internal_storage: shape('internalStorage'),
  flow_chart_manual_input: shape('manualInput'),
  flow_chart_manual_operation: shape('trapezoid', `${TRAPEZOID}direction=west;`),
  flow_chart_preparation: HEXAGON,
  flow_chart_delay: shape('delay'),
  flow_chart_display: shape('display'),
  flow_chart_merge: `triangle;direction=south;${BASE}`,
  flow_chart_offpage_connector: shape('offPageConnector'),
  flow_chart_or: shape('orEllipse', 'perimeter=ellipsePerimeter;'),
  flow_chart_summing_junction: shape('sumEllipse', 'perimeter=ellipsePerimeter;'),
  flow_chart_note_curly_left: shape('curlyBracket', 'rounded=1;'),
  flow_chart_note_curly_right: shape('curlyBracket', 'rounded=1;flipH=1;'),
  flow_chart_note_square: shape('partialRectangle', 'right=0;'),
};
