/*
 * Keeps the fonts that a window offers and builds the font menu from them. The user's fonts stand
 * in `customFonts`; the methods here change it through `setCustomFonts`, so that an event reports
 * each change. Choosing a font ends in `setFont`, which acts on the edited text or on the selected
 * cells. `askForFont` goes through both: it checks a new font, adds it to the list and then uses
 * it.
 */
import cross from '@tabler/icons/outline/x.svg?raw';
import { extend, feature } from '../../../core/compose';
import { qzEventObject } from '../../../core/util/qzEventObject';
import type { qzPopupMenu } from '../../../core/util/qzPopupMenu';
import { qzResources } from '../../../core/util/qzResources';
import { FontDialog } from '../../dialogs/FontDialog';
import { Graph } from '../../graph';
import { fireStyleChanged } from '../styleChanges';
import { defineMenus } from './defineMenus';
import { loadsFont } from './loadsFont';
import { type CustomFont, Menus } from './Menus';

interface FontEntry extends CustomFont {
  /** What the menu shows where two fonts have the same name. */
  label: string;
}

/** The cells of a menu's row. */
const [LABEL, END] = [1, 2];

/**
 * Encoding the parts keeps an "@" in a name apart from the separator: the name "A@B" gives
 * "A%40B", while "A" loaded from "B" gives "A@B".
 */
const keyOf = ({ name, url }: CustomFont): string => [name, ...(url ? [url] : [])].map(encodeURIComponent).join('@');

/**
 * A missing address may be undefined or null, and both count as the same.
 */
const isSame = (a: CustomFont, b: CustomFont): boolean => a.name === b.name && (a.url ?? null) === (b.url ?? null);

