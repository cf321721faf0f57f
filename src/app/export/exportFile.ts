import { qzConstants } from '../../core/util/qzConstants';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { ExportDialog } from '../../editor/dialogs/ExportDialog';
import { defineActions } from '../../editor/ui/Actions/defineActions';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { drawCanvas } from '../formats/pictures/canvasExport';
import { drawOutput } from '../formats/pictures/drawOutput';
import type { ImageFormat } from '../formats/pictures/embeddedPng';
import { startExport, tellMissing } from './exportTask';
import { createRequest } from './requests';

interface Picture {
  bg: string | null;
  s: number;
  b: number;
  dpi?: number | null;
  grid?: boolean;
}

const canvasFormats: Record<string, ImageFormat> = { png: 'png', jpg: 'jpeg', jpeg: 'jpeg' };

/** Draws the page in the window and saves the picture under the name that the user has typed. */
function exportPicture(ui: EditorUi, name: string, format: string, picture: Picture): void {
  const { bg, s, b, dpi, grid } = picture;
  const task = startExport(ui, () => exportPicture(ui, name, format, picture));
  if (!task) return;
  const type = canvasFormats[format];
  const save = (canvas: HTMLCanvasElement): void => {
    const uri = ui.createImageDataUri(canvas, null, type, dpi);
    ui.saveData(name, format, uri.slice(uri.indexOf(',') + 1), `image/${type}`, true);
  };
  const { editor } = ui;
  const options = { background: bg, scale: s, border: b, isShadowInBorder: !!b, hasGrid: grid };
  drawCanvas(editor, editor.graph, options, { imageCache: ui.getImageCache() }).then(
    ({ canvas, missing }) => task.finish(() => tellMissing(ui, missing, () => save(canvas))),
    task.fail,
  );
}

ExportDialog.exportFile = (ui, name, format, bg, s, b, dpi, grid) => {
  const { editor } = ui;
  const color = bg === qzConstants.NONE ? null : bg;
  ui.hideDialog();
  ui.tryAndHandle(() => {
    if (format === 'xml') ui.saveData(name, format, qzUtils.getXml(editor.getGraphXml()), 'text/xml');
    else if (format === 'svg') {
      const svg = drawOutput(editor, editor.graph, { background: color, scale: s, border: b });
      editor.embedOwnImages(svg, ui.getImageCache());
      ui.completeSvg(qzUtils.getXml(svg)).then(text => ui.saveData(name, format, text, 'image/svg+xml'));
    } else if (Object.hasOwn(canvasFormats, format) && ui.isExportToCanvas()) {
      exportPicture(ui, name, format, { bg: color, s, b, dpi, grid });
    } else {
      ui.saveRequest(name, format, (title, base64) =>
        createRequest(ui, title, format, base64, {
          ignoreSelection: true,
          transparent: color === null,
          currentPage: true,
          scale: s,
          border: b,
          grid,
        }),
      );
    }
  });
};

defineActions(({ ui, actions }) => {
  const showDialog = (): void => {
    ui.applyTypedText();
    const dialog = new ExportDialog(ui);
    ui.showDialog(dialog.container, 400, null, true, true);
    dialog.init();
  };
  const action = actions.addAction('export...', showDialog);
  action.label = `${qzResources.get('advanced')}...`;
  return {};
});
