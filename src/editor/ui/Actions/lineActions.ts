/*
 * Registers commands that set styles: line patterns and corners, colours, shadow, rounding,
 * folding and rotation. The line commands are generated from the lineStyles table, which serves
 * both for applying a style and for telling whether it is set. The others mostly read the present
 * value from a cell or the selection state and write the opposite or an answer to the selected
 * cells. Where they bypass changeStyles, shadow and rounding report the change through
 * fireStyleChanged.
 */
import { qzResources } from '../../../core/util/qzResources';
import type { Graph } from '../../graph';
import { askForText, isNumber, toNumber } from '../askForText';
import { changeStyles, fireStyleChanged } from '../styleChanges';
import { hasCells, hasVertices, isEnabled } from './conditions';
import { type Command, defineActions } from './defineActions';
import { getLaterClass } from './laterParts';

/** What each command sets; null removes a key. */
const lineStyles: Record<string, Record<string, string | null>> = {
  solid: { dashed: null, dashPattern: null },
  dashed: { dashed: '1', dashPattern: null },
  dotted: { dashed: '1', dashPattern: '1 4' },
  sharp: { rounded: '0', curved: '0' },
  rounded: { rounded: '1', curved: '0' },
  curved: { rounded: '0', curved: '1' },
};

defineActions(({ ui }) => {
  // A missing key counts as '0', and so does a null in the table. Solid is therefore ticked when
  // dashed and dashPattern are both absent, while dotted needs '1' and '1 4'.
  const isSet = ([key, value]: [string, string | null]): boolean =>
    String(ui.getSelectionState().style[key] ?? 0) === (value ?? '0');
  const commands = Object.entries(lineStyles).map(([name, style]): [string, Command] => [
    name,
    {
      isSelected: () => Object.entries(style).every(isSet),
      change: cells => changeStyles(ui, style, cells),
    },
  ]);
  return Object.fromEntries(commands);
});

/** Colours of the selected cells. */
defineActions(({ ui }) => {
  // Checked once, at definition; without the dialog the three commands are registered as null.
  const hasDialog = getLaterClass('ColorDialog') !== undefined;
  const colors = ['fillColor', 'strokeColor', 'gradientColor'];
  const pick = (key: string): Command => ({ isAvailable: hasCells, run: () => ui.menus.pickColor(key) });
  return Object.fromEntries(colors.map(key => [`${key}...`, hasDialog ? pick(key) : null]));
});

/** Whether the first of the selected cells that can be changed has the icon for folding it. */
const isFoldable = (graph: Graph): boolean => {
  const [cell] = graph.getEditableCells(graph.getSelectionCells());
  return cell !== undefined && graph.getFoldingImage(graph.view.getState(cell)) !== null;
};

defineActions(({ ui, graph }) => ({
  shadow: {
    isSelected: () => String(ui.getSelectionState().style.shadow ?? '0') === '1',
    change: cells => {
      const value = graph.toggleCellStyles('shadow', false, cells);
      // Null means there is no new value to report.
      if (value !== null) fireStyleChanged(ui, ['shadow'], [value], cells);
    },
  },
  setAsDefaultStyle: {
    keys: 'Ctrl+Shift+D',
    change: ([cell]) => ui.setDefaultStyle(cell),
  },
  clearDefaultStyle: { isAvailable: isEnabled, run: () => ui.clearDefaultStyle() },

  toggleRounded: {
    change: cells => {
      // The first cell decides, so a mixed selection becomes uniform.
      const isRounded = String(graph.getCurrentCellStyle(cells[0]).rounded ?? '0') === '1';
      const rounded = isRounded ? '0' : '1';
      graph.formatCells(cells, { rounded, curved: null });
      // The curved key is removed from the cells but reported as '0', the value that a missing key
      // stands for.
      fireStyleChanged(ui, ['rounded', 'curved'], [rounded, '0'], cells);
    },
  },

  collapsible: {
    isAvailable: hasVertices,
    isSelected: () => isFoldable(graph),
    change: cells => changeStyles(ui, { collapsible: isFoldable(graph) ? '0' : '1' }, cells),
  },

  rotation: {
    isAvailable: hasVertices,
    change: cells =>
      askForText(ui, {
        hint: `${qzResources.get('enterValue')} (${qzResources.get('rotation')} 0-360)`,
        value: String(graph.getCurrentCellStyle(cells[0]).rotation ?? 0),
        width: 375,
        validate: answer => answer === '' || isNumber(answer),
        apply: answer => {
          // An empty answer passes the validation but changes nothing. The answer '0' is a
          // non-empty text and does set the rotation to 0.
          if (answer) graph.setCellStyles('rotation', toNumber(answer), cells);
        },
      }),
  },
}));
