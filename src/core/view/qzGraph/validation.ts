import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { qzResources } from '../../util/qzResources';
import { qzUtils } from '../../util/qzUtils';
import { qzCellOverlay } from '../qzCellOverlay';
import { qzGraph } from './qzGraph';

/**
 * Whether a cell lies where an edge leads it: on that edge, or on one that is connected to such a cell. The edge can't end
 * there, or both would follow each other.
 */
const isLedBy = (edge: qzCell, cell: qzCell | null, seen = new Set<qzCell>()): boolean => {
  for (let outer = cell; outer && !seen.has(outer); outer = outer.parent) {
    seen.add(outer);
    if (outer === edge) return true;
    if (outer.edge && [outer.source, outer.target].some(terminal => isLedBy(edge, terminal, seen))) return true;
  }
  return false;
};

/** Which cells may be connected, and what is wrong with the diagram. */
const validation = feature<qzGraph>()({
  isValidSource(cell: qzCell | null): boolean {
    return cell ? this.isCellConnectable(cell) : this.allowDanglingEdges;
  },

  isValidTarget(cell: qzCell | null): boolean {
    return this.isValidSource(cell);
  },

  isEdgeValid(edge: qzCell | null, source: qzCell | null, target: qzCell | null): boolean {
    return this.getEdgeValidationError(edge, source, target) === null;
  },

  /**
   * Null when the edge may connect the terminals. The empty text forbids it without a message for the user. What a
   * terminal of the edge has come to forbid since is no reason against its other end.
   */
  getEdgeValidationError(edge: qzCell | null, source: qzCell | null, target: qzCell | null): string | null {
    const isSourceKept = source !== null && edge?.getTerminal(true) === source;
    const isTargetKept = target !== null && edge?.getTerminal(false) === target;
    if (!isSourceKept && !this.isValidSource(source)) return '';
    if (!isTargetKept && !this.isValidTarget(target)) return '';
    if (edge && ((!isSourceKept && isLedBy(edge, source)) || (!isTargetKept && isLedBy(edge, target)))) return '';
    const errors: (string | null)[] = [];
    if (this.multiplicities.length > 0) {
      const model = this.getModel();
      const count = (cell: qzCell | null, outgoing: boolean): number =>
        cell ? model.getEdges(cell, !outgoing, outgoing, true).filter(other => other !== edge).length : 0;
      const outgoing = count(source, true);
      const incoming = count(target, false);
      for (const rule of this.multiplicities) errors.push(rule.check(this, source, target, outgoing, incoming));
    }
    errors.push(this.validateEdge(edge, source, target));
    const found = errors.filter(error => error !== null);
    return found.length > 0 ? found.join('\n') : null;
  },

  /** Replace this to forbid connections: a text is the reason, null allows the edge. */
  validateEdge(_edge: qzCell | null, _source: qzCell | null, _target: qzCell | null): string | null {
    return null;
  },

  /** Replace this to find errors of cells. The context is shared by one run over the whole diagram. */
  validateCell(_cell: qzCell, _context: Record<string, any>): string | null {
    return null;
  },

  validationAlert(message: string): void {
    qzUtils.alert(message);
  },

  /**
   * Checks a cell with everything inside it, by default the whole diagram, and marks the cells that have errors. A
   * collapsed container is marked for what is wrong inside. Gives all messages, or null.
   */
  validateGraph(top?: qzCell | null, context: Record<string, any> = {}): string | null {
    const model = this.getModel();
    const cell = top ?? model.getRoot();
    const inner = (model.getChildren(cell) ?? []).map(child => this.validateGraph(child, context));
    const innerErrors = inner.filter(error => error !== null);

    const own: (string | null)[] = [];
    if (innerErrors.length > 0 && this.isCellCollapsed(cell)) {
      own.push(qzResources.get(this.containsValidationErrorsResource));
    }
    if (model.isEdge(cell)) {
      own.push(this.getEdgeValidationError(cell, model.getTerminal(cell, true), model.getTerminal(cell, false)));
    } else if (model.isVertex(cell)) {
      const outgoing = model.getEdges(cell, false, true, true).length;
      const incoming = model.getEdges(cell, true, false, true).length;
      for (const rule of this.multiplicities) own.push(rule.checkCount(this, cell, outgoing, incoming));
    }
    own.push(this.validateCell(cell, context));
    const ownErrors = own.filter(error => error !== null);
    if (model.isVertex(cell) || model.isEdge(cell)) {
      this.setCellWarning(cell, ownErrors.join('\n').replace(/<br\s*\/?>/gi, '\n'));
    }
    const errors = [...innerErrors, ...ownErrors];
    return errors.length > 0 ? errors.join('\n') : null;
  },

  /** Shows a warning on a cell; without a text takes it away. */
  setCellWarning(cell: qzCell, warning: string | null): void {
    const previous = this.getCellOverlays(cell)?.find(overlay => overlay.image === this.warningImage);
    if (previous) this.removeCellOverlay(cell, previous);
    if (warning) this.addCellOverlay(cell, new qzCellOverlay(this.warningImage, warning));
  },
});

type Validation = typeof validation;
declare module './qzGraph' {
  interface qzGraph extends Validation {}
}
extend(qzGraph, validation);
