import { formulaMargin } from '../../../editor/graph/labels/typesetFormulas';

/** Belongs into each document in which formulas of labels are typeset. */
export function addFormulaSpacing({ head }: Document): void {
  const style = head.ownerDocument.createElement('style');
  style.id = 'kestle-formula-spacing';
  style.textContent = `foreignObject mjx-container[display="true"] { margin: ${formulaMargin} !important; }`;
  head.append(style);
}
