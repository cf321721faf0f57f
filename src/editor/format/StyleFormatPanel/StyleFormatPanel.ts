/*
 * Lays out the sections for the selected cells. The selection state decides which are built, while
 * operations and common properties are added in any case, after the others.
 */
import { qzResources } from '../../../core/util/qzResources';
import { Graph } from '../../graph';
import { BaseFormatPanel } from '../BaseFormatPanel';
import type { ColorScheme } from './colorSchemes';

/** The look of the selected cells. */
export class StyleFormatPanel extends BaseFormatPanel {
  /** Pairs of colours that suit each other; without any, the section is left out. */
  defaultColorSchemes!: ColorScheme[];

  override init(): void {
    const { cells, vertices, edges, style, containsLabel, containsImage, fill, lineJumps } = this.selection;
    const isImage = style.shape === 'image';
    // With containsLabel set, only the last two calls of this method remain.
    if (cells.length > 0 && !containsLabel) {
      if (this.defaultColorSchemes.length > 0 && !isImage) this.addSection(this.addStyles);
      if (containsImage && vertices.length === 1 && isImage && String(style.image).startsWith('data:image/svg+xml;')) {
        this.addSection(this.addSvgStyles);
      }
      if (fill) this.addSection(this.addFill);
      this.addSection(this.addStroke);
      // Needs edges alone: one vertex among three edges leaves the section out.
      if (Graph.lineJumpsEnabled && edges.length > 0 && vertices.length === 0 && lineJumps) {
        this.addSection(this.addLineJumps);
      }
      this.container.append(this.createRelativeOption(qzResources.get('opacity'), 'opacity'));
      this.addSection(this.addEffects);
    }
    this.addOperations();
    this.addCommonProperties();
  }

  private addSection(build: (this: this, container: HTMLElement) => HTMLElement): void {
    // Builders arrive as bare method references, so call has to supply this. What they return is
    // appended, not necessarily the panel they were given.
    this.container.append(build.call(this, this.createPanel()));
  }
}
