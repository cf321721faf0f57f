/*
 * Turns the text of a document's object into a cell label, plain or markup, and turns the runs of
 * that text into style tokens. The functions are mixed into LucidConverter at the end, so they
 * hand results on through its fields. convertText leaves isLastLblHTML behind, and mapFontFamily
 * leaves gFontFamilyStyle, which getFontFamily and getLabelStyle read afterwards. Both fields
 * describe the last call only, so they have to be read before the next object is converted.
 */
import { extend, feature } from '../../../core/compose';
import { fix1Digit, isObject, type Properties, type Run, toStyleValue } from '../lucidTypes';
import { LucidConverter } from './LucidConverter';

/**
 * An empty string in t counts as no text, so the search goes on to the next place.
 */
const hasText = (holder: unknown): holder is Properties => isObject(holder) && !!holder['t'];

/** The text of an object, wherever its class keeps it. */
function findText(properties: Properties): Properties | null {
  const { Text, Value, Lane_0, State, Note, Title, TextAreas, t0 } = properties;
  let found = [Text, Value, Lane_0].find(hasText) ?? null;
  // Only the first of these three that is present gets a look. If it is an object without text,
  // the object's own t is passed over too, and TextAreas or t0 comes next.
  const other = found ? null : (State ?? Note ?? Title);
  if (hasText(other)) return other;
  if (!other && hasText(properties)) found = properties;
  if (found) return found;
  const last = TextAreas ? TextAreas.Text?.Value : t0;
  return hasText(last) ? last : null;
}

const escapeText = (text: string): string => text.replaceAll('<', '&lt;').replaceAll('>', '&gt;');

