import { extend, feature } from '../../../core/compose';
import { EditorUi } from './EditorUi';

/** What the diagram needs beside open panels. */
const leastCanvasWidth = 400;

/** The fields with the widths of both panels. */
export type PanelWidth = 'hsplitPosition' | 'formatWidth';

/** In narrow windows, such as those of phones, panels give way to the diagram, and one to the other. */
const panelRoom = feature<EditorUi>()({
  /**
   * Closes panels that leave no room for the diagram, and opens those again that had to give way before. The panel that
   * the user has just opened stays, however narrow the window is.
   */
  makeRoomForCanvas(opened?: PanelWidth): void {
    const { clientWidth } = this.container;
    if (!clientWidth || (!opened && clientWidth === this.widthWithRoom)) return;
    this.widthWithRoom = clientWidth;
    const panels: PanelWidth[] = ['hsplitPosition', 'formatWidth'];
    if (opened === 'formatWidth') panels.reverse();
    let room = clientWidth - this.splitSize - leastCanvasWidth;
    for (const panel of panels) {
      const width = this.closedForRoom[panel] ?? this[panel];
      const isClosed = width > Math.max(0, room) && panel !== opened;
      if (isClosed) this.closedForRoom[panel] = width;
      else delete this.closedForRoom[panel];
      this[panel] = isClosed ? 0 : width;
      room -= this[panel];
    }
  },
});

type PanelRoom = typeof panelRoom;
declare module './EditorUi' {
  interface EditorUi extends PanelRoom {}
}
extend(EditorUi, panelRoom);
