import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { TextareaDialog } from '../../dialogs/TextareaDialog';
import { combineStyles } from '../../diff/combineChanges';
import { Graph } from '../../graph';
import { Editor } from '../Editor';
import type { EditorUi } from '../EditorUi';
import { hasCells, hasOneCell } from './conditions';
import { defineActions } from './defineActions';
import { getLaterClass } from './laterParts';

interface TextQuestion {
  title: string;
  text: string;
  width: number;
  height: number;
  apply: (text: string) => void;
  /** The text is one that only programs read. One that can't be applied leaves the dialog open. */
  isCode?: boolean;
}

function editText(ui: EditorUi, { title, text, width, height, apply, isCode = false }: TextQuestion): void {
  const applyAndClose = (value: string): void => {
    try {
      apply(value);
      ui.hideDialog();
    } catch (error) {
      ui.handleError(error);
    }
  };
  const run = isCode ? applyAndClose : apply;
  const dialog = TextareaDialog.create(ui, { title, text, apply: run, keepOpen: isCode, noWrap: isCode });
  if (isCode) dialog.textarea.style.fontFamily = 'monospace';
  ui.openDialog(dialog.container, { width, height });
  dialog.init();
}

/** The tooltip in the language in which the diagram is shown, if the cell has one. */
function getOwnTooltip(cell: qzCell): string {
  const { value } = cell;
  if (!qzUtils.isNode(value)) return '';
  const translated =
    Graph.translateDiagram && Graph.diagramLanguage ? value.getAttribute(`tooltip_${Graph.diagramLanguage}`) : null;
  return translated ?? value.getAttribute('tooltip') ?? '';
}

/** Blanks around the equals sign, as people type them, would belong to the name and the value. */
const getEntries = (style: string): string[] =>
  style
    .split(/[;\n]/)
    .map(entry => entry.trim().replace(/\s*=\s*/, '='))
    .filter(Boolean);
const joinEntries = (entries: string[], separator = ''): string => entries.map(entry => `${entry};`).join(separator);
const getKey = (entry: string): string => entry.split('=', 1)[0];

defineActions(({ ui, graph }) => ({
  'editTooltip...': {
    keys: 'Alt+Shift+T',
    isAvailable: hasOneCell,
    needs: hasCells,
    change: ([cell]) => {
      const tooltip = getOwnTooltip(cell);
      editText(ui, {
        title: `${qzResources.get('editTooltip')}:`,
        text: tooltip,
        width: 320,
        height: 200,
        // An empty one that the user hasn't emptied would hide what is shown without any.
        apply: text => text !== tooltip && graph.setTooltipForCell(cell, text),
      });
    },
  },

  'editData...': getLaterClass('EditDataDialog')
    ? {
        keys: 'Ctrl+M',
        // Without a selection, the data of the diagram are edited.
        isAvailable: ({ isEnabled, hasSelection, cells }) => isEnabled && (!hasSelection || cells.length === 1),
        run: () => ui.showDataDialog(ui.getSituation().cells[0] ?? graph.model.getRoot()),
      }
    : null,

  /** Edits what the styles of the selected cells have in common. All else stays, unless a new entry replaces it. */
  'editStyle...': {
    keys: 'Ctrl+E',
    change: cells => {
      const texts = cells.map(cell => graph.model.getStyle(cell));
      const styles = texts.map(text => getEntries(text ?? ''));
      const shared = styles[0].filter(entry => styles.every(style => style.includes(entry)));
      editText(ui, {
        title: `${qzResources.get('editStyle')}:`,
        // An entry on each line is easiest to read.
        text: joinEntries(shared, '\n'),
        width: 420,
        height: 360,
        isCode: true,
        apply: text => {
          const entries = getEntries(text);
          if (joinEntries(entries) === joinEntries(shared)) return;
          const keys = new Set(entries.map(getKey));
          transaction(graph.model, () => {
            for (const [i, cell] of cells.entries()) {
              const own = styles[i].filter(entry => !shared.includes(entry) && !keys.has(getKey(entry)));
              // Names of shapes stand first: what follows adds to them.
              const names = own.filter(entry => !entry.includes('='));
              const values = own.filter(entry => entry.includes('='));
              const style = joinEntries([...names, ...entries, ...values]);
              // Others may have changed it while the dialog was open.
              graph.model.setStyle(cell, combineStyles(texts[i], style, graph.model.getStyle(cell)));
            }
          });
        },
      });
    },
  },

  /** Edits the drawing of a shape that is described in the diagram or in a shape set. */
  'editShape...': {
    isAvailable: situation => hasOneCell(situation) && !!graph.view.getState(situation.cells[0])?.shape?.stencil,
    change: cells => {
      const drawing = graph.view.getState(cells[0])!.shape!.stencil!.desc;
      editText(ui, {
        title: `${qzResources.get('editShape')}:`,
        text: qzUtils.getPrettyXml(drawing),
        width: 640,
        height: 480,
        isCode: true,
        apply: text => {
          const document = qzUtils.parseXml(text.trim());
          const fault = Editor.extractParserError(document);
          if (fault || document.documentElement.nodeName !== 'shape') {
            throw new Error(fault ?? qzResources.get('notAShape'));
          }
          graph.setCellStyles('shape', `stencil(${Graph.compressNode(document.documentElement)})`, cells);
        },
      });
    },
  },
}));
