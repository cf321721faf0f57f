import { extend, feature } from '../../../core/compose';
import { findTarget } from '../../../core/handler/pressOrder';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import { Graph } from '../Graph';

/** What can't be edited only has links that can be followed. */
const lockedLayers = feature<Graph>()({
  /** True for a cell whose layer is locked, not only the cell. */
  isInLockedLayer(cell: qzCell | null | undefined): boolean {
    return cell != null && this.isCellLocked(this.getLayerForCell(cell));
  },

  isCellDeletable(cell: qzCell): boolean {
    return super.isCellDeletable(cell) && !this.isInLockedLayer(cell);
  },

  /** Where nothing can be edited, clicks follow links. */
  click(me: qzMouseEvent): void {
    const source = me.sourceState?.cell ?? null;
    const isLocked = !me.getState() && this.isInLockedLayer(source);
    if (me.isConsumed() || (this.isEnabled() && !isLocked)) {
      super.click(me);
      return;
    }
    const cell = isLocked ? source : me.getCell();
    // Links in labels and the icon for folding answer themselves.
    const isForCell = !this.isLabelLinkEvent(me) && !findTarget(this, me);
    const link = isForCell ? this.getClickableLinkForCell(cell) : null;
    if (link === null) {
      if (isLocked) this.clearSelection();
      if (isForCell) this.showTappedTooltip(me);
    } else if (this.isCustomLink(link)) {
      this.customLinkClicked(link, cell);
    } else {
      this.openLink(link);
    }
  },

  getCursorForCell(cell: qzCell): string | null {
    const isLocked = this.isCellLocked(cell);
    if (!isLocked && this.isEnabled()) return super.getCursorForCell(cell);
    if (this.getClickableLinkForCell(cell) !== null) return 'pointer';
    return isLocked ? 'default' : super.getCursorForCell(cell);
  },
});

type LockedLayers = typeof lockedLayers;
declare module '../Graph' {
  interface Graph extends LockedLayers {
    isCellDeletable: LockedLayers['isCellDeletable'];
    click: LockedLayers['click'];
    getCursorForCell: LockedLayers['getCursorForCell'];
  }
}
extend(Graph, lockedLayers);
