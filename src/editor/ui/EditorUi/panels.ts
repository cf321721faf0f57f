import { extend, feature } from '../../../core/compose';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { wantsLessMotion } from '../../../core/util/wantsLessMotion';
import { EditorUi } from './EditorUi';

const shownFormatWidth = 240;
/** Room for one column of shapes. */
const leastShapesWidth = 60;
const slideDuration = 300;

/** The panels beside the canvas. Themes may have put them into windows of their own. */
const panels = feature<EditorUi>()({
  isFormatPanelVisible(): boolean {
    return this.formatWidth > 0;
  },

  /** Shows or hides the panel on the right; without an argument, the other of the two. */
  toggleFormatPanel(visible?: boolean): void {
    if (!this.format) return;
    const show = visible ?? !this.isFormatPanelVisible();
    this.formatWidth = show ? shownFormatWidth : 0;
    delete this.closedForRoom.formatWidth;
    if (show) this.makeRoomForCanvas('formatWidth');
    this.refresh();
    this.format.refresh();
    this.fireEvent(new qzEventObject('formatWidthChanged'));
  },

  /** The right end of the canvas as far as no panel covers it: there, floating windows open. */
  getFreeRight(): number {
    return this.diagramContainer.getBoundingClientRect().right;
  },

  /** False also for a panel that was dragged so narrow that it shows no shape: the command brings it back. */
  isShapesPanelVisible(): boolean {
    return this.hsplitPosition >= leastShapesWidth;
  },

  /** Lets the shapes slide in or out at the left. The diagram stays where it is. */
  toggleShapesPanel(visible?: boolean): void {
    const show = visible ?? !this.isShapesPanelVisible();
    if (!this.sidebar || show === this.isShapesPanelVisible()) return;
    this.hsplitPosition = show ? EditorUi.prototype.hsplitPosition : 0;
    delete this.closedForRoom.hsplitPosition;
    if (show) this.makeRoomForCanvas('hsplitPosition');
    const layOut = (): void => {
      const before = this.diagramContainer.offsetLeft;
      this.refresh();
      this.diagramContainer.scrollLeft += this.diagramContainer.offsetLeft - before;
    };
    if (show) layOut();
    const slide = this.sidebarContainer.animate(
      { transform: show ? ['translateX(-100%)', 'none'] : ['none', 'translateX(-100%)'] },
      { duration: this.allowAnimation && !wantsLessMotion() ? slideDuration : 0, easing: 'ease-in-out' },
    );
    if (!show) slide.onfinish = () => this.editor && layOut();
  },
});

type Panels = typeof panels;
declare module './EditorUi' {
  interface EditorUi extends Panels {}
}
extend(EditorUi, panels);
