import { workOnCells } from '../workOnCells';
import { atStart } from './startSteps';

/** Copies that are dragged out of very many cells tell how far they are, as those of the commands do. */
atStart({
  run: ui => {
    ui.editor.graph.graphHandler.addCopies = (cells, copy, show) => workOnCells(ui, cells, copy, show);
  },
});
