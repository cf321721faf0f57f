/*
 * Builds one tab of the format panel by appending sections to its container in a fixed order, with
 * the selection recorded at construction deciding which ones appear. The methods that fill the
 * sections come from the sibling modules, which add them with `extend`, so those must have run
 * before `init`.
 */
import { qzResources } from '../../../core/util/qzResources';
import { BaseFormatPanel } from '../BaseFormatPanel';
import { StyleFormatPanel } from '../StyleFormatPanel';

/** Where the selected cells are, how large, and how they belong together. */
export class ArrangePanel extends BaseFormatPanel {
  /** The style functions for texts, which have no tab of their own for them. */
  private stylePanel: StyleFormatPanel | null = null;

  override init(): void {
    const { container } = this;
    const { cells, vertices, edges, containsLabel, row, cell } = this.selection;
    if (cells.length > 0) {
      container.append(this.addLayerOps(this.createPanel()));
      this.addGeometry(container);
      this.addEdgeGeometry(container);
      if (!containsLabel || edges.length === 0) container.append(this.addAngle(this.createPanel()));
      if (!containsLabel) container.append(this.addFlip(this.createPanel()));
      container.append(this.addAlign(this.createPanel()));
      if (vertices.length > 1 && !cell && !row) container.append(this.addDistribute(this.createPanel()));
      container.append(this.addTable(this.createPanel()));
    }
    // Added for an empty selection too; the section hides itself when it gets no content.
    container.append(this.addGroupOps(this.createPanel()));
    if (!containsLabel) return;
    if (cells.length === 1) container.append(this.createTitle(qzResources.get('style')));
    this.stylePanel = new StyleFormatPanel(this.format, this.editorUi, container);
    this.stylePanel.init();
  }

  /**
   * `super.destroy` goes only through this panel's own listeners, so the nested panel has to be
   * ended separately.
   */
  override destroy(): void {
    this.stylePanel?.destroy();
    super.destroy();
  }
}
