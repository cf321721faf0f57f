import { extend, feature } from '../../compose';
import { qzConstants } from '../../util/qzConstants';
import type { qzCellState } from '../qzCellState';
import { qzCellRenderer } from './qzCellRenderer';

const { STYLE_FILLCOLOR, STYLE_STROKECOLOR, STYLE_GRADIENTCOLOR, STYLE_FONTCOLOR } = qzConstants;
const COLOR_KEYS = [STYLE_FILLCOLOR, STYLE_STROKECOLOR, STYLE_GRADIENTCOLOR, STYLE_FONTCOLOR];
const REFERENCES = ['inherit', 'swimlane', 'indicated'];

/** The colour fields of shapes and labels. */
type ColorField = 'fill' | 'stroke' | 'gradient' | 'fontColor' | 'color' | 'indicatorColor';

/** Labels have the font colour as their own; shapes have one for the texts that they draw themselves. */
const getPainted = ({ shape, text }: qzCellState, field: ColorField): any => (field === 'color' ? text : shape);

/** Colours that a style takes from somewhere else: the parent, the surrounding swimlane or another colour. */
const colors = feature<qzCellRenderer>()({
  /** True when the colours of other cells show in this one, which must then be configured at every redraw. */
  checkPlaceholderStyles(state: qzCellState): boolean {
    return state.style != null && COLOR_KEYS.some(key => REFERENCES.includes(state.style[key]));
  },

  /** Replaces a reference in a colour field of the state's shape, or of its label for the font colour. */
  resolveColor(state: qzCellState, field: ColorField, key: string): void {
    const painted = getPainted(state, field);
    if (!painted) return;
    const { graph } = state.view;
    const { model } = graph;
    const value = painted[field];
    let referencedKey = key;
    let referenced = null;

    if (value === 'inherit') {
      referenced = model.getParent(state.cell);
    } else if (value === 'swimlane') {
      painted[field] = key === STYLE_STROKECOLOR || key === STYLE_FONTCOLOR ? '#000000' : '#ffffff';
      referenced = graph.getSwimlane(model.getTerminal(state.cell, false) ?? state.cell);
      referencedKey = graph.swimlaneIndicatorColorAttribute;
    } else if (value === 'indicated' && state.shape) {
      painted[field] = state.shape.indicatorColor;
    } else if (value === STYLE_FILLCOLOR && key !== STYLE_FILLCOLOR && state.shape) {
      painted[field] = this.getOwnColor(state, 'fill', STYLE_FILLCOLOR);
    } else if (value === STYLE_STROKECOLOR && key !== STYLE_STROKECOLOR && state.shape) {
      painted[field] = this.getOwnColor(state, 'stroke', STYLE_STROKECOLOR);
    }
    if (!referenced) return;

    // The view brings parents and terminals up to date first, so their colours are resolved already.
    painted[field] = null;
    const source = state.view.getState(referenced);
    if (!source) return;
    const sourcePainted = referencedKey === key ? getPainted(source, field) : source.shape;
    const isResolved = sourcePainted && field in sourcePainted && field !== 'indicatorColor';
    painted[field] = isResolved ? sourcePainted[field] : (source.style?.[referencedKey] ?? null);
  },

  /** A colour of the cell's own style, which may in turn come from another cell. */
  getOwnColor(state: qzCellState, field: 'fill' | 'stroke', key: string): string | null {
    if (!REFERENCES.includes(state.style[key])) return state.style[key] ?? null;
    this.resolveColor(state, field, key);
    return state.shape![field];
  },
});

type Colors = typeof colors;
declare module './qzCellRenderer' {
  interface qzCellRenderer extends Colors {}
}
extend(qzCellRenderer, colors);
