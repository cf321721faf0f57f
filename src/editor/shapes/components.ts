/*
 * Describes interface symbols, modules and an entity box as data for drawnShape. Style values and
 * the width of the stroke become named lengths, which the outline texts use together with w and h.
 * Outline texts that several shapes need are constants, so a change to one of these affects each
 * shape that includes it.
 */
import { qzCylinder } from '../../core/shape/qzCylinder';
import { qzRectangleShape } from '../../core/shape/qzRectangleShape';
import { drawnShape, registerShapes } from './drawing/drawnShape';
import { fillAndStroke, shadowOff, stroke, strokeCorners } from './drawing/steps';

/** A socket on a stem. */
export class RequiresShape extends drawnShape({
  defaults: { size: 10, inset: 2 },
  // The stroke width is added so that a thick line doesn't use up the gap. With the defaults and a
  // stroke of 1, i is 3: the socket's lowest point and the top of the stem meet at 13.
  lengths: ({ size, inset }, _w, _h, { strokewidth }) => ({ sz: size, i: inset + strokewidth }),
  paint: [
    stroke('M(0.5w, sz + i) L(0.5w, h)'),
    stroke(`M((w − sz)/2 − i, sz/2) Q((w − sz)/2 − i, sz + i, 0.5w, sz + i)
      Q((w + sz)/2 + i, sz + i, (w + sz)/2 + i, sz/2)`),
  ],
  properties: { size: { dispName: 'Socket Size', min: 0 }, inset: { dispName: 'Gap', min: 0 } },
}) {}

/**
 * Deliberately incomplete: the second curve lacks its end, which each user appends along with the
 * closing bracket. The first curve starts wherever the preceding M has put the pen.
 */
const socket = 'Q(w, 0, w, 0.5h) Q(w, h, ';

/** A socket without a stem. */
class RequiredInterfaceShape extends drawnShape({ paint: [stroke(`M(0, 0) ${socket} 0, h)`)] }) {}

/** A ball in a socket. */
export class ProvidedRequiredInterfaceShape extends drawnShape({
  defaults: { inset: 2 },
  // Half the box is the upper limit, since the ball is w − 2i by h − 2i and must not get a
  // negative size. At 20 × 20 with a stroke of 1, i is 3 and the ball measures 14 × 14.
  lengths: ({ inset }, w, h, { strokewidth }) => ({ i: Math.min(inset + strokewidth, w / 2, h / 2) }),
  paint: [fillAndStroke('ellipse(0, i, w − 2i, h − 2i)'), shadowOff, stroke(`M(0.5w, 0) ${socket} 0.5w, h)`)],
  properties: { inset: { dispName: 'Gap', min: 0 } },
}) {}

/**
 * One outline around the box and the left halves of both jetties, which stick out from x0 to 0.
 */
const jettyBody = `(x0, 0) (w, 0) (w, h) (x0, h) (x0, y1 + jh) (0, y1 + jh) (0, y1) (x0, y1)
  (x0, y0 + jh) (0, y0 + jh) (0, y0) (x0, y0) Z`;
/**
 * The right halves, which lie inside the box. They stay open at x0, where the outline of the body
 * already meets them.
 */
const jettyEnds = `M(x0, y0) L(jw, y0) L(jw, y0 + jh) L(x0, y0 + jh)
  M(x0, y1) L(jw, y1) L(jw, y1 + jh) L(x0, y1 + jh)`;
/**
 * Relies on jw, jh, x0, y0 and y1 from the "lengths" of the shape that includes it. The ends are
 * drawn after the body because its fill would cover them.
 */
const jetties = {
  paint: [fillAndStroke(jettyBody), shadowOff, stroke(jettyEnds)],
  properties: { jettyWidth: { dispName: 'Jetty Width', min: 0 }, jettyHeight: { dispName: 'Jetty Height', min: 0 } },
};

/** A box with two small rectangles across its left side, near its top. */
export class ModuleShape extends drawnShape(
  {
    defaults: { jettyWidth: 20, jettyHeight: 10 },
    // The jetties are one jetty height apart until the box gets too low; then the bottom edge
    // holds the lower one back. With jh = 10, y1 is 30 at a height of 60 but 25 at a height of 35.
    lengths: ({ jettyWidth: jw, jettyHeight: jh }, _w, h) => {
      const y0 = Math.min(jh, h - jh);
      return { jw, jh, x0: jw / 2, y0, y1: Math.min(y0 + 2 * jh, h - jh) };
    },
    ...jetties,
  },
  qzCylinder,
) {}

/** A module whose small rectangles are spread over its height. */
export class ComponentShape extends drawnShape(
  {
    defaults: { jettyWidth: 20, jettyHeight: 10 },
    // Centres the jetties at 30% and 70% of the height: with h = 60 and jh = 10 they begin at 13
    // and 37.
    lengths: ({ jettyWidth: jw, jettyHeight: jh }, _w, h) => ({
      jw,
      jh,
      x0: jw / 2,
      y0: 0.3 * h - jh / 2,
      y1: 0.7 * h - jh / 2,
    }),
    ...jetties,
  },
  qzCylinder,
) {}

/** A relation that is an entity too: a rhombus in a box. */
export class AssociativeEntity extends drawnShape(
  { foreground: [strokeCorners('(0.5w, 0) (w, 0.5h) (0.5w, h) (0, 0.5h) Z')] },
  qzRectangleShape,
) {}

// RequiredInterfaceShape isn't exported, so other modules get it by the name registered here.
registerShapes({
  requires: RequiresShape,
  requiredInterface: RequiredInterfaceShape,
  providedRequiredInterface: ProvidedRequiredInterfaceShape,
  module: ModuleShape,
  component: ComponentShape,
  associativeEntity: AssociativeEntity,
});
