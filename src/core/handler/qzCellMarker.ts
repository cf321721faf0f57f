import { defaults } from '../compose';
import type { qzCell } from '../model/qzCell';
import { qzConstants } from '../util/qzConstants';
import { qzEvent } from '../util/qzEvent';
import { qzEventObject } from '../util/qzEventObject';
import { qzEventSource } from '../util/qzEventSource';
import type { qzMouseEvent } from '../util/qzMouseEvent';
import type { qzCellState } from '../view/qzCellState';
import type { qzGraph } from '../view/qzGraph';
import { isNearMiddle } from './isNearMiddle';
import { qzCellHighlight } from './qzCellHighlight';

/** Outlines the cell under the pointer during a gesture, in a colour that tells whether the gesture can end there. */
export class qzCellMarker extends qzEventSource {
  graph: qzGraph;
  enabled!: boolean;
  /** Share of a cell's width and height, around its centre, that counts as the cell. */
  hotspot!: number;
  hotspotEnabled!: boolean;
  /** Without a colour there is no outline. */
  validColor!: string | null;
  invalidColor!: string | null;
  currentColor!: string | null;
  /** The marked state if the gesture can end there. */
  validState!: qzCellState | null;
  markedState!: qzCellState | null;
  highlight: qzCellHighlight;

  constructor(graph: qzGraph, validColor?: string | null, invalidColor?: string | null, hotspot?: number | null) {
    super();
    this.graph = graph;
    if (validColor) this.validColor = validColor;
    if (invalidColor) this.invalidColor = invalidColor;
    if (hotspot != null) this.hotspot = hotspot;
    this.highlight = new qzCellHighlight(graph);
  }

  isEnabled(): boolean {
    return this.enabled;
  }

  setEnabled(value: boolean): void {
    this.enabled = value;
  }

  getHotspot(): number {
    return this.hotspot;
  }

  setHotspot(value: number): void {
    this.hotspot = value;
  }

  isHotspotEnabled(): boolean {
    return this.hotspotEnabled;
  }

  setHotspotEnabled(value: boolean): void {
    this.hotspotEnabled = value;
  }

  hasValidState(): boolean {
    return this.validState !== null;
  }

  getValidState(): qzCellState | null {
    return this.validState;
  }

  getMarkedState(): qzCellState | null {
    return this.markedState;
  }

  /** Marks the state for the event and returns it. */
  process(me: qzMouseEvent): qzCellState | null {
    const state = this.isEnabled() ? this.getState(me) : null;
    const isValid = state !== null && this.isValidState(state);
    const color = this.getMarkerColor(me.getEvent(), state, isValid);
    this.validState = isValid ? state : null;
    if (state !== this.markedState || color !== this.currentColor || this.isRecolored()) {
      this.markedState = state;
      this.currentColor = color;
      this.mark();
    }
    return state;
  }

  /** Outlines a cell in any colour. This says nothing about whether the gesture can end there. */
  markCell(cell: qzCell | null, color: string): void {
    this.markedState = this.graph.view.getState(cell);
    this.currentColor = color;
    this.mark();
  }

  mark(): void {
    const { highlight, markedState, currentColor } = this;
    if (markedState && currentColor) {
      highlight.setHighlightColor(currentColor);
      highlight.highlight(markedState);
    } else {
      highlight.hide();
    }
    this.fireEvent(new qzEventObject(qzEvent.MARK, 'state', markedState));
  }

  unmark(): void {
    this.validState = null;
    this.markedState = null;
    this.mark();
  }

  reset(): void {
    this.validState = null;
    this.markedState = null;
    this.highlight.hide();
  }

  /** True when somebody has given the outline another colour, such as none to hide it for a while. */
  private isRecolored(): boolean {
    const { shape } = this.highlight;
    return shape !== null && shape.stroke !== this.currentColor;
  }

  getCell(me: qzMouseEvent): qzCell | null {
    return me.getCell();
  }

  /** Another state can be marked in place of the one under the pointer. */
  getStateToMark(state: qzCellState | null): qzCellState | null {
    return state;
  }

  getState(me: qzMouseEvent): qzCellState | null {
    const state = this.getStateToMark(this.graph.view.getState(this.getCell(me)));
    return state && this.intersects(state, me) ? state : null;
  }

  intersects(state: qzCellState, me: qzMouseEvent): boolean {
    return !this.hotspotEnabled || isNearMiddle(state, me, this.hotspot);
  }

  isValidState(_state: qzCellState): boolean {
    return true;
  }

  getMarkerColor(_event: any, _state: qzCellState | null, isValid: boolean): string | null {
    return isValid ? this.validColor : this.invalidColor;
  }

  destroy(): void {
    this.highlight.destroy();
  }
}

defaults(qzCellMarker, {
  enabled: true,
  hotspot: qzConstants.DEFAULT_HOTSPOT,
  hotspotEnabled: false,
  validColor: null,
  invalidColor: null,
  currentColor: null,
  validState: null,
  markedState: null,
});
