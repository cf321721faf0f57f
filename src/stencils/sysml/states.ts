import {
  drawnShape,
  fillAndStroke,
  registerFamily,
  roundBox,
  shadowOff,
  stroke,
  within,
} from '../../editor/shapes/drawing';
import { roundBody } from './parts';

/** A state below a tab for its name, which ends at `tabWidth`. */
const tabbed = (tabWidth: number) =>
  drawnShape({
    defaults: { tabWidth },
    lengths: ({ tabWidth }, w, h) => ({
      tab: Math.max(10, Math.min(tabWidth, w - 10)),
      end: tabWidth - 5,
      side: h - 20,
    }),
    paint: [fillAndStroke('rect(10, 0, tab − 10, 20)'), within('0, 20, w, h − 20', roundBody())],
    points: ({ w, end }) => {
      // On the upper side of the body, as far as the tab leaves it free
      const free = [0.75, 0.5, 0.25].filter(part => part * w > end).map(part => `(${part}, 0; 0, 20)`);
      return `[2.9, 22.9] [w − 2.9, 22.9] [2.9, h − 2.9] [w − 2.9, h − 2.9]
        [0, 0.25side + 20] [0, 0.5side + 20] [0, 0.75side + 20]
        (1, 0; 0, 0.25side + 20) (1, 0; 0, 0.5side + 20) (1, 0; 0, 0.75side + 20)
        (0.25, 1) (0.5, 1) (0.75, 1) [15, 0] [${(15 + end) / 2}, 0] [end, 0] ${free.join(' ')}`;
    },
    properties: { tabWidth: { dispName: 'Tab Width', min: 0 } },
  });

export class qzShapeSysMLCompositeState extends tabbed(130) {}

export class qzShapeSysMLRegion extends tabbed(70) {}

const UPPER_AND_LOWER = '(0.25, 1) (0.5, 1) (0.75, 1) (0.25, 0) (0.5, 0) (0.75, 0)';

export class qzShapeSysMLSimpleState extends drawnShape({
  paint: [roundBody()],
  points: `[2.9, 2.9] [w − 2.9, 2.9] [2.9, h − 2.9] [w − 2.9, h − 2.9] ${UPPER_AND_LOWER}
    (1, 0.25) (1, 0.5) (1, 0.75) (0, 0.25) (0, 0.5) (0, 0.75)`,
}) {}

/** A body with an exit point on its right side. */
const exit = [
  roundBody('0', 'w − 10'),
  shadowOff,
  within(
    'w − 20, 0.5h − 10, 20, 20',
    fillAndStroke('ellipse(0, 0, w, h)'),
    stroke('M(0.145w, 0.145h) L(0.855w, 0.855h) M(0.855w, 0.145h) L(0.145w, 0.855h)'),
  ),
];

export class qzShapeSysMLStateMachine extends drawnShape({
  paint: exit,
  points: `[2.9, 2.9] [w − 12.9, 2.9] [2.9, h − 2.9] [w − 12.9, h − 2.9] ${UPPER_AND_LOWER}
    (1, 0.25; −10, 0) (1, 0.5) (1, 0.75; −10, 0) (0, 0.25) (0, 0.5) (0, 0.75)`,
}) {}

/** Two small states that are joined tell that there is a machine inside. */
export class qzShapeSysMLSubmachineState extends drawnShape(
  {
    overlay: [
      within(
        'w − 50, h − 16, 30, 8',
        fillAndStroke(`${roundBox('0', '0', '12', 'h', '3')} ${roundBox('18', '0', 'w', 'h', '3')}`),
        stroke('M(12, 0.5h) L(18, 0.5h)'),
      ),
    ],
  },
  qzShapeSysMLStateMachine,
) {}

export class qzShapeSysMLX extends drawnShape({
  paint: [stroke('M(0, 0) L(w, h) M(w, 0) L(0, h)')],
  points: '(0, 0) (0, 1) (1, 0) (1, 1)',
}) {}

/** A use case whose extension points are listed below a line. */
export class qzShapeSysMLUseCaseExtensionPoints extends drawnShape({
  paint: [fillAndStroke('ellipse(0, 0, w, h)'), shadowOff, stroke('M(0.023w, 0.35h) L(0.977w, 0.35h)')],
  points: '(0, 0.5) (1, 0.5) (0.5, 0) (0.5, 1) (0.145, 0.145) (0.145, 0.855) (0.855, 0.855) (0.855, 0.145)',
}) {}

registerFamily('qzgraph.sysml', {
  compState: qzShapeSysMLCompositeState,
  region: qzShapeSysMLRegion,
  simpleState: qzShapeSysMLSimpleState,
  stateMachine: qzShapeSysMLStateMachine,
  submState: qzShapeSysMLSubmachineState,
  x: qzShapeSysMLX,
  useCaseExtPt: qzShapeSysMLUseCaseExtensionPoints,
});
