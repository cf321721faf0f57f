import { qzSettings } from '../../app/start/qzSettings';
import { qzResources } from '../../core/util/qzResources';
import { type Command, defineActions } from '../../editor/ui/Actions/defineActions';
import { EditorUi } from '../../editor/ui/EditorUi';
import { FilenameDialog } from '../../editor/ui/FilenameDialog';

/** Preferences that the main process keeps for all windows; the page's address says how they were at its start. */
const shared: Record<string, boolean> = {
  enableSpellCheck: urlParams.enableSpellCheck === '1',
  enableStoreBkp: urlParams.enableStoreBkp === '1',
};

function take(preferences: Record<string, boolean>): void {
  Object.assign(shared, preferences);
  document.documentElement.spellcheck = shared.enableSpellCheck;
}
take({});
desktop.registerMsgListener('preferences', take);

defineActions(({ ui }) => {
  const preference = (name: string): Command => ({
    isSelected: () => shared[name],
    run: () => {
      take({ [name]: !shared[name] });
      desktop.sendMessage('setPreferences', { [name]: shared[name] });
    },
  });

  const setDraftDelay = (answer: string): void => {
    const seconds = Number.parseInt(answer, 10);
    if (!(seconds >= 0)) return;
    EditorUi.draftSaveDelay = seconds * 1000;
    EditorUi.enableDrafts = seconds > 0;
    qzSettings.setDraftSaveDelay(seconds);
    qzSettings.save();
  };

  return {
    spellCheck: preference('enableSpellCheck'),
    autoBkp: preference('enableStoreBkp'),

    'drafts...': () => {
      const delay = String(Math.trunc(EditorUi.draftSaveDelay / 1000));
      const [apply, label] = [qzResources.get('apply'), qzResources.get('draftSaveInt')];
      const dialog = new FilenameDialog(ui, delay, apply, setDraftDelay, label);
      ui.openDialog(dialog.container, { width: 420 });
      dialog.init();
    },
  };
});