const texts = feature<LucidConverter>()({
  /** The label of an object. Whether it is markup is kept for the steps that set the label's style. */
  convertText(properties: Properties, forceHTML = false): string {
    // Reset first, so that an object without text doesn't keep the flag of the label before it.
    this.isLastLblHTML = false;
    const holder = findText(properties);
    if (!holder) return '';
    // One character replaces one character, so the offsets s and e of the runs still fit.
    const text = String(holder['t']).replaceAll('\u2028', '\n');
    const runs: Run[] = Array.isArray(holder['m']) ? holder['m'] : [];
    if (text.includes('   ')) this.hasUnknownShapes = true;
    // Runs that cover the whole text can become cell styles; one that covers a part needs markup.
    // In "ab" a bold run from 0 to 1 ends before 2, so it does. The three names listed need it
    // whatever they cover.
    this.isLastLblHTML =
      forceHTML ||
      runs.some(({ n, s = 0, e }) => s > 0 || (e !== undefined && e < text.length) || ['t', 'ac', 'lk'].includes(n));
    if (!this.isLastLblHTML) return escapeText(text);
    // A label that can't be built as markup still keeps its words; isLastLblHTML stays true then.
    try {
      return this.convertTxt2Html(text, runs, properties);
    } catch (error) {
      console.warn(error);
      return escapeText(text);
    }
  },

  /** The runs of the text that is the label. */
  getTextM(properties: Properties): Run[] {
    const { Text, TextAreas, m, Title, State, Note } = properties;
    let runs = m ?? Title?.m ?? State?.m ?? Note?.m;
    // Text, or else TextAreas, overrules the runs found above, even when it has none.
    if (Text) runs = Text.m;
    else if (TextAreas) runs = TextAreas.Text?.Value?.m;
    return Array.isArray(runs) ? runs : [];
  },

  // Takes the first run of that name with a truthy value, wherever in the text it applies. A value
  // of 0 or an empty string counts as missing.
  findRun(properties: Properties, name: string): any {
    return this.getTextM(properties).find(({ n, v }) => n === name && v)?.v;
  },

  /** Gives the declaration for markup, and keeps the tokens for styles. */
  mapFontFamily(font: unknown): string {
    // Emptied first, so that the returns without a font don't leave the tokens of an earlier one.
    this.gFontFamilyStyle = '';
    const mapping = this.advImpConfig?.fontMapping;
    // Only own keys count; a font called "constructor" must not find what the object inherits.
    if (mapping && typeof font === 'string' && Object.hasOwn(mapping, font)) {
      const entry = mapping[font];
      this.gFontFamilyStyle = Object.entries(entry)
        .map(([key, value]) => `${key}=${value};`)
        .join('');
      return entry['fontFamily'] ? `font-family: ${entry['fontFamily']};` : '';
    }
    if (typeof font !== 'string' || !font || font === this.defaultLucidFont) return '';
    // These characters could end the attribute, the tag or the style token that the name is put
    // into.
    const family = font.replace(/["'<>&;]/g, '');
    this.gFontFamilyStyle = `fontFamily=${family};`;
    return `font-family: ${family};`;
  },

  getFontSize(properties: Properties): string {
    const size = Number(this.findRun(properties, 's'));
    // With a scale of 0.75 a size of 15 becomes 11.25 and is written as 11.3. A missing size gives
    // NaN, and so the default.
    return `fontSize=${size ? fix1Digit(size * this.scale) : this.defaultFontSize};`;
  },

  getFontFamily(properties: Properties): string {
    // Called for the tokens it leaves in gFontFamilyStyle; the returned declaration isn't needed.
    this.mapFontFamily(this.findRun(properties, 'f') ?? properties['Font']);
    return this.gFontFamilyStyle;
  },

  /** Black text follows the appearance of the editor. */
  toFontColor(color: unknown): string {
    const text = this.getColor(color);
    return text === '#000000' ? 'default' : text;
  },

  getFontColor(properties: Properties): string {
    const color = this.findRun(properties, 'c');
    return color ? `fontColor=${this.toFontColor(color)};` : '';
  },

  getFontStyle(properties: Properties): string {
    return this.getFontStyleString(this.getTextM(properties));
  },

  getFontStyleString(runs: Run[]): string {
    const has = (name: string, value?: string): boolean =>
      runs.some(({ n, v }) => n === name && (value === undefined ? !!v : v === value));
    // The style is a sum of bits, so bold and underlined gives 1 + 4 = 5. Bold counts once even if
    // both runs say it.
    const style = (has('b') || has('fc', 'Bold') ? 1 : 0) + (has('i') ? 2 : 0) + (has('u') ? 4 : 0);
    return style ? `fontStyle=${style};` : '';
  },

  getTextAlignment(properties: Properties): string {
    return this.createStyle('align', this.findRun(properties, 'a'));
  },

  getTextGlobalAlignment(properties: Properties): string {
    return this.createStyle('align', properties['TextAlign']);
  },

  getSpacing(properties: Properties, run: string, key: string): string {
    const value = this.findRun(properties, run);
    // A spacing of 0 gives no token, because findRun passes over it; a value that isn't a number
    // gives 0.
    return value ? `${key}=${fix1Digit((Number(value) || 0) * this.scale)};` : '';
  },

  getTextLeftSpacing(properties: Properties): string {
    return this.getSpacing(properties, 'il', 'spacingLeft');
  },

  getTextRightSpacing(properties: Properties): string {
    return this.getSpacing(properties, 'ir', 'spacingRight');
  },

  getTextTopSpacing(properties: Properties): string {
    return this.getSpacing(properties, 'mt', 'spacingTop');
  },

  getTextBottomSpacing(properties: Properties): string {
    return this.getSpacing(properties, 'mb', 'spacingBottom');
  },

  getTextGlobalSpacing(properties: Properties): string {
    const inset = Number(properties['InsetMargin']);
    return inset > 0 ? `spacing=${fix1Digit(inset * this.scale)};` : '';
  },

  getTextVerticalAlignment(properties: Properties): string {
    const { Text_VAlign: text, Title_VAlign: title, TextVAlign: other } = properties;
    if (typeof text === 'string') return `verticalAlign=${toStyleValue(text)};`;
    if (typeof title === 'string') return `verticalAlign=${toStyleValue(title)};`;
    return this.createStyle('verticalAlign', other, 'middle');
  },

  /** The whole style of a label, for cells that consist of little else. */
  getLabelStyle(properties: Properties, noLblStyle: boolean): string {
    // Without a label style of its own, the cell gets the default size and the font that the last
    // mapFontFamily call left.
    const own = noLblStyle
      ? `overflow=block;blockSpacing=1;html=1;fontSize=${this.defaultFontSize};${this.gFontFamilyStyle}`
      : this.getFontSize(properties) +
        this.getFontFamily(properties) +
        this.getFontColor(properties) +
        this.getFontStyle(properties) +
        this.getTextAlignment(properties) +
        this.getTextLeftSpacing(properties) +
        this.getTextRightSpacing(properties) +
        this.getTextTopSpacing(properties) +
        this.getTextBottomSpacing(properties);
    const shared =
      this.getTextGlobalSpacing(properties) +
      this.getTextVerticalAlignment(properties) +
      this.getTextGlobalAlignment(properties);
    // Cleared once it is used, or the next label without its own style would take over this font.
    this.gFontFamilyStyle = '';
    return `whiteSpace=wrap;${own}${shared}`;
  },
});

type Texts = typeof texts;
/**
 * The merged interface tells only the compiler about the methods; it does nothing at run time, so
 * the extend call has to stay with it.
 */
declare module './LucidConverter' {
  interface LucidConverter extends Texts {}
}
extend(LucidConverter, texts);
