import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzResources } from '../../../core/util/qzResources';
import { TextareaDialog } from '../../../editor/dialogs/TextareaDialog';
import { Editor } from '../../../editor/ui/Editor';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import { runLongWork } from '../../../editor/ui/LongWork';
import { drawAside, insertDrawing } from '../drawings';
import { takeDroppedFiles } from '../takeDroppedFiles';
import { whenFree } from '../whenFree';
import { CsvImport, ownPlaceholders } from './CsvImport';
import { fitToColumns, toPropertyNames } from './columnNames';
import english from './example.en.csv?raw';
import russian from './example.ru.csv?raw';
import { guessSettings } from './guessSettings';
import { readRecords } from './records';
import { readCsvText } from './settings';

type Done = ((cells: qzCell[]) => void) | null;

/** `note` tells what came of the table. */
function createDialog(ui: EditorUi, note: HTMLElement): TextareaDialog {
  const dialog = TextareaDialog.create(ui, {
    title: `${qzResources.get('csv')}:`,
    header: note,
    text: Editor.defaultCsvValue,
    apply: text => {
      note.textContent = '';
      // The dialog mostly covers the place where they appear
      ui.importCsv(text, ({ length }) => {
        note.textContent = qzResources.get('csvInserted', [length]);
      });
    },
    keepOpen: true,
    cancelLabel: qzResources.get('close'),
    noWrap: true,
    applyLabel: qzResources.get('import'),
  });
  dialog.textarea.style.fontFamily = 'monospace';
  takeDroppedFiles(ui, dialog.textarea);
  return dialog;
}

const csv = feature<EditorUi>()({
  /** Turns a table into a diagram on the current page. Errors in the text are shown, and nothing changes. */
  importCsv(text: string, done?: Done): void {
    whenFree(this, () => this.doImportCsv(text, done));
  },

  doImportCsv(text: string, done?: Done): void {
    const page = this.currentPage;
    const draw = (): ReturnType<typeof this.drawCsv> => this.drawCsv(text);
    runLongWork(this, 'loading', draw, ({ cells, made }) => {
      // The user may have gone on meanwhile: to another document, or to another page of this one.
      if (page && !this.pages?.includes(page)) return;
      if (page) this.selectPage(page);
      insertDrawing(this, cells, { done: () => done?.(made) });
    });
  },

  /** The shapes of a table before they come into the diagram: all that lie on the page, and those of the rows. */
  async drawCsv(text: string): Promise<{ cells: qzCell[]; made: qzCell[] }> {
    const { settings, rows, columnUses } = readCsvText(text);
    const [columns, ...lines] = readRecords(rows);
    if (!lines.length) throw new Error(qzResources.get('noCsvRows'));
    const { graph } = this.editor;
    const names = toPropertyNames(columns);
    const isPlain = settings.label === null && settings.connect.length === 0;
    if (isPlain) Object.assign(settings, guessSettings(columns, lines));
    const isVariable = (name: string): boolean =>
      ownPlaceholders.includes(name) || graph.getGlobalVariable(name) != null;
    const fitting = fitToColumns(settings, columnUses, columns, names, isVariable);
    let made: qzCell[] = [];
    const cells = await drawAside(this, async aside => {
      const csvImport = new CsvImport(aside, graph, fitting);
      await csvImport.run(names, lines);
      made = csvImport.cells;
    });
    return { cells, made };
  },

  /** The dialog stays, to correct the text or to go on with another table, and keeps that until the window is closed. */
  showImportCsvDialog(): void {
    const note = this.importCsvNote ?? document.createElement('span');
    note.className = 'geTitleNote';
    note.role = 'status';
    note.textContent = '';
    this.importCsvNote = note;
    this.importCsvDialog ??= createDialog(this, note);
    // It goes on with another table, which comes into the page that is on view by then
    this.openDialog(this.importCsvDialog.container, {
      width: 640,
      height: 520,
      ignoreBgClick: true,
      outlastsPage: true,
    });
    this.importCsvDialog.init();
  },
});

type Csv = typeof csv;
declare module '../../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Csv {
    importCsvDialog: TextareaDialog | null;
    /** Says beside the title of the dialog what has been inserted. */
    importCsvNote: HTMLElement | null;
  }
}
declare module '../../../editor/ui/Editor/Editor' {
  namespace Editor {
    /** What the dialog for tables shows first. */
    let defaultCsvValue: string;
  }
}
extend(EditorUi, csv);
Object.assign(EditorUi.prototype, { importCsvDialog: null, importCsvNote: null });
Editor.defaultCsvValue = qzLanguage === 'ru' ? russian : english;
