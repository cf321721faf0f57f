/*
 * Gives the handler of a selected cell the methods that keep an outline around the cell's parent.
 * An update first corrects or removes the outline that this handler has, then makes one if it is
 * wanted and missing. The parent's state refers to the outline too, and that is how handlers of
 * other children see that there is one already. The handler that made it also destroys it.
 */
import { feature } from '../compose';
import { band } from '../util/look';
import { qzConstants } from '../util/qzConstants';
import { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import type { qzCellState } from '../view/qzCellState';
import type { qzGraph } from '../view/qzGraph';
import { getOutlineWidth, type SelectionFrame } from './SelectionFrame';

declare module '../view/qzCellState' {
  interface qzCellState {
    /** The outline that shows the cell as the parent of a selected one. */
    parentHighlight?: SelectionFrame | null;
  }
}

/** What a handler of a selected cell needs to outline the cell's parent. */
interface ParentHighlighter {
  graph: qzGraph;
  state: qzCellState;
  parentHighlight: SelectionFrame | null;
  parentHighlightEnabled: boolean;
  isDestroyed(): boolean;
  isParentHighlightVisible(): boolean;
  createParentHighlightShape(bounds: qzRectangle): SelectionFrame;
  destroyParentHighlight(): void;
}

/** Outlines the parent vertex of a selected cell, once for all its selected children. A new set for each class. */
export const createParentHighlight = () =>
  feature<ParentHighlighter>()({
    isParentHighlightVisible(): boolean {
      const parent = this.graph.getModel().getParent(this.state.cell);
      return parent !== null && !this.graph.isCellSelected(parent);
    },

    updateParentHighlight(): void {
      // A destroyed handler would make an outline that nobody removes.
      if (this.isDestroyed()) return;
      const { graph, parentHighlight: outline } = this;
      const model = graph.getModel();
      const parent = model.getParent(this.state.cell);
      const state = graph.view.getState(parent);
      // Layers are no vertices, so cells directly on a layer get no outline.
      const wanted = model.isVertex(parent) && this.isParentHighlightVisible();

      if (outline) {
        // An outline belongs to one state object. If the view has made a new one for the parent,
        // the outline goes, and the code below makes another in the same call.
        if (!wanted || (state && outline.state !== state)) this.destroyParentHighlight();
        else if (state && !outline.bounds?.equals(state)) {
          // A copy: if the outline held the state itself, the comparison above would find them
          // equal whatever changes.
          outline.bounds = qzRectangle.fromRectangle(state);
          outline.outlineWidth = getOutlineWidth(state);
          outline.redraw();
        }
      }
      // Reads the field again instead of the variable from above, which may be an outline that has
      // just been destroyed.
      if (this.parentHighlight || !this.parentHighlightEnabled || !wanted || !state || state.parentHighlight) return;

      const shape = this.createParentHighlightShape(state);
      shape.dialect = qzConstants.DIALECT_SVG;
      shape.svgStrokeTolerance = 0;
      shape.pointerEvents = false;
      shape.outlineWidth = getOutlineWidth(state);
      shape.bandOpacity = band.opacityOfParent;
      shape.rotation = qzUtils.getNumber(state.style, qzConstants.STYLE_ROTATION, 0);
      shape.init(graph.view.getOverlayPane());
      shape.redraw();
      this.parentHighlight = shape;
      // Both directions are needed: the state tells other handlers of the outline, and the outline
      // tells which state to clear later.
      shape.state = state;
      state.parentHighlight = shape;
    },

    destroyParentHighlight(): void {
      const outline = this.parentHighlight;
      if (!outline) return;
      // The state may meanwhile refer to the outline of another handler, which has to stay.
      if (outline.state?.parentHighlight === outline) outline.state.parentHighlight = null;
      outline.state = null;
      outline.destroy();
      this.parentHighlight = null;
    },
  });

export type ParentHighlight = ReturnType<typeof createParentHighlight>;
