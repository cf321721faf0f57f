/*
 * Offers a colour row for each plain colour found in those rules of an embedded SVG's style sheets
 * whose selector matches the pattern in the cell's editableCssRules style. The image is decoded
 * and parsed, and the text of each style element becomes a list of live rule objects. The rows
 * keep hold of these rules, their style element and the parsed document, so picking a colour
 * changes the rule, rewrites the element's text and stores the whole picture again as the image
 * style. The container stays hidden unless at least one row is added.
 */
import { extend, feature } from '../../../core/compose';
import { transaction } from '../../../core/model/transaction';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { StyleFormatPanel } from './StyleFormatPanel';

/** The colours of a rule that can be changed, and the resource key of each. */
const colorProperties: [property: string, label: string][] = [
  ['fill', 'fill'],
  ['stroke', 'line'],
  ['stop-color', 'gradient'],
];

/**
 * The alpha part is matched but not captured, so "rgba(255, 0, 0, 0.5)" also gives "#ff0000".
 * Colour names and percentages do not match.
 */
const rgb = /^rgba?\(\s*(\d+)\s*,\s*(\d+)\s*,\s*(\d+)\s*(?:,[^)]*)?\)$/;

/** "rgb(255, 0, 0)" as "#ff0000"; anything else is shown as no colour. */
function toHex(value: string): string | null {
  const parts = rgb.exec(value.trim())?.slice(1);
  // Padding keeps two digits for each part: 10 becomes "0a", not "a".
  return parts ? `#${parts.map(part => Number(part).toString(16).padStart(2, '0')).join('')}` : null;
}

/**
 * atob gives one character per byte, so the bytes are collected first and then read as UTF-8;
 * otherwise letters beyond ASCII would fall apart.
 */
const decode = (data: string): string =>
  new TextDecoder().decode(Uint8Array.from(atob(data), character => character.charCodeAt(0)));
/**
 * btoa throws on characters above 255, so the text is turned into UTF-8 bytes before it is
 * encoded.
 */
const encode = (text: string): string =>
  btoa(Array.from(new TextEncoder().encode(text), byte => String.fromCharCode(byte)).join(''));

/** Colours of an SVG picture that says which rules of its style sheet may be changed. */
const svgStyles = feature<StyleFormatPanel>()({
  addSvgStyles(container: HTMLElement): HTMLElement {
    const { style } = this.selection;
    container.hidden = true;
    if (style.editableCssRules == null) return container;
    try {
      // A pattern that is no valid expression throws here and ends in the catch below, like data
      // that is not base64.
      const expression = new RegExp(style.editableCssRules);
      const image = String(style.image);
      const svg = qzUtils.parseXml(decode(image.slice(image.indexOf(',') + 1)));
      for (const element of svg.getElementsByTagName('style')) {
        // All rows of one style element share this array, so writing one colour keeps the colours
        // changed earlier through the other rows.
        const rules = this.getCssRules(element.textContent ?? '');
        for (const index of rules.keys())
          this.addSvgRule(container, rules[index], svg, element, rules, index, expression);
      }
    } catch {
      // A damaged picture has nothing to offer.
      container.replaceChildren();
      container.hidden = true;
    }
    return container;
  },

  addSvgRule(
    container: HTMLElement,
    rule: CSSRule,
    svg: Document,
    styleElement: Element,
    rules: CSSRule[],
    _index: number,
    expression: RegExp,
  ): void {
    if (!(rule instanceof CSSStyleRule) || !expression.test(rule.selectorText)) return;
    for (const [property, label] of colorProperties) {
      const value = rule.style.getPropertyValue(property).trim();
      // A url(...) value points to something like a gradient and has no single colour to pick.
      if (value === '' || value.startsWith('url(')) continue;
      // The rule is read anew on each call, so the row shows a colour that was set after it was
      // built.
      const getColor = (): string | null => toHex(rule.style.getPropertyValue(property));
      const setColor = (color: string): void => {
        rule.style.setProperty(property, color);
        // The text is written from all rules of the element, including those that have no row,
        // since it replaces the old text completely.
        styleElement.textContent = rules.map(({ cssText }) => `${cssText} `).join('');
        this.replaceImage(svg);
      };
      const text = `${qzResources.get(label)} ${rule.selectorText}`;
      container.append(this.createColorOption(text, getColor, setColor, '#ffffff'));
      container.hidden = false;
    }
  },

  /** The rules of a style sheet, which applies to nothing. */
  getCssRules(css: string): CSSRule[] {
    const sheet = new CSSStyleSheet();
    sheet.replaceSync(css);
    return [...sheet.cssRules];
  },

  replaceImage(svg: Document): void {
    const { graph } = this.editorUi.editor;
    // The prefix does not mention base64, but the data after the comma is, and addSvgStyles
    // decodes whatever follows the first comma in the same way.
    const image = `data:image/svg+xml,${encode(qzUtils.getXml(svg.documentElement))}`;
    transaction(graph.model, () => graph.setCellStyles('image', image, this.getCells()));
  },
});

type SvgStyles = typeof svgStyles;
declare module './StyleFormatPanel' {
  interface StyleFormatPanel extends SvgStyles {}
}
extend(StyleFormatPanel, svgStyles);
