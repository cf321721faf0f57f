import { toBase64 } from '../../../core/io/base64';

/** Where the groups of a text in RTF start and end that begin with a pattern. */
function findGroups(rtf: string, start: RegExp): [start: number, end: number][] {
  return Array.from(rtf.matchAll(start), ({ index }) => {
    const braces = /\\[\\{}]|([{}])/g;
    braces.lastIndex = index;
    let depth = 0;
    for (let match = braces.exec(rtf); match; match = braces.exec(rtf)) {
      if (match[1]) depth += match[1] === '{' ? 1 : -1;
      if (!depth) return [index, braces.lastIndex];
    }
    return [index, rtf.length];
  });
}

/** The data address of a picture, or null for one in a format that browsers don't know. */
function readPicture(group: string): string | null {
  const type = /\\(png|jpeg)blip/.exec(group)?.[1];
  if (!type) return null;
  let own = group.slice(1, -1);
  // Groups within tell about the picture.
  for (let before = ''; before !== own; ) [before, own] = [own, own.replace(/\{[^{}]*\}/g, ' ')];
  const digits = own.replace(/\\[a-z]+-?\d*|\s+/g, '');
  const bytes = new Uint8Array(digits.length >> 1);
  for (let i = 0; i < bytes.length; i++) bytes[i] = Number.parseInt(digits.slice(2 * i, 2 * i + 2), 16);
  return `data:image/${type};base64,${toBase64(bytes)}`;
}

/** The pictures of a text in RTF, without their copies for old programs and those of lists. */
function readPictures(rtf: string): (string | null)[] {
  const left = findGroups(rtf, /\{\\(?:nonshppict|\*\\listpicture)\b/g);
  return findGroups(rtf, /\{\\pict\b/g)
    .filter(([start]) => !left.some(([from, to]) => from < start && start < to))
    .map(([start, end]) => readPicture(rtf.slice(start, end)));
}

/**
 * The markup that is pasted. Word processors name the pictures in it by files that browsers don't read: the same text in
 * RTF holds these pictures, in the same order.
 */
export function getPastedMarkup(data: DataTransfer): string {
  const markup = data.getData('text/html');
  const picture = /(<img\b[^>]*\ssrc=)(["'])file:[^"']*\2/gi;
  const count = markup.match(picture)?.length ?? 0;
  const pictures = count ? readPictures(data.getData('text/rtf')) : [];
  if (!count || pictures.length !== count) return markup;
  let next = 0;
  return markup.replace(picture, (element, start, quote) => {
    const address = pictures[next++];
    return address ? start + quote + address + quote : element;
  });
}
