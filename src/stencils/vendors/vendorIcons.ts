/*
 * Declares cell shapes for several vendors' stencil sets and registers them by family when the
 * module loads. Each class extends what `drawnShape` makes of a description: default style values,
 * paint steps, and for some of them connection points and editable properties. The paint steps
 * work in order on one canvas, so a background stands before the picture that lies on it. Where a
 * shape has a picture, its name comes from a style value such as `prIcon`, read while the cell is
 * painted.
 */
import { qzRectangleShape } from '../../core/shape/qzRectangleShape';
import {
  BOX,
  choices,
  details,
  drawnShape,
  fillAndStroke,
  registerFamily,
  type Step,
  setFill,
  setStroke,
  shadowOff,
  textOf,
  when,
  within,
} from '../../editor/shapes/drawing';
import { glyph, picture } from './glyphs';

/** Tiles, discs and frames around the pictures of several vendors' stencil sets. */

const hexagonPoints = `(0.825, 0.5) (0.175, 0.5) (0.5, 0.16) (0.5, 0.84) (0.66, 0.17) (0.66, 0.83)
  (0.34, 0.17) (0.34, 0.83) (0.75, 0.33) (0.75, 0.67) (0.25, 0.33) (0.25, 0.67)`;

/** These devices are shown on a disc. */
const roundDevices = new Set(['vbond', 'vmanage', 'vsmart']);
/**
 * Two opposite `when` steps ask this, so a cell gets either the disc or the tile and never both.
 * The match is exact, so an empty `prIcon` leads to the tile.
 */
const isRound = (name: string): boolean => roundDevices.has(name);

/** The icon of a device, "prIcon", on a tile. */
export class qzShapeCisco19Rect extends drawnShape({
  defaults: { prIcon: '', strokeColor: '#000000' },
  // The corner radius `r` of the tile is 5% of the shorter side: a cell of 120 by 60 gets corners
  // of 3.
  lengths: (_, w, h) => ({ r: 0.05 * Math.min(w, h) }),
  paint: [
    when(({ values }) => isRound(values.prIcon), fillAndStroke('ellipse(0, 0, w, h)')),
    when(({ values }) => !isRound(values.prIcon), fillAndStroke('roundrect(0, 0, w, h, r)')),
    details(
      within(
        '0.16w, 0.16h, 0.68w, 0.68h',
        glyph(({ values }) => `qzgraph.cisco19.${values.prIcon}`, 'strokeColor'),
      ),
    ),
  ],
  points: hexagonPoints,
}) {}

/** A stencil, "resIcon", on a hexagon. */
export class qzShapeCiscoSafeCompositeIcon extends drawnShape({
  defaults: { resIcon: '', strokeColor: '#ffffff' },
  paint: [
    fillAndStroke('(0.25w, 0) (0.75w, 0) (w, 0.5h) (0.75w, h) (0.25w, h) (0, 0.5h) Z'),
    details(within('0.25w, 0.2h, 0.5w, 0.6h', glyph(textOf('resIcon'), 'strokeColor'))),
  ],
  points: `(0, 0.5) (0.125, 0.25) (0.25, 0) (0.5, 0) (0.75, 0) (0.875, 0.25)
    (1, 0.5) (0.875, 0.75) (0.75, 1) (0.5, 1) (0.25, 1) (0.125, 0.75)`,
}) {}

/** A card with the edge of a second one behind it. */
export class qzShapeGCP2DoubleRect extends drawnShape({
  paint: [fillAndStroke('roundrect(8, 8, w − 8, h − 8, 1) roundrect(0, 0, w − 8, h − 8, 1)')],
}) {}
// The reference is read once, at load, and both prototypes then share one value. Changing that
// value in place would change `qzRectangleShape` too.
qzShapeGCP2DoubleRect.prototype.constraints = qzRectangleShape.prototype.constraints;

/** The icon of a product, "prIcon", on a hexagon with blunt corners in the middle of the cell. */
export class qzShapeGCP2HexIcon extends drawnShape({
  defaults: { prIcon: '' },
  paint: [
    fillAndStroke(`M(0.36w, 0.165h) L(0.64w, 0.165h) Q(0.67w, 0.165h, 0.685w, 0.195h) L(0.815w, 0.46h)
      Q(0.835w, 0.5h, 0.815w, 0.54h) L(0.685w, 0.805h) Q(0.67w, 0.835h, 0.64w, 0.835h) L(0.36w, 0.835h)
      Q(0.33w, 0.835h, 0.315w, 0.805h) L(0.185w, 0.54h) Q(0.165w, 0.5h, 0.185w, 0.46h) L(0.315w, 0.195h)
      Q(0.33w, 0.165h, 0.36w, 0.165h) Z`),
    details(
      within(
        '0.34w, 0.32h, 0.32w, 0.36h',
        glyph(({ values }) => `qzgraph.gcp2.${values.prIcon}`, '#ffffff'),
      ),
    ),
  ],
  points: hexagonPoints,
  properties: { prIcon: 'Icon' },
}) {}

