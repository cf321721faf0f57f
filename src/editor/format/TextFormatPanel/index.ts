import './font';
import './alignment';
import './labelOptions';
import './spacing';
import './richText';
import './textCursor';
import './textTables';

export { TextFormatPanel } from './TextFormatPanel';
