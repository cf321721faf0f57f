import { extend, feature } from '../../core/compose';
import { qzEventObject } from '../../core/util/qzEventObject';
import type { TagsDialog } from '../../editor/graph/structure/tagsDialog';
import { EditorUi } from '../../editor/ui/EditorUi';
import { atStart } from '../../editor/ui/EditorUi/startSteps';

/** The lists above the toolbar, of which one is open at a time. */
const popups = feature<EditorUi>()({
  /** Shows the tags above the button that was clicked, or closes them. */
  toggleTagsDialog(button: HTMLElement, event: Event): void {
    event.preventDefault();
    event.stopPropagation();
    if (this.tagsDialog) {
      this.closeTagsDialog();
      return;
    }
    this.tagsComponent ??= this.editor.graph.createTagsDialog(() => this.tagsDialog !== null);
    const { div } = this.tagsComponent;
    // In windows the list fills its surroundings; here it is as large as it needs to be.
    Object.assign((div.firstElementChild as HTMLElement).style, { position: 'static', padding: '0' });
    div.classList.add('geLayersDialog', 'geTagsPopup');
    div.style.left = `${button.getBoundingClientRect().left}px`;
    div.style.bottom = `${window.innerHeight - this.chromelessToolbar!.getBoundingClientRect().top + 4}px`;
    // Not as a pointer: a lifted finger leaves as one
    div.onmouseleave = () => this.closeTagsDialog();
    document.body.append(div);
    this.tagsDialog = div;
    this.tagsComponent.refresh();
    this.editor.fireEvent(new qzEventObject('tagsDialogShown'));
  },

  closeTagsDialog(): void {
    this.tagsDialog?.remove();
    this.tagsDialog = null;
  },

  closeLayersDialog(): void {
    this.layersDialog?.remove();
    this.layersDialog = null;
  },

  keepOnePopup(): void {
    const { editor } = this;
    const [closeTags, closeLayers] = [() => this.closeTagsDialog(), () => this.closeLayersDialog()];
    editor.addListener('tagsDialogShown', closeLayers);
    editor.addListener('layersDialogShown', closeTags);
    for (const close of [closeTags, closeLayers]) {
      editor.addListener('pageSelected', close);
      editor.graph.container?.addEventListener('pointerdown', close);
    }
  },
});

type Popups = typeof popups;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Popups {
    /** Made once and shown again. */
    tagsComponent: TagsDialog | null;
    /** The list while it is open. */
    tagsDialog: HTMLElement | null;
  }
}
extend(EditorUi, popups);
Object.assign(EditorUi.prototype, { tagsComponent: null, tagsDialog: null });

atStart({
  run: ui => {
    if (ui.editor.isChromelessView()) ui.keepOnePopup();
  },
});
