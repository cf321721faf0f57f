/*
 * Builds the font section: family, bold, italic and underline, size, alignment and colour. It
 * serves both selected cells and text being edited, and isRichText decides whether paragraph
 * buttons are added and which colour option is used. Buttons made by createToggles are registered
 * in the panel's toggles by name, which is how setPressed later brings them in line with the text
 * at the cursor. The font name and the size field carry class names by which the cursor code finds
 * them.
 */
import { extend, feature } from '../../../core/compose';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzResources } from '../../../core/util/qzResources';
import { Editor } from '../../ui/Editor';
import { isMixed } from '../mixedValues';
import { TextFormatPanel, type ToggleButton } from './TextFormatPanel';

const { FONT_BOLD, FONT_ITALIC, FONT_UNDERLINE } = qzConstants;
/**
 * The names serve as action names, button names and icon names alike; the flags are what
 * hasFontStyle tests for.
 */
const fontStyles: [name: string, flag: number][] = [
  ['bold', FONT_BOLD],
  ['italic', FONT_ITALIC],
  ['underline', FONT_UNDERLINE],
];

const font = feature<TextFormatPanel>()({
  /** The section for how letters and paragraphs look. */
  addFont(container: HTMLElement): HTMLElement {
    container.append(this.createTitle(qzResources.get('font')), this.createFontMenu());
    const row = this.createRow(this.createFontStyleButtons());
    this.addStyleField(row, {
      key: qzConstants.STYLE_FONTSIZE,
      label: qzResources.get('fontSize'),
      defaultValue: qzConstants.DEFAULT_FONTSIZE,
      min: 1,
      unit: ` ${Editor.fontSizeUnit}`,
      // While text is edited, the size goes to setTextSize, which does nothing if no editor is
      // open.
      textEditFn: size => this.setTextSize(size),
    }).classList.add('geFontSizeField');
    container.append(row, this.createAlignmentButtons());
    if (this.isRichText) container.append(this.createParagraphButtons());
    container.append(this.createFontColorOption());
    return container;
  },

  createFontMenu(): HTMLElement {
    const ui = this.editorUi;
    const { style } = this.selection;
    const symbol = document.createElement('span');
    // showTextFont looks for this class to replace the name as the cursor moves, so the two must
    // stay the same.
    symbol.className = 'geFontFamilyName';
    const isDifferent = isMixed(ui, qzConstants.STYLE_FONTFAMILY);
    const font = style.fontFamily ?? ui.menus.defaultFont;
    // The dash is only a sign for cells with different fonts; the name passed to the drop-down
    // says it in words.
    symbol.textContent = isDifferent ? '—' : font;
    const menu = ui.menus.get('fontFamily');
    return this.createDropDown(
      qzResources.get('fontFamily'),
      { symbol, name: isDifferent ? qzResources.get('mixedValues') : font },
      (popup, parent) => menu?.funct(popup, parent),
      true,
    );
  },

  createFontStyleButtons(): HTMLElement {
    const ui = this.editorUi;
    // As for colours, the first cell tells.
    const [cell] = this.selection.cells;
    return this.createToggles(
      fontStyles.map(([name, flag]) => {
        // The action may be missing. The button then shows its bare name and a click on it runs
        // nothing.
        const action = ui.actions.get(name);
        return {
          name,
          label: action?.shortcut ? `${action.label} (${action.shortcut})` : (action?.label ?? name),
          isOn: ui.editor.graph.hasFontStyle(cell, flag),
          run: event => action?.funct(event, event),
        };
      }),
    );
  },

  /** A group of small buttons that stay pressed while what they switch is on. */
  createToggles(
    entries: {
      name: string;
      label: string;
      sprite?: string;
      isOn?: boolean;
      run: (event: MouseEvent) => unknown;
    }[],
  ): HTMLElement {
    const group = document.createElement('div');
    group.className = 'geButtonGroup';
    // Names must be unique in the whole panel, not just in the group, because a later button with
    // the same name would take the earlier one's place in toggles. Leaving out isOn makes a plain
    // button, such as the one for indenting, that this method never marks as pressed.
    for (const { name, label, sprite = name, isOn, run } of entries) {
      // The handler uses the button declared below it, which works because it runs only on a
      // click, when the button exists.
      const click = (event: MouseEvent): void => {
        // The next letters that are typed look as the button says at once.
        if (isOn !== undefined) this.setPressed(name, button.ariaPressed !== 'true');
        run(event);
      };
      const button: ToggleButton = this.editorUi.toolbar!.addButton(`geSprite-${sprite}`, label, click, group);
      // The button has to be registered before setPressed is called, since that looks it up here
      // and ignores unknown names.
      this.toggles.set(name, button);
      if (isOn !== undefined) this.setPressed(name, isOn);
    }
    this.styleButtons([...group.children] as HTMLElement[]);
    return group;
  },

  createFontColorOption(): HTMLElement {
    const { graph } = this.editorUi.editor;
    const label = qzResources.get('fontColor');
    // Edited text keeps its colour in the markup of the label, while otherwise the colour is the
    // fontColor style of the cells.
    if (this.isRichText) return this.createTextColorOption(label);
    return this.createCellColorOption(label, 'fontColor', 'default', null, null, graph.shapeForegroundColor);
  },
});

type Font = typeof font;
declare module './TextFormatPanel' {
  interface TextFormatPanel extends Font {}
}
extend(TextFormatPanel, font);
