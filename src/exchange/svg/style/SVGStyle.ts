import type { ISvgElement } from '../ISvgElement';
import { convertSvgStyleToCssStyle } from './cssStyles';
import { convertSvgStyleToKestleStyle, type KestleStyle } from './kestleStyles';

/** Declarations end at a ";" that is neither quoted nor in parentheses, as in the address of a picture. */
const declaration = /(?:[^;"'(]|"[^"]*"|'[^']*'|\([^)]*\)|["'(])+/g;

function parseStyle(text: string): Map<string, string> {
  const styles = new Map<string, string>();
  for (const [entry] of text.matchAll(declaration)) {
    const colon = entry.indexOf(':');
    const name = colon < 0 ? '' : entry.slice(0, colon).trim();
    if (name) styles.set(name, entry.slice(colon + 1).trim());
  }
  return styles;
}

const isWritable = ({ value }: KestleStyle): boolean => !String(value).includes(';');

/** The inline style of an element. Each change goes into its `style` attribute at once, for other readers. */
export class SVGStyle {
  private readonly styles: Map<string, string>;

  constructor(private readonly element: ISvgElement) {
    this.styles = parseStyle(element.getAttribute('style') ?? '');
  }

  getStyle(name: string): string | undefined {
    return this.styles.get(name);
  }

  hasStyle(name: string): boolean {
    return this.styles.has(name);
  }

  getAllStyles(): Map<string, string> {
    return this.styles;
  }

  setStyle(name: string, value: string): void {
    this.styles.set(name, value);
    this.write();
  }

  setStyles(styles: Record<string, string>): void {
    for (const [name, value] of Object.entries(styles)) this.setStyle(name, value);
  }

  removeStyle(name: string): void {
    this.styles.delete(name);
    this.write();
  }

  getKestleStyle(name: string): KestleStyle[] | undefined {
    const value = this.styles.get(name);
    return value === undefined ? undefined : convertSvgStyleToKestleStyle(name, value);
  }

  /** The style text of a cell. What would end an entry too early is left out. */
  getKestleStyles(): string {
    return [...this.styles]
      .flatMap(([name, value]) => convertSvgStyleToKestleStyle(name, value))
      .filter(isWritable)
      .map(({ name, value }) => `${name}=${value}`)
      .join(';');
  }

  /** CSS declarations for the label of a cell. */
  getHtmlStyles(): string {
    const css = new Map<string, string>();
    for (const { name, value } of [...this.styles].flatMap(entry => convertSvgStyleToCssStyle(...entry))) {
      // A text may be translucent, and its colour as well.
      const former = name === 'opacity' ? css.get(name) : undefined;
      css.set(name, former ? String(Number(former) * Number(value)) : value);
    }
    return Array.from(css, ([name, value]) => `${name}: ${value}`).join(';');
  }

  private write(): void {
    const text = Array.from(this.styles, entry => entry.join(':')).join(';');
    if (text) this.element.setAttribute('style', text);
    else this.element.removeAttribute('style');
  }
}
