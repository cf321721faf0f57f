/*
 * Formats the text inside the label that is being edited: justified paragraphs, raised and lowered
 * letters, lists, indents, size and colour. Buttons send a command to runOnText, which picks the
 * function for it and then calls updateTextState, so that the buttons show what the text really
 * has. Size and colour changes also fire a style change event for the cells. The colour row leaves
 * a showTextColor function on the panel, which updateTextState calls to refresh it.
 */
import { extend, feature } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { colorText } from '../../graph/labels/colorText';
import { indentText } from '../../graph/labels/indentText';
import { listText } from '../../graph/labels/listText';
import { sizeText } from '../../graph/labels/sizeText';
import { Editor } from '../../ui/Editor';
import { fireStyleChanged } from '../../ui/styleChanges';
import { TextFormatPanel } from './TextFormatPanel';

/**
 * The name is the key of the button in toggles, by which updateTextState finds it, while the
 * command goes to runOnText. They can differ, as with "orderedlist" and "insertorderedlist".
 */
type Entry = [name: string, label: string, command: string];

/** Icons, resource keys and editing commands. */
const listEntries: Entry[] = [
  ['orderedlist', 'numberedList', 'insertorderedlist'],
  ['unorderedlist', 'bulletedList', 'insertunorderedlist'],
  ['outdent', 'decreaseIndent', 'outdent'],
  ['indent', 'increaseIndent', 'indent'],
];
const scriptEntries: Entry[] = [
  ['subscript', 'subscript', 'subscript'],
  ['superscript', 'superscript', 'superscript'],
];
/**
 * These keys are only shown in the tooltips; pressing them is not handled here.
 */
const scriptKeys: Record<string, string> = { subscript: ',', superscript: '.' };

/** What can be done with parts of the text that is being edited. */
const richText = feature<TextFormatPanel>()({
  /** Justified paragraphs, and letters above and below the line. */
  createScriptButtons(): HTMLElement {
    // Passing false, rather than nothing, gives the button a pressed state. The real state comes
    // from updateTextState.
    const justify = this.createToggles([
      { name: 'justifyfull', label: qzResources.get('block'), isOn: false, run: () => this.runOnText('justifyfull') },
    ]);
    const scripts = this.createToggles(
      scriptEntries.map(([name, label, command]) => ({
        name,
        label: `${qzResources.get(label)} (${Editor.ctrlKey}+${scriptKeys[name]})`,
        isOn: false,
        run: () => this.runOnText(command),
      })),
    );
    const buttons = document.createDocumentFragment();
    buttons.append(justify, scripts);
    const group = document.createElement('div');
    group.className = 'geButtonGroups';
    group.append(buttons);
    return group;
  },

  createParagraphButtons(): HTMLElement {
    const { cellEditor } = this.editorUi.editor.graph;
    // Only the two list buttons can stay pressed; indenting is a step that can be repeated and has
    // no state.
    const lists = this.createToggles(
      listEntries.map(([name, label, command]) => ({
        name,
        label: qzResources.get(label),
        isOn: name.endsWith('list') ? false : undefined,
        run: () => this.runOnText(command),
      })),
    );
    const markup = this.createToggles([
      { name: 'removeformat', label: qzResources.get('removeFormat'), run: () => this.runOnText('removeformat') },
      { name: 'code', label: qzResources.get('html'), run: () => cellEditor.toggleViewMode() },
    ]);
    return this.createRow(lists, markup);
  },

  runOnText(command: string): void {
    const { textarea } = this.editorUi.editor.graph.cellEditor;
    // Both list commands end in "list", so this catches "insertorderedlist" and
    // "insertunorderedlist". Lists and indents have their own functions and need the editor
    // element; other commands go to the browser, which applies them to the current selection.
    if (textarea && command.endsWith('list')) listText(textarea, command);
    else if (textarea && (command === 'indent' || command === 'outdent')) indentText(textarea, command);
    else document.execCommand(command);
    // The click has already flipped the button, so this corrects it where the command did not have
    // that effect.
    this.updateTextState();
  },

  setTextSize(size: number): void {
    const ui = this.editorUi;
    const editor = ui.editor.graph.cellEditor.textarea;
    // Without an open editor nothing changes and no event is fired.
    if (!editor) return;
    sizeText(editor, size);
    fireStyleChanged(ui, ['fontSize'], [size], this.getCells());
  },

  /** The colour of the selected text, which is kept in the markup of the label. */
  createTextColorOption(label: string): HTMLElement {
    const ui = this.editorUi;
    // The computed colour comes in rgb form and is converted to hex. Without an element at the
    // cursor there is no colour to show.
    const getColor = (): string | null => {
      const element = ui.editor.graph.getSelectedEditingElement();
      return element && qzUtils.rgba2hex(getComputedStyle(element).color);
    };
    const setColor = (color: string): void => {
      colorText('forecolor', color);
      this.updateTextState();
      fireStyleChanged(ui, ['fontColor'], [color], this.getCells());
    };
    // The row hands over its display function through install. Until then show is undefined, and
    // showTextColor does nothing.
    let show: ((color: string | null) => void) | undefined;
    const row = this.createColorOption(label, getColor, setColor, '#000000', {
      install: apply => {
        show = apply;
      },
      // No listener is registered in install, so there is nothing to undo.
      destroy: () => {},
    });
    // The colour is read at the time of each call, not when the row is built, so the row follows
    // the cursor. Building another row replaces this function, and only the newest row is
    // refreshed.
    this.showTextColor = () => show?.(getColor());
    return row;
  },
});

type RichText = typeof richText;
declare module './TextFormatPanel' {
  interface TextFormatPanel extends RichText {
    /** Brings the colour option up to date with the text at the cursor. */
    showTextColor?: () => void;
  }
}
extend(TextFormatPanel, richText);
