/*
 * Copies and pastes cells, and also single traits of them: size, data, style and text. Whole cells
 * go through the system's clipboard if that is enabled, its operations are loaded and no label is
 * being edited; otherwise, or if it fails to copy, the editor's own clipboard serves. Pasting is
 * indirect, since the system answers later: `findPaste` looks for the content and then calls back
 * with a function that inserts it, which the commands run inside their transaction. Single traits
 * are kept in fields of the window, and the commands that paste them stay unavailable until these
 * are filled.
 */
import { qzCodec } from '../../../core/io/qzCodec';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import type { StyleMap } from '../../../core/types';
import { qzClipboard } from '../../../core/util/qzClipboard';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../graph';
import { getPaintedText } from '../../shapes/paintedTexts';
import { estimateCells, workOnMany } from '../busyWork';
import { Editor } from '../Editor';
import { fireStyleChanged } from '../styleChanges';
import { canAdd, hasCells, hasRemovable, hasSelection, hasVertices, isEnabled } from './conditions';
import { copyStyle, pasteStyle } from './copiedStyle';
import { defineActions } from './defineActions';
import { getLaterOperations } from './laterParts';

declare module '../EditorUi/EditorUi' {
  interface EditorUi {
    /** What single commands have copied: a size, the data of a cell and a style. */
    copiedSize?: qzRectangle | null;
    /**
     * An XML element, also when the copied cell had only a plain label; see `copyData`.
     */
    copiedValue?: any;
    copiedStyle?: StyleMap | null;
  }
}

/** The place on the page where the context menu was opened, on the grid. */
function getMenuPoint(graph: Graph): qzPoint | null {
  const { triggerX, triggerY } = graph.popupMenuHandler;
  // Compares with null, since 0 is a valid position.
  if (triggerX == null || triggerY == null) return null;
  const { scale, translate } = graph.view;
  // Turns a position on the screen into one in the diagram: at scale 1.5 and offset 20, a trigger
  // at 330 gives 330 / 1.5 - 20 = 200, which is then snapped.
  const place = (trigger: number, offset: number): number => Math.round(graph.snap(trigger / scale - offset));
  return new qzPoint(place(triggerX, translate.x), place(triggerY, translate.y));
}

/** Moves pasted cells to where the context menu was opened: a single edge by its beginning, others by their corner. */
function moveToMenu(graph: Graph, cells: qzCell[]): void {
  const point = getMenuPoint(graph);
  const isOnlyEdges = cells.every(cell => graph.model.isEdge(cell));
  // An edge that has no fixed starting point gives nothing here, so the bounding box below stands
  // in for it.
  const start = isOnlyEdges && cells.length === 1 ? graph.getCellGeometry(cells[0])?.getTerminalPoint(true) : null;
  const visible = cells.filter(cell => graph.model.isVisible(cell));
  const reference = start ?? graph.getBoundingBoxFromGeometry(visible, isOnlyEdges);
  // Only visible cells are measured, but all move by the same distance and keep their arrangement.
  // With the reference at (40, 60) and the menu at (200, 100), each is moved by 160 and 40.
  if (point && reference) graph.cellsMoved(cells, point.x - reference.x, point.y - reference.y);
}

