/*
 * Draws events and gateways by looking up the names in a style in tables of figures. An event
 * paints its outline and then its sign; the general shape paints a background, an outline and a
 * sign as three layers, and the gateway differs from it in defaults alone. The two classes keep
 * tables of their own because their figures take different flags. Order matters throughout: the
 * first part may cast a shadow, and it is switched off before the next is drawn.
 */
import type { qzAbstractCanvas2D } from '../../core/canvas/qzAbstractCanvas2D';
import { defaults } from '../../core/compose';
import type { CustomProperty, qzShape } from '../../core/shape/qzShape';
import { qzUtils } from '../../core/util/qzUtils';
import { choices, drawnShape, fillAndStroke, registerFamily, swapColors } from '../../editor/shapes/drawing';
import { outlines, symbolBoxes, symbols, toOperations } from './eventFigures';

/**
 * Names come from the style, so a word such as "constructor" must not find what the table
 * inherits. Callers take null as nothing to draw or, for a box, as the whole circle.
 */
const getOwn = <T>(table: Readonly<Record<string, T>>, name: string): T | null =>
  Object.hasOwn(table, name) ? table[name] : null;

/** Lets `paint` draw a sign in its place in a circle, in the colours that go with the outline of the circle. */
function inCircle(
  c: qzAbstractCanvas2D,
  shape: qzShape,
  [w, h]: [number, number],
  outline: string,
  symbol: string,
  paint: (w: number, h: number, isInverse: boolean) => void,
): void {
  // In a circle of 40 by 40 a message gets 28 by 16 at (6, 12). Signs without a box, such as those
  // of gateways, take the full size.
  const [x, y, width, height] = getOwn(symbolBoxes, symbol) ?? [0, 0, 1, 1];
  const isStar = symbol === 'star';
  // A star is filled with the line colour in any outline, so it is left out of the exchange.
  const isInverse = !isStar && (outline === 'throwing' || outline === 'end');
  // Colours and origin both change below; the restore at the end keeps them from whatever is drawn
  // next.
  c.save();
  if (isStar) c.setFillColor(c.state.strokeColor);
  else if (isInverse) swapColors({ c, shape, lengths: {}, values: {} });
  // Figures ignore the x and y they are given and draw at the origin, so the origin itself has to
  // move.
  c.translate(x * w, y * h);
  paint(width * w, height * h, isInverse);
  c.restore();
}

/**
 * The name and default come after the spread, so they win over anything that choices returns under
 * those keys.
 */
const choice = (name: string, dispName: string, defVal: string, labels: Record<string, string>): CustomProperty => ({
  ...choices(dispName, labels),
  name,
  defVal,
});
/** What an event is about, by the sign that shows it. */
export const eventSigns = {
  general: 'General',
  message: 'Message',
  timer: 'Timer',
  escalation: 'Escalation',
  conditional: 'Conditional',
  link: 'Link',
  error: 'Error',
  cancel: 'Cancel',
  compensation: 'Compensation',
  signal: 'Signal',
  multiple: 'Multiple',
  parallelMultiple: 'Parallel Multiple',
  terminate: 'Terminate',
};
/**
 * Kept apart from the event signs, since plain events do not offer them.
 */
const gateways = { exclusiveGw: 'Exclusive', parallelGw: 'Parallel', complexGw: 'Complex' };
const eventType = choice('outline', 'Event Type', 'standard', {
  standard: 'Standard',
  eventInt: 'Interrupting',
  eventNonint: 'Non-Interrupting',
  catching: 'Catching',
  boundInt: 'Bound Interrupting',
  boundNonint: 'Bound Non-Interrupting',
  throwing: 'Throwing',
  end: 'End',
  none: 'None',
});

/** The names of outlines, signs and style keys, for plug-ins. */
type Names = Readonly<Record<string, string>>;
/**
 * The values have to be keys of the outlines table, as they are looked up there.
 */
const eventTypeEnum = {
  START_STANDARD: 'standard',
  EVENT_SP_INT: 'eventInt',
  EVENT_SP_NONINT: 'eventNonint',
  CATCHING: 'catching',
  BOUND_INT: 'boundInt',
  BOUND_NONINT: 'boundNonint',
  THROWING: 'throwing',
  END: 'end',
  NONE: 'none',
};
/**
 * Most names only need capitals, as "message" becomes MESSAGE. This one is taken out, as it goes
 * by PAR_MULTI.
 */
const { parallelMultiple: _, ...plainSigns } = eventSigns;
const eventEnum = {
  ...Object.fromEntries(Object.keys(plainSigns).map(name => [name.toUpperCase(), name])),
  PAR_MULTI: 'parallelMultiple',
};
const miscEnum = { OUTLINE: 'outline', SYMBOL: 'symbol' };

/**
 * Outlines get no flags here, so each figure turns the shadow off itself before the sign follows.
 */
const eventTables = {
  outlines: toOperations(outlines, () => ({})),
  symbols: toOperations(symbols, (isInverse?: boolean) => ({ isInverse })),
};

