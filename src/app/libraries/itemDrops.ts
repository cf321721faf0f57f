/*
 * Lets an item dragged from one palette be copied into an editable library. While a drag is
 * active, each move looks up the library below the pointer and keeps it in `highlighted`, which is
 * shared by the three wrapped handlers. Releasing the mouse adds the item to that library, and
 * stopping the drag clears it.
 */
import { wrap } from '../../core/compose';
import { qzEvent } from '../../core/util/qzEvent';
import { ItemDragSource } from '../../editor/sidebar/insertion/ItemDragSource';
import { isTypesetItem } from '../../editor/sidebar/typesetItems';
import type { LibraryPalette } from './LibraryPalette';
import { createCellsEntry } from './newEntries';

/** The library below the pointer that an item was dragged to from another palette. */
function findLibrary({ element, sidebar }: ItemDragSource, event: Event): LibraryPalette | null {
  const target = document.elementFromPoint(qzEvent.getClientX(event), qzEvent.getClientY(event));
  // A library that holds the dragged item itself is left out, so dropping an item back where it
  // came from doesn't duplicate it.
  const takes = ({ div, file }: LibraryPalette): boolean =>
    file.isEditable() && div.contains(target) && !div.contains(element);
  return sidebar.editorUi.openLibraries?.find(takes) ?? null;
}

/** Copies the item into the library, with the name that it has in its palette. */
function addItem(library: LibraryPalette, { cells, element, sidebar }: ItemDragSource): void {
  const { graph } = sidebar.editorUi.editor;
  const isTypeset = graph.mathEnabled || isTypesetItem(cells);
  const entry = createCellsEntry(graph, cells, null, element.ariaLabel || null, isTypeset);
  if (entry) library.addEntries([entry]);
}

let highlighted: LibraryPalette | null = null;
function highlight(library: LibraryPalette | null): void {
  if (library === highlighted) return;
  highlighted?.setHighlighted(false);
  library?.setHighlighted(true);
  highlighted = library;
}

wrap(
  ItemDragSource.prototype,
  'mouseMove',
  previous =>
    function (event) {
      previous.call(this, event);
      // A drag that isn't active passes null, which also removes a highlight left by an earlier
      // move.
      highlight(this.isActive() ? findLibrary(this, event) : null);
    },
);

wrap(
  ItemDragSource.prototype,
  'mouseUp',
  previous =>
    function (event) {
      // Read before the original handler runs: if that stops the drag, `stopDrag` sets
      // `highlighted` to null and the target would be lost.
      const library = highlighted;
      previous.call(this, event);
      if (library) addItem(library, this);
    },
);

wrap(
  ItemDragSource.prototype,
  'stopDrag',
  previous =>
    function () {
      previous.call(this);
      highlight(null);
    },
);
