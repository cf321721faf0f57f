import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzConstants } from '../../../core/util/qzConstants';
import { Graph } from '../Graph';

/** Between the border of a title, the icon that folds the cell, and the text. */
const GAP = 3;

const iconRoom = feature<Graph>()({
  /** Lets the titles of new containers wrap before they run below the icon that folds the container. */
  leaveRoomForIcons(cells: qzCell[]): void {
    const titled = cells.filter(cell => {
      const style = this.getCellStyle(cell);
      const isFree = style[qzConstants.STYLE_SPACING_LEFT] == null && style[qzConstants.STYLE_SPACING_RIGHT] == null;
      return (
        isFree &&
        style[qzConstants.STYLE_WHITE_SPACE] === 'wrap' &&
        this.isSwimlane(cell) &&
        this.isCellFoldable(cell, true)
      );
    });
    const room = this.expandedImage.width + 2 * GAP;
    for (const key of [qzConstants.STYLE_SPACING_LEFT, qzConstants.STYLE_SPACING_RIGHT]) {
      if (titled.length > 0) this.setCellStyles(key, room, titled);
    }
  },
});

type IconRoom = typeof iconRoom;
declare module '../Graph' {
  interface Graph extends IconRoom {}
}
extend(Graph, iconRoom);
