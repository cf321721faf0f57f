/*
 * Supplies the items that the toolbar shows while a label is edited, and keeps the font boxes and
 * toggles up to date. The tables pair an icon with a function, and `addIconMenu` turns a table
 * into a drop-down whose choices act on the label through the cell editor, a browser command or a
 * named action. `addFontItems` also serves the diagram's toolbar and overwrites `fontMenu`,
 * `sizeMenu` and `textToggles`. The display methods reach just the items in these fields, so
 * whoever swaps the items has to swap the fields too.
 */
import { extend, feature } from '../../../core/compose';
import type { qzPopupMenu } from '../../../core/util/qzPopupMenu';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { indentText } from '../../graph/labels/indentText';
import { listText } from '../../graph/labels/listText';
import { Editor } from '../Editor';
import { fireStyleChanged } from '../styleChanges';
import { Toolbar } from './Toolbar';

/**
 * The toolbar is passed in when an item is chosen, since the tables are shared by all toolbars and
 * can't hold on to one window.
 */
type Entry = [sprite: string, tooltip: string, run: (toolbar: Toolbar, event: MouseEvent) => unknown];

const align =
  (value: string): Entry[2] =>
  ({ editorUi }) => {
    const { cellEditor } = editorUi.editor.graph;
    cellEditor.alignText(value);
    fireStyleChanged(editorUi, ['align'], [value], [cellEditor.getEditingCell()]);
  };
/**
 * Works on the selection of the document, so it needs neither the toolbar nor the cell.
 */
const command =
  (name: string): Entry[2] =>
  () =>
    document.execCommand(name, false);
/**
 * Without a text area no label is being edited, and the choice does nothing.
 */
const list =
  (name: string): Entry[2] =>
  ({ editorUi }) => {
    const { textarea } = editorUi.editor.graph.cellEditor;
    if (textarea) listText(textarea, name);
  };
const indent =
  (name: 'indent' | 'outdent'): Entry[2] =>
  ({ editorUi }) => {
    const { textarea } = editorUi.editor.graph.cellEditor;
    if (textarea) indentText(textarea, name);
  };
/**
 * Looks the action up at the time of the choice; an unknown name has no effect.
 */
const action =
  (name: string): Entry[2] =>
  ({ editorUi }, event) =>
    editorUi.actions.get(name)?.funct(event, event);

/** What can be done with the paragraphs of a label, and with the letters: icon, tooltip and effect. */
const paragraphItems: Entry[] = [
  ['left', 'left', align('left')],
  ['center', 'center', align('center')],
  ['right', 'right', align('right')],
  ['justifyfull', 'justifyfull', command('justifyfull')],
  ['orderedlist', 'numberedList', list('insertorderedlist')],
  ['unorderedlist', 'bulletedList', list('insertunorderedlist')],
  ['outdent', 'decreaseIndent', indent('outdent')],
  ['indent', 'increaseIndent', indent('indent')],
];
const letterItems: Entry[] = [
  ['subscript', 'subscript', action('subscript')],
  ['superscript', 'superscript', action('superscript')],
  ['fontcolor', 'fontColor', action('fontColor')],
  ['fontbackground', 'backgroundColor', action('backgroundColor')],
  ['removeformat', 'removeFormat', command('removeformat')],
];
const insertItems: Entry[] = [
  ['link', 'link', action('link')],
  ['image', 'image', action('image')],
  ['horizontalrule', 'insertHorizontalRule', command('inserthorizontalrule')],
];
/**
 * Each name is both an action for the button and a command whose state the browser tells. The
 * order is that of `textToggles` and of the array given to `showFontStyle`.
 */
const toggles = ['bold', 'italic', 'underline'];
/**
 * Looked up by icon name, and used here for the tooltip alone: an entry doesn't bind a key.
 */
const keys: Record<string, string> = { subscript: ',', superscript: '.' };

const textItems = feature<Toolbar>()({
  /** The items for the text of the label that is being edited. */
  createTextToolbar(): void {
    this.addSeparator();
    const blocks = this.addMenu('', qzResources.get('paragraphStyle'), true, 'formatBlock', null, true);
    if (blocks) this.addDropDownArrow(blocks, 'geSprite-formatblock', 42, 70);
    this.addIconMenu('left', 'align', paragraphItems);
    this.addIconMenu('fontcolor', 'format', letterItems);
    this.addSeparator();
    this.addFontItems();
    this.addSeparator();
    this.addIconMenu('insert', 'insert', insertItems);
    this.addTableDropDown();
  },

  /** Shows the font at the caret, and which of the toggles beside it are on there. */
  showTextFormat(css: CSSStyleDeclaration): void {
    this.setFontName(qzUtils.getCssFontFamily(css.fontFamily));
    // Drops the unit and any fraction: "13.5px" shows as 13.
    this.setFontSize(Number.parseInt(css.fontSize, 10));
    this.showFontStyle(toggles.map(name => document.queryCommandState(name)));
  },

  /** Presses the toggles beside the font that are on: bold, italic, underlined. */
  showFontStyle(isOn: boolean[]): void {
    this.textToggles.forEach((toggle, i) => {
      // Paired by position; a toggle that is null, for want of an action, is passed over.
      this.setSelected(toggle, isOn[i]);
    });
  },

  /** The boxes of the font and its size, and the toggles beside them. */
  addFontItems(): void {
    // The last two arguments list disabled entries too and keep the box from following the state
    // of its menu.
    this.fontMenu = this.addMenu('', qzResources.get('fontFamily'), true, 'fontFamily', null, true, true);
    this.sizeMenu = this.addMenu('', qzResources.get('fontSize'), true, 'fontSize', null, true, true);
    const { defaultFont, defaultFontSize } = this.editorUi.menus;
    // The boxes start without text and must exist by now, as setting the font of a null box does
    // nothing.
    this.setFontName(defaultFont);
    this.setFontSize(defaultFontSize);
    this.textToggles = this.addItems(toggles);
  },

  /** A drop-down of icons without labels. */
  addIconMenu(sprite: string, tooltip: string, entries: Entry[]): void {
    const fill = (menu: qzPopupMenu): void => {
      for (const [name, key, run] of entries) {
        // For `subscript` this gives " (Ctrl+,)" if the control key is called Ctrl; icons without
        // an entry in `keys` get no suffix.
        const shortcut = keys[name] ? ` (${Editor.ctrlKey}+${keys[name]})` : '';
        const icon = `geIcon geSprite geSprite-${name}`;
        menu.addItem(qzResources.get(key) + shortcut, null, event => run(this, event), null, icon);
      }
    };
    const elt = this.addMenuFunction('', qzResources.get(tooltip), false, fill);
    this.addDropDownArrow(elt, `geSprite-${sprite}`, 42, 70);
  },
});

type TextItems = typeof textItems;
declare module './Toolbar' {
  interface Toolbar extends TextItems {}
}
// Must have run before a toolbar is made, because `init` calls `addFontItems` from the
// constructor.
extend(Toolbar, textItems);
