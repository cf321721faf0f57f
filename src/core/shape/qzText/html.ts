import { qzSvgCanvas2D } from '../../canvas/qzSvgCanvas2D';
import { isVertical, isWrapped } from '../../canvas/qzSvgCanvas2D/labelCss';
import { extend, feature } from '../../compose';
import { labelMarkup } from '../../util/labelMarkup';
import { qzConstants } from '../../util/qzConstants';
import { qzUtils } from '../../util/qzUtils';
import { qzText } from './qzText';

/** Labels as HTML: their markup, and how a label is shown whose node is an element of the page instead of SVG. */
const html = feature<qzText>()({
  /** Markup for a label's text: every line feed starts a line, also at the end, where HTML would drop it. */
  prepareHtml(value: string): string {
    const lines = qzUtils.replaceTrailingNewlines(value, '<div><br></div>');
    const markup = this.replaceLinefeeds ? lines.replace(/\r?\n/g, '<br/>') : lines;
    // The innermost element has the background, so the padding takes an element inside it.
    return this.labelPadding > 0 ? `<div style="padding: ${this.labelPadding}px;">${markup}</div>` : markup;
  },

  /** The label as markup; plain text is escaped. */
  getHtmlValue(): string {
    if (this.dialect === qzConstants.DIALECT_STRICTHTML) return this.prepareHtml(String(this.value));
    return this.prepareHtml(qzUtils.htmlEntities(this.value, false));
  },

  /** The element that holds the label's content. */
  getContentNode(): HTMLElement | null {
    // Inside SVG the elements stand in a group and its foreign object.
    const inSvg = (this.node as SVGElement | null)?.ownerSVGElement != null;
    let content: Node | null = this.node;
    for (let depth = inSvg ? 5 : 2; depth > 0 && content; depth--) content = content.firstChild;
    return content as HTMLElement | null;
  },

  /** The label's font as CSS. */
  getTextCss(): string {
    const { LINE_HEIGHT, ABSOLUTE_LINE_HEIGHT, FONT_BOLD, FONT_ITALIC, FONT_UNDERLINE, FONT_STRIKETHROUGH } =
      qzConstants;
    const lineHeight = ABSOLUTE_LINE_HEIGHT ? `${this.size * LINE_HEIGHT}px` : LINE_HEIGHT;
    let css =
      `display: inline-block; font-size: ${this.size}px; font-family: ${this.family}; color: ${this.color}; ` +
      `line-height: ${lineHeight}; pointer-events: ${this.pointerEvents ? 'all' : 'none'}; `;
    if (this.fontStyle & FONT_BOLD) css += 'font-weight: bold; ';
    if (this.fontStyle & FONT_ITALIC) css += 'font-style: italic; ';
    const lines = [
      this.fontStyle & FONT_UNDERLINE && 'underline',
      this.fontStyle & FONT_STRIKETHROUGH && 'line-through',
    ];
    const decoration = lines.filter(Boolean).join(' ');
    return decoration ? `${css}text-decoration: ${decoration}; ` : css;
  },

  redrawHtmlShape(): void {
    this.redrawHtmlShapeWithCss3();
  },

  /** Styles the three nested elements of the label. Their content is written once for each value. */
  redrawHtmlShapeWithCss3(): void {
    const node = this.node as unknown as HTMLElement;
    const { align, valign, wrap, overflow, clipped, scale, margin } = this;
    const bounds = this.bounds!;
    const w = Math.max(0, Math.round(bounds.width / scale));
    const h = Math.max(0, Math.round(bounds.height / scale));
    const direction = this.getActualTextDirection();
    const writingMode = isVertical(direction) ? `writing-mode: ${direction}; ` : '';
    const position =
      `position: absolute; left: ${Math.round(bounds.x)}px; top: ${Math.round(bounds.y)}px; ` +
      `pointer-events: none; ${writingMode}`;
    const background = this.background && qzUtils.htmlEntities(this.background);
    const border = this.border && qzUtils.htmlEntities(this.border);

    const parts: string[] = [];
    const rotation = this.getTextRotation();
    if (scale !== 1) parts.push(`scale(${scale})`);
    if (rotation !== 0) parts.push(`rotate(${rotation}deg)`);
    if (margin.x !== 0 || margin.y !== 0) parts.push(`translate(${margin.x * 100}%,${margin.y * 100}%)`);
    let transform = parts.length ? `transform-origin: 0 0; transform: ${parts.join(' ')}; ` : '';
    if (overflow === 'block' && valign === qzConstants.ALIGN_MIDDLE) transform += `max-height: ${h + 1}px;`;

    let [outer, middle, inner] = ['', '', ''];
    qzSvgCanvas2D.createCss(
      w + 2,
      h,
      align,
      valign,
      isWrapped(w, h, wrap, direction),
      overflow,
      clipped,
      direction,
      background,
      border,
      position,
      this.getTextCss(),
      scale,
      (_dx, _dy, flex, item, block, hidden) => {
        outer = hidden ? flex : flex + item;
        middle = hidden ? item + transform : `display:inline-block; min-width: 100%; ${transform}`;
        inner = block;
      },
    );
    if (overflow === 'block') middle += 'width: 100%; ';
    if (this.opacity < 100) inner += `opacity: ${this.opacity / 100}; `;

    node.setAttribute('style', outer);
    if (!node.firstChild) {
      const content = qzUtils.isNode(this.value) ? this.value.outerHTML : this.getHtmlValue();
      node.innerHTML = `<div><div>${labelMarkup.sanitize(content)}</div></div>`;
    }
    const middleNode = node.firstChild as HTMLElement;
    const innerNode = middleNode.firstChild as HTMLElement;
    innerNode.setAttribute('style', inner);
    innerNode.dir = direction && !isVertical(direction) ? direction : '';
    middleNode.setAttribute('style', middle);
  },
});

type Html = typeof html;
declare module './qzText' {
  interface qzText extends Html {}
}
extend(qzText, html);
