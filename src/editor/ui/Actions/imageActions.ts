/*
 * Registers the commands that insert, replace, crop and remove pictures, and the one for editing
 * connection points. The image commands all meet in chooseImage, which opens the dialog and sends
 * its answer either into the text being edited or to applyImage for cells. applyImage creates a
 * cell or takes the selected ones, then sets style, size and clip in one transaction, with
 * applyClip nested in it. Cropping calls applyClip directly. The two commands with dialogs from
 * later layers are registered as null while their class isn't loaded.
 */
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzResources } from '../../../core/util/qzResources';
import type { Graph } from '../../graph';
import { findFreePlace } from '../../sidebar/insertion/freePlace';
import { toStyleAddress } from '../toStyleAddress';
import { canAdd, hasOneCell } from './conditions';
import { defineActions } from './defineActions';
import { getLaterClass } from './laterParts';

const IMAGE_STYLE = 'shape=image;imageAspect=0;aspect=fixed;verticalLabelPosition=bottom;verticalAlign=top;';

/** What the dialog gives back for a picture that nobody has cropped. */
const WHOLE_PICTURE = 'inset(0% 0% 0% 0%)';

/** Shows only a part of a cell's image, and gives the cell the proportions of that part. */
function applyClip(graph: Graph, cell: qzCell, clipPath: string | null, width: number, height: number): void {
  transaction(graph.model, () => {
    const geometry = graph.getCellGeometry(cell)?.clone();
    // A width or height of zero gives no proportions, so the geometry stays and only the styles
    // change.
    if (geometry && width && height) {
      const ratio = width / height;
      // The longer side of the clip keeps the cell's size and the other shrinks or grows to match.
      // On a cell of 80 x 80, a clip of 200 x 100 has the ratio 2 and sets the height to 40; one
      // of 100 x 200 has 0.5 and sets the width to 40.
      if (ratio > 1) geometry.height = geometry.width / ratio;
      else geometry.width = geometry.height * ratio;
      graph.model.setGeometry(cell, geometry);
    }
    graph.setCellStyles('clipPath', clipPath, [cell]);
    graph.setCellStyles('aspect', 'fixed', [cell]);
  });
}

/**
 * An empty url takes the image away from existing cells; a missing width or height leaves their
 * size alone.
 */
interface ChosenImage {
  url: string;
  width: number | null;
  height: number | null;
  clipPath?: string | null;
  clipWidth: number;
  clipHeight: number;
}

/** Gives the selected cells the image, or a new cell. An empty address takes the image away. */
function applyImage(graph: Graph, isNew: boolean, image: ChosenImage): void {
  const { model } = graph;
  const { url, width, height, clipPath, clipWidth, clipHeight } = image;
  // A line with the shape of a picture would be gone.
  let cells = graph.getEditableCells(graph.getSelectionCells()).filter(cell => !model.isEdge(cell));
  // A new cell needs an address, whereas existing cells may also get an empty one, which removes
  // their image.
  if (isNew ? !url : !cells.length) return;
  transaction(model, () => {
    if (isNew) {
      // The || also replaces a size of 0, so a new cell is never without extent.
      const size = new qzRectangle(0, 0, width || 100, height || 100);
      const { x, y } = findFreePlace(graph, size);
      const cell = graph.insertVertex(null, null, '', x, y, size.width, size.height, IMAGE_STYLE);
      cells = [cell];
      if (clipPath) applyClip(graph, cell, clipPath, clipWidth, clipHeight);
      graph.fireEvent(new qzEventObject('cellsInserted', 'cells', cells));
    }
    // The first cell stands for all: its shape decides whether the shape of every cell is changed.
    const { shape } = graph.getCurrentCellStyle(cells[0]);
    const isPicture = shape === 'image' || shape === 'label';
    graph.setCellStyles('image', url ? toStyleAddress(url) : null, cells);
    // The shape changes only where it doesn't fit the outcome. A label that gets an image remains
    // a label, a rectangle becomes an image, and a picture that loses its image loses its shape,
    // too.
    if (isPicture !== Boolean(url)) graph.setCellStyles('shape', url ? 'image' : null, cells);
    if (!clipPath) graph.setCellStyles('clipPath', null, cells);
    if (!width || !height) return;
    for (const cell of cells) {
      // Cells with expand set to 0 keep their size when the image changes.
      if (String(graph.getCurrentCellStyle(cell).expand) === '0') continue;
      const geometry = graph.getCellGeometry(cell)?.clone();
      if (!geometry) continue;
      geometry.width = width;
      geometry.height = height;
      model.setGeometry(cell, geometry);
      // Comes after the full size is set, because applyClip derives the new size from the
      // geometry. A picture of 200 x 100 with a clip of 50 x 100 ends up 50 wide and 100 high.
      if (clipPath) applyClip(graph, cell, clipPath, clipWidth, clipHeight);
    }
  });
  if (!isNew) return;
  graph.selectAndShow(cells);
}

