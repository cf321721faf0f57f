import { qzRectangle } from '../core/util/qzRectangle';
import {
  drawnShape,
  fill,
  fillAndStroke,
  fillAndStrokeRound,
  registerFamily,
  roundBox,
  type Step,
  setFill,
  setStroke,
  shadowOff,
  when,
} from '../editor/shapes/drawing';

/** A head over the top of a body. `getHeadSize` also tells how much of the label's box the head takes. */
const person = (getHeadSize: (w: number, h: number) => number) => {
  const head = fillAndStroke('ellipse(0.5w − r, 0, d, d)');
  return class extends drawnShape({
    lengths: (_, w, h) => ({ d: getHeadSize(w, h), r: getHeadSize(w, h) / 2 }),
    // The head once more, in front of the body
    paint: [head, fillAndStroke(roundBox('0', '0.8d', 'w', 'h', 'r')), shadowOff, head],
  }) {
    override getLabelMargins({ width, height }: qzRectangle): qzRectangle {
      return new qzRectangle(0, 0.8 * getHeadSize(width, height), 0, 0);
    }
  };
};

export class qzShapeC4Person extends person((w, h) => Math.min(w / 2, h / 3)) {}
export class qzShapeC4Person2 extends person((w, h) => 0.45 * Math.min(w, h)) {}

const bar = (left: string, right: string): string => roundBox(left, '5', right, '17', '3');

/** A window with an address, three buttons and a page; a small one is empty. */
const browser = (content: string): Step[] => [
  fillAndStrokeRound(8),
  shadowOff,
  when(
    ({ lengths: { w, h } }) => w > 61 && h > 39,
    setFill(content),
    fill(
      bar('5', 'w − 56'),
      bar('w − 51', 'w − 39'),
      bar('w − 34', 'w − 22'),
      bar('w − 17', 'w − 5'),
      roundBox('5', '22', 'w − 5', 'h − 5', '8'),
    ),
  ),
];

export class qzShapeC4WebBrowserContainer extends drawnShape({ paint: browser('#23A2D9') }) {}

export class qzShapeC4WebBrowserContainer2 extends drawnShape({
  defaults: { fillColor: '#ffffff', strokeColor: '#000000', strokeColor2: '#0E7DAD' },
  paint: [setFill('strokeColor'), setStroke('strokeColor2'), ...browser('fillColor')],
  properties: { strokeColor2: { dispName: 'Outline color', type: 'color' } },
}) {}

registerFamily('qzgraph.c4', {
  person: qzShapeC4Person,
  person2: qzShapeC4Person2,
  webBrowserContainer: qzShapeC4WebBrowserContainer,
  webBrowserContainer2: qzShapeC4WebBrowserContainer2,
});
