import { extend, feature } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { qzEvent } from '../../core/util/qzEvent';
import { qzPoint } from '../../core/util/qzPoint';
import { qzRectangle } from '../../core/util/qzRectangle';
import { Sidebar } from './Sidebar';
import { typesetPicture } from './typesetItems';

type Maybe<T> = T | null | undefined;

/** The drawing beside an item is not larger than this. */
const MAX_WIDTH = 320;
const MAX_HEIGHT = 260;
/** Room below the drawing for the title. */
const TITLE_HEIGHT = 26;
/** Above the lower border of the window. */
const BOTTOM_GAP = 20;

/** A large picture beside the item under the pointer. */
const tooltips = feature<Sidebar>()({
  showTooltip(
    elt: Element,
    cells: qzCell[],
    w: number,
    h: number,
    title?: Maybe<string>,
    showLabel?: Maybe<boolean>,
  ): void {
    if (!this.enableTooltips || !this.showTooltips || this.currentElt === elt) return;
    this.cancelTooltip();
    const show = (): void => this.createTooltip(elt, cells, w, h, title, showLabel);
    if (this.isTooltipVisible()) show();
    else this.thread = window.setTimeout(show, this.tooltipDelay);
    this.currentElt = elt;
  },

  /**
   * Shows the cells at once. Other parts of the window preview whole diagrams with it: at a position on the page, no
   * larger than `w` × `h`, and with something to do when the picture is clicked.
   */
  createTooltip(
    elt: Element,
    cells: qzCell[],
    w: number,
    h: number,
    title?: Maybe<string>,
    showLabel?: Maybe<boolean>,
    position?: Maybe<qzPoint>,
    _showTitle?: Maybe<boolean>,
    onClick?: Maybe<(event: Event) => void>,
  ): void {
    this.thread = null;
    const tooltip = this.tooltip ?? this.createTooltipElement();
    this.tooltip = tooltip;
    tooltip.replaceChildren();

    const { thumbBorder, tooltipBorder } = this;
    const limit = position ? new qzRectangle(0, 0, w, h) : new qzRectangle(0, 0, MAX_WIDTH, MAX_HEIGHT);
    const drawing = document.createElement('div');
    const copies = this.graph.cloneCells(cells);
    const size = this.measure(copies, showLabel);
    const scale = Math.min(1, limit.width / size.width, limit.height / size.height);
    const width = Math.ceil(size.width * scale) + 2 * thumbBorder;
    const height = Math.ceil(size.height * scale) + 2 * thumbBorder;
    // Whole diagrams have the colours that they will have on the canvas
    const background = position ? this.editorUi.editor.graph.shapeBackgroundColor : null;
    this.drawThumb(copies, drawing, { width, height, showLabel, border: tooltipBorder, background });
    drawing.style.width = `${width + 2 * tooltipBorder}px`;
    drawing.style.height = `${height + 2 * tooltipBorder}px`;
    tooltip.append(drawing);
    if (title) {
      const line = document.createElement('div');
      line.className = 'geSidebarTooltipTitle';
      line.textContent = title;
      tooltip.append(line);
    }

    tooltip.onclick = onClick
      ? event => {
          onClick(event);
          this.hideTooltip();
          qzEvent.consume(event);
        }
      : null;
    tooltip.style.pointerEvents = onClick ? '' : 'none';
    tooltip.style.display = 'block';
    typesetPicture(this.editorUi, cells, drawing);
    const bounds = new qzRectangle(0, 0, width, height + (title ? TITLE_HEIGHT : 0));
    const { x, y } = position ?? this.getTooltipOffset(elt, bounds);
    tooltip.style.left = `${x}px`;
    tooltip.style.top = `${y}px`;
  },

  createTooltipElement(): HTMLElement {
    const tooltip = document.createElement('div');
    tooltip.className = 'geSidebarTooltip';
    document.body.append(tooltip);
    return tooltip;
  },

  /** How large the cells are drawn at full size. */
  measure(cells: qzCell[], showLabel?: Maybe<boolean>): qzRectangle {
    const copies = this.graph.cloneCells(cells);
    const parent = document.createElement('div');
    return this.drawThumb(copies, parent, { width: 1, height: 1, showLabel, scale: 1 });
  },

  isTooltipVisible(): boolean {
    return this.tooltip !== null && this.tooltip.style.display !== 'none';
  },

  cancelTooltip(): void {
    if (this.thread !== null) window.clearTimeout(this.thread);
    this.thread = null;
  },

  hideTooltip(): void {
    this.cancelTooltip();
    if (this.tooltip) this.tooltip.style.display = 'none';
    this.currentElt = null;
  },

  /** Where the upper left corner of a large picture of this size belongs on the page. */
  getTooltipOffset(elt: Element, bounds: qzRectangle): qzPoint {
    const { container, tooltipBorder, editorUi } = this;
    const item = elt.getBoundingClientRect();
    if (!container.contains(elt)) {
      return new qzPoint(item.right + tooltipBorder, item.top + item.height / 2 - bounds.height / 2 - 6);
    }
    const height = bounds.height + 2 * tooltipBorder;
    const bottom = Math.max(document.body.clientHeight, document.documentElement.clientHeight);
    return new qzPoint(
      container.offsetWidth + 2 + editorUi.container.offsetLeft,
      Math.min(bottom - height - BOTTOM_GAP, Math.max(0, item.top - height / 2 + 16)),
    );
  },
});

type Tooltips = typeof tooltips;
declare module './Sidebar' {
  interface Sidebar extends Tooltips {}
}
extend(Sidebar, tooltips);