const fonts = feature<Menus>()({
  // Brings both forms of default fonts into one. Entries without a name or with an empty address
  // are dropped; an undefined address passes, since it marks a font of the system.
  getDefaultFonts(): CustomFont[] {
    return this.defaultFonts
      .map(font => (typeof font === 'string' ? { name: font } : { name: font.fontFamily, url: font.fontUrl }))
      .filter(({ name, url }) => name && url !== '');
  },

  containsFont(name: string, url?: string | null): boolean {
    return [...this.customFonts, ...this.getDefaultFonts()].some(font => isSame(font, { name, url }));
  },

  /** Offers a font from now on, in all windows. */
  addCustomFont(name: string | null, url?: string | null): void {
    // A missing name or a font that is already offered changes nothing and fires no event.
    if (name && !this.containsFont(name, url)) this.setCustomFonts([...this.customFonts, { name, url }]);
  },

  removeCustomFont(name: string, url?: string | null): void {
    const others = this.customFonts.filter(font => !isSame(font, { name, url }));
    // The event is fired only if a font was really removed.
    if (others.length < this.customFonts.length) this.setCustomFonts(others);
  },

  /** Fires "customFontsChanged". */
  setCustomFonts(customFonts: CustomFont[]): void {
    // Set before the event, so that listeners reading `customFonts` find the new list.
    this.customFonts = customFonts;
    this.editorUi.fireEvent(new qzEventObject('customFontsChanged', 'customFonts', customFonts));
  },

  /** The user's fonts by their labels, without those that are offered anyway. */
  getCustomFontEntries(): FontEntry[] {
    // Holds the defaults that have an address, and then each custom font as the loop passes it, so
    // that a repeated one is shown once.
    const taken = new Set(
      this.getDefaultFonts()
        .filter(font => font.url)
        .map(keyOf),
    );
    const labels = new Set<string>();
    const entries: FontEntry[] = [];
    for (const font of this.customFonts) {
      if (taken.has(keyOf(font))) continue;
      taken.add(keyOf(font));
      let label = font.name;
      // Three fonts named "Lato" from different addresses become "Lato", "Lato (1)" and "Lato
      // (2)", numbered in the order of the list, before sorting. Upper and lower case count as the
      // same, so "lato" would get a number too.
      for (let count = 1; labels.has(label.toLowerCase()); count++) label = `${font.name} (${count})`;
      labels.add(label.toLowerCase());
      entries.push({ ...font, label });
    }
    // Compares character codes, so capitals come first: "Zilla" stands before "abel".
    return entries.sort((a, b) => (a.label < b.label ? -1 : Number(a.label > b.label)));
  },

  /** Gives the selected cells, or the selected text while a label is edited, a font. */
  setFont({ name, url }: CustomFont): void {
    const ui = this.editorUi;
    const { graph } = ui.editor;
    const keys = ['fontFamily', 'fontSource', 'FType'];
    // The address is stored encoded, and `askForFont` decodes it again. Without one the value is
    // null, so that the source of the previous font doesn't stay beside the new name.
    const values = [name, url ? encodeURIComponent(url) : null, null];
    if (graph.cellEditor.isContentEditing()) {
      graph.setFont(name, url);
      // The font went to the text inside the label, so the change is reported here, for the cell
      // that is being edited.
      fireStyleChanged(ui, keys, values, [graph.cellEditor.getEditingCell()]);
      return;
    }
    this.createStyleChangeFunction(keys, values)();
  },

  /** An item for a font, which it is written in. */
  addFontItem(menu: qzPopupMenu, parent: any, { name, url, label }: FontEntry): HTMLTableRowElement {
    // Makes the font known before the row is written in it.
    Graph.addFont(name, url);
    const item = menu.addItem(label, null, () => this.setFont({ name, url }), parent);
    this.showPresent(menu, item, this.editorUi.getPresentFont().fontFamily === name);
    // The quotes allow names with spaces or digits. The interface font steps in where the font
    // isn't available.
    item.cells[LABEL].style.fontFamily = `"${name}", var(--ui-font)`;
    item.title = url ? `${label} (${url})` : label;
    return item;
  },

  /** Asks for a font that isn't in the list, offers it from now on, and uses it. */
  askForFont(): void {
    const ui = this.editorUi;
    const { graph } = ui.editor;
    const { cellEditor } = graph;
    // Saved before the dialog opens, because its fields take the focus from the text.
    const selection = cellEditor.saveSelection();
    const style = graph.getCurrentCellStyle(graph.getSelectionCell());
    const source = style['fontSource'] ? decodeURIComponent(style['fontSource']) : null;
    const dialog = new FontDialog(ui, style['fontFamily'] ?? this.defaultFont, source, async (name, url) => {
      // The content policy of the window, too, keeps some addresses from loading.
      if (url && navigator.onLine && !(await loadsFont(url))) {
        // Nothing has been added or set at this point. Without a connection the check is skipped,
        // and the font is accepted untested.
        ui.handleError({ message: qzResources.get('fontNotLoaded', [name]) });
        return;
      }
      // Asked only now, since editing may have ended while the dialog was open or the font was
      // loading. `setFont` needs the selection back to know which text is meant.
      if (cellEditor.isContentEditing()) {
        cellEditor.textarea?.focus();
        cellEditor.restoreSelection(selection);
      }
      this.addCustomFont(name, url);
      this.setFont({ name, url });
    });
    ui.openDialog(dialog.container, { width: 400 });
    dialog.init();
  },

  /** For the pointer; the key does the same. */
  addDeleteButton(menu: qzPopupMenu, item: HTMLTableRowElement, { name, url }: CustomFont): void {
    const remove = (): void => {
      this.removeCustomFont(name, url);
      // The open menu still lists the removed font; the next opening builds the rows anew.
      this.editorUi.hideCurrentMenu();
    };
    item.ariaKeyShortcuts = 'Delete';
    menu.rowKeys.set(item, ({ key }) => {
      if (key === 'Delete') remove();
      // Tells the menu whether the key was used here.
      return key === 'Delete';
    });
    const button = document.createElement('span');
    button.className = 'geMenuItemButton';
    button.title = `${qzResources.get('delete')} (Delete)`;
    button.innerHTML = cross;
    button.addEventListener('pointerup', event => {
      // Keeps the event from the row, whose own action would set the font that is being deleted.
      event.stopPropagation();
      remove();
    });
    item.cells[END].append(button);
  },
});

type Fonts = typeof fonts;
declare module './Menus' {
  interface Menus extends Fonts {}
}
extend(Menus, fonts);

defineMenus(menus => ({
  fontFamily: (menu, parent) => {
    for (const font of menus.getDefaultFonts()) menus.addFontItem(menu, parent, { ...font, label: font.name });
    menu.addSeparator(parent);
    const entries = menus.getCustomFontEntries();
    // `addFontItem` returns the row, which then gets its button. Default fonts have none, as
    // removing works on `customFonts` alone.
    for (const font of entries) menus.addDeleteButton(menu, menus.addFontItem(menu, parent, font), font);
    menu.addSeparator(parent);
    const forget = (): void => menus.setCustomFonts([]);
    // Depends on `customFonts`, not on `entries`, so the list can be emptied even when all of its
    // fonts are hidden as repeats of defaults.
    menu.addItem(qzResources.get('reset'), null, forget, parent, null, menus.customFonts.length > 0);
    menu.addSeparator(parent);
    menu.addItem(`${qzResources.get('custom')}...`, null, () => menus.askForFont(), parent);
  },
}));
