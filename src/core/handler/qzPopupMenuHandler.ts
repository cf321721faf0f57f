import { defaults } from '../compose';
import type { qzCell } from '../model/qzCell';
import { qzEvent } from '../util/qzEvent';
import type { qzMouseEvent } from '../util/qzMouseEvent';
import { type MenuFactory, qzPopupMenu } from '../util/qzPopupMenu';
import { qzUtils } from '../util/qzUtils';
import type { qzGraph } from '../view/qzGraph';

/**
 * Milliseconds for which a new menu takes no taps. It opens under the finger, and whoever taps again that soon hasn't seen
 * it yet.
 */
const BLIND_TIME = 500;

/** The diagram's context menu, which opens for the cell under the pointer. */
export class qzPopupMenuHandler extends qzPopupMenu {
  graph!: qzGraph | null;
  /** The cell that the menu is for is selected. */
  selectOnPopup!: boolean;
  clearSelectionOnBackground!: boolean;

  /** Where the menu was asked for, in the container and on the screen. */
  triggerX!: number | null;
  triggerY!: number | null;
  screenX!: number | null;
  screenY!: number | null;
  popupTrigger!: boolean;
  inTolerance!: boolean;
  private openedAt = 0;

  constructor(graph: qzGraph, factoryMethod?: MenuFactory | null) {
    super(factoryMethod);
    this.graph = graph;
    if (!factoryMethod) this.init();
    graph.addMouseListener(this);
    const ignoreEarlyTap = (event: PointerEvent): void => {
      if (!qzEvent.isMouseEvent(event) && event.timeStamp - this.openedAt < BLIND_TIME) event.stopPropagation();
    };
    this.div.addEventListener('pointerdown', ignoreEarlyTap, true);
  }

  isSelectOnPopup(_me: qzMouseEvent): boolean {
    return this.selectOnPopup;
  }

  getCellForPopupEvent(me: qzMouseEvent): qzCell | null {
    return me.getCell();
  }

  mouseDown(_sender: any, me: qzMouseEvent): void {
    const event = me.getEvent();
    if (!this.isEnabled() || qzEvent.isMultiTouchEvent(event)) return;
    // Even a press that another handler has taken may end as one for the menu
    this.hideMenu();
    this.triggerX = me.getGraphX();
    this.triggerY = me.getGraphY();
    this.screenX = event.screenX;
    this.screenY = event.screenY;
    this.popupTrigger = me.isPopupTrigger();
    this.inTolerance = true;
    if (this.popupTrigger && this.factoryMethod) {
      document.addEventListener('contextmenu', own => own.preventDefault(), { once: true, capture: true });
    }
  }

  mouseMove(_sender: any, me: qzMouseEvent): void {
    if (!this.inTolerance || this.screenX == null || this.screenY == null) return;
    const event = me.getEvent();
    const { screenX, screenY } = event;
    const tolerance = this.graph!.getTolerance(event);
    this.inTolerance = Math.abs(screenX - this.screenX) <= tolerance && Math.abs(screenY - this.screenY) <= tolerance;
  }

  /** Where there is no room on the right, the menu opens on the left: its items mustn't lie under the pointer. */
  override popup(x: number, y: number, cell?: any, event?: any): void {
    super.popup(x, y, cell, event);
    this.openedAt = performance.now();
    const { style, offsetLeft, offsetWidth } = this.div;
    // Scaled screens tell fractions of pixels for the pointer, but not for elements.
    if (this.isMenuShowing() && offsetLeft < Math.floor(x)) style.left = `${Math.max(0, x - offsetWidth - 2)}px`;
  }

  /** Opens the menu, or calls `popup` with the cell that it would be for. */
  mouseUp(_sender: any, me: qzMouseEvent, popup?: ((cell: qzCell | null) => void) | null): void {
    const graph = this.graph!;
    const open =
      popup ??
      ((cell: qzCell | null) => {
        const origin = qzUtils.getScrollOrigin();
        // Beside the pointer, so that the end of the press doesn't reach the menu
        this.popup(me.getX() + origin.x + 1, me.getY() + origin.y + 1, cell, me.getEvent());
      });

    if (this.popupTrigger && this.inTolerance && this.triggerX != null && this.triggerY != null) {
      const cell = this.getCellForPopupEvent(me);
      if (graph.isEnabled() && this.isSelectOnPopup(me) && cell && !graph.isCellSelected(cell)) {
        graph.setSelectionCell(cell);
      } else if (this.clearSelectionOnBackground && !cell) {
        graph.clearSelection();
      }
      graph.tooltipHandler.hide();
      open(cell);
      if (!popup) me.consume();
    }
    this.popupTrigger = false;
    this.inTolerance = false;
  }

  override destroy(): void {
    this.graph?.removeMouseListener(this);
    super.destroy();
  }
}

defaults(qzPopupMenuHandler, {
  graph: null,
  selectOnPopup: true,
  clearSelectionOnBackground: true,
  triggerX: null,
  triggerY: null,
  screenX: null,
  screenY: null,
  popupTrigger: false,
  inTolerance: false,
});
