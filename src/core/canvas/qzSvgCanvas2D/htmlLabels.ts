import { extend, feature } from '../../compose';
import { labelMarkup } from '../../util/labelMarkup';
import { qzConstants } from '../../util/qzConstants';
import { qzPoint } from '../../util/qzPoint';
import { qzUtils } from '../../util/qzUtils';
import type { Flag } from '../qzAbstractCanvas2D';
import { getLabelBox, isVertical, isWrapped } from './labelCss';
import { qzSvgCanvas2D } from './qzSvgCanvas2D';

/** What a viewer must know to show HTML inside SVG. */
const EXTENSIBILITY = 'http://www.w3.org/TR/SVG11/feature#Extensibility';

/** Documents of exports would read it as XML. */
const parseMarkup = (markup: string): NodeListOf<ChildNode> => {
  const element = document.createElement('div');
  element.innerHTML = markup;
  return element.childNodes;
};

const hasMarkup = (text: string): boolean => /[<&]/.test(text);

/** Sets an attribute only when that changes something; null removes it. */
const updateAttribute = (element: Element, name: string, value: string | null): void => {
  if (element.getAttribute(name) === value) return;
  if (value == null) element.removeAttribute(name);
  else element.setAttribute(name, value);
};

/**
 * The side of a foreignObject for one of its label, which is 1 where that is as long as its text. Browsers look in each frame
 * at elements that are closed to the pointer and lie between others, so it is open, but next to nothing in size.
 */
const toThin = (side: number): number => (side > 1 ? side : 0.05);

const round = (value: number): number => Math.round(value * 100) / 100;

/** The place along an axis of a flexible box for an alignment. */
const toFlex = (value: string | null | undefined, start: string, end: string): string =>
  value === start ? 'flex-start' : value === end ? 'flex-end' : 'center';

/** Without it, viewers put the full stop of a Hebrew sentence before its first word. */
function runFromRight(text: Element, align?: string | null): void {
  text.setAttribute('direction', qzConstants.TEXT_DIRECTION_RTL);
  // The start of right-to-left text is its right end.
  if (align === qzConstants.ALIGN_LEFT) text.setAttribute('text-anchor', 'end');
  else if (align === qzConstants.ALIGN_RIGHT) text.removeAttribute('text-anchor');
}

/**
 * Labels as HTML inside SVG: a group with a `foreignObject` that holds three nested `div` elements. The outer
 * one lies at the label's anchor, the second one limits its size, the innermost one carries the font and the
 * content. Exports read this structure again.
 */
