import { qzResources } from '../../../core/util/qzResources';
import { BaseFormatPanel } from '../BaseFormatPanel';

/** A button that shows whether what it switches is on. */
export interface ToggleButton extends HTMLElement {
  setEnabled(value: boolean): void;
}

/**
 * The labels of the selected cells. While one is edited, size, colour and paragraphs are those of the text at its
 * cursor, and the panel follows that.
 */
export class TextFormatPanel extends BaseFormatPanel {
  /** The label is being edited with its formats. */
  readonly isRichText = this.editorUi.editor.graph.cellEditor.isContentEditing();
  /** The buttons that switch a format of the text, by its name. */
  readonly toggles = new Map<string, ToggleButton>();

  override init(): void {
    this.container.append(this.addFont(this.createPanel()));
    if (this.isRichText) {
      this.addTextTables();
      this.addTextBlock();
      this.followTextCursor();
      return;
    }
    this.container.append(this.addLabelOptions(this.createPanel()));
    this.container.append(this.addSpacing(this.createPanel()));
    this.container.append(this.createRelativeOption(qzResources.get('textOpacity'), 'textOpacity'));
  }

  setPressed(name: string, isPressed: boolean): void {
    const button = this.toggles.get(name);
    if (button) button.ariaPressed = String(isPressed);
  }
}
