/*
 * Defines the commands for the look of labels: letter formats, colours, wrapping, and the switch
 * between plain text and markup. Bold, italic, underline and strikethrough come from one table and
 * take one of two paths: while a label's content is edited they format the text in its editor,
 * otherwise they change the style of the cells. Subscript and superscript have only the first
 * path, so without such an editing they do nothing although cells are selected.
 */
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../../graph';
import { toggleLetterFormat } from '../letterFormats';
import { changeStyles, fireStyleChanged } from '../styleChanges';
import { hasCells } from './conditions';
import { type Command, defineActions } from './defineActions';
import { getLaterClass } from './laterParts';

/** What is on in "fontStyle", and how edited text gets it. */
interface FontToggle extends Pick<Command, 'keys'> {
  /**
   * One bit of the number in "fontStyle", so that formats add up in a single value: 5 is 1 + 4,
   * bold and underlined.
   */
  flag: number;
  command: string;
}

const fontToggles: Record<string, FontToggle> = {
  bold: { keys: 'Ctrl+B', flag: 1, command: 'bold' },
  italic: { keys: 'Ctrl+I', flag: 2, command: 'italic' },
  underline: { keys: 'Ctrl+U', flag: 4, command: 'underline' },
  strikethrough: { flag: 8, command: 'strikeThrough' },
};

defineActions(({ ui, graph }) => {
  const toggle =
    ({ flag, command }: FontToggle) =>
    (cells: qzCell[]): void => {
      if (graph.cellEditor.isContentEditing()) {
        toggleLetterFormat(graph.cellEditor.textarea!, command);
        return;
      }
      transaction(graph.model, () => {
        graph.toggleFontStyle(flag, cells);
        // Sizing belongs to the same transaction as the format that calls for it. Cells with
        // children are passed over.
        for (const cell of cells) if (graph.model.getChildCount(cell) === 0) graph.autoSizeCell(cell, false);
      });
    };
  return Object.fromEntries(
    Object.entries(fontToggles).map(([name, font]) => [
      name,
      {
        keys: font.keys,
        change: toggle(font),
        // A missing "fontStyle" gives NaN, which the bitwise operator takes for 0, so it reads as
        // off. With 6, italic is on (6 & 2 is 2) and bold is off (6 & 1 is 0).
        isSelected: () => (Number(ui.getSelectionState().style.fontStyle) & font.flag) !== 0,
      },
    ]),
  );
});

const hasColorDialog = (): boolean => getLaterClass('ColorDialog') !== undefined;

/** Runs a command on the text that is being edited. */
const onEditedText = (graph: Graph, command: string) => (): void => {
  if (graph.cellEditor.isContentEditing()) toggleLetterFormat(graph.cellEditor.textarea!, command);
};

defineActions(({ ui, graph }) => ({
  subscript: { keys: 'Ctrl+,', isAvailable: hasCells, run: onEditedText(graph, 'subscript') },
  superscript: { keys: 'Ctrl+.', isAvailable: hasCells, run: onEditedText(graph, 'superscript') },
  'fontColor...': hasColorDialog()
    ? { isAvailable: hasCells, run: () => ui.menus.pickColor('fontColor', 'forecolor', '000000') }
    : null,
  'backgroundColor...': hasColorDialog()
    ? { isAvailable: hasCells, run: () => ui.menus.pickColor('labelBackgroundColor', 'backcolor', 'ffffff') }
    : null,

  wordWrap: {
    change: cells => {
      // The first cell decides for all of them, so a mixed selection ends up uniform.
      const { whiteSpace } = graph.getCurrentCellStyle(cells[0]);
      changeStyles(ui, { whiteSpace: whiteSpace === 'wrap' ? null : 'wrap' }, cells);
    },
  },

  /** Switches labels between plain text and markup. What they show stays the same. */
  formattedText: {
    change: selected => {
      // Formatted texts have another editor.
      const goOnTyping = graph.cellEditor.rememberEdit();
      // The edit has to be remembered before this ends it, and is taken up again only after the
      // labels have changed.
      graph.stopEditing(false);
      const isFormatted = String(ui.getSelectionState().style.html ?? '0') === '1';
      const cells = selected.flatMap(cell => [cell, ...graph.getTextParts(cell)]);
      transaction(graph.model, () => {
        for (const cell of cells) {
          const state = graph.view.getState(cell);
          // The style is read from the view's state, so a cell without one keeps its label.
          if (!state) continue;
          const isMarkup = String(state.style.html ?? '0') === '1';
          if (isFormatted && isMarkup) {
            graph.removeTextStyleForCell(cell);
            graph.setCellStyles('html', null, [cell]);
          } else if (!isFormatted && !isMarkup) {
            // Escaping comes before the line breaks, or their tags would be escaped too: "a<b", a
            // new line and "c" become "a&lt;b<br/>c".
            let label = qzUtils.htmlEntities(graph.convertValueToString(cell), false);
            if (String(state.style.nl2Br ?? '1') !== '0') label = label.replace(/\n/g, '<br/>');
            graph.cellLabelChanged(cell, Graph.sanitizeHtml(label));
            graph.setCellStyles('html', '1', [cell]);
          }
        }
        fireStyleChanged(ui, ['html'], [isFormatted ? '0' : '1'], cells);
      });
      goOnTyping();
    },
  },

  removeFormat: {
    isAvailable: situation => hasCells(situation) && !graph.isEditing(),
    change: cells =>
      transaction(graph.model, () => {
        for (const cell of cells) graph.removeTextStyleForCell(cell, true);
      }),
  },
}));