const htmlLabels = feature<qzSvgCanvas2D>()({
  text(
    x: number,
    y: number,
    w: number,
    h: number,
    str: string | Node | null,
    align?: string | null,
    valign?: string | null,
    wrap?: Flag,
    format?: string | null,
    overflow?: string | number | null,
    clip?: Flag,
    rotation?: number | null,
    dir?: string | null,
  ): void {
    if (!this.textEnabled || str == null) return;
    const angle = Number(rotation ?? 0);
    if (this.foEnabled && format === 'html') {
      const div = this.createDiv(str);
      if (!div) return;
      if (dir && !isVertical(dir)) div.setAttribute('dir', dir);
      this.addForeignObject(x, y, w, h, str, align, valign, wrap, format, overflow, clip, angle, dir, div, this.root);
      return;
    }
    const { dx, dy } = this.state;
    const text = str instanceof Node ? qzUtils.extractTextWithWhitespace([str]) : String(str);
    this.plainText(x + dx, y + dy, w, h, text, align, valign, wrap, overflow, clip, angle, dir);
  },

  /** The outermost `div` of a label with its content. */
  createDiv(str: string | Node): Element | null {
    const createDiv = (): Element => this.createElement('div', qzConstants.NS_XHTML);
    const outer = createDiv();
    const content = outer.appendChild(createDiv()).appendChild(createDiv());
    if (str instanceof Node) content.appendChild(this.isOnPage() ? str : str.cloneNode(true));
    else if (!hasMarkup(str)) content.textContent = str;
    else if (this.isOnPage()) content.innerHTML = labelMarkup.sanitize(str);
    else content.append(...parseMarkup(labelMarkup.sanitize(str)));
    return outer;
  },

  /** The markup as well-formed XHTML. */
  convertHtml(markup: string): string {
    if (!hasMarkup(markup)) return markup;
    const clean = labelMarkup.sanitize(markup);
    let body: HTMLElement;
    if (this.useDomParser) body = new DOMParser().parseFromString(clean, 'text/html').body;
    else {
      body = document.implementation.createHTMLDocument().body;
      body.innerHTML = clean;
    }
    const xml = new XMLSerializer().serializeToString(body);
    return xml.slice(xml.indexOf('>') + 1, xml.lastIndexOf('</body>'));
  },

  addForeignObject(
    x: number,
    y: number,
    w: number,
    h: number,
    str: string | Node,
    align: string | null | undefined,
    valign: string | null | undefined,
    wrap: Flag,
    format: string | null | undefined,
    overflow: string | number | null | undefined,
    clip: Flag,
    rotation: number,
    dir: string | null | undefined,
    div: Element,
    root: Element,
  ): void {
    const onPage = root.ownerDocument === document;
    const group = this.addTitle(this.createElement('g'));
    const foreignObject = this.createElement('foreignObject');
    this.setCssText(foreignObject, 'overflow: visible; text-align: left;');
    if (this.hasLargeLabels()) {
      if (this.hasPointerEvents) foreignObject.setAttribute('pointer-events', 'none');
      foreignObject.setAttribute('width', '100%');
      foreignObject.setAttribute('height', '100%');
    }
    foreignObject.appendChild(div);
    group.appendChild(foreignObject);
    this.updateTextNodes(x, y, w, h, align, valign, wrap, overflow, clip, rotation, dir, group);

    const alternate = onPage
      ? null
      : this.createAlternateContent(
          foreignObject,
          x,
          y,
          w,
          h,
          str,
          align,
          valign,
          wrap,
          format,
          overflow,
          clip,
          rotation,
        );
    if (alternate) {
      if (dir === qzConstants.TEXT_DIRECTION_RTL) runFromRight(alternate, align);
      foreignObject.setAttribute('requiredFeatures', EXTENSIBILITY);
      const choice = this.createElement('switch');
      choice.append(foreignObject, alternate);
      group.appendChild(choice);
    }
    root.appendChild(group);
  },

  /** Lays an HTML label out again; `node` is the element into which it was painted. */
  updateText(
    x: number,
    y: number,
    w: number,
    h: number,
    align: string | null | undefined,
    valign: string | null | undefined,
    wrap: Flag,
    overflow: string | number | null | undefined,
    clip: Flag,
    rotation: number | null | undefined,
    dir: string | null | undefined,
    node: Element | null,
  ): void {
    const group = node?.firstElementChild;
    if (!group) return;
    this.updateTextNodes(x, y, w, h, align, valign, wrap, overflow, clip, rotation ?? 0, dir, group);
  },

  /** Places the label in its group. The group scales and turns it, so its CSS is in the units of the shape. */
  updateTextNodes(
    x: number,
    y: number,
    w: number,
    h: number,
    align: string | null | undefined,
    valign: string | null | undefined,
    wrap: Flag,
    overflow: string | number | null | undefined,
    clip: Flag,
    rotation: number,
    dir: string | null | undefined,
    group: Element,
  ): void {
    const { state } = this;
    const left = x + state.dx;
    const top = y + state.dy;
    const foreignObject = group.lastElementChild;
    const outer = foreignObject?.firstElementChild;
    const item = outer?.firstElementChild;
    const block = item?.firstElementChild;
    if (!foreignObject || !outer || !item || !block) return;

    // From the outer box: grows by the alignment of the label out of the anchor
    const width = w + this.foreignObjectPadding;
    const wrapped = isWrapped(w, h, wrap, dir);
    const anchor = qzUtils.getAlignmentAsPoint(align, valign);
    const box = getLabelBox(width, h, wrapped, overflow, clip, dir);
    const anchorX = round(left + anchor.x * box.width);
    const anchorY = round(top + anchor.y * box.height);
    const origin = new qzPoint();
    let events = '';
    // Browsers paint no label whose foreignObject is some thousand pixels away from what is in view. In exports it covers
    // the whole drawing; on the screen, all labels would be laid out again whenever that grows.
    if (!this.hasLargeLabels()) {
      // Without pointer events it would take browsers several times as long in each frame. So it is a line of hardly any
      // height instead, and only the text in it is under the pointer.
      origin.x = Math.floor(anchorX);
      origin.y = Math.floor(anchorY);
      const place = { ...origin, width: toThin(box.width), height: toThin(box.height) };
      for (const [name, value] of Object.entries(place)) updateAttribute(foreignObject, name, String(value));
      updateAttribute(foreignObject, 'pointer-events', this.pointerEvents ? null : 'none');
      events = 'pointer-events: none; ';
    }
    const flex = this.getFlexCss(align, valign, dir, anchorX - origin.x, anchorY - origin.y) + events;
    const background = state.fontBackgroundColor && qzUtils.htmlEntities(state.fontBackgroundColor);
    const border = state.fontBorderColor && qzUtils.htmlEntities(state.fontBorderColor);
    qzSvgCanvas2D.createCss(
      width,
      h,
      align,
      valign,
      wrapped,
      overflow,
      clip,
      dir,
      background,
      border,
      flex,
      this.getTextCss(),
      state.scale,
      (_dx, _dy, outerCss, itemCss, blockCss) => {
        this.setCssText(outer, outerCss);
        // Vertical text grows sideways
        const limit = clip && isVertical(dir) ? `max-width: ${box.width}px; ` : '';
        this.setCssText(item, itemCss + limit);
        this.setCssText(block, blockCss);
      },
    );

    let transform = state.transform ?? '';
    if (state.scale !== 1) transform += `scale(${state.scale})`;
    if (rotation) transform += `rotate(${rotation},${round(left)},${round(top)})`;
    updateAttribute(group, 'transform', transform || null);
    updateAttribute(group, 'opacity', state.alpha < 1 ? String(state.alpha) : null);
  },

  /** The CSS that puts the outer element of a label at (left, top) and aligns the text in it. */
  getFlexCss(
    align: string | null | undefined,
    valign: string | null | undefined,
    dir: string | null | undefined,
    left: number,
    top: number,
  ): string {
    const { ALIGN_LEFT, ALIGN_RIGHT, ALIGN_TOP, ALIGN_BOTTOM, TEXT_DIRECTION_RTL } = qzConstants;
    const horizontal = toFlex(align, ALIGN_LEFT, ALIGN_RIGHT);
    const vertical = toFlex(valign, ALIGN_TOP, ALIGN_BOTTOM);
    let [items, content, flow] = [vertical, horizontal, ''];
    if (isVertical(dir)) {
      const fromRight = dir!.endsWith('-rl');
      items = fromRight ? toFlex(align, ALIGN_RIGHT, ALIGN_LEFT) : horizontal;
      content = vertical;
      flow = `writing-mode: ${dir}; `;
    } else if (dir === TEXT_DIRECTION_RTL) {
      // Keeps the start of the box at the left, whichever way the text runs
      flow = 'flex-direction: row-reverse; ';
    }
    // A padding can't be negative
    const above = top < 0 ? `margin-top: ${round(top)}px; ` : '';
    return (
      `display: flex; align-items: unsafe ${items}; justify-content: unsafe ${content}; ${flow}${above}` +
      `padding-top: ${round(Math.max(0, top))}px; margin-left: ${round(left)}px; `
    );
  },

  getTextCss(): string {
    const { state } = this;
    const { ABSOLUTE_LINE_HEIGHT, LINE_HEIGHT, FONT_BOLD, FONT_ITALIC } = qzConstants;
    const lineHeight = ABSOLUTE_LINE_HEIGHT
      ? state.fontSize * LINE_HEIGHT + 'px'
      : LINE_HEIGHT * this.lineHeightCorrection;
    const events = this.pointerEvents ? qzUtils.htmlEntities(this.pointerEventsValue) : 'none';
    let css =
      `display: inline-block; font-size: ${qzUtils.htmlEntities(state.fontSize)}px; ` +
      `font-family: ${qzUtils.parseCssFontFamily(state.fontFamily, true)}; ` +
      `color: ${qzUtils.htmlEntities(state.fontColor)}; line-height: ${qzUtils.htmlEntities(lineHeight)}; ` +
      `pointer-events: ${events}; `;
    if (state.fontStyle & FONT_BOLD) css += 'font-weight: bold; ';
    if (state.fontStyle & FONT_ITALIC) css += 'font-style: italic; ';
    const decoration = this.getTextDecoration();
    if (decoration) css += `text-decoration: ${decoration}; `;
    return css;
  },

  /** What viewers without HTML show in place of a label. It lies in the label's group, which scales it too. */
  createAlternateContent(
    foreignObject: Element,
    x: number,
    y: number,
    w: number,
    h: number,
    str: string | Node,
    align?: string | null,
    valign?: string | null,
    wrap?: Flag,
    format?: string | null,
    overflow?: string | number | null,
    clip?: Flag,
    rotation?: number | null,
  ): Element | null {
    const { state } = this;
    if (this.foAltText == null || !(state.fontSize > 0)) return null;
    const text = this.getAlternateText(
      foreignObject,
      x,
      y,
      w,
      h,
      str,
      align,
      valign,
      wrap,
      format,
      overflow,
      clip,
      rotation,
    );
    if (!text) return null;

    const { ALIGN_LEFT, ALIGN_RIGHT, ALIGN_TOP, ALIGN_BOTTOM } = qzConstants;
    const lines = valign === ALIGN_TOP ? 1 : valign === ALIGN_BOTTOM ? 0 : 0.3;
    const element = this.createElement('text');
    element.setAttribute('x', String(Math.round(x + state.dx)));
    element.setAttribute('y', String(Math.round(y + state.dy + lines * state.fontSize)));
    element.setAttribute('fill', state.fontColor ?? 'black');
    element.setAttribute('font-family', qzUtils.parseCssFontFamily(state.fontFamily));
    element.setAttribute('font-size', Math.round(state.fontSize) + 'px');
    if (align !== ALIGN_LEFT) element.setAttribute('text-anchor', align === ALIGN_RIGHT ? 'end' : 'middle');
    this.updateFontStyle(element);
    element.textContent = text;
    return element;
  },

  /** The text of `createAlternateContent`; exports replace this with the text of the label. */
  getAlternateText(
    _foreignObject: Element,
    _x: number,
    _y: number,
    _w: number,
    _h: number,
    _str: string | Node,
    _align?: string | null,
    _valign?: string | null,
    _wrap?: Flag,
    _format?: string | null,
    _overflow?: string | number | null,
    _clip?: Flag,
    _rotation?: number | null,
  ): string | null {
    return this.foAltText;
  },

  setCssText(element: Element, css: string): void {
    updateAttribute(element, 'style', css);
  },
});

type HtmlLabels = typeof htmlLabels;
declare module './qzSvgCanvas2D' {
  interface qzSvgCanvas2D extends HtmlLabels {}
}
extend(qzSvgCanvas2D, htmlLabels);
