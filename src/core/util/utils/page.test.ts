/*
 * Checks the parts of `qzUtils` that need a real page, namely measured text and message windows,
 * and the conversion of image addresses. Text is measured with the fonts of the machine, so widths
 * are mostly compared with each other and not with fixed numbers.
 */
import { afterEach, describe, expect, it } from 'vitest';
import { qzUrlConverter } from '../qzUrlConverter';
import { qzUtils } from '../qzUtils';

describe('the size of a text', () => {
  it('follows its font, its markup and the width it may take', () => {
    const plain = qzUtils.getSizeForString('Hello big world', 12, 'Arial');
    expect(plain.width).toBeGreaterThan(60);
    expect(plain.height).toBe(15);
    // The size may also be a text. Twice the font size gives about twice the width; 1.9 leaves
    // room for rounding.
    expect(qzUtils.getSizeForString('Hello big world', '24', 'Arial').width).toBeGreaterThan(plain.width * 1.9);
    expect(qzUtils.getSizeForString('Hello big world', 12, 'Arial', null, 1).width).toBeGreaterThan(plain.width);
    expect(qzUtils.getSizeForString('a<br>b', 12).height).toBe(29);
    // At most 40 wide, each word takes a line of its own. Three lines are 44 high and two are 29,
    // not multiples of the 15 for one.
    expect(qzUtils.getSizeForString('Hello big world', 12, 'Arial', 40)).toMatchObject({ width: 40, height: 44 });
    expect(qzUtils.getSizeForString('')).toMatchObject({ width: 0, height: 0 });
  });

  it('is the same with and without markup', () => {
    // Kerning, ligatures, several scripts, writing from right to left and an emoji: a second way
    // of measuring would most easily differ here.
    const texts = ['AVATAR To Te. Ky', 'fi ffl office, 11.17', 'Шаг первый', '日本語 テスト', 'مرحبا بالعالم', '🙂 ok'];
    const fonts = ['Helvetica', 'Times New Roman', 'Courier New, monospace', "'Missing font', serif", 'Missing font'];
    for (const font of fonts) {
      for (const size of [6, 11, 13.5, 24, 35]) {
        for (const text of texts) {
          const measure = (markup: string, bits: number) => qzUtils.getSizeForString(markup, size, font, null, bits);
          const name = `${text} ${size} ${font}`;
          // The span changes nothing that is visible, so the sizes must be exactly equal. The name
          // tells which of the many combinations failed.
          expect(measure(text, 0), name).toEqual(measure(`<span>${text}</span>`, 0));
          expect(measure(text, 3), name).toEqual(measure(`<span>${text}</span>`, 3));
          for (const tag of ['b', 'i']) {
            const formatted = `<${tag}>${text}</${tag}>`;
            for (const bits of [0, 1, 2]) {
              expect(measure(formatted, bits), `${name} ${tag} ${bits}`).toEqual(
                measure(`<span>${formatted}</span>`, bits),
              );
            }
          }
        }
      }
    }
  });
});

describe('message windows', () => {
  // The second window of the test is never closed and would otherwise stay for later tests.
  afterEach(() => document.querySelector('dialog')?.remove());

  it('show text as text and go when they are closed', async () => {
    // Parsed as markup, this would become an image and its text would be gone.
    const text = '<img src=x onerror="throw 1">';
    qzUtils.popup(text, true);
    expect(document.querySelector('dialog textarea')).toMatchObject({ value: text });
    // The event comes some time after the click, so the test listens first and then waits.
    // Otherwise the next query could still find the old dialog.
    const closed = new Promise(resolve => document.querySelector('dialog')!.addEventListener('close', resolve));
    document.querySelector<HTMLButtonElement>('dialog button:last-child')!.click();
    await closed;

    qzUtils.error(text, 200, false);
    // Without a close button, no label adds to the text of the dialog.
    expect(document.querySelector('dialog')!.textContent).toBe(text);
  });
});

it('makes relative addresses of images absolute and no others', () => {
  const converter = new qzUrlConverter();
  converter.setBaseDomain('https://a.b');
  converter.setBaseUrl('https://a.b/c/');
  // A plain path is added to the base URL, one with a leading slash to the domain.
  expect(converter.convert('img/x.png')).toBe('https://a.b/c/img/x.png');
  expect(converter.convert('/x.png')).toBe('https://a.b/x.png');
  for (const url of ['data:image/png,A', '//c.d/x', 'http://c.d', null]) expect(converter.convert(url)).toBe(url);
});
