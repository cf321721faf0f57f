import { qzUtils } from '../../../core/util/qzUtils';
import { Editor } from '../../ui/Editor';

/** Attributes that the dialog edits in another way, or not at all. */
export const reservedNames = ['label', 'id', 'placeholders'];

export const isPropertyName = (name: string): boolean =>
  name !== '' && !name.includes(':') && !reservedNames.includes(name);

/** What speaks against an attribute of this name in a file; null for a good name. */
export function findNameFault(name: string): string | null {
  try {
    const element = qzUtils.createXmlDocument().createElement('UserObject');
    element.setAttribute(name, '');
    // Browsers set some names that no parser reads back: the file could not be opened again.
    return Editor.extractParserError(qzUtils.parseXml(qzUtils.getXml(element)));
  } catch (error) {
    return (error as Error).message;
  }
}
