import { fillAndStrokeRound, type Step, shadowOff, stroke } from '../../editor/shapes/drawing';

export const SCREEN = 'rect(0.0625w, 0.15h, 0.875w, 0.7h)';

/** The camera and the loudspeaker above the screen, the button below it. */
export const phoneDetails = stroke(
  'ellipse(0.4875w, 0.04125h, 0.025w, 0.0125h)',
  'roundrect(0.375w, 0.075h, 0.25w, 0.01875h, 0.02w, 0.01h)',
  'ellipse(0.4w, 0.875h, 0.2w, 0.1h) roundrect(0.4575w, 0.905h, 0.085w, 0.04375h, 0.00625h)',
);

/** A phone from its front. */
export const phone: readonly Step[] = [fillAndStrokeRound(25), shadowOff, stroke(SCREEN), phoneDetails];

/** The knob of a switch, as wide as d: it stands at the right end when the switch is on. */
export const knobPlace = ({ buttonState }: { buttonState: string }, w: number, h: number) => {
  const d = Math.min(w, h);
  return { d, knob: buttonState === 'on' ? w - d : 0 };
};
