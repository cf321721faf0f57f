/*
 * Keeps three on/off preferences in step between this window and the main process, and defines the
 * actions for them, for zoom, for the developer tools and for the delay of drafts. The three begin
 * with the values in the page's address; a toggle here and a 'preferences' message both change
 * them through `take`. The draft delay goes another way: it is set on `EditorUi` and saved in
 * `qzSettings`, without a message.
 */
import { qzSettings } from '../../app/start/qzSettings';
import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { defineActions } from '../../editor/ui/Actions/defineActions';
import { EditorUi } from '../../editor/ui/EditorUi';
import { FilenameDialog } from '../../editor/ui/FilenameDialog';

/** Preferences that the main process keeps for all windows; the page's address says how they were at its start. */
const shared: Record<string, boolean> = {
  enableSpellCheck: urlParams.enableSpellCheck === '1',
  enableStoreBkp: urlParams.enableStoreBkp === '1',
  isGoogleFontsEnabled: urlParams.isGoogleFontsEnabled === '1',
};

/**
 * Keys that are not given keep their values, so a single changed preference is enough.
 */
function take(preferences: Record<string, boolean>): void {
  Object.assign(shared, preferences);
  document.documentElement.spellcheck = shared.enableSpellCheck;
  // The dialogs for fonts ask the parameter.
  urlParams.isGoogleFontsEnabled = shared.isGoogleFontsEnabled ? '1' : '0';
}
// Changes no value, but brings the page in line with the address before any message comes; a
// missing fonts parameter becomes '0'.
take({});
desktop.registerMsgListener('preferences', take);

/** Holds for all windows at once. */
function toggle(name: string): void {
  // Must come before the message, which reads the new value from `shared`: if spell check was on,
  // false is stored and then sent.
  take({ [name]: !shared[name] });
  desktop.sendMessage('setPreferences', { [name]: shared[name] });
}

const preferences = feature<EditorUi>()({
  toggleSpellCheck: (): void => toggle('enableSpellCheck'),
  toggleStoreBkp: (): void => toggle('enableStoreBkp'),
  toggleGoogleFonts: (): void => toggle('isGoogleFontsEnabled'),
  openDevTools: (): void => desktop.sendMessage('openDevTools'),
  /** These make the whole window larger or smaller, not only the diagram. */
  desktopZoomIn: (): void => desktop.sendMessage('zoomIn'),
  desktopZoomOut: (): void => desktop.sendMessage('zoomOut'),
  desktopResetZoom: (): void => desktop.sendMessage('resetZoom'),
});
type Preferences = typeof preferences;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Preferences {}
}
extend(EditorUi, preferences);

defineActions(({ ui }) => {
  const setDraftDelay = (answer: string): void => {
    const seconds = Number.parseInt(answer, 10);
    // Written this way round to refuse NaN as well, which `seconds < 0` would let through. '30s'
    // counts as 30, 'abc' changes nothing.
    if (!(seconds >= 0)) return;
    EditorUi.draftSaveDelay = seconds * 1000;
    // Zero turns drafts off; 30 gives a delay of 30000 milliseconds.
    EditorUi.enableDrafts = seconds > 0;
    qzSettings.setDraftSaveDelay(seconds);
    qzSettings.save();
  };

  // The `isSelected` functions read `shared` at each call, so they also follow changes that came
  // by message.
  return {
    spellCheck: { isSelected: () => shared.enableSpellCheck, run: () => ui.toggleSpellCheck() },
    autoBkp: { isSelected: () => shared.enableStoreBkp, run: () => ui.toggleStoreBkp() },
    googleFonts: { isSelected: () => shared.isGoogleFontsEnabled, run: () => ui.toggleGoogleFonts() },
    openDevTools: () => ui.openDevTools(),
    desktopZoomIn: () => ui.desktopZoomIn(),
    desktopZoomOut: () => ui.desktopZoomOut(),
    desktopResetZoom: () => ui.desktopResetZoom(),

    'drafts...': () => {
      // Kept in milliseconds but shown in whole seconds: 1500 appears as 1.
      const delay = String(Math.trunc(EditorUi.draftSaveDelay / 1000));
      const [apply, label] = [qzResources.get('apply'), qzResources.get('draftSaveInt')];
      const dialog = new FilenameDialog(ui, delay, apply, setDraftDelay, label);
      ui.openDialog(dialog.container, { width: 420 });
      dialog.init();
    },
  };
});