/** An event: the style key "outline" tells when it occurs, "symbol" what it is about. */
export class qzShapeBpmnEvent extends drawnShape({
  points: '(0.5, 0) (0.855, 0.145) (1, 0.5) (0.855, 0.855) (0.5, 1) (0.145, 0.855) (0, 0.5) (0.145, 0.145)',
}) {
  outlines!: typeof eventTables.outlines;
  symbols!: typeof eventTables.symbols;
  eventTypeEnum!: Names;
  eventEnum!: Names;
  miscEnum!: Names;

  override paintVertexShape(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    c.translate(x, y);
    this.strictDrawShape(c, 0, 0, w, h);
  }

  /** Draws the event of the style, or another one. */
  strictDrawShape(
    c: qzAbstractCanvas2D,
    x: number,
    y: number,
    w: number,
    h: number,
    outlineName?: string | null,
    symbolName?: string | null,
  ): void {
    // A name passed in wins over the style; null or undefined falls back to it.
    const outline = outlineName ?? String(qzUtils.getValue(this.style, 'outline', 'none'));
    const symbol = symbolName ?? String(qzUtils.getValue(this.style, 'symbol', 'general'));
    c.translate(x, y);
    getOwn(this.outlines, outline)?.call(this, c, x, y, w, h);
    inCircle(c, this, [w, h], outline, symbol, (width, height, isInverse) => {
      getOwn(this.symbols, symbol)?.call(this, c, x, y, width, height, isInverse);
    });
  }
}
defaults(qzShapeBpmnEvent, {
  ...eventTables,
  eventTypeEnum,
  eventEnum,
  miscEnum,
  customProperties: [choice('symbol', 'Event', 'general', eventSigns), eventType],
});

type Layer = 'background' | 'outline' | 'symbol';
const GATEWAY = 'gateway';

/**
 * The same figures with another order of flags: signs take the layer first and the exchange of
 * colours second, so a call must pass both.
 */
const shapeTables = {
  outlines: toOperations(outlines, (isGateway?: boolean) => ({ isGateway })),
  symbols: toOperations(symbols, (_layer?: Layer, isInverse?: boolean) => ({ isInverse })),
};
const rhombus = fillAndStroke('(0.5w, 0) (w, 0.5h) (0.5w, h) (0, 0.5h) Z');

/** An event or a gateway, put together from a background, a circle and a sign, each a style key. */
export class qzBpmnShape extends drawnShape({ points: '(0.5, 0) (1, 0.5) (0.5, 1) (0, 0.5)' }) {
  outlines!: typeof shapeTables.outlines;
  symbols!: typeof shapeTables.symbols;
  eventTypeEnum!: Names;
  eventEnum!: Names;
  miscEnum!: Names;
  background!: string;

  /**
   * The background falls back to a field of the class, which is how a gateway gets its rhombus
   * without a style key.
   */
  private getLayer(layer: Layer): string {
    return String(qzUtils.getValue(this.style, layer, layer === 'background' ? this.background : 'none'));
  }

  override paintVertexShape(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    c.translate(x, y);
    this.redrawPath(c, 0, 0, w, h, 'background');
    // With a gateway the outline figures leave the shadow alone, so it has to go off here, once
    // the rhombus has cast it.
    if (this.getLayer('background') === GATEWAY) c.setShadow(false);
    this.redrawPath(c, 0, 0, w, h, 'outline');
    this.redrawPath(c, 0, 0, w, h, 'symbol');
  }

  redrawPath(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number, layer: Layer): void {
    const isGateway = this.getLayer('background') === GATEWAY;
    if (layer === 'background') {
      if (isGateway) rhombus({ c, shape: this, lengths: { w, h }, values: {} });
      return;
    }
    const name = this.getLayer(layer);
    // In a gateway the circle and sign take the middle half: at 50 by 50 they get 25 by 25,
    // starting at (12.5, 12.5).
    const share = isGateway ? 0.5 : 1;
    const place = (1 - share) / 2;
    c.save();
    c.translate(x + w * place, y + h * place);
    if (layer === 'outline') getOwn(this.outlines, name)?.call(this, c, x, y, w * share, h * share, isGateway);
    else {
      // The outline is looked up again because it decides whether the sign has its colours
      // exchanged.
      inCircle(c, this, [w * share, h * share], this.getLayer('outline'), name, (width, height, isInverse) => {
        getOwn(this.symbols, name)?.call(this, c, x, y, width, height, layer, isInverse);
      });
    }
    // This must be read before the restore, which would bring back the shadow that the outline has
    // just switched off.
    const { shadow } = c.state;
    c.restore();
    // What comes after the outline casts none.
    if (!shadow) c.setShadow(false);
  }
}
defaults(qzBpmnShape, {
  ...shapeTables,
  eventTypeEnum: { ...eventTypeEnum, GATEWAY },
  eventEnum,
  miscEnum: { ...miscEnum, BACKGROUND: 'background' },
  background: 'none',
  customProperties: [
    choice('background', 'Background', 'none', { none: 'None', gateway: 'Gateway' }),
    choice('symbol', 'Event', 'general', { ...eventSigns, ...gateways }),
    { ...eventType, defVal: 'none' },
  ],
});

/** A gateway: without a circle its sign tells how the flows meet, otherwise for which event it waits. */
export class qzShapeBpmnGateway extends qzBpmnShape {}
// A background in the style still wins over this default. The list of signs starts with those of
// gateways.
defaults(qzShapeBpmnGateway, {
  background: GATEWAY,
  customProperties: [
    choice('symbol', 'Gateway', 'general', { ...gateways, ...eventSigns }),
    { ...eventType, defVal: 'none' },
  ],
});

// The keys complete the shape names, as in "qzgraph.bpmn.event".
registerFamily('qzgraph.bpmn', { shape: qzBpmnShape, event: qzShapeBpmnEvent, gateway: qzShapeBpmnGateway });
