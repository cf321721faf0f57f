import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';
import { draftGap, getDraft } from '../../../editor/graph/svg/DrawingDraft';

/** Pictures whose letters all stand in XML as they are. */
const isPlain = (address: string): boolean => /^data:[\w/+.-]+;base64,[\w+/=]+$/.test(address);

/** Stands for each of them while the rest is written. */
const mark = 'data:,picture';

const getAddress = (image: Element): Attr | null =>
  image.getAttributeNodeNS(qzConstants.NS_XLINK, 'href') ?? image.getAttributeNode('src');

/** How many elements are written at a time. Browsers take several times the memory of a long text while they write it. */
const portion = 500;

/** Stands for the elements of a crowd while the rest is written. */
const gap = 'data:,crowd';

/** The group that holds most of a large drawing side by side. */
function findCrowd(root: Element): Element | null {
  let crowd: Element | undefined = root;
  while (crowd && crowd.childElementCount <= portion) {
    const groups: Element[] = [...crowd.children].filter(({ localName }) => localName === 'g');
    [crowd] = groups.sort((a, b) => b.childElementCount - a.childElementCount);
  }
  return crowd ?? null;
}

/** Writes elements as they stand in a picture. */
function* writeInside(root: Element, nodes: ChildNode[]): Generator<string> {
  const frame = root.cloneNode(false) as Element;
  for (const { name } of [...frame.attributes]) if (!name.startsWith('xmlns')) frame.removeAttribute(name);
  const start = qzUtils.getXml(frame).length - '/'.length;
  for (let i = 0; i < nodes.length; i += portion) {
    frame.replaceChildren(...nodes.slice(i, i + portion));
    yield qzUtils.getXml(frame).slice(start, -`</${frame.nodeName}>`.length);
  }
}

function writeXml(root: Element): string[] {
  const crowd = findCrowd(root);
  if (!crowd) return [qzUtils.getXml(root)];
  const nodes = [...crowd.childNodes];
  try {
    crowd.replaceChildren(gap);
    const [start, end, ...others] = qzUtils.getXml(root).split(gap);
    if (others.length === 0) return [start, ...writeInside(root, nodes), end];
  } finally {
    crowd.replaceChildren(...nodes);
  }
  return [qzUtils.getXml(root)];
}

/** Puts what was drafted into the gaps that are left for it; `complete` changes the texts around these. */
function fillGaps(root: Element, texts: string[], complete = (text: string): string => text): string {
  const drafted = getDraft(root)?.getTexts().values();
  let xml = '';
  for (const text of texts) {
    for (const [i, part] of text.split(draftGap).entries()) {
      if (i > 0) xml += drafted!.next().value;
      xml += complete(part);
    }
  }
  return xml;
}

/**
 * A picture as XML. Browsers look at every letter that they write, which takes most of the time where a picture holds
 * others: those are put into the text afterwards. The picture must not be shown in the page.
 */
export function getPictureXml(root: Element): string {
  const addresses = Array.from(root.querySelectorAll('image, img'), getAddress).filter(
    address => address !== null && isPlain(address.value),
  );
  const pictures = addresses.map(address => address!.value);
  let texts: string[];
  try {
    for (const address of addresses) address!.value = mark;
    texts = writeXml(root);
  } finally {
    for (const [i, address] of addresses.entries()) address!.value = pictures[i];
  }
  let count = 0;
  const insert = (start: string, part: string): string => start + pictures[count++] + part;
  const xml = fillGaps(root, texts, text => text.split(mark).reduce(insert));
  // Something else in the picture may read like that
  return count === pictures.length ? xml : fillGaps(root, [qzUtils.getXml(root)]);
}
