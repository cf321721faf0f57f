import { qzConstants } from '../../core/util/qzConstants';
import { qzEvent } from '../../core/util/qzEvent';
import type { EventHandler } from '../../core/util/qzEventSource';
import type { qzRectangle } from '../../core/util/qzRectangle';
import { toShownNumber } from '../../core/util/typedSigns';
import type { Graph } from '../graph';
import type { EditorUi } from '../ui/EditorUi';
import { formatLength, getScaleStep } from './scaleSteps';

/** Colours in place of those of the window. */
export interface RulerStyle {
  color?: string;
  backgroundColor?: string;
}

/** Lines between two numbers; the one in the middle is longer. */
const DIVISIONS = 10;
const [SHORT, MIDDLE] = [3, 6];
/** The width of a digit. */
const DIGIT = 5;

const createSvgElement = (name: string, className: string): SVGElement => {
  const element = document.createElementNS(qzConstants.NS_SVG, name) as SVGElement;
  element.setAttribute('class', className);
  return element;
};

/** Rulers that the next frame draws. */
const due = new Set<qzRuler>();

/** Both rulers are measured before the first is drawn: otherwise the page lays itself out twice. */
function drawDue(): void {
  const ranges = Array.from(due, ruler => [ruler, ruler.getRange()] as const);
  due.clear();
  for (const [ruler, range] of ranges) ruler.drawRuler(range);
}

/** One of the two rulers: a scale along the canvas that begins at the diagram's origin. */
export class qzRuler {
  /** In pixels on the screen. */
  static readonly RULER_THICKNESS = 14;

  ui: EditorUi;
  graph: Graph;
  unit: number;
  readonly vertical: boolean;
  /** Covers the corner between both rulers. */
  readonly second: boolean;
  container: HTMLElement;

  private lines = createSvgElement('path', 'geRulerLines');
  private mark = createSvgElement('path', 'geRulerMark');
  private numbers = createSvgElement('g', 'geRulerNumbers');
  private style: RulerStyle = {};
  /** Where the diagram was when the ruler was drawn. */
  private drawnPlace = '';
  /** A zoom that isn't applied yet shows the diagram so much larger, about a place on the canvas. */
  private preview = { factor: 1, center: 0 };

  /** Every change of the diagram is one of its size, but few move the scale. */
  private sizeListener: EventHandler = () => {
    if (this.getDiagramPlace() === this.drawnPlace) return;
    this.preview.factor = 1;
    this.drawSoon();
  };
  private previewListener: EventHandler = (_sender, event) => {
    this.preview = { factor: event.getProperty('factor'), center: event.getProperty(this.vertical ? 'y' : 'x') };
    this.drawSoon();
  };
  private scrollListener = (): void => this.drawSoon();
  private unitListener: EventHandler = (_sender, event) => this.setUnit(event.getProperty('unit'));

  constructor(editorUi: EditorUi, unit?: number | null, vertical = false, second = false) {
    unit ??= qzConstants.POINTS;
    this.ui = editorUi;
    this.graph = editorUi.editor.graph;
    this.unit = unit;
    this.vertical = vertical;
    this.second = second;

    this.container = document.createElement('div');
    this.container.className = `geRuler ${vertical ? 'geVerticalRuler' : 'geHorizontalRuler'}`;
    this.container.setAttribute('aria-hidden', 'true');
    const drawing = createSvgElement('svg', '');
    drawing.append(this.mark, this.lines, this.numbers);
    this.container.append(drawing);
    editorUi.container.append(this.container);
    this.place();

    this.graph.addListener(qzEvent.SIZE, this.sizeListener);
    this.graph.addListener('zoomPreview', this.previewListener);
    this.graph.container?.addEventListener('scroll', this.scrollListener);
    this.graph.view.addListener('unitChanged', this.unitListener);
  }

  setUnit(unit: number): void {
    this.unit = unit;
    this.drawRuler();
  }

  formatText(pixels: number): string {
    return toShownNumber(formatLength(pixels, this.unit));
  }

  setStyle(newStyle: RulerStyle): void {
    this.style = newStyle;
    this.updateStyle();
  }

  updateStyle(): void {
    Object.assign(this.container.style, { color: '', backgroundColor: '', ...this.style });
  }

