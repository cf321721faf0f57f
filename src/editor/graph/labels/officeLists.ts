import { PAGE_LOOK } from './inlineStyleSheets';

/** What Word writes on the paragraphs that look like the items of a list, and on the bullet or number in them. */
const ITEM = 'p[style*="mso-list:"]';
const MARKER = '[style*="mso-list:Ignore" i], [style*="mso-list: Ignore" i]';
const LEVEL = /mso-list:[^;]*\blevel(\d+)/;

const NUMBER = /^\W*(\d+|[a-z]+)[.)]/i;
/** How the first item of each kind of numbers begins. */
const KINDS = ['a', 'A', 'i', 'I'];

interface Place {
  level: number;
  list: Element;
}

function createList(document: Document, marker: string): Element {
  const [, first] = NUMBER.exec(marker) ?? [];
  const list = document.createElement(first ? 'ol' : 'ul');
  if (KINDS.includes(first)) list.setAttribute('type', first);
  else if (Number(first) > 1) list.setAttribute('start', first);
  return list;
}

/** With the elements that hold nothing else. */
function removeWithShell(element: Element): void {
  const { parentElement: parent } = element;
  element.remove();
  if (parent?.matches('span') && !parent.hasChildNodes()) removeWithShell(parent);
}

/** Makes lists of the paragraphs that only look so in Word: elsewhere their bullets are signs of the text, before blanks. */
export function makeOfficeLists(content: Element): void {
  let places: Place[] = [];
  let last: Element | null = null;
  for (const paragraph of content.querySelectorAll<HTMLElement>(ITEM)) {
    const [, level] = LEVEL.exec(paragraph.getAttribute('style') ?? '') ?? [];
    if (!level) continue;
    const marker = paragraph.querySelector(MARKER);
    const { ownerDocument: document, previousElementSibling: previous } = paragraph;
    // Between the lists of a text stand other paragraphs
    if (previous !== last) places = [];
    places = places.filter(place => place.level <= Number(level));
    if (places.at(-1)?.level !== Number(level)) {
      const list = createList(document, marker?.textContent ?? '');
      const around = places.at(-1)?.list.lastElementChild;
      if (around) around.append(list);
      else paragraph.before(list);
      places.push({ level: Number(level), list });
    }
    if (marker) removeWithShell(marker);
    const item = document.createElement('li');
    item.append(...paragraph.childNodes);
    for (const property of PAGE_LOOK) {
      const value = paragraph.style.getPropertyValue(property);
      if (value) item.style.setProperty(property, value);
    }
    places.at(-1)!.list.append(item);
    paragraph.remove();
    last = places[0].list;
  }
}
