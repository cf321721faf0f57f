/*
 * Draws UML figures. The state, the actor and the boundary are plain lists of paint steps, while
 * the life line and the frame take just their lengths from drawnShape and paint on the canvas
 * themselves. Both of these work out the lengths anew in painting and in placing the label, so the
 * two agree as long as they call getLengths with unscaled sizes. A life line can also paint
 * another registered shape as its head.
 */
import type { qzAbstractCanvas2D } from '../../core/canvas/qzAbstractCanvas2D';
import { qzRectangleShape } from '../../core/shape/qzRectangleShape';
import { qzConstants } from '../../core/util/qzConstants';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzUtils } from '../../core/util/qzUtils';
import { arcOf } from './documents';
import { drawnShape, registerShapes } from './drawing/drawnShape';
import { clamp } from './drawing/numbers';
import { fillAndStroke, shadowOff, stroke, when } from './drawing/steps';

/**
 * The centre lies at x = 10, which is where dx puts the left side of the state, so the side runs
 * through the middle of the circle.
 */
const connectionPoint = 'ellipse(0, 0.5h − 10, 20, 20)';

/** A state, which may have an entry or exit point on its left side. */
export class UMLStateShape extends drawnShape({
  defaults: { arcSize: 0.1, umlStateConnection: '', umlStateSymbol: '' },
  // Half the width and height limit the radius; 0 makes the body a plain rectangle.
  lengths: ({ arcSize, umlStateConnection }, w, h, shape) => ({
    arc: shape.isRounded ? Math.min(arcOf(shape, arcSize, w, h), w / 2, h / 2) : 0,
    dx: umlStateConnection ? 10 : 0,
  }),
  paint: [
    fillAndStroke(({ lengths }) =>
      lengths.arc > 0
        ? `M(dx, arc) A(arc, arc, 0, 1 → dx + arc, 0) L(w − arc, 0) A(arc, arc, 0, 1 → w, arc)
          L(w, h − arc) A(arc, arc, 0, 1 → w − arc, h) L(dx + arc, h) A(arc, arc, 0, 1 → dx, h − arc) Z`
        : '(dx, 0) (w, 0) (w, h) (dx, h) Z',
    ),
    shadowOff,
    when(
      ({ values }) => values.umlStateSymbol === 'collapseState',
      stroke('roundrect(w − 40, h − 20, 10, 10, 3)'),
      stroke('roundrect(w − 20, h − 20, 10, 10, 3)'),
      stroke('M(w − 30, h − 15) L(w − 20, h − 15)'),
    ),
    when(({ values }) => values.umlStateConnection === 'connPointRefEntry', fillAndStroke(connectionPoint)),
    when(
      ({ values }) => values.umlStateConnection === 'connPointRefExit',
      fillAndStroke(connectionPoint),
      stroke('M(5, 0.5h − 5) L(15, 0.5h + 5) M(15, 0.5h − 5) L(5, 0.5h + 5)'),
    ),
  ],
  label: ({ dx }) => [0, 0, 0, dx],
}) {
  override isRoundable(): boolean {
    return true;
  }
}

/** A stick figure. */
export class UmlActorShape extends drawnShape({
  paint: [
    fillAndStroke('ellipse(0.25w, 0, 0.5w, 0.25h)'),
    stroke(`M(0.5w, 0.25h) L(0.5w, 2h/3) M(0.5w, h/3) L(0, h/3) M(0.5w, h/3) L(w, h/3)
      M(0.5w, 2h/3) L(0, h) M(0.5w, 2h/3) L(w, h)`),
  ],
}) {}

/**
 * The circle starts at w/6, just where the short line from the bar ends.
 */
export class UmlBoundaryShape extends drawnShape({
  paint: [
    stroke('M(0, 0.25h) L(0, 0.75h)'),
    stroke('M(0, 0.5h) L(w/6, 0.5h)'),
    fillAndStroke('ellipse(w/6, 0, 5w/6, h)'),
  ],
}) {}

