/*
 * Defines sheet-like shapes, from notes and folders to waving papers, and registers them under
 * their style names. A shape is mostly a description: `lengths` turns style values into bounded
 * measures, and the path texts and the label margins are written in terms of these. The connection
 * points of the shapes use the same names, so a change to a figure or its lengths has to be
 * carried over to them.
 */
import { defaults } from '../../core/compose';
import { qzActor } from '../../core/shape/qzActor';
import type { qzShape } from '../../core/shape/qzShape';
import { isOn } from '../../core/util/isOn';
import { qzRectangle } from '../../core/util/qzRectangle';
import { choices } from './drawing/choices';
import { drawnShape, registerShapes } from './drawing/drawnShape';
import { clamp } from './drawing/numbers';
import { details, fillAndStroke, type Pen, shade, shadowOff, stroke, when } from './drawing/steps';

/** A sheet whose upper right corner is folded. */
export class NoteShape extends drawnShape({
  defaults: { size: 15, darkOpacity: 0 },
  // The fold is square and can't outgrow the sheet: a size of 15 in a note 60 by 10 gives s = 10.
  lengths: ({ size }, w, h) => ({ s: clamp(size, 0, Math.min(w, h)) }),
  paint: [
    fillAndStroke('(0, 0) (w − s, 0) (w, s) (w, h) (0, h) Z'),
    shadowOff,
    details(shade('darkOpacity', '(w − s, 0) (w − s, s) (w, s) Z'), stroke('M(w − s, 0) L(w − s, s) L(w, s)')),
  ],
  properties: { size: { dispName: 'Fold Size', min: 0 }, darkOpacity: { dispName: 'Fold Shade', min: -1, max: 1 } },
}) {}

/** A note whose text stands below the fold. */
export class NoteShape2 extends NoteShape {
  /**
   * The margin applies just where boundedLbl is on. The size is multiplied by the scale before it
   * is compared with the rectangle's height, and the cap keeps the margin from exceeding that
   * height.
   */
  override getLabelMargins(rect: qzRectangle): qzRectangle | null {
    if (!isOn(this.style?.boundedLbl ?? 0)) return null;
    return new qzRectangle(0, Math.min(rect.height, this.getValues().size * this.scale), 0, 0);
  }
}
defaults(NoteShape2, { size: 25 });

/** The corner radius of shapes whose "arcSize" is a fraction of their smaller side, or a length. */
export const arcOf = (shape: qzShape, arcSize: number, w: number, h: number): number => {
  const isLength = isOn(shape.style?.absoluteArcSize ?? 0);
  return isLength ? arcSize : Math.min(w, h) * arcSize;
};

/**
 * The tab's path is left open at dy, so that no line is stroked between tab and body there; the
 * body's upper edge supplies the one that is seen. It starts at arc, where the body's rounded
 * corner ends, or at the very side when arc is 0.
 */
const folderTab = ({ values }: Pen): string =>
  values.tabPosition === 'left'
    ? 'M(arc, dy) L(arc, 0) L(dx, 0) L(dx, dy)'
    : 'M(w − dx, dy) L(w − dx, 0) L(w − arc, 0) L(w − arc, dy)';
const folderBody = ({ lengths }: Pen): string =>
  lengths.arc > 0
    ? `M(0, arc + dy) A(arc, arc, 0, 1 → arc, dy) L(w − arc, dy) A(arc, arc, 0, 1 → w, arc + dy)
      L(w, h − arc) A(arc, arc, 0, 1 → w − arc, h) L(arc, h) A(arc, arc, 0, 1 → 0, h − arc) Z`
    : 'M(0, dy) L(w, dy) L(w, h) L(0, h) Z';

