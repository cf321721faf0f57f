import '../../editor/settings';
import '../../editor/pages/viewState';
import './initialization';
import './documents';
import './placement';
import './links';
import './toolbarButtons';
import './menus';
import './toolbar';
import './keyboard';
import './replacing';
import './lightboxes';
import './processing';
import './printing';

export { GraphViewer } from './GraphViewer';
export type { ToolbarButton, ViewerConfig } from './ViewerConfig';