/** A participant of a sequence with its life line below; another shape may stand in place of the box. */
export class UmlLifeline extends drawnShape(
  { defaults: { size: 40 }, lengths: ({ size }, _w, h) => ({ size: clamp(size, 0, h) }) },
  qzRectangleShape,
) {
  private getParticipant(): string | null {
    return this.state ? qzUtils.getValue(this.style, 'participant', null) : null;
  }

  /**
   * With a height of 200 and a size of 50, the head takes 0 to 50 and the line runs from 50 to 200
   * at half the width.
   */
  override paintBackground(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    const { size } = this.getLengths(w, h);
    const participant = this.getParticipant();
    if (participant == null) super.paintBackground(c, x, y, w, size);
    else this.paintParticipant(c, participant, x, y, w, size);
    // A head that fills the whole height leaves no line to draw.
    if (size >= h) return;

    // Lines are dashed unless the style says otherwise. Set after the head, this leaves the
    // outline of the box as it is.
    if (String(qzUtils.getValue(this.style, 'lifelineDashed', '1')) === '1') c.setDashed(true);
    c.begin();
    c.moveTo(x + w / 2, y + size);
    c.lineTo(x + w / 2, y + h);
    c.stroke();
  }

  /**
   * The other shape gets no cell of its own: it borrows the state of the life line and paints
   * straight onto the same canvas, in the box of the head.
   */
  private paintParticipant(c: qzAbstractCanvas2D, name: string, x: number, y: number, w: number, h: number): void {
    const participantClass = this.state!.view.graph.cellRenderer.getShape(name);
    // An unknown name, or the life line itself, leaves the head empty; the line below is still
    // drawn.
    if (!participantClass || participantClass === UmlLifeline) return;
    const participant = new participantClass();
    participant.apply(this.state!);
    // Without the key, a participant that shows a life line itself can't go on for ever.
    const { participant: _, ...style } = this.style!;
    // This is a new object, so the style of the life line keeps its participant key for the next
    // painting.
    participant.style = style;
    participant.outline = this.outline;
    // Colours or dashes that the participant sets must not reach the line drawn afterwards.
    c.save();
    participant.paintVertexShape(c, x, y, w, h);
    c.restore();
  }

  /** The light of the glass effect falls on the box. */
  override paintForeground(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    if (this.getParticipant() == null) super.paintForeground(c, x, y, w, this.getLengths(w, h).size);
  }

  /**
   * The rectangle is in screen units, the size is not. At scale 2, a height of 400 and a size of
   * 50 leave a lower margin of 300, which keeps the label in the head.
   */
  override getLabelMargins(rect: qzRectangle): qzRectangle {
    const { size } = this.getLengths(rect.width / this.scale, rect.height / this.scale);
    return new qzRectangle(0, 0, 0, rect.height - size * this.scale);
  }
}

/** A frame with its name in the upper left corner. */
export class UmlFrame extends drawnShape({
  defaults: { width: 60, height: 30, corner: 10 },
  // The name has room for its cut corner, yet never leaves the box: a width of 60 becomes 40 in a
  // frame 40 wide.
  lengths: ({ width, height, corner }, w, h) => ({
    w0: Math.min(w, Math.max(corner, width)),
    h0: Math.min(h, Math.max(1.5 * corner, height)),
    corner,
  }),
  properties: { width: { dispName: 'Name Width', min: 0 }, height: { dispName: 'Name Height', min: 0 } },
}) {
  private getBodyFill(): string {
    return qzUtils.getValue(this.style, qzConstants.STYLE_SWIMLANE_FILLCOLOR, qzConstants.NONE);
  }

  /** Clicks inside an unfilled frame may be meant for what stands in it. */
  override configurePointerEvents(c: qzAbstractCanvas2D): void {
    // A fill that is fully transparent counts as none.
    const isFilled = this.getBodyFill() !== qzConstants.NONE && this.opacity !== 0 && this.fillOpacity !== 0;
    if (!isFilled && qzUtils.getNumber(this.style, qzConstants.STYLE_POINTER_EVENTS, 1) === 0) c.pointerEvents = false;
  }

  /**
   * The order matters: the body lies under the name, and the name needs its own fill and pointer
   * events before the rest of the outline gets those of the frame.
   */
  override paintBackground(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    const { w0, h0, corner } = this.getLengths(w, h);
    const { fill, gradient } = this;
    const bodyFill = this.getBodyFill();
    if (bodyFill !== qzConstants.NONE) {
      c.setFillColor(bodyFill);
      c.rect(x, y, w, h);
      c.fill();
    }
    // A gradient needs both colours. Either branch replaces the body colour, which the name would
    // otherwise take on.
    if (fill && gradient && fill !== qzConstants.NONE && gradient !== qzConstants.NONE) {
      const box = this.getGradientBounds(c, x, y, w, h);
      c.setGradient(fill, gradient, box.x, box.y, box.width, box.height, this.gradientDirection);
    } else c.setFillColor(fill);

    // The name always takes clicks: it is the handle of the frame.
    c.pointerEvents = this.pointerEvents;
    c.begin();
    c.moveTo(x, y);
    c.lineTo(x + w0, y);
    // With the defaults, the right side goes down to 15 and the cut leads from there to (50, 30).
    // The corner itself is not limited by the box, hence the floor of 0 here and in the next
    // point.
    c.lineTo(x + w0, y + Math.max(0, h0 - 1.5 * corner));
    c.lineTo(x + Math.max(0, w0 - corner), y + h0);
    c.lineTo(x, y + h0);
    c.close();
    c.fillAndStroke();

    this.configurePointerEvents(c);
    // An open path from the upper right end of the name clockwise to its lower left end, so the
    // sides they share are not stroked twice.
    c.begin();
    c.moveTo(x + w0, y);
    c.lineTo(x + w, y);
    c.lineTo(x + w, y + h);
    c.lineTo(x, y + h);
    c.lineTo(x, y + h0);
    c.stroke();
  }

  /**
   * Right and lower margins cut the label down to the name, again in screen units.
   */
  override getLabelMargins(rect: qzRectangle): qzRectangle {
    const { scale } = this;
    const { w0, h0 } = this.getLengths(rect.width / scale, rect.height / scale);
    return new qzRectangle(0, 0, rect.width - w0 * scale, rect.height - h0 * scale);
  }
}

// These names serve the shape key of a style and the participant of a life line alike.
registerShapes({
  umlState: UMLStateShape,
  umlActor: UmlActorShape,
  umlBoundary: UmlBoundaryShape,
  umlLifeline: UmlLifeline,
  umlFrame: UmlFrame,
});
