import { qzConstants } from '../../../../core/util/qzConstants';
import { qzUtils } from '../../../../core/util/qzUtils';

/** Null for a text that isn't well-formed. */
export const parseXml = (text: string): Document | null => {
  try {
    const document = qzUtils.parseXml(text);
    return document.getElementsByTagNameNS(qzConstants.NS_XHTML, 'parsererror').length ? null : document;
  } catch {
    return null;
  }
};

/** Reads a text in which each character is a byte. */
export const decodeUTF16LE = (bytes: string): string => {
  let text = '';
  for (let at = 0; at < bytes.length; at += 2) {
    text += String.fromCharCode(bytes.charCodeAt(at) | ((bytes.charCodeAt(at + 1) || 0) << 8));
  }
  return text;
};
