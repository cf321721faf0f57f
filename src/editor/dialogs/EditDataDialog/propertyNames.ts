import { qzUtils } from '../../../core/util/qzUtils';
import { Editor } from '../../ui/Editor';

/** Attributes that the dialog edits in another way, or not at all. */
export const reservedNames = ['label', 'id', 'placeholders'];

export const isPropertyName = (name: string): boolean =>
  name !== '' && !name.includes(':') && !reservedNames.includes(name);

/** False for a name that an attribute in a file can't have. */
export function canBeStored(name: string): boolean {
  try {
    const element = qzUtils.createXmlDocument().createElement('UserObject');
    element.setAttribute(name, '');
    // Browsers set some names that no parser reads back: the file could not be opened again.
    return Editor.extractParserError(qzUtils.parseXml(qzUtils.getXml(element))) === null;
  } catch {
    return false;
  }
}
