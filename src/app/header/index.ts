import './languageMenu';
import './titleRow';
import './suiteApps';
import './signedInUser';
import { wrap } from '../../core/compose';
import { EditorUi } from '../../editor/ui/EditorUi';
import { App } from '../App/App';
import { isEmbedded } from '../embed/hostChannel';

/** Windows of the desktop have a title of their own, and so have pages that embed the editor. */
wrap(
  App.prototype,
  'createMenubar',
  previous =>
    function () {
      previous.call(this);
      if (!isEmbedded && !EditorUi.isElectronApp) this.createTitleRow();
    },
);
