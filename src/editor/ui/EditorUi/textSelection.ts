import { extend, feature } from '../../../core/compose';
import { editedText } from '../EditorKeyHandler';
import { EditorUi } from './EditorUi';

/** Dragging in the window must not select its labels and icons as text. */
const textSelection = feature<EditorUi>()({
  /** True where users enter or copy text. */
  isSelectionAllowed(event: Event): boolean {
    const node = event.target as Node;
    const element = node instanceof Element ? node : node.parentElement;
    return !!element?.closest(`input, textarea, select, ${editedText}, .geSelectable, .geHint a`);
  },

  guardTextSelection(): void {
    const guard = (event: Event): void => {
      if (!this.editor.graph.isEditing() && !this.isSelectionAllowed(event)) event.preventDefault();
    };
    this.container.addEventListener('selectstart', guard);
    this.destroyFunctions?.push(() => this.container.removeEventListener('selectstart', guard));
  },
});

type TextSelection = typeof textSelection;
declare module './EditorUi' {
  interface EditorUi extends TextSelection {}
}
extend(EditorUi, textSelection);
