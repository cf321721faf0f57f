import { extend, feature, wrap } from '../../../core/compose';
import { watchCaret } from '../letterFormats';
import { Toolbar } from '../Toolbar';
import { EditorUi } from './EditorUi';

/** Items that the toolbar doesn't show at the moment. */
interface HiddenItems {
  elements: Element[];
  fontItems: Pick<Toolbar, 'fontMenu' | 'sizeMenu' | 'textToggles'>;
}

const toolbar = feature<EditorUi>()({
  createToolbar(container: HTMLElement): Toolbar {
    return new Toolbar(this, container);
  },

  /** Shows the commands for the text of a label while one is edited, and those of the diagram otherwise. */
  updateToolbarItems(): void {
    const { toolbar } = this;
    const isText = this.editor.graph.cellEditor.isContentEditing();
    if (!toolbar || isText === this.hasTextToolbar) return;
    const elements = [...toolbar.container.children].filter(element => !toolbar.staticElements.includes(element));
    const { fontMenu, sizeMenu, textToggles } = toolbar;
    const fontPlace = this.hiddenToolbarItems ? 0 : (fontMenu?.offsetLeft ?? 0);
    for (const element of elements) element.remove();
    if (this.hiddenToolbarItems) {
      toolbar.container.append(...this.hiddenToolbarItems.elements);
      Object.assign(toolbar, this.hiddenToolbarItems.fontItems);
    } else {
      toolbar.createTextToolbar();
      // Users find the font, and what follows it, where it was before.
      const room = fontPlace - (toolbar.fontMenu?.offsetLeft ?? 0);
      const separator = toolbar.fontMenu?.previousElementSibling as HTMLElement | null;
      if (separator && room > 0) {
        const margin = Number.parseFloat(getComputedStyle(separator).marginLeft) || 0;
        separator.style.marginLeft = `${margin + room}px`;
      }
    }
    this.hasTextToolbar = isText;
    this.hiddenToolbarItems = { elements, fontItems: { fontMenu, sizeMenu, textToggles } };
    // Hidden items don't follow what is typed and formatted meanwhile.
    if (!isText) this.updateToolbarStyles();
  },

  /** Lets the toolbar follow the editing of labels. */
  followLabelEditor(): void {
    const { cellEditor } = this.editor.graph;
    wrap(cellEditor, 'startEditing', previous => (...args) => {
      previous.apply(cellEditor, args);
      this.updateToolbarItems();
      if (cellEditor.isContentEditing()) this.followCaret(cellEditor.textarea!);
    });
    wrap(cellEditor, 'stopEditing', previous => (...args) => {
      previous.apply(cellEditor, args);
      this.updateToolbarItems();
    });
  },

  /** Keeps the font boxes in step with the text at the caret. */
  followCaret(textarea: HTMLElement): void {
    const { graph } = this.editor;
    watchCaret(textarea, () => {
      const element = graph.isEditing() ? graph.getSelectedFontElement() : null;
      if (element) this.toolbar?.showTextFormat(getComputedStyle(element));
    });
  },
});

type ToolbarFeature = typeof toolbar;
declare module './EditorUi' {
  interface EditorUi extends ToolbarFeature {
    /** Items of the toolbar keep closer together. */
    compactUi: boolean;
    hasTextToolbar: boolean;
    hiddenToolbarItems: HiddenItems | null;
  }
}
extend(EditorUi, toolbar);
Object.assign(EditorUi.prototype, { compactUi: true, hasTextToolbar: false, hiddenToolbarItems: null });
