/*
 * Carries out what the user has chosen in the export dialog, and adds the action that opens it.
 * XML is saved at once, SVG and the canvas formats are drawn in the window, and whatever is left
 * becomes a request to a service. Drawing goes through runExport, which passes the result on to
 * saving only when the drawing has succeeded, so a failed export writes no file.
 */
import { qzConstants } from '../../core/util/qzConstants';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { ExportDialog } from '../../editor/dialogs/ExportDialog';
import { defineActions } from '../../editor/ui/Actions/defineActions';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { drawCanvas } from '../formats/pictures/canvasExport';
import { drawOutput } from '../formats/pictures/drawOutput';
import type { ImageFormat } from '../formats/pictures/embeddedPng';
import { runExport, tellMissing } from './exportTask';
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
  // The caller has checked that the format is a key of the table. For 'jpg' the type is 'jpeg', so
  // the content is saved as image/jpeg while the format handed to saveData stays 'jpg'.
  const type = canvasFormats[format];
  const { editor } = ui;
  const options = { background: bg, scale: s, border: b, isShadowInBorder: !!b, hasGrid: grid };
  const draw = async () => {
    const { canvas, missing } = await drawCanvas(editor, editor.graph, options, {
      imageCache: ui.getImageCache(),
      isExact: true,
    });
    const uri = ui.createImageDataUri(canvas, null, type, dpi);
    // Saving takes bare base64, so everything up to the first comma goes:
    // 'data:image/png;base64,AAAA' leaves 'AAAA'.
    return { missing, data: uri.slice(uri.indexOf(',') + 1) };
  };
  runExport(ui, draw, ({ missing, data }) =>
    tellMissing(ui, missing, () => ui.saveData(name, format, data, `image/${type}`, true)),
  );
}

ExportDialog.exportFile = (ui, name, format, bg, s, b, dpi, grid) => {
  const { editor } = ui;
  // From here on null means no background; the request below derives its transparent flag from
  // exactly that.
  const color = bg === qzConstants.NONE ? null : bg;
  ui.hideDialog();
  // This catches what is thrown right away, as while the XML is made. Drawings fail later, in a
  // promise, and runExport reports those itself.
  ui.tryAndHandle(() => {
    if (format === 'xml') ui.saveData(name, format, qzUtils.getXml(editor.getGraphXml()), 'text/xml');
    else if (format === 'svg') {
      const draw = async (): Promise<string> => {
        const { graph } = editor;
        const picture = { background: color, scale: s, border: b };
        const svg = drawOutput(editor, graph, picture);
        editor.embedOwnImages(svg, ui.getImageCache());
        return ui.completeSvg(qzUtils.getXml(svg), null);
      };
      runExport(ui, draw, text => ui.saveData(name, format, text, 'image/svg+xml'));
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
    ui.openDialog(dialog.container, { width: 400 });
    dialog.init();
  };
  const action = actions.addAction('export...', showDialog);
  action.label = `${qzResources.get('advanced')}...`;
  return {};
});
