import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { TextareaDialog } from '../../editor/dialogs/TextareaDialog';
import { Graph } from '../../editor/graph';
import { defineActions } from '../../editor/ui/Actions/defineActions';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi';
import type { App } from '../App';
import { offerText } from '../dialogs/offerText';
import { configurationNames, findUnknownNames, findWrongValues } from '../start/configuration';
import { qzSettings } from '../start/qzSettings';

type ExtraButton = [label: string, run: (event: Event, textarea: HTMLTextAreaElement) => void];

const MAIN_SETTINGS = '.corvane-config';

/** What addresses with a configuration have behind the "#", before its text. */
const CONFIGURATION_LINK = '_CONFIG_';

/** A record as it is easiest to read; one that is damaged comes as it is, to be mended. */
function format(record: string | null): string {
  try {
    return record ? JSON.stringify(JSON.parse(record), null, 2) : '';
  } catch {
    return record!;
  }
}

const configuration = feature<EditorUi>()({
  /**
   * Edits a record of the page's storage as text. `header` stands beside the title, `onApply` runs before anything is
   * stored, and `offered` is shown in place of what is there.
   */
  showLocalStorageDialog(
    title: string,
    key: string,
    buttons: ExtraButton[] = [],
    header?: HTMLElement | null,
    helpLink?: string | null,
    onApply?: (() => void) | null,
    offered?: string,
  ): void {
    const stored = format(localStorage.getItem(key));
    const text = offered ?? stored;
    const apply = (value: string): void => {
      onApply?.();
      if (value === stored) {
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
      header,
      helpLink,
    });
    dialog.textarea.style.fontFamily = 'monospace';
    this.openDialog(dialog.container, { width: 660, height: 480, closable: false, outlastsPage: true });
    dialog.init();
  },

  /** Writes records, or removes those that are empty. The next start reads them. */
  changeRecords(records: Record<string, string>): void {
    try {
      for (const [key, value] of Object.entries(records)) {
        if (value) localStorage.setItem(key, value);
        else localStorage.removeItem(key);
      }
    } catch (error) {
      this.handleError(error);
      return;
    }
    // What this window saves from now on must not bring the former settings back.
    qzSettings.load();
    this.hideDialog();
    this.alert(qzResources.get('restartForChangeRequired'));
  },

  /** The button that forgets records of the page's storage, once the user has confirmed it. */
  createResetButton(...keys: string[]): ExtraButton {
    const reset = (): void => this.changeRecords(Object.fromEntries(keys.map(key => [key, ''])));
    return [qzResources.get('reset'), () => this.ask(qzResources.get('areYouSure'), { ok: reset, isRisky: true })];
  },

  /** The button that gives a link with the configuration in the field, for other people. */
  createLinkButton(): ExtraButton {
    const show = (text: string): void => {
      const packed = Graph.compress(JSON.stringify(JSON.parse(text)));
      const search = (this as unknown as App).getSearch();
      offerText(this, qzResources.get('link'), `${location.origin}/${search}#${CONFIGURATION_LINK}${packed}`);
    };
    return [
      qzResources.get('link'),
      (_event, { value }) => {
        if (value.trim()) this.tryAndHandle(() => show(value));
        else this.handleError({ message: qzResources.get('configurationIsEmpty') });
      },
    ];
  },

  /** Shows the configuration that an address has brought. Nothing of it counts before the user has applied it. */
  offerConfiguration(id: string): void {
    const app = this as unknown as App;
    let text: string;
    try {
      const packed = decodeURIComponent(id).slice(CONFIGURATION_LINK.length);
      text = JSON.stringify(JSON.parse(Graph.decompress(packed)), null, 2);
    } catch {
      app.openingFailed({ message: qzResources.get('damagedAddress') });
      return;
    }
    app.restoreHash();
    const title = qzResources.get('configurationFromLink');
    this.showLocalStorageDialog(title, Editor.configurationKey, [], null, null, null, text);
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
        if (!EditorUi.isElectronApp) buttons.push(ui.createLinkButton());
        if (urlParams.embed !== '1') buttons.push([qzResources.get('preferences'), () => ui.showPreferences()]);
        ui.showLocalStorageDialog(qzResources.get('configuration'), Editor.configurationKey, buttons);
      }
    : null,
}));
