/*
 * Registers four actions that alter labels, order, parents or places of cells. Each asks for a
 * delay and a number of cycles and then works on a timer. The selection is copied at the start, so
 * a run keeps to the same cells whatever is selected later.
 */
import type { qzCell } from '../core/model/qzCell';
import { transaction } from '../core/model/transaction';
import { qzResources } from '../core/util/qzResources';
import { askForText } from '../editor/ui/askForText';
import { extendMenu } from './shared/menus';

/**
 * Shared by all four actions and offered as the next suggestion. A run reads them anew at each
 * tick, so new answers also change the pace and the end of a run that is under way.
 */
const defaults = { delay: 2000, max: 20 };

/**
 * A whole number from 0 to count - 1, and 0 for a count of 0.
 */
const pick = (count: number): number => Math.floor(Math.random() * count);

/** Changes the selected cells at random, again and again, to try the editor and those who follow its changes. */
Kestle.loadPlugin(ui => {
  const { graph } = ui.editor;
  const { model } = graph;

  const askForNumber = (hint: string, value: number, use: (number: number) => void): void =>
    askForText(ui, {
      hint: qzResources.get(hint),
      value: String(value),
      apply: answer => {
        // Reads leading digits, so "50 ms" gives 50. Without a number nothing is called, and the
        // action ends there.
        const number = Number.parseInt(answer, 10);
        if (!Number.isNaN(number)) use(number);
      },
    });

  /** Any dialog that opens ends the run. */
  const repeat = (name: string, jitter: number, tick: () => void): void => {
    let count = 0;
    const schedule = (): void => {
      // With a delay of 2000 and a jitter of 0.5 the factor lies between 0.75 and 1.25, which
      // gives 1500 to 2500 ms.
      window.setTimeout(run, defaults.delay * (1 + jitter * (Math.random() - 0.5)));
    };
    const run = (): void => {
      tick();
      console.log(name, count, defaults.max);
      if (ui.dialog) console.log(name, 'halted');
      else if (count++ < defaults.max) schedule();
    };
    schedule();
  };

  const addTest = (name: string, minimum: number, jitter: number, tick: (cells: qzCell[]) => void): void => {
    ui.actions.addAction(name, () => {
      const cells = [...graph.getSelectionCells()];
      if (cells.length < minimum) {
        ui.alert(qzResources.get('nothingIsSelected'));
        return;
      }
      askForNumber('delayInMilliseconds', defaults.delay, delay => {
        defaults.delay = delay;
        askForNumber('cycles', defaults.max, max => {
          defaults.max = max;
          repeat(name, jitter, () => tick(cells));
        });
      });
    });
  };

  const moveChildren = (from: qzCell, to: qzCell): void => {
    // With three children this makes one to three attempts. The count is checked again each time
    // because children leave on the way; a child that can't be moved uses up its attempt too.
    for (let moves = pick(from.getChildCount()) + 1; moves > 0 && from.getChildCount() > 0; moves--) {
      const child = from.getChildAt(pick(from.getChildCount()))!;
      // One of the two may lie in the other
      if (!model.isAncestor(child, to)) model.add(to, child, pick(to.getChildCount() + 1));
    }
  };

  addTest('randomLabel', 1, 0.5, cells => {
    for (const cell of cells) graph.labelChanged(cell, `Test ${Math.round(Math.random() * 100)}`);
  });

  addTest('reorderChildren', 1, 0.3, cells => {
    // One transaction makes all moves of a tick one edit.
    transaction(model, () => {
      for (const cell of cells) {
        const count = cell.getChildCount();
        if (count < 2) continue;
        for (let moves = pick(count) + 1; moves > 0; moves--) graph.orderCells(true, [cell.getChildAt(pick(count))!]);
      }
    });
  });

  addTest('swapChildren', 2, 0.5, ([first, second]) => {
    if (!first.children || !second.children) return;
    transaction(model, () => {
      moveChildren(first, second);
      // May bring back children that have just come over.
      moveChildren(second, first);
    });
  });

  addTest('placeChildren', 1, 0.5, cells => {
    transaction(model, () => {
      for (const cell of cells) {
        const room = graph.getCellGeometry(cell);
        for (const child of model.getChildVertices(cell)) {
          const geometry = graph.getCellGeometry(child)?.clone();
          // A relative geometry holds fractions of the parent, not distances, so such children are
          // left alone.
          if (!room || !geometry || geometry.relative) continue;
          // In a room of 200 a child of 120 gets an x from 0 to 80. One that is wider than the
          // room gets 0.
          geometry.x = pick(Math.max(0, room.width - geometry.width) + 1);
          geometry.y = pick(Math.max(0, room.height - geometry.height) + 1);
          model.setGeometry(child, geometry);
        }
      }
    });
  });

  const menu = urlParams.test === '1' && ui.menus.get('testDevelop') ? 'testDevelop' : 'extras';
  extendMenu(ui, menu, 'randomLabel', 'reorderChildren', 'swapChildren', 'placeChildren');
});
