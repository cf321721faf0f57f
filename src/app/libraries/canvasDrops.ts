import { wrap } from '../../core/compose';
import type { qzMouseEvent } from '../../core/util/qzMouseEvent';
import { App } from '../App/App';
import type { LibraryPalette } from './LibraryPalette';

/** The library below the pointer, while cells are dragged out of the diagram. */
function findLibrary(app: App, me: qzMouseEvent): LibraryPalette | null {
  const { graphHandler } = app.editor.graph;
  if (!app.openLibraries || !graphHandler.first || graphHandler.currentDx === null) return null;
  const element = document.elementFromPoint(me.getX(), me.getY());
  return app.openLibraries.find(({ div, file }) => file.isEditable() && div.contains(element)) ?? null;
}

/** What is dragged from the diagram onto a library is copied there, and stays where it was. */
function acceptCells(app: App): void {
  const { graphHandler } = app.editor.graph;
  let highlighted: LibraryPalette | null = null;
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
        highlight(findLibrary(app, me));
        // The diagram would scroll towards the pointer
        if (highlighted) me.consume();
        else previous.call(this, sender, me);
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
          app.tryAndHandle(() => library.addCells(cells));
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