defineActions(({ ui, graph }) => {
  const later = getLaterOperations(ui);
  // Asked anew at each use, because the answer changes when the user begins or ends editing a
  // label.
  const usesSystemClipboard = (): boolean =>
    Editor.enableNativeCipboard && !!later.copyXml && !!later.pasteXml && !graph.isEditing();

  /** Copies the selection for other programs too. */
  const copyToSystem = (isCut = false): qzCell[] | null => {
    if (!usesSystemClipboard() || graph.isSelectionEmpty()) return null;
    try {
      return later.copyXml!(isCut) ?? null;
    } catch {
      // A failure looks the same as nothing copied, so that `cut` and `copy` go on to the editor's
      // own clipboard.
      return null;
    }
  };

  /**
   * Finds out what there is to paste and hands on how to paste it; the system's clipboard answers later. A picture there
   * goes to the given place, or where new cells go.
   */
  const findPaste = (use: (paste: () => qzCell[] | null | undefined) => void, place?: qzPoint | null): void => {
    // The number of cells on the clipboard tells `workOnMany` how much work is ahead.
    const pasteOwn = (): Promise<void> =>
      workOnMany(ui, qzClipboard.getCells()?.length ?? 0, () => use(() => qzClipboard.paste(graph)));
    if (!usesSystemClipboard()) {
      pasteOwn();
      return;
    }
    const useFound = async (xml?: string | null): Promise<void> => {
      // Text from the system comes first, then a picture, and the editor's own clipboard only if
      // neither is found.
      if (xml) {
        // The conversion is optional: if it isn't loaded or returns nothing, the text is pasted as
        // it came.
        const text = (await later.convertPasted?.(xml)) ?? xml;
        workOnMany(ui, estimateCells(text), () => {
          use(() => later.pasteXml!(text, true));
          later.showPasted!();
        });
      } else if (!(await later.pastePicture?.(place))) pasteOwn();
    };
    try {
      // Errors while the found content is converted or read come later, as a rejected promise, and
      // are shown. The `catch` below only sees a call that fails at once, for which the own
      // clipboard steps in.
      ui.readGraphModelFromClipboard(xml => useFound(xml).catch(error => ui.handleError(error)));
    } catch {
      pasteOwn();
    }
  };

  const tellCopied = (): void => {
    // The conditions of the pasting commands read the fields just filled, so their states have to
    // be worked out again.
    ui.updateActionStates();
    ui.announce(qzResources.get('copiedToClipboard'));
  };

  return {
    cut: {
      shownKeys: 'Ctrl+X',
      isAvailable: hasRemovable,
      run: () => {
        const copied = copyToSystem(true);
        if (copied) {
          // The cells are on the clipboard by now, so only the deletion is left, and it spares
          // those that may not be deleted.
          graph.deleteCells(graph.getDeletableCells(copied), false);
          return;
        }
        try {
          qzClipboard.cut(graph, graph.getDeletableCells(graph.getCellsForClipboard(true)));
        } catch (error) {
          ui.handleError(error);
        }
      },
    },

    copy: {
      shownKeys: 'Ctrl+C',
      isAvailable: ({ hasSelection }) => hasSelection,
      run: () => {
        if (copyToSystem()) return;
        try {
          qzClipboard.copy(graph, graph.getCellsForClipboard(false));
        } catch (error) {
          ui.handleError(error);
        }
      },
    },

    copyAsImage: later.copyImage
      ? {
          keys: 'Ctrl+Alt+X',
          run: () => {
            // Null stands for the whole diagram. Selected cells are sorted, so the result doesn't
            // depend on the order in which they were clicked.
            const cells = graph.isSelectionEmpty() ? null : qzUtils.sortCells(graph.getSelectionCells());
            later.copyImage!(
              cells,
              cells
                ? qzUtils.getXml(new qzCodec().encode(graph.copyToModel(cells)))
                : qzUtils.getXml(ui.editor.getGraphXml()),
            );
          },
        }
      : null,

    copyAsText: {
      isAvailable: hasSelection,
      run: () => {
        const cell = graph.getSelectionCell()!;
        const fail = (error: unknown): void => ui.handleError(error);
        const painted = getPaintedText(graph, cell);
        // Painted text wins even if it is empty; only null leads to the label of the cell.
        const label = painted ?? graph.convertValueToString(cell);
        try {
          // Painted text is always written as plain text. Only a label that holds markup goes out
          // as HTML, which keeps its formatting.
          if (painted === null && graph.isMarkupLabel(cell)) ui.writeHtmlToClipboard(label, fail);
          else ui.writeTextToClipboard(label, fail);
        } catch (error) {
          // Errors thrown at once end up in the same handler as those that the clipboard reports
          // later.
          fail(error);
        }
      },
    },

    paste: {
      shownKeys: 'Ctrl+V',
      needs: canAdd,
      run: () =>
        findPaste(paste =>
          transaction(graph.model, () => {
            // Read before pasting, so that `settlePasted` learns what was selected until then,
            // even if the paste changes the selection.
            const selected = graph.getSelectionCells();
            const pasted = paste();
            if (pasted?.length) graph.setSelectionCells(graph.settlePasted(pasted, selected));
          }),
        ),
    },

    pasteHere: {
      needs: canAdd,
      run: () =>
        findPaste(
          paste =>
            transaction(graph.model, () => {
              const cells = paste();
              if (!cells?.length) return;
              // Moving comes first, so that `joinContainers` finds the cells where they will stay.
              moveToMenu(graph, cells);
              graph.joinContainers(cells);
            }),
          getMenuPoint(graph),
        ),
    },

    copySize: {
      keys: 'Alt+Shift+F',
      isAvailable: ({ isEnabled, vertices }) => isEnabled && vertices.length === 1,
      needs: hasSelection,
      run: () => {
        const cell = graph.getSelectionCell();
        // Edges have no size to copy, so they end the command without touching what was copied
        // before.
        const geometry = graph.model.isVertex(cell) ? graph.getCellGeometry(cell) : null;
        if (!geometry) return;
        ui.copiedSize = qzRectangle.fromRectangle(geometry);
        tellCopied();
      },
    },

    pasteSize: {
      keys: 'Alt+Shift+V',
      isAvailable: situation => hasVertices(situation) && ui.copiedSize != null,
      change: cells => {
        transaction(graph.model, () => {
          // Cells inside another cell of the selection are left out; only the outermost ones get
          // the new size.
          for (const cell of graph.getResizableCells(graph.model.getTopmostCells(cells))) {
            if (graph.model.isVertex(cell)) graph.setCellSize(cell, ui.copiedSize!);
          }
        });
      },
    },

    copyData: {
      keys: 'Alt+Shift+B',
      isAvailable: hasSelection,
      // Those of the diagram without one
      needs: isEnabled,
      run: () => {
        const { value } = graph.getSelectionCell() ?? graph.model.getRoot()!;
        if (qzUtils.isNode(value)) {
          // A clone, so that later changes to the cell don't reach what was copied.
          ui.copiedValue = value.cloneNode(true);
        } else {
          const data = qzUtils.createXmlDocument().createElement('object');
          // A plain label is wrapped to look like other data: "Box" becomes an `object` element
          // whose label is "Box", and no value becomes an empty label.
          data.setAttribute('label', value ?? '');
          ui.copiedValue = data;
        }
        tellCopied();
      },
    },

    pasteData: {
      keys: 'Alt+Shift+E',
      isAvailable: situation => hasSelection(situation) && ui.copiedValue != null,
      run: (trigger, evt) => {
        const copied: Element = ui.copiedValue;
        const event = trigger ?? evt;
        const takesLabel = event != null && qzEvent.isShiftDown(event);
        const editable = graph.getEditableCells(graph.getSelectionCells());
        const { model } = graph;
        const paste = (cell: qzCell): void => {
          // Every target gets its own clone. A shared element would tie the data of the cells
          // together.
          const value = copied.cloneNode(true) as Element;
          // Whether placeholders are replaced stays the target's own setting: its attribute is
          // carried over, and if it has none, the copied one is dropped.
          const placeholders = qzUtils.isNode(cell.value) ? cell.value.getAttribute('placeholders') : null;
          if (placeholders === null) value.removeAttribute('placeholders');
          else value.setAttribute('placeholders', placeholders);
          // The target keeps its label unless Shift was held, in which case the copied one
          // replaces it.
          if (!takesLabel) value.setAttribute('label', graph.convertValueToString(cell));
          model.setValue(cell, value);
        };
        const targets = editable.length ? editable : [model.getRoot()];
        transaction(model, () => targets.forEach(paste));
      },
    },

    copyStyle: {
      isAvailable: hasSelection,
      run: () => {
        // The command is available for any selection, but a style can only come from one cell.
        if (graph.getSelectionCount() !== 1) return;
        ui.copiedStyle = copyStyle(graph, graph.getSelectionCell()!);
        tellCopied();
      },
    },

    pasteStyle: {
      isAvailable: situation => hasCells(situation) && ui.copiedStyle != null,
      change: cells => {
        const style = ui.copiedStyle!;
        pasteStyle(graph, style, cells);
        // Takes names and values as two lists in the same order, so both are drawn from the same
        // object.
        fireStyleChanged(ui, Object.keys(style), Object.values(style), cells);
      },
    },
  };
});
