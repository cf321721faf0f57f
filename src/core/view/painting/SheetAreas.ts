import { qzRectangle } from '../../util/qzRectangle';
import type { qzCellState } from '../qzCellState';
import type { Pane, qzGraphView } from '../qzGraphView/qzGraphView';

/** What is painted may reach this far beyond what was measured, in unscaled pixels. */
const LEAST_ROOM = 100;
/** Sheets get more, so that few changes enlarge their area. */
const USUAL_ROOM = 300;
/** The drawing has to be left alone for this long before its sheets are measured, in milliseconds. */
const REST = 500;

const hasRoomFor = (area: qzRectangle, { x, y, width, height }: qzRectangle): boolean =>
  x - LEAST_ROOM >= area.x &&
  y - LEAST_ROOM >= area.y &&
  x + width + LEAST_ROOM <= area.x + area.width &&
  y + height + LEAST_ROOM <= area.y + area.height;

/**
 * Tells the browser where the cells of each sheet of a large drawing lie. It would ask every element whether the pointer
 * is on it otherwise, at each move of the mouse.
 */
export class SheetAreas {
  private view: qzGraphView;
  /** In units of the model. Sheets without an area show everything. */
  private areas = new Map<Pane, qzRectangle>();
  /** What was painted into sheets that were empty before. Those below the top one are mostly complete. */
  private covered = new Map<Pane, qzRectangle | null>();
  private timer = 0;

  constructor(view: qzGraphView) {
    this.view = view;
  }

  /** Call for an empty sheet on top, before anything is painted into it. Those below are full by now. */
  begin(sheet: Pane): void {
    this.covered.set(sheet, null);
    this.closeFullSheets();
  }

  /** Measures all sheets after everything has been painted and the drawing has come to rest. */
  measureSoon(): void {
    clearTimeout(this.timer);
    this.timer = window.setTimeout(() => {
      if (this.view.drawing?.queue.isEmpty()) {
        this.measure();
        return;
      }
      // After a zoom they are all open
      this.closeFullSheets();
      this.measureSoon();
    }, REST);
  }

  /** It takes seconds until all is painted, while the user may move the pointer already. */
  private closeFullSheets(): void {
    for (const [sheet, box] of this.covered) {
      if (box && sheet !== this.view.drawPane && !this.areas.has(sheet)) this.set(sheet, box.clone().grow(USUAL_ROOM));
    }
  }

  private measure(): void {
    // A single one lies below the pointer anyway
    if (this.view.getCellPanes().length > 1) this.view.inModelUnits(() => this.measureInModelUnits());
  }

  private measureInModelUnits(): void {
    const boxes = new Map<Pane, qzRectangle>();
    for (const state of this.view.states.map.values()) {
      const covered = state.boundingBox;
      if (!covered) continue;
      for (const element of state.getElements()) {
        const sheet = this.getSheet(element);
        if (!sheet) continue;
        const box = boxes.get(sheet);
        if (box) box.add(covered);
        else boxes.set(sheet, qzRectangle.fromRectangle(covered));
      }
    }
    for (const [sheet, box] of boxes) this.set(sheet, box.grow(USUAL_ROOM));
  }

  private getSheet(element: Element): Pane | null {
    return this.view.isInDrawing(element) ? (element.parentNode as Pane) : null;
  }

  /** Makes sure that a state is seen that was painted or put elsewhere. */
  cover(state: qzCellState): void {
    if (this.areas.size + this.covered.size === 0 || state.isBare || !state.boundingBox) return;
    const box = state.boundingBox;
    for (const element of state.getElements()) {
      const sheet = this.getSheet(element);
      if (!sheet) continue;
      const known = this.covered.get(sheet);
      if (known) known.add(box);
      else if (known === null) this.covered.set(sheet, box.clone());
      const area = this.areas.get(sheet);
      if (!area || hasRoomFor(area, box)) continue;
      const larger = box.clone().grow(USUAL_ROOM);
      larger.add(area);
      this.set(sheet, larger);
    }
  }

  private set(sheet: Pane, area: qzRectangle): void {
    this.areas.set(sheet, area);
    const { x, y, width, height } = area;
    const sides = [y, x + width, y + height, x].map(side => `${side}px`);
    (sheet as SVGGElement).ownerSVGElement!.style.clip = `rect(${sides.join()})`;
  }

  /** Call when the scale changes: the browser would paint all sheets with an area anew for each step of a zoom. */
  openAll(): void {
    for (const sheet of this.areas.keys()) this.removeArea(sheet);
    this.measureSoon();
  }

  /** Shows everything in a sheet until the next measurement. */
  open(sheet: Pane): void {
    this.covered.delete(sheet);
    this.removeArea(sheet);
  }

  private removeArea(sheet: Pane): void {
    if (this.areas.delete(sheet)) (sheet as SVGGElement).ownerSVGElement!.style.clip = '';
  }

  destroy(): void {
    clearTimeout(this.timer);
  }
}
