import './buttons';
import './units';
import './numberFields';
import './styleFields';
import './options';
import './colorOptions';
import './properties';

export { BaseFormatPanel, type PanelListener, type Refresh } from './BaseFormatPanel';
export type { PresentChoice } from './buttons';
