import { extend, feature } from '../../../core/compose';
import { qzCellHighlight } from '../../../core/handler/qzCellHighlight';
import type { qzCell } from '../../../core/model/qzCell';
import { qzClient } from '../../../core/util/qzClient';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { readNumber } from '../../../core/util/readNumber';
import { Graph } from '../Graph';

/** How long a highlight takes to fade, in milliseconds. */
const FADE = 1200;

/** What is drawn around and behind shapes without being part of them. */
const highlights = feature<Graph>()({
  /** Outlines a cell for a while. */
  highlightCell(
    cell: qzCell,
    color?: string | null,
    duration?: number | null,
    opacity?: number | null,
    strokeWidth?: number | null,
  ): qzCellHighlight | null {
    color ??= qzConstants.DEFAULT_VALID_COLOR;
    duration ??= 1000;
    strokeWidth ??= 4;
    const state = this.view.getState(cell);
    if (!state) return null;
    // The outline has to show on both sides of the cell's own line.
    const own = readNumber(state.style, qzConstants.STYLE_STROKEWIDTH, 1);
    const highlight = new qzCellHighlight(this, color, strokeWidth + Math.max(1, own), false);
    if (opacity != null) highlight.opacity = opacity;
    highlight.highlight(state);
    setTimeout(() => {
      const node = highlight.shape?.node;
      if (node) {
        node.style.transition = `all ${FADE}ms ease-in-out`;
        node.style.opacity = '0';
      }
      setTimeout(() => highlight.destroy(), FADE);
    }, duration);
    return highlight;
  },

  /** The shadow that the drawing casts as a whole. Safari draws filters too slowly. */
  setShadowVisible(value: boolean, fireEvent = true): void {
    if (!qzClient.IS_SVG || qzClient.IS_SF) return;
    this.shadowVisible = value;
    const pane = this.view.getDrawPane();
    const root = (this.view.getCanvas() as SVGElement | null)?.ownerSVGElement;
    if (value && pane && root) {
      this.view.drawing?.joinSheets();
      if (!root.querySelector(`filter[id="${this.shadowId}"]`)) this.addSvgShadow(root, null, true);
      pane.setAttribute('filter', `url(#${this.shadowId})`);
    } else {
      pane?.removeAttribute('filter');
    }
    if (fireEvent) this.fireEvent(new qzEventObject('shadowVisibleChanged'));
  },
});

type Highlights = typeof highlights;
declare module '../Graph' {
  interface Graph extends Highlights {}
}
extend(Graph, highlights);
