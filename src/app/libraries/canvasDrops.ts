import { wrap } from '../../core/compose';
import type { qzMouseEvent } from '../../core/util/qzMouseEvent';
import type { Graph } from '../../editor/graph';
import { App } from '../App/App';
import type { LibraryPalette } from './LibraryPalette';

/** The library below the pointer, while cells are dragged out of the diagram. */
function findLibrary(app: App, me: qzMouseEvent): LibraryPalette | null {
  const { graphHandler } = app.editor.graph;
  if (!app.openLibraries || !graphHandler.first || graphHandler.currentDx === null) return null;
  const element = document.elementFromPoint(me.getX(), me.getY());
  return app.openLibraries.find(({ div, file }) => file.isEditable() && div.contains(element)) ?? null;
}

/** Returns a function that scrolls back to what is seen now. */
function rememberView({ container, view }: Graph): () => void {
  const left = container!.scrollLeft - view.translate.x * view.scale;
  const top = container!.scrollTop - view.translate.y * view.scale;
  return () => {
    container!.scrollLeft = left + view.translate.x * view.scale;
    container!.scrollTop = top + view.translate.y * view.scale;
  };
}

/** What is dragged from the diagram onto a library is copied there, and stays where it was. */
function acceptCells(app: App): void {
  const { graph } = app.editor;
  const { graphHandler } = graph;
  let highlighted: LibraryPalette | null = null;
  let dragStart: unknown = null;
  let scrollBack = (): void => {};
  const highlight = (library: LibraryPalette | null): void => {
    if (library === highlighted) return;
    highlighted?.setHighlighted(false);
    library?.setHighlighted(true);
    highlighted = library;
  };
  wrap(
    graphHandler,
    'mouseMove',
    previous =>
      function (sender, me) {
        if (this.first !== dragStart) {
          dragStart = this.first;
          scrollBack = rememberView(graph);
        }
        highlight(findLibrary(app, me));
        // The diagram scrolls towards the pointer for as long as the moves are consumed
        if (!highlighted) previous.call(this, sender, me);
      },
  );
  wrap(
    graphHandler,
    'mouseUp',
    previous =>
      function (sender, me) {
        const library = findLibrary(app, me);
        highlight(null);
        if (library) {
          const cells = this.cells!;
          me.consume();
          this.reset();
          scrollBack();
          library.addCells(cells);
        } else {
          previous.call(this, sender, me);
        }
      },
  );
}

wrap(
  App.prototype,
  'createSidebar',
  previous =>
    function (container) {
      acceptCells(this);
      return previous.call(this, container);
    },
);
