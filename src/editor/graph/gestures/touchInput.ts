import { extend, feature, wrap } from '../../../core/compose';
import { findTarget } from '../../../core/handler/pressOrder';
import type { qzCell } from '../../../core/model/qzCell';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../Graph';

/** A tap on something selected could also be the first half of a double tap, which edits the label. */
const MENU_DELAY = 300;

/** What a press found, before it changed anything. */
interface Press {
  isCellSelected: boolean;
  isSelectionEmpty: boolean;
  isMenuShown: boolean;
  isTyping: boolean;
}

const touchInput = feature<Graph>()({
  /** Makes the graph usable without a mouse, which hovers and has a second button. Called once, by `init`. */
  initTouch(): void {
    const { connectionHandler, popupMenuHandler } = this;
    connectionHandler.marker.isEnabled = () => connectionHandler.first !== null;
    this.addListener(qzEvent.START_EDITING, () => {
      popupMenuHandler.hideMenu();
      // The first tap of two has shown connection points, which no pointer leaves
      connectionHandler.hideTargets();
    });

    let press: Press = { isCellSelected: false, isSelectionEmpty: true, isMenuShown: false, isTyping: false };
    wrap(
      this,
      'fireMouseEvent',
      previous =>
        function (name, me, sender) {
          // Events come from a cell and once more from what it lies in
          if (name === qzEvent.MOUSE_DOWN && me.getEvent() !== this.lastEvent) {
            const cell = this.updateMouseEvent(me).getCell();
            press = {
              isCellSelected: cell !== null && this.isCellSelected(cell),
              isSelectionEmpty: this.isSelectionEmpty(),
              isMenuShown: this.isMenuOpen(),
              isTyping: this.isEditing(),
            };
          }
          previous.call(this, name, me, sender);
        },
    );

    const graph = this;
    wrap(
      popupMenuHandler,
      'mouseUp',
      previous =>
        function (sender, me, popup) {
          if (graph.freehand?.isDrawing()) return;
          const isMouse = qzEvent.isMouseEvent(me.getEvent());
          this.popupTrigger =
            !graph.isEditing() &&
            graph.isEnabled() &&
            !findTarget(graph, me)?.click &&
            (this.popupTrigger || (!isMouse && graph.isMenuTap(me, press)));
          const isDelayed = press.isCellSelected && !isMouse;
          previous.call(this, sender, me, isDelayed ? cell => graph.openMenuLater(me, cell) : popup);
        },
    );
  },

  /** Windows have further menus. */
  isMenuOpen(): boolean {
    return this.popupMenuHandler.isMenuShowing();
  },

  /**
   * A tap opens the context menu on the empty canvas while nothing is selected, and on what is selected already. One that
   * closes a menu or ends the typing of a label opens none.
   */
  isMenuTap(me: qzMouseEvent, press: Press): boolean {
    if (press.isMenuShown || press.isTyping) return false;
    const cell = me.getCell();
    if (press.isSelectionEmpty && !cell && this.isSelectionEmpty()) return true;
    return press.isCellSelected && cell !== null && this.isCellSelected(cell);
  },

  openMenuLater(me: qzMouseEvent, cell: qzCell | null): void {
    const { x, y } = qzUtils.getScrollOrigin();
    window.setTimeout(() => {
      if (this.isEditing() || !this.container) return;
      this.popupMenuHandler.popup(me.getX() + x + 1, me.getY() + y + 1, cell, me.getEvent());
    }, MENU_DELAY);
  },
});

type TouchInput = typeof touchInput;
declare module '../Graph' {
  interface Graph extends TouchInput {}
}
extend(Graph, touchInput);