  /** Puts the ruler beside the canvas, wherever the window has laid that out. */
  place(): void {
    const { offsetLeft: left, offsetTop: top, offsetWidth: width, offsetHeight: height } = this.ui.diagramContainer;
    const { RULER_THICKNESS } = qzRuler;
    const corner = this.second ? RULER_THICKNESS : 0;
    const bounds = this.vertical
      ? { left: left - RULER_THICKNESS, top: top - corner, width: RULER_THICKNESS, height: height + corner }
      : { left: left - corner, top: top - RULER_THICKNESS, width: width + corner, height: RULER_THICKNESS };
    for (const [name, value] of Object.entries(bounds)) this.container.style.setProperty(name, `${value}px`);
    this.container.style.setProperty('--corner', `${corner}px`);
    this.container.style.visibility = this.ui.diagramContainer.style.visibility;
    this.drawSoon();
  }

  private getDiagramPlace(): string {
    const { scale, translate } = this.graph.view;
    return `${scale} ${translate.x} ${translate.y}`;
  }

  /** Before the next frame: scrolling and zooming change the scale many times until it is seen. */
  drawSoon(): void {
    if (due.size === 0) requestAnimationFrame(drawDue);
    due.add(this);
  }

  /** What is seen of the diagram along the ruler, in pixels from the diagram's origin. */
  getRange(): [start: number, length: number] {
    const canvas = this.ui.diagramContainer;
    const { scale, translate } = this.graph.view;
    const { factor, center } = this.preview;
    const place = (origin: number): number => center + (origin * scale - center) * factor;
    return this.vertical
      ? [canvas.scrollTop - place(translate.y), canvas.clientHeight]
      : [canvas.scrollLeft - place(translate.x), canvas.clientWidth];
  }

  drawRuler([start, length] = this.getRange()): void {
    this.drawnPlace = this.getDiagramPlace();
    const scale = this.graph.view.scale * this.preview.factor;
    const step = getScaleStep(this.unit, scale);
    const distance = (step * scale) / DIVISIONS;
    const lines: string[] = [];
    const numbers: SVGElement[] = [];
    for (let i = Math.floor(start / distance / DIVISIONS) * DIVISIONS; i * distance < start + length; i++) {
      const position = Math.round(i * distance - start) + 0.5;
      const isNumber = i % DIVISIONS === 0;
      const size = isNumber ? qzRuler.RULER_THICKNESS : i % (DIVISIONS / 2) === 0 ? MIDDLE : SHORT;
      const from = qzRuler.RULER_THICKNESS - size;
      lines.push(this.vertical ? `M${from} ${position}h${size}` : `M${position} ${from}v${size}`);
      const text = isNumber ? this.formatText((i / DIVISIONS) * step) : '';
      if (text && this.isWhole(text, position, length)) numbers.push(this.createNumber(text, position));
    }
    this.lines.setAttribute('d', lines.join(''));
    this.numbers.replaceChildren(...numbers);
  }

  /** False for a number that the end of the ruler would cut off: it would read as another one. */
  private isWhole(text: string, position: number, length: number): boolean {
    const end = position + text.length * (this.vertical ? -DIGIT : DIGIT);
    return Math.min(position, end) >= 0 && Math.max(position, end) <= length;
  }

  private createNumber(text: string, position: number): SVGElement {
    const element = createSvgElement('text', '');
    element.textContent = text;
    // On the vertical ruler, numbers are read from below
    const place = this.vertical ? `translate(8 ${position - 2.5}) rotate(-90)` : `translate(${position + 2.5} 8)`;
    element.setAttribute('transform', place);
    return element;
  }

  /** Marks how far something reaches that is moved on the canvas; null for nothing. */
  showExtent(bounds: qzRectangle | null): void {
    const canvas = this.ui.diagramContainer;
    const { RULER_THICKNESS } = qzRuler;
    let path = '';
    if (bounds && this.vertical) {
      path = `M0 ${bounds.y - canvas.scrollTop}h${RULER_THICKNESS}v${bounds.height}h-${RULER_THICKNESS}z`;
    } else if (bounds) {
      path = `M${bounds.x - canvas.scrollLeft} 0v${RULER_THICKNESS}h${bounds.width}v-${RULER_THICKNESS}z`;
    }
    this.mark.setAttribute('d', path);
  }

  destroy(): void {
    due.delete(this);
    this.graph.removeListener(this.sizeListener);
    this.graph.removeListener(this.previewListener);
    this.graph.container?.removeEventListener('scroll', this.scrollListener);
    this.graph.view.removeListener(this.unitListener);
    this.container.remove();
  }
}
