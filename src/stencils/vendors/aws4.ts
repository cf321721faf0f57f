import {
  BOX,
  details,
  drawnShape,
  fill,
  fillAndStroke,
  registerFamily,
  type Step,
  setFill,
  shadowOff,
  textOf,
  when,
  within,
} from '../../editor/shapes/drawing';
import { glyph } from './glyphs';

/** Tiles and frames around the pictures of the stencil set "aws4". */

/** Fills with the colours of the tile; the gradient spans the whole shape, not the tile alone. */
const tileColors: Step = ({ c, lengths: { w, h }, values }) => {
  const { fillColor, gradientColor, gradientDirection } = values;
  if (fillColor === 'none' || gradientColor === '' || gradientColor === 'none') c.setFillColor(fillColor);
  else c.setGradient(fillColor, gradientColor, 0, 0, w, h, gradientDirection);
};

/** A square tile with a frame that is wider below it, where it takes a label. */
export class qzShapeAws4ProductIcon extends drawnShape({
  defaults: {
    prIcon: '',
    strokeColor: 'none',
    fillColor: '#ffffff',
    gradientColor: '',
    gradientDirection: 'south',
  },
  paint: [
    setFill('strokeColor'),
    fill(BOX),
    shadowOff,
    tileColors,
    fill('(1, 1) (w − 1, 1) (w − 1, w − 1) (1, w − 1) Z'),
    within('1 + 0.15w, 1 + 0.15w, 0.7w − 2, 0.7w − 2', glyph(textOf('prIcon'), 'strokeColor')),
  ],
}) {}

export class qzShapeAws4ResourceIcon extends drawnShape({
  defaults: { resIcon: '', strokeColor: '#000000' },
  paint: [fill(BOX), shadowOff, within('0.1w, 0.1h, 0.8w, 0.8h', glyph(textOf('resIcon'), 'strokeColor'))],
}) {}

const groupDefaults = { grIcon: '', grIconSize: 25, grStroke: '1', strokeColor: '#000000' };

/** What is behind a group can be clicked through its frame, but not through its icon. */
const takeClicks: Step = ({ c }) => {
  c.pointerEvents = true;
};

const frame = [
  when(({ values, shape }) => values.grStroke === '1' || shape.outline, fillAndStroke(BOX)),
  when(({ values, shape }) => values.grStroke !== '1' && !shape.outline, fill(BOX)),
  takeClicks,
  shadowOff,
];

/** The lines of the frame and the icon are of one colour, so they fade together. */
const fadeLikeLines: Step = ({ c, shape }) => c.setFillAlpha(shape.strokeOpacity / 100);

const icon = (box: string, color: string): Step => details(fadeLikeLines, within(box, glyph(textOf('grIcon'), color)));

const groupLengths = ({ grIconSize }: { grIconSize: number }) => ({ s: grIconSize });

/** A frame with an icon in its upper left corner. */
export class qzShapeAws4Group extends drawnShape({
  defaults: groupDefaults,
  lengths: groupLengths,
  paint: [...frame, icon('0, 0, s, s', 'strokeColor')],
}) {}

export class qzShapeAws4GroupCenter extends drawnShape({
  defaults: groupDefaults,
  lengths: groupLengths,
  paint: [...frame, icon('0.5w − 0.5s, 0, s, s', 'strokeColor')],
}) {}

/** A frame with a white icon on a tile. */
export class qzShapeAws4Group2 extends drawnShape({
  defaults: groupDefaults,
  lengths: groupLengths,
  paint: [
    fillAndStroke(BOX),
    takeClicks,
    shadowOff,
    details(setFill('strokeColor'), fill('rect(0, 0, 25, 25)')),
    icon('0.1s, 0.1s, 0.8s, 0.8s', '#ffffff'),
  ],
}) {}

registerFamily('qzgraph.aws4', {
  productIcon: qzShapeAws4ProductIcon,
  resourceIcon: qzShapeAws4ResourceIcon,
  group: qzShapeAws4Group,
  groupCenter: qzShapeAws4GroupCenter,
  group2: qzShapeAws4Group2,
});
