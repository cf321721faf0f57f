import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';

/** Pictures whose letters all stand in XML as they are. */
const isPlain = (address: string): boolean => /^data:[\w/+.-]+;base64,[\w+/=]+$/.test(address);

/** Stands for each of them while the rest is written. */
const mark = 'data:,picture';

const getAddress = (image: Element): Attr | null =>
  image.getAttributeNodeNS(qzConstants.NS_XLINK, 'href') ?? image.getAttributeNode('src');

/**
 * A picture as XML. Browsers look at every letter that they write, which takes most of the time where a picture holds
 * others: those are put into the text afterwards. The picture must not be shown in the page.
 */
export function getPictureXml(root: Element): string {
  const addresses = Array.from(root.querySelectorAll('image, img'), getAddress).filter(
    address => address !== null && isPlain(address.value),
  );
  const pictures = addresses.map(address => address!.value);
  let text: string;
  try {
    for (const address of addresses) address!.value = mark;
    text = qzUtils.getXml(root);
  } finally {
    for (const [i, address] of addresses.entries()) address!.value = pictures[i];
  }
  const parts = text.split(mark);
  // Something else in the picture may read like that
  if (parts.length !== pictures.length + 1) return qzUtils.getXml(root);
  return parts.reduce((start, part, i) => start + pictures[i - 1] + part);
}
