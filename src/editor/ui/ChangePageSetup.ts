import type { qzImage } from '../../core/util/qzImage';
import type { qzRectangle } from '../../core/util/qzRectangle';
import type { EditorUi } from './EditorUi';

/**
 * An undoable change of what lies behind the diagram. Each value is exchanged for the present one, so that the same
 * call undoes and redoes it. A colour and an image may be null; a null format or scale leaves the present one.
 */
export class ChangePageSetup {
  previousColor: string | null;
  previousImage: qzImage | null;
  previousFormat: qzRectangle | null;
  previousPageScale: number | null;
  ignoreColor = false;
  ignoreImage = false;
  /** The state that the next execution applies; absent to leave it. */
  foldingEnabled: boolean | null = null;

  constructor(
    public ui: EditorUi,
    public color: string | null = null,
    public image: qzImage | null = null,
    public format: qzRectangle | null = null,
    public pageScale: number | null = null,
  ) {
    this.previousColor = color;
    this.previousImage = image;
    this.previousFormat = format;
    this.previousPageScale = pageScale;
  }

  execute(): void {
    const { ui } = this;
    const { graph } = ui.editor;

    if (!this.ignoreColor) {
      this.color = this.previousColor;
      const present = graph.background;
      ui.setBackgroundColor(this.previousColor);
      this.previousColor = present;
    }

    if (!this.ignoreImage) {
      this.image = this.previousImage;
      const present = graph.backgroundImage;
      ui.setBackgroundImage(this.previousImage);
      this.previousImage = present;
    }

    if (this.previousFormat) {
      this.format = this.previousFormat;
      const present = graph.pageFormat;
      if (this.format.width !== present.width || this.format.height !== present.height) {
        ui.setPageFormat(this.format);
        this.previousFormat = present;
      }
    }

    if (this.foldingEnabled != null && this.foldingEnabled !== graph.foldingEnabled) {
      ui.setFoldingEnabled(this.foldingEnabled);
      this.foldingEnabled = !this.foldingEnabled;
    }

    if (this.previousPageScale != null && this.previousPageScale !== graph.pageScale) {
      const present = graph.pageScale;
      ui.setPageScale(this.previousPageScale);
      this.previousPageScale = present;
    }
  }
}
