/** Which colours and styles of its theme a shape uses. */
export class QuickStyleVals {
  constructor(
    private readonly QuickStyleFillColor = 1,
    private readonly QuickStyleFillMatrix = 0,
    private readonly QuickStyleFontColor = 1,
    private readonly QuickStyleFontMatrix = 0,
    private readonly QuickStyleLineColor = 1,
    private readonly QuickStyleLineMatrix = 0,
    private readonly QuickStyleVariation = 0,
  ) {}

  getQuickStyleFillColor(): number {
    return this.QuickStyleFillColor;
  }

  getQuickStyleFillMatrix(): number {
    return this.QuickStyleFillMatrix;
  }

  getQuickStyleFontColor(): number {
    return this.QuickStyleFontColor;
  }

  getQuickStyleFontMatrix(): number {
    return this.QuickStyleFontMatrix;
  }

  getQuickStyleLineColor(): number {
    return this.QuickStyleLineColor;
  }

  getQuickStyleLineMatrix(): number {
    return this.QuickStyleLineMatrix;
  }

  /** Bits: the fill (8), line (4) and text (2) keep off the colour of the background. */
  getQuickStyleVariation(): number {
    return this.QuickStyleVariation;
  }
}
