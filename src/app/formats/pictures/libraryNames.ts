/*
 * Collects the names of the shape libraries that the cells of a diagram use. Each page's tree is
 * walked from its root, and one set passed down the recursion gathers the names, so a library used
 * by many cells is listed once.
 */
import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzMarker } from '../../../core/shape/qzMarker';
import { qzStencilRegistry } from '../../../core/shape/qzStencilRegistry';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';

/** The stencil package that a type of marker comes with. */
type PackageLookup = { getPackageForType?: (type: unknown) => string | null };

const libraryNames = feature<EditorUi>()({
  /** The shape libraries that a diagram needs where it is shown. */
  getBasenames(): string[] {
    const names = new Set<string>();
    // Without a list of pages, the root of the current model stands for the whole diagram. Pages
    // that have no root are skipped below.
    const roots = this.pages?.map(page => this.updatePageRoot(page).root) ?? [this.editor.graph.model.getRoot()];
    for (const root of roots) if (root) this.addBasenamesForCell(root, names);
    return [...names];
  },

  addBasenamesForCell(cell: qzCell, names: Set<string>): void {
    const add = (name: string | null | undefined): void => {
      // Only what follows the last dot counts: "a.b.c" gives "c". A name whose only dot comes
      // first, as in ".b", stays whole.
      if (name) names.add(name.lastIndexOf('.') > 0 ? name.slice(name.lastIndexOf('.') + 1) : name);
    };
    const style = this.editor.graph.getCellStyle(cell);
    add(qzStencilRegistry.getBasenameForStencil(style['shape']));
    if (cell.isEdge()) {
      // The lookup is optional: without it, markers add nothing.
      const { getPackageForType } = qzMarker as PackageLookup;
      for (const marker of ['startArrow', 'endArrow']) add(getPackageForType?.(style[marker]));
    }
    for (const child of cell.children ?? []) this.addBasenamesForCell(child, names);
  },
});

type LibraryNames = typeof libraryNames;
declare module '../../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends LibraryNames {}
}
extend(EditorUi, libraryNames);
