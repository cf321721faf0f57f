/**
 * The room above and below a formula on a line of its own. The typesetter would leave a whole line, as between the
 * paragraphs of a text. In labels that cut wide gaps into lines, and put empty margins around cropped pictures.
 */
export const formulaMargin = '0.2em 0';

/** Belongs into each document in which formulas of labels are typeset. */
export function addFormulaSpacing({ head }: Document): void {
  const style = head.ownerDocument.createElement('style');
  style.id = 'kestle-formula-spacing';
  style.textContent = `foreignObject mjx-container[display="true"] { margin: ${formulaMargin} !important; }`;
  head.append(style);
}
