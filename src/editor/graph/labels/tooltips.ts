import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import { getTranslated, getUserObject } from '../data/userObjects';
import { Graph } from '../Graph';

/** A list of properties stays readable however long they are. */
const FRAME = 'max-width:360px;text-overflow:ellipsis;overflow:hidden;';

const tooltips = feature<Graph>()({
  /** The pointer meets what is in a group, never the group itself: so that shows for all in it. */
  getTooltip(state: qzCellState | null, node: Node | null): string | Node | null {
    const tooltip = super.getTooltip(state, node);
    const group = state && this.model.getParent(state.cell);
    if (tooltip || !group || !this.model.isVertex(group) || this.isContainer(group)) return tooltip;
    return this.getTooltip(this.view.getState(group), node);
  },

  /** Fingers don't rest above a cell: where it can't be changed, a tap shows what it tells. False if that is nothing. */
  showTappedTooltip(me: qzMouseEvent): boolean {
    if (qzEvent.isMouseEvent(me.getEvent()) || !this.tooltipHandler?.isEnabled()) return false;
    const tooltip = this.getTooltip(me.getState(), me.getSource());
    if (tooltip) this.tooltipHandler.show(tooltip, me.getX(), me.getY());
    return !!tooltip;
  },

  /** The tooltip that the user has written. */
  convertValueToTooltip(cell: qzCell): string | null {
    const translated = getTranslated('tooltip');
    const tooltip = (translated && cell.getAttribute(translated)) ?? cell.getAttribute('tooltip');
    if (tooltip == null) return null;
    return Graph.sanitizeHtml(this.isReplacePlaceholders(cell) ? this.replacePlaceholders(cell, tooltip) : tooltip);
  },

  /** Cells without a tooltip of their own show their properties. */
  getTooltipForCell(cell: qzCell): string | Node {
    const element = getUserObject(cell);
    if (!element) return '';
    const tooltip = this.convertValueToTooltip(cell);
    if (tooltip !== null) return tooltip;
    const lines = this.getTooltipProperties(element).map(([name, value]) => {
      const text = qzUtils.htmlEntities(value);
      return name === 'link' ? text : `<b>${qzUtils.htmlEntities(name)}:</b> ${text}`;
    });
    return lines.length ? `<div style="${FRAME}">${lines.join('\n')}</div>` : '';
  },

  /**
   * What a tooltip lists, by name. Links show only where they can be followed with a click. Embedded pictures and links
   * inside the diagram, which begin alike, are nothing to read.
   */
  getTooltipProperties(element: Element): [name: string, value: string][] {
    const hidden = new Set(this.builtInProperties);
    if (this.isEnabled()) hidden.add('link').add('linkTarget');
    if (Graph.translateDiagram) hidden.delete('label');
    return Array.from(element.attributes, ({ name, value }): [string, string] => [name, value])
      .filter(([name, value]) => value && !hidden.has(name) && !value.startsWith('data:'))
      .sort(([a], [b]) => (a < b ? -1 : 1));
  },
});

type Tooltips = typeof tooltips;
declare module '../Graph' {
  interface Graph extends Tooltips {}
}
extend(Graph, tooltips);
