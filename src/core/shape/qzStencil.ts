import type { qzAbstractCanvas2D } from '../canvas/qzAbstractCanvas2D';
import { qzConstants } from '../util/qzConstants';
import { qzPoint } from '../util/qzPoint';
import { qzRectangle } from '../util/qzRectangle';
import { qzResources } from '../util/qzResources';
import { qzUtils } from '../util/qzUtils';
import { readNumber } from '../util/readNumber';
import { qzConnectionConstraint } from './qzConnectionConstraint';
import { qzShape } from './qzShape';
import { type Instruction, type Pen, readInstructions } from './stencilInstructions';

const numberOf = (element: Element, name: string, fallback: number): number => {
  const value = element.getAttribute(name);
  return value == null ? fallback : Number(value);
};

const childOf = (element: Element, name: string): Element | null =>
  Array.from(element.children).find(child => child.localName === name) ?? null;

/** A shape described in XML, which it paints into any box for the shape of a cell. */
export class qzStencil extends qzShape {
  /** Whether texts are resource keys unless they say otherwise. */
  static defaultLocalized: boolean = false;
  /** Descriptions come out of documents: their texts and images are never run as scripts. */
  static allowEval: boolean = false;

  desc: Element;
  /** "fixed" keeps the proportions of the description; otherwise the figure fills the box. */
  aspect: string;
  /** The size of the description's coordinate space. */
  w0: number;
  h0: number;
  bgNode: Element | null;
  fgNode: Element | null;
  /** A number as text, which grows with the figure, or "inherit" for the stroke width of the cell. */
  override strokewidth: any;

  /** What the elements of the description do, read when they are painted for the first time. */
  private instructions = new Map<Element, Instruction[]>();

  constructor(desc: Element) {
    super();
    this.desc = desc;
    this.aspect = desc.getAttribute('aspect') ?? 'auto';
    // Figures that are a single upright or level line may say 0
    this.w0 = numberOf(desc, 'w', 100) || 100;
    this.h0 = numberOf(desc, 'h', 100) || 100;
    this.bgNode = childOf(desc, 'background');
    this.fgNode = childOf(desc, 'foreground');
    this.strokewidth = desc.getAttribute('strokewidth') ?? '1';
    this.constraints = this.parseConstraints();
  }

  parseConstraints(): qzConnectionConstraint[] | null {
    const connections = childOf(this.desc, 'connections');
    return connections && Array.from(connections.children, child => this.parseConstraint(child));
  }

  /** The position of a connection point is a fraction of the figure's size. */
  parseConstraint(node: Element): qzConnectionConstraint {
    const point = new qzPoint(numberOf(node, 'x', 0), numberOf(node, 'y', 0));
    return new qzConnectionConstraint(point, node.getAttribute('perimeter') === '1', node.getAttribute('name'));
  }

  /** The text of an element's attribute, translated when it is a resource key. */
  evaluateTextAttribute(node: Element, attribute: string, _shape: qzShape): string | null {
    const text = node.getAttribute(attribute);
    const localized = node.getAttribute('localized');
    const isKey = localized === '1' || (localized == null && qzStencil.defaultLocalized);
    return text != null && isKey ? qzResources.get(text) : text;
  }

  /** The words "stroke" and "fill" stand for the colours of the shape. */
  parseColor(_canvas: qzAbstractCanvas2D, shape: qzShape, _node: Element, value: string | null): string | null {
    if (value === 'stroke') return shape.stroke;
    return value === 'fill' ? shape.fill : value;
  }

  /** Paints the stencil into the box with the colours and the style of the shape. */
  drawShape(canvas: qzAbstractCanvas2D, shape: qzShape, x: number, y: number, w: number, h: number): void {
    const states = canvas.states.slice();
    const state = { ...canvas.state };
    const { style } = shape;

    const box = this.getFigureBox(shape, x, y, w, h);
    const aspect = this.computeAspect(box);
    const scale = Math.min(aspect.width, aspect.height);
    const inherited = this.strokewidth === 'inherit';
    canvas.setStrokeWidth(
      inherited ? readNumber(style, qzConstants.STYLE_STROKEWIDTH, 1) : Number(this.strokewidth) * scale,
    );

    if (qzUtils.getNumber(style, qzConstants.STYLE_POINTER_EVENTS, 0) === 1) {
      // Shapes that draw a stencil as a part of theirs have set a colour of their own.
      const { strokeColor } = canvas.state;
      canvas.setStrokeColor(qzConstants.NONE);
      canvas.rect(box.x, box.y, box.width, box.height);
      canvas.stroke();
      canvas.setStrokeColor(strokeColor);
    }

    const pen = { canvas, shape, stencil: this, aspect, scale };
    this.drawChildren(pen, this.bgNode);
    const backgroundOnly = shape.outline && qzUtils.getNumber(style, qzConstants.STYLE_BACKGROUND_OUTLINE, 0) !== 0;
    if (!backgroundOnly) {
      canvas.setShadow(false);
      this.drawChildren(pen, this.fgNode);
    } else if (this.bgNode?.firstElementChild) {
      // Descriptions may leave painting the background's last path to the foreground.
      canvas.stroke();
    }

    // A description that saves and restores unevenly must not disturb what is painted after it.
    if (canvas.states.length !== states.length) {
      canvas.states = states;
      canvas.state = state;
    }
  }

  drawChildren(pen: Pen, node: Element | null): void {
    if (!node) return;
    let instructions = this.instructions.get(node);
    if (!instructions) {
      instructions = readInstructions(node);
      this.instructions.set(node, instructions);
    }
    for (const paint of instructions) paint(pen);
  }

  /** A shape that is this stencil leaves it to the stencil to lie down when the direction turns the figure. */
  getFigureBox(shape: qzShape, x: number, y: number, w: number, h: number): qzRectangle {
    const box = new qzRectangle(x, y, w, h);
    const direction = qzUtils.getValue(shape.style, qzConstants.STYLE_DIRECTION, null);
    const lying = direction === qzConstants.DIRECTION_NORTH || direction === qzConstants.DIRECTION_SOUTH;
    if (shape.stencil === this && lying) box.rotate90();
    return box;
  }

  /** Where the figure's origin lies (x, y) and how its coordinates are scaled (width, height). */
  computeAspect(box: qzRectangle): qzRectangle {
    const sx = box.width / this.w0;
    const sy = box.height / this.h0;
    if (this.aspect !== 'fixed') return new qzRectangle(box.x, box.y, sx, sy);
    const s = Math.min(sx, sy);
    return new qzRectangle(box.x + (box.width - this.w0 * s) / 2, box.y + (box.height - this.h0 * s) / 2, s, s);
  }
}
