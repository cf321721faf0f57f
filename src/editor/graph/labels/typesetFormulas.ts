/**
 * The room above and below a formula on a line of its own. The typesetter would leave a whole line, as between the
 * paragraphs of a text. In labels that cut wide gaps into lines, and put empty margins around cropped pictures.
 */
export const formulaMargin = '0.2em 0';

/** The typesetter's style sheet draws letters a little stronger, which it cannot do inside of images. */
const letterStroke = '3';

export const strengthen = (drawing: Element): void => {
  for (const letter of drawing.querySelectorAll('[data-c]')) letter.setAttribute('stroke-width', letterStroke);
};

/**
 * Gives the formulas of a label usual elements around them, with the same room. The typesetter's own are taken out of
 * markup before it is drawn as a picture.
 */
export function replaceContainers(label: Element): void {
  for (const container of [...label.querySelectorAll('mjx-container')]) {
    const block = document.createElement('span');
    const isDisplayed = container.getAttribute('display') === 'true';
    if (isDisplayed) block.style.cssText = `display: block; margin: ${formulaMargin}; text-align: center;`;
    block.append(...container.childNodes);
    for (const drawing of block.querySelectorAll<SVGElement>(':scope > svg')) drawing.style.overflow = 'visible';
    strengthen(block);
    container.replaceWith(block);
  }
}
