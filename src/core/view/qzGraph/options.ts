import { extend, feature } from '../../compose';
import { qzEvent } from '../../util/qzEvent';
import type { qzImage } from '../../util/qzImage';
import { qzGraph } from './qzGraph';

const FINGER_TOLERANCE = 10;

/** The switches of the whole graph that callers reach through operations. */
const options = feature<qzGraph>()({
  /** A disabled graph shows its diagram and reports clicks, but changes nothing. */
  isEnabled(): boolean {
    return this.enabled;
  },

  setEnabled(value: boolean): void {
    this.enabled = value;
  },

  /** How far the pointer may be beside something, or slip in a click. A finger that is lifted rolls. */
  getTolerance(event?: Event | null): number {
    return event && !qzEvent.isMouseEvent(event) ? Math.max(this.tolerance, FINGER_TOLERANCE) : this.tolerance;
  },

  setTooltips(value: boolean): void {
    this.tooltipHandler?.setEnabled(value);
  },

  /** Whether the user may draw new connections. */
  setConnectable(value: boolean): void {
    this.connectionHandler?.setEnabled(value);
  },

  setPanning(value: boolean): void {
    if (this.panningHandler) this.panningHandler.panningEnabled = value;
  },

  isGridEnabled(): boolean {
    return this.gridEnabled;
  },

  setGridEnabled(value: boolean): void {
    this.gridEnabled = value;
  },

  getGridSize(): number {
    return this.gridSize;
  },

  setGridSize(value: number): void {
    this.gridSize = value;
  },

  isHtmlLabels(): boolean {
    return this.htmlLabels;
  },

  setHtmlLabels(value: boolean): void {
    this.htmlLabels = value;
  },

  /** Whether a click on the body of a swimlane, where nothing is drawn, selects the swimlane. */
  isSwimlaneSelectionEnabled(): boolean {
    return this.swimlaneSelectionEnabled;
  },

  setSwimlaneSelectionEnabled(value: boolean): void {
    this.swimlaneSelectionEnabled = value;
  },

  isCloneInvalidEdges(): boolean {
    return this.cloneInvalidEdges;
  },

  setCloneInvalidEdges(value: boolean): void {
    this.cloneInvalidEdges = value;
  },

  getBackgroundImage(): qzImage | null {
    return this.backgroundImage;
  },

  setBackgroundImage(image: qzImage | null): void {
    this.backgroundImage = image;
  },
});

type Options = typeof options;
declare module './qzGraph' {
  interface qzGraph extends Options {}
}
extend(qzGraph, options);
