/*
 * Answers what the extended entry of a line says about dashes and arrow ends, as plain numbers
 * read from attributes at each call. The constructor settles which element holds them, and every
 * getter reads that one.
 */
import { qzVsdxUtils } from '../qzVsdxUtils';
import { lineDashPatterns } from '../sheet/styleTypes';

/** What a theme adds to a line in the numbers of ShapeSheets: its dashes and arrows. */
export class LineStyleExt {
  private readonly line: Element;

  constructor(element: Element) {
    // Without a vt:lineEx child the element itself is read.
    this.line = qzVsdxUtils.getDirectChildNamedElements(element, 'vt:lineEx')[0] ?? element;
  }

  private getNumber(name: string, missing = 0): number {
    return qzVsdxUtils.getIntAttr(this.line, name, missing);
  }

  isDashed(): boolean {
    // Patterns 0 and 1 count as solid.
    return this.getNumber('pattern') > 1;
  }

  getLineDashPattern(): readonly number[] | null {
    return lineDashPatterns.get(this.getNumber('pattern')) ?? null;
  }

  getStart(): number {
    return this.getNumber('start');
  }

  getEnd(): number {
    return this.getNumber('end');
  }

  getStartSize(): number {
    return this.getNumber('startSize', 2);
  }

  getEndSize(): number {
    return this.getNumber('endSize', 2);
  }
}
