/*
 * Puts the graph's tags panel into a floating window and refreshes it when the window is shown.
 * Adding goes through a small text dialog, whose tags are given to the selected cells or, with
 * nothing selected, join the list that the panel handed over.
 */
import { qzEvent } from '../../core/util/qzEvent';
import { qzResources } from '../../core/util/qzResources';
import { readTypedTags } from '../graph/structure/typedTags';
import type { EditorUi } from '../ui/EditorUi';
import { FilenameDialog } from '../ui/FilenameDialog';
import { ToolWindow } from './ToolWindow';

/** The tags of the diagram: shown and hidden, and given to the selected shapes. */
export class TagsWindow extends ToolWindow {
  constructor(editorUi: EditorUi, x: number, y: number, width: number, height: number) {
    super(editorUi, qzResources.get('tags'), x, y, width, height, { minimumSize: [212, 120] });
    const isVisible = (): boolean => this.window.isVisible();
    const tags = editorUi.editor.graph.createTagsDialog(isVisible, false, (all, update) => this.addTags(all, update));
    this.content.append(tags.div);
    this.window.addListener(qzEvent.SHOW, () => tags.refresh());
    this.leaveKeysToCanvas();
  }

  private addTags(allTags: string[], update: () => void): void {
    const { graph } = this.editorUi.editor;
    // In a disabled graph the request ends here, before a dialog opens.
    if (!graph.isEnabled()) return;
    const add = (text: string): void => {
      const tags = readTypedTags(text);
      if (graph.isSelectionEmpty()) {
        // Extends the caller's array in place, without duplicates: with a in it, the tags a and b
        // add only b.
        for (const tag of tags) if (!allTags.includes(tag)) allTags.push(tag);
      } else {
        graph.addTagsForCells(graph.getSelectionCells(), tags);
      }
      update();
    };
    const label = qzResources.get('tagsWithSpaces');
    const dialog = new FilenameDialog(this.editorUi, '', qzResources.get('add'), add, label);
    this.editorUi.openDialog(dialog.container, { width: 320, height: 80 });
    dialog.init();
  }
}