/** A box with a tab; the label may stand in the tab. */
export class FolderShape extends drawnShape({
  defaults: {
    tabWidth: 60,
    tabHeight: 15,
    tabPosition: 'right',
    arcSize: 0.1,
    folderSymbol: 'none',
    labelInHeader: false,
  },
  // The radius is held to half the width and half the body's height, and the tab's width to the
  // span from arc to w − arc. In a folder of 50 by 50 with the default values arc is 5, so the tab
  // of 60 is cut to 50 and then to 45. The radius bounds the tab even in a folder that isn't
  // rounded, though the figure then gets an arc of 0.
  lengths: ({ tabWidth, tabHeight, arcSize }, w, h, shape) => {
    const dy = clamp(tabHeight, 0, h);
    const arc = Math.min(arcOf(shape, arcSize, w, h), w / 2, (h - dy) / 2);
    const dx = Math.min(w - arc, Math.max(clamp(tabWidth, 0, w), arc));
    return { dx, dy, arc: shape.isRounded ? arc : 0 };
  },
  paint: [
    fillAndStroke(folderTab, folderBody),
    shadowOff,
    when(
      ({ values }) => values.folderSymbol === 'triangle',
      stroke('(w − 30, dy + 20) (w − 20, dy + 10) (w − 10, dy + 20) Z'),
    ),
  ],
  // The margins stand in the order top, right, bottom, left. A label in the header is kept to the
  // tab: with the default tab at the right of an unrounded folder of 100 by 80 they are 0, 0, 65
  // and 40.
  label: ({ w, h, arc, dy }, { tabWidth, tabHeight, tabPosition, labelInHeader }) => {
    if (!labelInHeader) return [Math.min(h, tabHeight), 0, 0, 0];
    const beside = Math.max(0, w - tabWidth);
    const below = h - dy;
    return tabPosition === 'left' ? [0, beside, below, Math.min(w, arc)] : [0, Math.min(w, arc), below, beside];
  },
  properties: {
    tabWidth: { dispName: 'Tab Width', min: 0 },
    tabHeight: { dispName: 'Tab Height', min: 0 },
    tabPosition: choices('Tab Position', { left: 'Left', right: 'Right' }),
  },
}) {
  override isRoundable(): boolean {
    return true;
  }
}

export class CardShape extends drawnShape(
  {
    defaults: { size: 20 },
    lengths: ({ size }, w, h) => ({ s: clamp(size, 0, Math.min(w, h)) }),
    corners: '(s, 0) (w, 0) (w, h) (0, h) (0, s) Z',
    properties: { size: { dispName: 'Cut Size', min: 0 } },
  },
  qzActor,
) {}

const waveSize = { dispName: 'Wave Size', min: 0, max: 1 };
/** The lower edge of a waving sheet, from right to left. */
const lowerWave = 'L(w, h − d/2) Q(0.75w, h − 1.4d, 0.5w, h − d/2) Q(0.25w, h + 0.4d, 0, h − d/2)';

export class TapeShape extends drawnShape(
  {
    defaults: { size: 0.4 },
    // d is the height of the strip that a wave takes up. With d = 40 the upper edge starts at 20,
    // dips to 38 at a quarter of the width and rises to 2 at three quarters. The connection points
    // repeat these values as 0.95d and 0.05d, so they depend on the control points 1.4d and −0.4d.
    lengths: ({ size }, _w, h) => ({ d: h * clamp(size, 0, 1) }),
    paint: [fillAndStroke(`M(0, d/2) Q(0.25w, 1.4d, 0.5w, d/2) Q(0.75w, −0.4d, w, d/2) ${lowerWave} Z`)],
    label: ({ h }, { size }) => [h * size, 0, h * size, 0],
    properties: { size: waveSize },
  },
  qzActor,
) {}

export class DocumentShape extends drawnShape(
  {
    defaults: { size: 0.3 },
    lengths: ({ size }, _w, h) => ({ d: h * clamp(size, 0, 1) }),
    paint: [fillAndStroke(`M(0, 0) L(w, 0) ${lowerWave} Z`)],
    // The wave's highest point is h − 0.95d, so a bottom margin of d keeps the label above it.
    label: ({ d }) => [0, 0, d, 0],
    properties: { size: waveSize },
  },
  qzActor,
) {}

/** An envelope. */
export class MessageShape extends drawnShape({
  paint: [fillAndStroke('rect(0, 0, w, h)'), shadowOff, details(stroke('M(0, 0) L(0.5w, 0.5h) L(w, 0)'))],
}) {}

registerShapes({
  note: NoteShape,
  note2: NoteShape2,
  folder: FolderShape,
  card: CardShape,
  tape: TapeShape,
  document: DocumentShape,
  message: MessageShape,
});
