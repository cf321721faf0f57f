/** Documents of several pages: the pages, their tabs, and links between them. */

import '../diff';
import './viewState';
import './pageModel';
import './pageOperations';
import './copying';
import './pageTabs';
import './pageTab';
import './pageMenus';
import './pageImages';
import './pageBackgrounds';
import './pageVariables';
import './linkFollowing';
import './pageSetUp';
import './pageSetupOfPages';
import './changePageCodec';
import './setupCodecs';

export { ChangePage } from './ChangePage';
export { DiagramPage, type ViewState } from './DiagramPage';
export { MovePage, RenamePage, ReplaceDiagram } from './pageChanges';
export { SelectPage } from './SelectPage';
