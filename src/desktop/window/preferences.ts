import { qzSettings } from '../../app/start/qzSettings';
import { qzResources } from '../../core/util/qzResources';
import { type Command, defineActions } from '../../editor/ui/Actions/defineActions';
import { EditorUi } from '../../editor/ui/EditorUi';
import { FilenameDialog } from '../../editor/ui/FilenameDialog';

const showSpelling = (isOn: boolean): void => {
  document.documentElement.spellcheck = isOn;
};
showSpelling(urlParams.enableSpellCheck === '1');

/** Preferences that the main process keeps; the page's address says how they were at its start. */
defineActions(({ ui }) => {
  const preference = (parameter: string, message: string, apply?: (isOn: boolean) => void): Command => {
    let isOn = urlParams[parameter] === '1';
    return {
      isSelected: () => isOn,
      run: () => {
        desktop.sendMessage(message);
        isOn = !isOn;
        apply?.(isOn);
      },
    };
  };

  const setDraftDelay = (answer: string): void => {
    const seconds = Number.parseInt(answer, 10);
    if (!(seconds >= 0)) return;
    EditorUi.draftSaveDelay = seconds * 1000;
    EditorUi.enableDrafts = seconds > 0;
    qzSettings.setDraftSaveDelay(seconds);
    qzSettings.save();
  };

  return {
    spellCheck: preference('enableSpellCheck', 'toggleSpellCheck', showSpelling),
    autoBkp: preference('enableStoreBkp', 'toggleStoreBkp'),

    'drafts...': () => {
      const delay = String(Math.trunc(EditorUi.draftSaveDelay / 1000));
      const [apply, label] = [qzResources.get('apply'), qzResources.get('draftSaveInt')];
      const dialog = new FilenameDialog(ui, delay, apply, setDraftDelay, label);
      ui.openDialog(dialog.container, { width: 320 });
      dialog.init();
    },
  };
});
