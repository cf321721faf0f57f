/** A text of a drawing: its box in inches, and the alignment and number of runs of each paragraph. */
export interface TextBox {
  x: number;
  y: number;
  width: number;
  height: number;
  verticalAlign: string;
  paragraphs: { align: string; runs: number }[];
}

export interface DrawnPage {
  name: string;
  texts: TextBox[];
}

const readValue = (line: string, name: string): string => new RegExp(`[ (]${name}: ([^,)]*)`).exec(line)?.[1] ?? '';

/** What the calls that drew the pages tell, but the pictures don't: names, and the boxes of texts. */
export function readCalls(calls: string): DrawnPage[] {
  const pages: DrawnPage[] = [];
  for (const line of calls.split('\n')) {
    const name = /^\s*(\w+)/.exec(line)?.[1];
    const text = pages.at(-1)?.texts.at(-1);
    if (name === 'startPage') {
      const title = /draw:name: (.*?)(?:, [a-z]+:[a-z-]+: [^,]*)*\)\s*$/.exec(line)?.[1] ?? '';
      pages.push({ name: title, texts: [] });
    } else if (name === 'startTextObject') {
      const [x, y, width, height] = ['x', 'y', 'width', 'height'].map(key =>
        Number.parseFloat(readValue(line, `svg:${key}`)),
      );
      const verticalAlign = readValue(line, 'draw:textarea-vertical-align') || 'top';
      pages.at(-1)?.texts.push({ x, y, width, height, verticalAlign, paragraphs: [] });
    } else if (name === 'openParagraph' || name === 'openListElement') {
      text?.paragraphs.push({ align: readValue(line, 'fo:text-align'), runs: 0 });
    } else if (name === 'openSpan') {
      const paragraph = text?.paragraphs.at(-1);
      if (paragraph) paragraph.runs++;
    }
  }
  return pages;
}
