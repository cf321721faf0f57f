import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { TextareaDialog } from '../../editor/dialogs/TextareaDialog';
import { defineActions } from '../../editor/ui/Actions/defineActions';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi';
import type { App } from '../App';
import { closeByEscape } from '../dialogs/closeByEscape';
import { configurationNames, findUnknownNames, findWrongValues } from '../start/configuration';
import { qzSettings } from '../start/qzSettings';

type ExtraButton = [label: string, run: (event: Event, textarea: HTMLTextAreaElement) => void];

const MAIN_SETTINGS = '.corvane-config';

/** A record as it is easiest to read; one that is damaged comes as it is, to be mended. */
function format(record: string | null): string {
  try {
    return record ? JSON.stringify(JSON.parse(record), null, 2) : '';
  } catch {
    return record!;
  }
}

const configuration = feature<EditorUi>()({
  /** Edits a record of the page's storage as text. */
  showLocalStorageDialog(title: string, key: string, buttons: ExtraButton[] = []): void {
    const text = format(localStorage.getItem(key));
    const apply = (value: string): void => {
      if (value === text) {
        this.hideDialog();
        return;
      }
      this.tryAndHandle(() => {
        const record = value.trim() ? JSON.parse(value) : null;
        const change = (): void => this.changeRecords({ [key]: record === null ? '' : JSON.stringify(record) });
        const isConfiguration = key === Editor.configurationKey;
        const wrong = isConfiguration ? [...findWrongValues(record).values()] : [];
        if (wrong.length) throw new Error(wrong.join('\n'));
        const unknown = isConfiguration ? findUnknownNames(record) : [];
        if (!unknown.length) change();
        else this.confirm(qzResources.get('unknownNames', [unknown.join(', '), configurationNames.join(', ')]), change);
      });
    };
    const dialog = TextareaDialog.create(this, {
      title: `${title}:`,
      text,
      apply,
      cancelLabel: qzResources.get('close'),
      keepOpen: true,
      noWrap: true,
      extraButtons: buttons,
    });
    dialog.textarea.style.fontFamily = 'monospace';
    closeByEscape(this as unknown as App, dialog.container, () => dialog.textarea.value !== text);
    this.openDialog(dialog.container, { width: 660, height: 480, closable: false });
    dialog.init();
  },

  /** Writes records, or removes those that are empty. The next start reads them. */
  changeRecords(records: Record<string, string>): void {
    for (const [key, value] of Object.entries(records)) {
      if (value) localStorage.setItem(key, value);
      else localStorage.removeItem(key);
    }
    // What this window saves from now on must not bring the former settings back.
    qzSettings.load();
    this.hideDialog();
    this.alert(qzResources.get('restartForChangeRequired'));
  },

  /** The button that forgets records of the page's storage, once the user has confirmed it. */
  createResetButton(...keys: string[]): ExtraButton {
    const reset = (): void => this.changeRecords(Object.fromEntries(keys.map(key => [key, ''])));
    return [qzResources.get('reset'), () => this.confirm(qzResources.get('areYouSure'), reset)];
  },

  showPreferences(): void {
    const title = qzResources.get('preferences');
    this.showLocalStorageDialog(title, Editor.settingsKey, [this.createResetButton(Editor.settingsKey, MAIN_SETTINGS)]);
  },
});

type Configuration = typeof configuration;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Configuration {}
}
extend(EditorUi, configuration);

defineActions(({ ui }) => ({
  'configuration...': isLocalStorage
    ? () => {
        const buttons = [ui.createResetButton(Editor.configurationKey)];
        if (urlParams.embed !== '1') buttons.push([qzResources.get('preferences'), () => ui.showPreferences()]);
        ui.showLocalStorageDialog(qzResources.get('configuration'), Editor.configurationKey, buttons);
      }
    : null,
}));
