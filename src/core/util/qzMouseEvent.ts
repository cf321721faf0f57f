import type { qzCell } from '../model/qzCell';
import type { qzShape } from '../shape/qzShape';
import type { qzCellState } from '../view/qzCellState';
import { qzClient } from './qzClient';
import { qzEvent } from './qzEvent';

/** A pointer event of the platform together with what it means to the graph. */
export class qzMouseEvent {
  evt: any;
  /** The cell under the pointer; the graph may put another one here before its listeners run. */
  state: qzCellState | null;
  /** The state that the event was made with. */
  sourceState: qzCellState | null;
  consumed = false;
  /** Position in the graph's own coordinates; set by the graph. */
  graphX = 0;
  graphY = 0;

  constructor(evt: any, state?: qzCellState | null) {
    this.evt = evt;
    this.state = state ?? null;
    this.sourceState = this.state;
  }

  getEvent(): any {
    return this.evt;
  }

  getSource(): any {
    return qzEvent.getSource(this.evt);
  }

  /** True when the event was aimed at the shape's element or something inside it. */
  isSource(shape: qzShape | null | undefined): boolean {
    const source = this.getSource();
    return shape?.node != null && source != null && shape.node.contains(source);
  }

  getX(): number {
    return qzEvent.getClientX(this.evt);
  }

  getY(): number {
    return qzEvent.getClientY(this.evt);
  }

  getGraphX(): number {
    return this.graphX;
  }

  getGraphY(): number {
    return this.graphY;
  }

  getState(): qzCellState | null {
    return this.state;
  }

  getCell(): qzCell | null {
    return this.state?.cell ?? null;
  }

  isPopupTrigger(): boolean {
    return qzEvent.isPopupTrigger(this.evt);
  }

  isConsumed(): boolean {
    return this.consumed;
  }

  /** Marks the event as dealt with. The platform's default stays for pens and pointer-based touch unless asked. */
  consume(preventDefault?: boolean | null): void {
    const prevent = preventDefault ?? (this.evt.touches != null || qzEvent.isMouseEvent(this.evt));
    if (prevent && this.evt.cancelable !== false) this.evt.preventDefault?.();
    if (qzClient.IS_IE) this.evt.returnValue = true;
    this.consumed = true;
  }
}
