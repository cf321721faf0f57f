import type { qzAbstractCanvas2D } from '../../canvas/qzAbstractCanvas2D';
import type { qzPoint } from '../../util/qzPoint';
import type { qzRectangle } from '../../util/qzRectangle';
import type { qzCellState } from '../../view/qzCellState';
import { qzShape } from '../qzShape';

/** The label of a cell. */
export class qzText extends qzShape {
  value: string | Element | null = null;
  align!: string;
  valign!: string;
  color!: string;
  family!: string;
  size!: number;
  fontStyle!: number;
  spacing!: number;
  spacingTop!: number;
  spacingRight!: number;
  spacingBottom!: number;
  spacingLeft!: number;
  horizontal!: boolean;
  background!: string | null;
  border!: string | null;
  wrap!: boolean;
  clipped!: boolean;
  overflow!: string;
  labelPadding!: number;
  textDirection!: string;
  margin!: qzPoint;
  lastValue: string | Element | null = null;
  unrotatedBoundingBox: qzRectangle | null = null;
  enableBoundingBox!: boolean;
}

export interface qzText {
  paint(canvas: qzAbstractCanvas2D, update?: boolean): void;
  redraw(): void;
  apply(state: qzCellState): void;
  getContentNode(): Element | null;
  getSpacing(noBase?: boolean, margin?: qzPoint | null): qzPoint;
  getActualTextDirection(): string | null;
  getTextRotation(): number;
  isPaintBoundsInverted(): boolean;
  updateBoundingBox(): void;
}
