/*
 * Lets users edit the text behind a Mermaid or PlantUML picture. A wrapped startEditing looks for
 * stored source on the cell and opens a dialog instead of the label editor. The changed text is
 * drawn again, and only a finished drawing closes the dialog and replaces picture and source
 * together. Drawing is asynchronous, so dialog and cell are checked again before anything changes.
 */
import { extend, feature, wrap } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzResources } from '../../../core/util/qzResources';
import { TextareaDialog } from '../../../editor/dialogs/TextareaDialog';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';

/** Texts have no size: their cell takes that of its label. */
interface Drawn {
  image?: string;
  label?: string;
  width: number;
  height: number;
}

const sourceEditing = feature<EditorUi>()({
  /** Double clicks on pictures that were made of a text open that text. */
  editSourcesForLabels(): void {
    // Inside the wrapped function, `this` is the cell editor, so the EditorUi needs a name of its
    // own.
    const ui = this;
    wrap(
      this.editor.graph.cellEditor,
      'startEditing',
      previous =>
        function (cell, trigger, ...others) {
          const plantUml = cell?.getAttribute('plantUmlData');
          // With Mermaid switched off, such a cell counts as one without source and gets the usual
          // label editor.
          const mermaid = globalThis.isMermaidEnabled ? cell?.getAttribute('mermaidData') : null;
          ui.tryAndHandle(() => {
            if (plantUml) this.editPlantUmlData(cell, trigger, plantUml);
            else if (mermaid) this.editMermaidData(cell, trigger, mermaid);
            else previous.call(this, cell, trigger, ...others);
          });
        },
    );
    // The wrapped startEditing calls these on the cell editor. Being arrow functions, they keep
    // the EditorUi as their `this`.
    Object.assign(this.editor.graph.cellEditor, {
      editPlantUmlData: (cell: qzCell, _trigger: unknown, data: string) => this.editPlantUmlSource(cell, data),
      editMermaidData: (cell: qzCell, _trigger: unknown, data: string) => this.editMermaidSource(cell, data),
    });
  },

  editPlantUmlSource(cell: qzCell, stored: string): void {
    const { data, format } = JSON.parse(stored);
    this.editSource('plantUml', data, (text, finish) => {
      // A "txt" result comes without a size, hence the zeros; replaceDrawn doesn't use them for
      // labels.
      const show = (result: string, width = 0, height = 0): void => {
        const drawn =
          format === 'txt'
            ? { label: `<pre>${result}</pre>`, width, height }
            : { image: this.convertDataUri(result), width, height };
        // The format is stored again along with the new text, as the next edit reads both from
        // here.
        finish(() => this.replaceDrawn(cell, drawn, 'plantUmlData', JSON.stringify({ data: text, format })));
      };
      this.generatePlantUmlImage(text, format, show, error => this.failDrawing(error));
    });
  },

  editMermaidSource(cell: qzCell, stored: string): void {
    const { data, config } = JSON.parse(stored);
    this.editSource('mermaid', data, (text, finish) => {
      const show = (image: string, width: number, height: number): void => {
        const present = cell.geometry!;
        // The cell can grow but not shrink: one of 300 × 100 with a new picture of 200 × 150
        // becomes 300 × 150.
        const size = { width: Math.max(present.width, width), height: Math.max(present.height, height) };
        const source = JSON.stringify({ data: text, config }, null, 2);
        finish(() => this.replaceDrawn(cell, { image, ...size }, 'mermaidData', source));
      };
      this.generateMermaidImage(text, config, show, error => this.failDrawing(error));
    });
  },

  /** The dialog closes once the text is drawn. What was typed is only given up on purpose. */
  editSource(title: string, text: string, draw: (text: string, finish: (replace: () => void) => void) => void): void {
    // Runs for each attempt. `draw` must end either in `finish` or in failDrawing, since both stop
    // the spinner started here.
    const apply = (changed: string): void => {
      if (!this.spinner.spin(document.body, qzResources.get('inserting'))) return;
      draw(changed, replace => {
        // Comes before the check below, or the spinner would go on turning after the dialog was
        // left.
        this.spinner.stop();
        // The user may have left the dialog meanwhile.
        if (!dialog.container.isConnected) return;
        // Closes the dialog before the cell changes; a failed drawing doesn't get here, so the
        // typed text stays open for another try.
        this.hideDialog();
        replace();
      });
    };
    const label = `${qzResources.get(title)}:`;
    const dialog = TextareaDialog.create(this, { title: label, text, apply, keepOpen: true, noWrap: true });
    dialog.textarea.style.fontFamily = 'monospace';
    this.openDialog(dialog.container, { width: 620, height: 420, ignoreBgClick: true });
    dialog.init();
  },

  // Leaves the dialog alone, which is what keeps the typed text after an error.
  failDrawing(error: unknown): void {
    this.spinner.stop();
    this.handleError(error);
  },

  replaceDrawn(cell: qzCell, { image, label, width, height }: Drawn, name: string, source: string): void {
    const { graph } = this.editor;
    // The cell may have been deleted meanwhile.
    if (!graph.model.contains(cell)) return;
    // One transaction for look, size and source, so that they change as one step.
    transaction(graph.model, () => {
      // Compares with undefined because an empty label would still be a label.
      if (label !== undefined) {
        graph.labelChanged(cell, label);
        graph.updateCellSize(cell);
      } else {
        graph.setCellStyles('image', image!, [cell]);
        // The change is made to a copy and set through the model, so the geometry in use is not
        // altered behind the model's back.
        const geometry = cell.geometry!.clone();
        Object.assign(geometry, { width, height });
        graph.model.setGeometry(cell, geometry);
      }
      graph.setAttributeForCell(cell, name, source);
    });
  },
});

type SourceEditing = typeof sourceEditing;
declare module '../../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends SourceEditing {}
}
declare module '../../../core/view/qzCellEditor/qzCellEditor' {
  interface qzCellEditor {
    editPlantUmlData(cell: qzCell, trigger: unknown, data: string): void;
    editMermaidData(cell: qzCell, trigger: unknown, data: string): void;
  }
}
declare global {
  /** Pictures of Mermaid texts can be edited by their texts. A deployment may switch it off. */
  var isMermaidEnabled: boolean | undefined;
}
extend(EditorUi, sourceEditing);
// Only fills in a missing value: a `false` set before this code runs stays.
globalThis.isMermaidEnabled ??= true;

wrap(
  EditorUi.prototype,
  'editDataForLabels',
  previous =>
    function () {
      // The earlier set-up runs first, so the wrapper for sources lies around whatever it did to
      // startEditing and is asked first.
      previous.call(this);
      this.editSourcesForLabels();
    },
);
