/*
 * Fills two text menus of the editor: one for font sizes and one for paragraph formats. Both
 * builders share the graph and the menus object of the enclosing callback. A size goes to the text
 * being edited, if there is any, and is then announced as a style change; a paragraph format goes
 * through the browser's own editing command. Sizes the user types are kept in a list on the menus
 * object, so they turn up again when the menu is next built.
 */
import type { qzPopupMenu } from '../../../core/util/qzPopupMenu';
import { qzResources } from '../../../core/util/qzResources';
import { sizeText } from '../../graph/labels/sizeText';
import { fireStyleChanged } from '../styleChanges';
import { defineMenus } from './defineMenus';

const fontSizes = [6, 8, 9, 10, 11, 12, 14, 18, 24, 36, 48, 72];

/**
 * The second part is appended to the translated label, so level 3 gives the key "heading", the
 * suffix " 3" and the tag "h3".
 */
const paragraphFormats: [label: string, level: string, tag: string][] = [
  ['normal', '', 'p'],
  ...[1, 2, 3, 4, 5, 6].map((level): [string, string, string] => ['heading', ` ${level}`, `h${level}`]),
  ['formatted', '', 'pre'],
  ['blockquote', '', 'blockquote'],
];

const getLabel = (item: HTMLTableRowElement): HTMLElement => item.cells[1];

defineMenus(menus => {
  const ui = menus.editorUi;
  const { graph } = ui.editor;

  // Without an open text editor there is no textarea to resize, and just the announcement remains.
  const applySize = (size: number): void => {
    if (graph.cellEditor.textarea) sizeText(graph.cellEditor.textarea, size);
    fireStyleChanged(ui, ['fontSize'], [size], [graph.cellEditor.getEditingCell()]);
  };
  const addSize = (menu: qzPopupMenu, parent: any, size: number): void => {
    const item = menus.styleChange(menu, String(size), ['fontSize'], [size], null, parent, () => applySize(size));
    menus.showPresent(menu, item, Number(ui.getPresentFont().fontSize) === size);
  };

  return {
    fontSize: (menu, parent) => {
      // The set keeps the default size from being listed twice, and the comparison makes the order
      // numeric: a plain sort compares text and would put 10 before 6. A default of 13 lands
      // between 12 and 14.
      const sizes = [...new Set([...fontSizes, menus.defaultFontSize])].sort((a, b) => a - b);
      for (const size of sizes) addSize(menu, parent, size);
      if (menus.customFontSizes.length) {
        menu.addSeparator(parent);
        // Typed sizes are remembered even if the list above has them, so they are filtered here:
        // after typing 12 and 13, 13 alone is added.
        for (const size of menus.customFontSizes.filter(size => !sizes.includes(size))) addSize(menu, parent, size);
        menu.addSeparator(parent);
        const forget = (): void => {
          menus.customFontSizes = [];
        };
        menu.addItem(qzResources.get('reset'), null, forget, parent);
      }
      menu.addSeparator(parent);
      let selection: Range[] | null = null;
      let isText = false;
      menus.promptChange(
        menu,
        `${qzResources.get('custom')}...`,
        `(${qzResources.get('points')})`,
        menus.defaultFontSize,
        'fontSize',
        parent,
        true,
        answer => {
          // The selection comes back before the answer is looked at, so an empty answer also
          // returns the user to the text.
          if (isText) {
            graph.cellEditor.textarea?.focus();
            graph.cellEditor.restoreSelection(selection);
          }
          const size = Number(answer);
          if (!answer || size <= 0) return;
          if (!menus.customFontSizes.includes(size)) menus.customFontSizes.push(size);
          if (isText) applySize(size);
          else menus.createStyleChangeFunction(['fontSize'], [size])();
        },
        null,
        () => {
          // Notes whether text is being edited and what is selected in it; the answer callback
          // above depends on both.
          isText = graph.cellEditor.isContentEditing();
          selection = graph.cellEditor.saveSelection();
          return false;
        },
      );
    },

    formatBlock: (menu, parent) => {
      for (const [label, level, tag] of paragraphFormats) {
        const apply = (): void => {
          // The command works on the selection of the focused element, so the focus has to return
          // to the text first.
          graph.cellEditor.textarea?.focus();
          document.execCommand('formatBlock', false, `<${tag}>`);
        };
        const cell = getLabel(menu.addItem('', null, apply, parent));
        const sample = document.createElement(tag);
        sample.textContent = qzResources.get(label) + level;
        // Browsers give headings and paragraphs margins of their own, which would stretch the menu
        // rows.
        sample.style.margin = '0';
        cell.replaceChildren(sample);
      }
    },
  };
});
