/*
 * Keeps at most one set of icons, tied to the state it was made for. Hovering calls showIcons on
 * moves, which rebuilds the set only when the current state changes; a press is then compared with
 * these shapes to decide whether it starts a connection.
 */
import { extend, feature } from '../../compose';
import type { qzImageShape } from '../../shape/qzImageShape';
import { qzConstants } from '../../util/qzConstants';
import { qzEvent } from '../../util/qzEvent';
import type { qzImage } from '../../util/qzImage';
import type { qzMouseEvent } from '../../util/qzMouseEvent';
import { qzPoint } from '../../util/qzPoint';
import type { qzCellState } from '../../view/qzCellState';
import { HandlePicture } from '../HandlePicture';
import { qzConnectionHandler } from './qzConnectionHandler';

/** The optional icon on the vertex under the pointer from which connections are drawn. */
const icons = feature<qzConnectionHandler>()({
  // Null means no icon, and a press on the vertex itself can then start the connection.
  getConnectImage(_state: qzCellState): qzImage | null {
    return this.connectImage;
  },

  /** Shows the icon of the current state in place of the previous one. */
  showIcons(me: qzMouseEvent): void {
    const { currentState } = this;
    if (currentState !== this.iconState) {
      // Must come before the next line, because it also clears iconState. The state is remembered
      // even if it gets no icon, so the image isn't asked for again on each move.
      this.destroyIcons();
      this.iconState = currentState;
      this.icons = currentState && this.createIcons(currentState);
    }
    if (this.icons && currentState) this.updateIcons(currentState, this.icons, me);
  },

  createIcons(state: qzCellState): qzImageShape[] | null {
    const { graph } = this;
    const image = this.getConnectImage(state);
    if (!image) return null;
    const icon = new HandlePicture(image, new qzPoint(state.getCenterX(), state.getCenterY()));
    icon.dialect = graph.dialect === qzConstants.DIALECT_SVG ? graph.dialect : qzConstants.DIALECT_MIXEDHTML;
    icon.init(graph.view.getOverlayPane());
    icon.setCursor('crosshair');
    // Events on the icon count as events on its cell, which therefore stays current while the
    // pointer is over the icon.
    qzEvent.redirectMouseEvents(icon.node, graph, state);
    icon.redraw();
    return [icon];
  },

  /** A hook to place the icons for the position of the pointer. */
  updateIcons(_state: qzCellState, _icons: qzImageShape[], _me: qzMouseEvent): void {},

  // Can be called when there are no icons.
  destroyIcons(): void {
    for (const icon of this.icons ?? []) icon.destroy();
    this.icons = null;
    this.iconState = null;
  },
});

type Icons = typeof icons;
declare module './qzConnectionHandler' {
  interface qzConnectionHandler extends Icons {}
}
extend(qzConnectionHandler, icons);