/**
 * The keys do three jobs: they are the choices for `prType`, the test for whether a tag is
 * painted, and the middle of the picture's name, as in "qzgraph.ibm.vpctag". A new key therefore
 * needs a picture of that name. A `prType` that isn't a key here, such as the empty default,
 * leaves the plain frame.
 */
const boxTypes = {
  cloud: 'IBM Cloud',
  vpc: 'VPC',
  region: 'Region',
  zone: 'Zone',
  subnet: 'Subnet ACL',
  public: 'Public Network',
  enterprise: 'Enterprise Network',
  classic: 'Classic Infrastructure',
};

/** A frame whose upper left corner tells what it stands for. */
export class qzShapeIBMBox extends drawnShape({
  defaults: { prType: '', strokeColor: 'none' },
  paint: [
    fillAndStroke(BOX),
    when(
      ({ values, shape }) => !shape.outline && Object.hasOwn(boxTypes, values.prType),
      within(
        '0, 0, 25, 25',
        glyph(({ values }) => `qzgraph.ibm.${values.prType}tag`, 'strokeColor'),
      ),
    ),
  ],
  properties: {
    prType: { ...choices('Box Type', boxTypes), defVal: 'cloud' },
  },
}) {}

const kubernetes = 'qzgraph.kubernetes.';
const kubernetesDefaults = { prIcon: '', fillColor: '#ffffff', strokeColor: '#ffffff' };
/**
 * No colour is given here, so the frame takes the fill that the step before it has set. That lets
 * the same picture be painted twice in different colours.
 */
const kubernetesFrame = picture(`${kubernetes}frame`);

/** Cells without lines still show what they are. */
const kubernetesInk: Step = pen => setFill(pen.shape.stroke === 'none' ? '#ffffff' : 'strokeColor')(pen);
/**
 * A function, because the name differs from cell to cell, while that of the frame is fixed.
 */
const kubernetesIcon = picture(({ values }) => kubernetes + values.prIcon);

/**
 * The rim comes from painting the frame twice: at full size in the stroke colour, then at 94% in
 * the fill colour. On a cell 100 wide the inner frame reaches from 3 to 97, which leaves a rim of
 * 3. Swapping the two would cover the smaller frame, and the icon has to come last to stay on top.
 */
export class qzShapeKubernetesIcon extends drawnShape({
  defaults: kubernetesDefaults,
  paint: [
    setFill('strokeColor'),
    kubernetesFrame,
    setFill('fillColor'),
    within('0.03w, 0.03h, 0.94w, 0.94h', kubernetesFrame),
    kubernetesInk,
    within('0.2w, 0.2h, 0.6w, 0.6h', kubernetesIcon),
  ],
}) {}

/** Without a rim. */
export class qzShapeKubernetesIcon2 extends drawnShape({
  defaults: kubernetesDefaults,
  paint: [
    setFill('fillColor'),
    setStroke('none'),
    kubernetesFrame,
    kubernetesInk,
    within('0.2w, 0.2h, 0.6w, 0.6h', kubernetesIcon),
  ],
}) {}

/** A file of the folder with the pictures on a disc. */
export class qzSAPIconShape extends drawnShape({
  defaults: { SAPIcon: '' },
  paint: [
    fillAndStroke('ellipse(0, 0, w, h)'),
    shadowOff,
    details(({ c, values, lengths: { w, h } }) => {
      // `GRAPH_IMAGE_PATH` is a global that is read when a cell is painted, so it has to be set by
      // then, not when this module loads.
      const file = `${GRAPH_IMAGE_PATH}/lib/sap/${values.SAPIcon}.svg`;
      // The picture fills the middle 60% of the cell: on one of 50 by 50 it is 30 by 30 and starts
      // at (10, 10).
      c.image(0.2 * w, 0.2 * h, 0.6 * w, 0.6 * h, file, true, false, false);
    }),
  ],
  points: '(0.625, 0) (1, 0.5) (0.625, 1) (0, 0.325) (0, 0.675) (0.25, 0) (1, 0) (1, 1) (0.25, 1)',
}) {}

// The strings are independent of the class names: a class can be renamed freely, but another key
// registers its shape under another name.
registerFamily('qzgraph.cisco19', { rect: qzShapeCisco19Rect });
registerFamily('qzgraph.cisco_safe', { compositeIcon: qzShapeCiscoSafeCompositeIcon });
registerFamily('qzgraph.gcp2', { doubleRect: qzShapeGCP2DoubleRect, hexIcon: qzShapeGCP2HexIcon });
registerFamily('qzgraph.ibm', { box: qzShapeIBMBox });
registerFamily('qzgraph.kubernetes', { icon: qzShapeKubernetesIcon, icon2: qzShapeKubernetesIcon2 });
registerFamily('qzgraph.sap', { icon: qzSAPIconShape });