defineActions(({ ui, graph }) => {
  const chooseImage = (isNew: boolean): void => {
    const { cellEditor } = graph;
    const isText = cellEditor.isContentEditing();
    // Saved before the dialog opens, since the dialog takes the focus from the edited text.
    const selection = cellEditor.saveSelection();
    const { image = '', clipPath = null } = isNew ? {} : graph.getCurrentCellStyle(graph.getSelectionCell());
    ui.showImageDialog(
      `${qzResources.get('image')} (${qzResources.get('url')}):`,
      image,
      (url, width = null, height = null, newClip = null, clipWidth = 0, clipHeight = 0) => {
        // The focus and the saved selection are brought back first, so that the image lands where
        // the user was typing. For cells, null changes nothing, while an empty address goes on to
        // applyImage as a removal.
        if (isText) {
          cellEditor.textarea?.focus();
          cellEditor.restoreSelection(selection);
          if (url) graph.insertImage(url, width ?? 0, height ?? 0);
        } else if (url != null) {
          applyImage(graph, isNew, { url, width, height, clipPath: newClip, clipWidth, clipHeight });
        }
      },
      isText || isNew,
      !isText,
      true,
      clipPath,
    );
  };

  const chooseForSelection = (): void => chooseImage(graph.isSelectionEmpty());

  // Looked up once, while the commands are being defined, so the class has to be on the page by
  // then.
  const CropImageDialog = getLaterClass('CropImageDialog');
  const ConnectionPointsDialog = getLaterClass('ConnectionPointsDialog');

  return {
    'image...': { isAvailable: canAdd, run: chooseForSelection },
    'editImage...': {
      isAvailable: situation => hasOneCell(situation) && situation.selection.image,
      run: chooseForSelection,
    },
    'insertImage...': { isAvailable: canAdd, run: () => chooseImage(true) },

    'crop...': CropImageDialog
      ? {
          isAvailable: situation => situation.canAdd && hasOneCell(situation) && situation.selection.containsImage,
          change: ([cell]) => {
            const { image, shape, clipPath = null } = graph.getCurrentCellStyle(cell);
            // Labels with an image are left alone here: only the shape 'image' opens the dialog.
            if (!image || shape !== 'image') return;
            const dialog = new CropImageDialog(
              ui,
              image,
              clipPath,
              (clip: string | null, width: number, height: number) => {
                // A cell without a clip is compared as the whole picture, so confirming the dialog
                // without cropping doesn't change the model.
                if (clip !== (clipPath ?? WHOLE_PICTURE)) applyClip(graph, cell, clip, width, height);
              },
            );
            ui.openDialog(dialog.container, { width: 300, height: 390 });
          },
        }
      : null,

    'editConnectionPoints...': ConnectionPointsDialog
      ? {
          keys: 'Alt+Shift+Q',
          isAvailable: situation => hasOneCell(situation) && situation.vertices.length === 1,
          needs: canAdd,
          change: ([cell]) => {
            if (!graph.model.isVertex(cell)) return;
            const dialog = new ConnectionPointsDialog(ui, cell);
            ui.openDialog(dialog.container, {
              width: 350,
              height: 450,
              closable: false,
              onClose: () => dialog.destroy(),
            });
            // Called after openDialog, when the container has been handed to the dialog.
            dialog.init();
          },
        }
      : null,
  };
});
