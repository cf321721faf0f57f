import { defaults, extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzStencil } from '../../../core/shape/qzStencil';
import { getTranslated } from '../data/userObjects';
import { Graph } from '../Graph';
import { createDateFormat, formatDate } from './dateFormat';
import { showPlainValue } from './plainValues';

const DATE = 'date{';

/** Placeholders with the names of these texts would stand for themselves, so they stay. */
const kept = new Set(['label', 'tooltip']);

/** Names between percent signs in labels, tooltips and stencils, which stand for properties, sizes, dates and pages. */
const placeholders = feature<Graph>()({
  isReplacePlaceholders(cell: qzCell): boolean {
    return cell.getAttribute('placeholders') === '1';
  },

  getLabel(cell: qzCell | null | undefined): string {
    const label = super.getLabel(cell);
    if (!label || !cell || !this.isReplacePlaceholders(cell)) return label;
    const isMarkup = String(this.getCurrentCellStyle(cell)['html']) === '1';
    return this.replacePlaceholders(cell, label, null, isMarkup);
  },

  /**
   * The text with what its placeholders stand for. One that nothing is known about stays, and a second percent sign in
   * front keeps any of them: %%name% gives %name%.
   */
  replacePlaceholders(
    cell: qzCell,
    text: string | null | undefined,
    variables?: Record<string, any> | null,
    isMarkup = false,
  ): string {
    if (!text) return '';
    let end = 0;
    return text.replace(this.placeholderPattern, (found, ...details) => {
      const start = details.find(detail => typeof detail === 'number') as number;
      const isEscaped = start > end && text[start - 1] === '%';
      end = start + found.length;
      const name = found.slice(1, -1);
      if (name === '' || kept.has(name)) return found;
      if (isEscaped) return found.slice(1);
      const value = String(this.getPlaceholderValue(cell, name, variables ?? this.globalVars) ?? found);
      return isMarkup ? showPlainValue(value) : value;
    });
  },

  getPlaceholderValue(cell: qzCell, name: string, variables?: Record<string, any> | null): unknown {
    const value = this.isComputedProperty(cell, name)
      ? this.getComputedProperty(cell, name)
      : this.getInheritedProperty(cell, name);
    return (
      value ?? this.getGlobalVariable(name) ?? (variables && Object.hasOwn(variables, name) ? variables[name] : null)
    );
  },

  isComputedProperty(cell: qzCell, name: string): boolean {
    return name === 'id' || name === 'length' || ((name === 'width' || name === 'height') && this.model.isVertex(cell));
  },

  getComputedProperty(cell: qzCell, name: string): string | number | null {
    if (name === 'id') return cell.getId();
    if (name !== 'length') return this.getCellGeometry(cell)?.[name as 'width' | 'height'] ?? null;
    let edge: qzCell | null = cell;
    while (edge && !this.model.isEdge(edge)) edge = this.model.getParent(edge);
    const state = edge && this.view.getState(edge);
    return state ? Math.round(state.length / this.view.scale) : null;
  },

  /** The property of the nearest cell that has it, in the language of the diagram where there is a translation. */
  getInheritedProperty(cell: qzCell, name: string): string | null {
    if (name.includes('{')) return null;
    const translated = getTranslated(name);
    for (let owner: qzCell | null = cell; owner; owner = this.model.getParent(owner)) {
      if (translated !== null && owner.hasAttribute(translated)) return owner.getAttribute(translated);
      if (owner.hasAttribute(name)) return owner.getAttribute(name);
    }
    return null;
  },

  /** What a placeholder stands for in every cell. Windows, previews and viewers add the names of files and pages. */
  getGlobalVariable(name: string): any {
    if (name === 'date') return new Date().toLocaleDateString();
    if (name === 'time') return new Date().toLocaleTimeString();
    if (name === 'timestamp') return new Date().toLocaleString();
    if (name.startsWith(DATE)) return this.formatDate(new Date(), name.slice(DATE.length, -1));
    return null;
  },

  /** The variables that go along with an export, for callers to add to. */
  getExportVariables(): Record<string, any> {
    return { ...this.globalVars };
  },

  /** The mask may be the name of a common one. A single text without digits is the mask for the current time. */
  formatDate(date?: Date | string | number | null, mask?: string | null, utc = false): string {
    this.dateFormatCache ??= createDateFormat();
    if (typeof date === 'string' && mask === undefined && !/\d/.test(date)) return this.formatDate(null, date);
    const time = new Date(date ?? Date.now());
    if (Number.isNaN(time.getTime())) throw new SyntaxError('invalid date');
    const { masks } = this.dateFormatCache;
    const form: string = masks.get(mask) || mask || masks.get('default');
    return form.startsWith('UTC:')
      ? formatDate(time, form.slice(4), true, this.dateFormatCache)
      : formatDate(time, form, utc, this.dateFormatCache);
  },

  /** Brings everything up to date that shows placeholders, after the names or order of pages have changed. */
  updatePlaceholders(): void {
    const root = this.model.getRoot();
    if (root) this.invalidateDescendantsWithPlaceholders(root);
    this.view.validate();
  },

  /** The cell and those in it may show a property of the cell. */
  invalidateDescendantsWithPlaceholders(cell: qzCell): void {
    for (const descendant of this.model.getDescendants(cell)) {
      const state = this.view.getState(descendant);
      // What nobody has seen shows them as they are by then
      if (state && !state.paintedShape) continue;
      const stencil = state?.paintedShape?.stencil;
      if (stencil && this.stencilHasPlaceholders(stencil)) this.removeStateForCell(descendant);
      else if (this.isReplacePlaceholders(descendant)) this.view.invalidate(descendant, false, false);
    }
  },

  stencilHasPlaceholders(stencil: qzStencil): boolean {
    const isPlaceholder = (node: Element): boolean =>
      node.localName === 'text' && node.getAttribute('placeholders') === '1';
    return Array.from(stencil.fgNode?.children ?? []).some(isPlaceholder);
  },
});

type Placeholders = typeof placeholders;
declare module '../Graph' {
  interface Graph extends Placeholders {}
}
extend(Graph, placeholders);

// Blanks, quotes and the like end a name: "width: 50%; height: 20%" and "10% or 20%" are no placeholders.
defaults(Graph, { placeholderPattern: /%(date\{[^%}]*\}|[^%{}\s"'<>=;&]+)%/g });
