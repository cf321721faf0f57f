/*
 * Collects a paper size, a background colour and a background image, and applies them to the graph
 * together. The three fields start with the graph's present values and take up the user's choices
 * through callbacks, while the graph stays untouched. Applying compares them with the graph and
 * executes a single change on the model, or none if everything is as before.
 */
import type { qzImage } from '../../core/util/qzImage';
import type { qzRectangle } from '../../core/util/qzRectangle';
import { qzResources } from '../../core/util/qzResources';
import { ChangePageSetup } from './ChangePageSetup';
import { addDialogRow, createDialogButtons, createDialogTitle } from './dialogParts';
import type { EditorUi } from './EditorUi';
import { PageFormatPanel } from './PageFormatPanel';
import { getPageFormats, type PageFormat } from './pageFormats';
import { showColor } from './showColor';

/** Sets the paper size and what lies behind the diagram, in one step of the history. */
export class PageSetupDialog {
  static getFormats(): PageFormat[] {
    return getPageFormats();
  }

  static addPageFormatPanel(
    div: HTMLElement,
    namePostfix: string,
    pageFormat: qzRectangle,
    pageFormatListener?: ((pageFormat: qzRectangle) => void) | null,
  ): PageFormatPanel {
    return new PageFormatPanel(div, namePostfix, pageFormat, pageFormatListener);
  }

  readonly container = document.createElement('div');
  private pageFormat: qzRectangle;
  private color: string | null;
  private image: qzImage | null;

  constructor(private readonly editorUi: EditorUi) {
    const { graph } = editorUi.editor;
    this.pageFormat = graph.pageFormat;
    this.color = graph.background;
    this.image = graph.backgroundImage;
    this.container.className = 'gePageSetupDialog';
    this.container.append(createDialogTitle(qzResources.get('pageSetup')));

    // The panel reports changes only, so the field has to hold the graph's size beforehand.
    PageSetupDialog.addPageFormatPanel(this.addRow('paperSize'), 'pagesetupdialog', this.pageFormat, format => {
      this.pageFormat = format;
    });
    this.addColor('backgroundColor');
    this.addImage(this.addRow('backgroundImage'));
    this.container.append(createDialogButtons(editorUi, qzResources.get('apply'), () => this.apply()));
  }

  private addRow(key: string): HTMLElement {
    return addDialogRow(this.container, qzResources.get(key));
  }

  private addColor(key: string): void {
    const button = document.createElement('button');
    button.className = 'geColorBtn';
    button.ariaLabel = qzResources.get(key);
    // Reads the field at each call, so the same function serves for the first display and after a
    // pick.
    const show = (): void => showColor(button, this.color);
    button.addEventListener('click', () =>
      this.editorUi.pickColor(this.color ?? 'none', color => {
        // The picker speaks of "none" where the field has null, so the value is translated in both
        // directions.
        this.color = color === 'none' ? null : color;
        show();
      }),
    );
    show();
    this.addRow(key).append(button);
  }

  private addImage(row: HTMLElement): void {
    const button = document.createElement('button');
    button.className = 'geBtn';
    const show = (): void => {
      button.textContent = qzResources.get(this.image ? 'change' : 'choose');
    };
    button.addEventListener('click', () =>
      this.editorUi.showBackgroundImageDialog((image, failed) => {
        // A failed choice keeps the image there was. Null without a failure clears it, and the
        // button offers to choose one again.
        if (!failed) this.image = image;
        show();
      }, this.image),
    );
    show();
    row.append(button);
  }

  private apply(): void {
    const { graph } = this.editorUi.editor;
    const change = new ChangePageSetup(this.editorUi, this.color, this.image, this.pageFormat);
    // Both flags must be set before the change is executed. Images are compared by identity, so a
    // new object counts as a change even if it looks the same.
    change.ignoreColor = this.color === graph.background;
    change.ignoreImage = this.image === graph.backgroundImage;
    const { width, height } = graph.pageFormat;
    // Compares the numbers because the panel hands over new rectangles: switching to landscape and
    // back gives another object of the same size, which alone should add no step to the history.
    const isSamePaper = width === this.pageFormat.width && height === this.pageFormat.height;
    if (!change.ignoreColor || !change.ignoreImage || !isSamePaper) graph.model.execute(change);
  }
}
