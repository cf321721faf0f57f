import { qzRectangleShape } from '../../../core/shape/qzRectangleShape';
import type { ShapeNode } from '../../../core/shape/qzShape';

/** The sheet of paper behind a diagram. */
export class PageShape extends qzRectangleShape {
  /** The style sheet gives pages their shadow: a filter would paint the whole page again whenever anything moves. */
  override updateHtmlFilters(_node: ShapeNode): void {}
}
