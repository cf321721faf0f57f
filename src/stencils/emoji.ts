import characters from 'unicode-emoji-json/data-by-emoji.json';
import { drawnShape, each, font, type Pen, registerFamily, stroke, when, write } from '../editor/shapes/drawing';

/** Texts by name: "grinning_face". Null until somebody asks, since to make this table takes 5 ms. */
let emojis: Readonly<Record<string, string>> | null = null;

const JOINER = '\u200d';

/** What follows the name of a person or a hand. A name that ends like another one comes before it. */
const emojiComponents: Readonly<Record<string, string>> = {
  medium_light_skin_tone: '🏼',
  medium_dark_skin_tone: '🏾',
  light_skin_tone: '🏻',
  medium_skin_tone: '🏽',
  dark_skin_tone: '🏿',
  red_hair: `${JOINER}🦰`,
  curly_hair: `${JOINER}🦱`,
  white_hair: `${JOINER}🦳`,
  bald: `${JOINER}🦲`,
};

/** Asks for the colored picture of a character. A tone does so, too, and has to follow the character at once. */
const PICTURE = '\ufe0f';
/** The length of a first character: a person's, who may have a job or do something in the rest of the text. */
const FIRST = 2;

/** The share of its box that an emoji is high. */
const SIZE = 0.8;

const getText = ({ shape, values }: Pen): string | null => (shape as qzShapeEmoji).getUnicodeText(values['emoji']);

/** An emoji as large as the shape, by the name that the style gives. */
export class qzShapeEmoji extends drawnShape({
  defaults: { emoji: 'slightly_smiling_face' },
  paint: [
    each(
      ({ lengths: { w, h } }) => [{ size: SIZE * Math.min(w, h) }],
      font('size', '#000000'),
      // Emojis hang below the middle of their line.
      write(pen => getText(pen) ?? '', '(0.5w, 0.5h − 0.1size)'),
    ),
    // An unknown name leaves a frame that can be seen and selected.
    when(pen => getText(pen) === null, stroke('rect(0, 0, w, h)')),
  ],
}) {
  static readonly EMOJI_NAME = 'emoji';

  emojiComponents!: Readonly<Record<string, string>>;

  get emojis(): Readonly<Record<string, string>> {
    emojis ??= Object.fromEntries(Object.entries(characters).map(([text, { slug }]) => [slug, text]));
    return emojis;
  }

  set emojis(table: Readonly<Record<string, string>>) {
    emojis = table;
  }

  /** Null for an unknown name. */
  getUnicodeText(name: string): string | null {
    if (name === '') return '';
    if (Object.hasOwn(this.emojis, name)) return this.emojis[name];
    const component = Object.keys(this.emojiComponents).find(key => name.length > key.length && name.endsWith(key));
    if (!component) return null;
    const base = this.getUnicodeText(name.slice(0, -component.length - 1));
    const addition = this.emojiComponents[component];
    if (base === null) return null;
    if (component.indexOf('tone') <= 0) return base + addition;
    const [first, rest] = [base.slice(0, FIRST), base.slice(FIRST)];
    return first.replace(PICTURE, '') + addition + (rest.startsWith(PICTURE) ? rest.slice(1) : rest);
  }
}
qzShapeEmoji.prototype.emojiComponents = emojiComponents;

registerFamily('qzgraph.emoji', { emoji: qzShapeEmoji });
