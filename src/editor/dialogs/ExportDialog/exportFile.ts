/*
 * Sends a diagram, as text or as recorded drawing steps, to a service whose answer opens in a new
 * tab. XML and SVG are made here and go through saveLocalFile; other formats are recorded on an
 * XML canvas and sent with the picture's size. Both ways check sizes first and hide the dialog
 * just before the request, so it stays open after a refusal.
 */
import { qzImageExport } from '../../../core/canvas/qzImageExport';
import { qzXmlCanvas2D } from '../../../core/canvas/qzXmlCanvas2D';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { qzXmlRequest } from '../../../core/util/qzXmlRequest';
import type { Graph } from '../../graph';
import type { EditorUi } from '../../ui/EditorUi';

/** Records how the diagram is drawn, so that a service can draw it again. */
function recordDrawing(graph: Graph, scale: number, border: number): string {
  const { view, model } = graph;
  const { x, y } = view.toModelUnits(graph.getGraphBounds());
  const document = qzUtils.createXmlDocument();
  const root = document.appendChild(document.createElement('output'));
  const canvas = new qzXmlCanvas2D(root);
  // The border counts in picture pixels but the shift in model units, hence the division. With
  // border 10, scale 2 and x 30 the shift is -25: the left edge comes to 5, and to 10 once scaled.
  canvas.translate(Math.floor(border / scale - x), Math.floor(border / scale - y));
  canvas.scale(scale);
  view.inModelUnits(() => new qzImageExport().drawState(view.getState(model.root), canvas));
  return `xml=${encodeURIComponent(qzUtils.getXml(root))}`;
}

/** Has services save texts and draw pictures. Layers that can do so themselves replace both operations. */
export const exportOperations = {
  /** Without a background colour, the picture is transparent. Scale 1 is the diagram's own size. */
  exportFile(
    editorUi: EditorUi,
    name: string,
    format: string,
    bg: string | null,
    s: number,
    b: number,
    dpi?: number | null,
    _grid?: boolean,
  ): void {
    const { editor } = editorUi;
    const { graph } = editor;
    if (format === 'xml') {
      // Called through the object, so that a replaced saveLocalFile is used here too.
      exportOperations.saveLocalFile(editorUi, qzUtils.getXml(editor.getGraphXml()), name, format);
      return;
    }
    if (format === 'svg') {
      exportOperations.saveLocalFile(editorUi, qzUtils.getXml(graph.getSvg(bg, s, b)), name, format);
      return;
    }
    const { width, height } = graph.getGraphBounds();
    // The bounds contain the current zoom, which is divided out: a width of 300 at zoom 1.5, with
    // s 2 and b 10, gives 300 * 2 / 1.5 + 20 = 420.
    const [w, h] = [width, height].map(length => Math.ceil((length * s) / graph.view.scale + 2 * b));
    const drawing = recordDrawing(graph, s, b);
    if (drawing.length > MAX_REQUEST_SIZE || w * h >= MAX_AREA) {
      qzUtils.alert(qzResources.get('drawingTooLarge'));
      return;
    }
    editorUi.hideDialog();
    const fields = `format=${format}&filename=${encodeURIComponent(name)}&bg=${bg ?? qzConstants.NONE}&w=${w}&h=${h}`;
    new qzXmlRequest(EXPORT_URL, `${fields}&${drawing}&dpi=${dpi}`).simulate(document, '_blank');
  },

  saveLocalFile(editorUi: EditorUi, data: string, filename: string, format: string): void {
    if (data.length >= MAX_REQUEST_SIZE) {
      qzUtils.alert(qzResources.get('drawingTooLarge'));
      qzUtils.popup(data);
      return;
    }
    editorUi.hideDialog();
    const fields = `xml=${encodeURIComponent(data)}&filename=${encodeURIComponent(filename)}&format=${format}`;
    new qzXmlRequest(SAVE_URL, fields).simulate(document, '_blank');
  },
};
