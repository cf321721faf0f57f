import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { Graph } from '../Graph';

const split = (tags: string): string[] => tags.split(' ').filter(tag => tag !== '');

/** Short words on cells, by which groups of them are found, selected and hidden. */
const tags = feature<Graph>()({
  /** The tags as one text, separated by blanks. */
  getTagsForCell(cell: qzCell | null | undefined): string {
    return cell?.getAttribute('tags') ?? '';
  },

  /** Every tag of the diagram, in alphabetical order. */
  getAllTags(): string[] {
    return this.getTagsForCells(this.model.getDescendants(this.model.getRoot())).sort((a, b) => a.localeCompare(b));
  },

  isCellVisible(cell: qzCell | null | undefined): boolean {
    return super.isCellVisible(cell) && !this.isHiddenByTags(cell);
  },

  isCellSelectable(cell: qzCell): boolean {
    return super.isCellSelectable(cell) && !this.isHiddenByTags(cell);
  },

  isHiddenByTags(cell: qzCell | null | undefined): boolean {
    return this.hiddenTags.length > 0 && this.isAllTagsHidden(this.getTagsForCell(cell));
  },

  /** A cell stays as long as one of its tags is shown. */
  isAllTagsHidden(tagsText: string | null | undefined): boolean {
    const own = split(tagsText ?? '');
    return own.length > 0 && own.every(tag => this.hiddenTags.includes(tag));
  },

  /** Hides or shows what carries a tag. It is how the diagram is looked at, not a change of it. */
  setTagVisible(tag: string, visible: boolean): void {
    const others = this.hiddenTags.filter(hidden => hidden !== tag);
    this.hiddenTags = visible ? others : [...others, tag];
    this.removeSelectionCells(this.getSelectionCells().filter(cell => this.isHiddenByTags(cell)));
    this.refresh();
  },

  /** The cells that carry all the tags or, without any names, those that carry tags at all. */
  getCellsForTags(
    names: string[] | null | undefined,
    cells?: qzCell[] | null,
    includeLayers = false,
    checkVisible = false,
  ): qzCell[] {
    if (!names) return [];
    const { model } = this;
    const wanted = names.filter(name => name !== '');
    return (cells ?? model.getDescendants(model.getRoot())).filter(cell => {
      if (!model.isVertex(cell) && !model.isEdge(cell) && !(includeLayers && model.isLayer(cell))) return false;
      const own = split(this.getTagsForCell(cell));
      if (own.length === 0 || !wanted.every(tag => own.includes(tag))) return false;
      return !checkVisible || this.isCellVisible(cell);
    });
  },

  getCommonTagsForCells(cells: qzCell[]): string[] {
    const [first = [], ...others] = cells.map(cell => split(this.getTagsForCell(cell)));
    return others.reduce((common, own) => own.filter(tag => common.includes(tag)), first);
  },

  getTagsForCells(cells: qzCell[]): string[] {
    return [...new Set(cells.flatMap(cell => split(this.getTagsForCell(cell))))];
  },

  addTagsForCells(cells: qzCell[], names: string[]): void {
    this.changeTags(cells, own => [
      ...new Set([...own, ...names.map(name => name.trim()).filter(name => name !== '')]),
    ]);
  },

  removeTagsForCells(cells: qzCell[], names: string[]): void {
    this.changeTags(cells, own => own.filter(tag => !names.includes(tag)));
  },

  changeTags(cells: qzCell[], change: (own: string[]) => string[]): void {
    transaction(this.model, () => {
      for (const cell of cells) {
        const own = split(this.getTagsForCell(cell));
        const changed = change(own).join(' ');
        if (changed !== own.join(' ')) this.setAttributeForCell(cell, 'tags', changed);
      }
    });
  },
});

type Tags = typeof tags;
declare module '../Graph' {
  interface Graph extends Tags {}
}
extend(Graph, tags);
