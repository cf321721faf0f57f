import './startParameters';
import { qzConstants } from '../../core/util/qzConstants';
import { qzGraphView } from '../../core/view/qzGraphView';
import { Graph } from '../../editor/graph';
import { Sidebar } from '../../editor/sidebar';
import { Editor } from '../../editor/ui/Editor';
import { mergeLists } from '../storage/mergeLists';

type Settings = Record<string, any>;

const MAIN_KEY = '.corvane-config';
const SKETCH_KEY = '.sketch-config';
/** Tells that the desktop has written the record, and so that autosave in it is the user's choice. */
const AUTOSAVE_KEY = '._autoSaveTrans_';
const SCRATCHPAD = 'L.scratchpad';

/** Members that older records may lack. */
const filledIn = [
  ...['customFonts', 'libraries', 'customLibraries', 'plugins', 'recentColors', 'formatWidth', 'pageFormat', 'search'],
  ...['showStartScreen', 'gridColor', 'darkGridColor'],
];

const listsOfTexts = ['customLibraries', 'plugins', 'recentColors'];

const isText = (value: unknown): boolean => typeof value === 'string';

/** The settings when they were last read or written here, to tell what this window has changed since. */
let known: Settings = {};
/** The record in the storage at that time, to tell what other windows have changed since. */
let stored: Settings = {};

const same = (a: unknown, b: unknown): boolean => JSON.stringify(a) === JSON.stringify(b);

/** Configurations give their version as a number or as a text. */
const isSameVersion = (a: Settings, b: Settings): boolean =>
  String(a.configVersion ?? '') === String(b.configVersion ?? '');

/** Null for a damaged record too: otherwise nothing could be saved in its place. */
function readRecord(key: string): Settings | null {
  const text = localStorage.getItem(key);
  try {
    const record: unknown = JSON.parse(text ?? 'null');
    return record instanceof Object && !Array.isArray(record) ? record : null;
  } catch (error) {
    console.error('Damaged settings:', key, error);
    return null;
  }
}

const warnOfLoss = (error: unknown): void => console.warn('Settings are kept for this window only:', error);

/** The user's preferences: one record in the page's storage, shared by all windows. */
export const qzSettings = {
  key: urlParams.sketch === '1' ? SKETCH_KEY : MAIN_KEY,
  settings: null as unknown as Settings,
  currentVersion: 18,
  defaultFormatWidth: 240,

  isMainSettings(): boolean {
    return qzSettings.key === MAIN_KEY;
  },

  getMainSettings(): Settings {
    return (isLocalStorage ? readRecord(MAIN_KEY) : null) ?? qzSettings.getDefaults();
  },

  getDefaults(): Settings {
    return {
      language: '',
      configVersion: Editor.configVersion,
      customFonts: [],
      libraries: Editor.defaultLibraries ?? Sidebar.defaultEntries,
      customLibraries: [...(Editor.defaultCustomLibraries ?? [])],
      plugins: [],
      recentColors: [],
      formatWidth: qzSettings.defaultFormatWidth,
      createTarget: urlParams.sketch === '1',
      pageFormat: Graph.prototype.pageFormat,
      search: true,
      showStartScreen: true,
      gridColor: qzGraphView.prototype.defaultGridColor,
      darkGridColor: qzGraphView.prototype.defaultDarkGridColor,
      autosave: !qzIsElectron,
      resizeImages: null,
      openCounter: 0,
      version: qzSettings.currentVersion,
      isNew: true,
      unit: qzConstants.POINTS,
      isRulerOn: true,
    };
  },

  init(): void {
    qzSettings.settings = qzSettings.getDefaults();
  },

  load(): void {
    if (isLocalStorage) {
      try {
        const record = readRecord(qzSettings.key);
        const isDamaged = !record && localStorage.getItem(qzSettings.key) !== null;
        stored = record ?? {};
        // What this window has takes the place of a damaged record
        if (!isDamaged || !qzSettings.settings) qzSettings.parse(record && JSON.stringify(record));
        known = structuredClone(qzSettings.settings);
      } catch (error) {
        console.error('Error loading settings:', qzSettings.key, error);
      }
    }
    if (!qzSettings.settings) qzSettings.init();
  },

  parse(text: string | null): void {
    const record: Settings | null = text === null ? null : JSON.parse(text);
    if (!record || !isSameVersion(record, Editor) || Editor.config?.override === true) {
      qzSettings.init();
      return;
    }
    const defaults = qzSettings.getDefaults();
    for (const name of filledIn) {
      // The record can be edited by hand.
      const isOtherKind =
        Array.isArray(defaults[name]) !== Array.isArray(record[name]) ||
        (isText(defaults[name]) && !isText(record[name]));
      if (record[name] == null || isOtherKind) record[name] = defaults[name];
    }
    for (const name of listsOfTexts) record[name] = record[name].filter(isText);
    record.createTarget ??= false;
    record.ui ??= '';
    delete record.lastAlert;
    delete record.scratchpadSeen;
    qzSettings.settings = record;
    if (record.autosave == null) {
      record.autosave = !qzIsElectron;
    } else if (qzIsElectron && localStorage.getItem(AUTOSAVE_KEY) === null) {
      record.autosave = false;
      qzSettings.save();
    }
  },

  /** Writes what this window has changed; what another window has saved since stays. */
  save(): void {
    if (!isLocalStorage) return;
    const { settings } = qzSettings;
    delete settings.isNew;
    settings.version = qzSettings.currentVersion;
    try {
      const current = readRecord(qzSettings.key);
      if (current && isSameVersion(current, settings)) {
        for (const [name, value] of Object.entries(current)) {
          if (same(value, stored[name])) continue;
          const versions = [known[name], settings[name], value];
          if (same(settings[name], known[name])) settings[name] = value;
          else if (versions.every(Array.isArray)) settings[name] = mergeLists(...(versions as [any[], any[], any[]]));
        }
      }
      localStorage.setItem(qzSettings.key, JSON.stringify(settings));
      if (qzIsElectron) localStorage.setItem(AUTOSAVE_KEY, '1');
      known = structuredClone(settings);
      stored = structuredClone(settings);
    } catch (error) {
      warnOfLoss(error);
    }
  },

  /** Takes over what another window has chosen since this one last read or wrote it. False where that is nothing new. */
  takeOver(name: string): boolean {
    const record = readRecord(qzSettings.key);
    if (!record || same(record[name], stored[name])) return false;
    for (const settings of [qzSettings.settings, known, stored]) settings[name] = record[name];
    return true;
  },

  setUi(ui: string): void {
    if (qzSettings.isMainSettings()) {
      qzSettings.settings.ui = ui;
      if (!Editor.enableCssDarkMode && (ui === 'tessaly' || ui === '')) qzSettings.settings.darkMode = false;
      qzSettings.save();
      return;
    }
    const main = qzSettings.getMainSettings();
    main.ui = ui;
    if (!Editor.enableCssDarkMode && ui === 'tessaly') main.darkMode = false;
    try {
      localStorage.setItem(MAIN_KEY, JSON.stringify(main));
    } catch (error) {
      warnOfLoss(error);
    }
  },

  /** With `isFirst`, it comes before all others, but not before the scratchpad. */
  addCustomLibrary(id: string, isFirst = false): void {
    qzSettings.load();
    const { settings } = qzSettings;
    if (!Array.isArray(settings.customLibraries)) settings.customLibraries = [];
    const libraries: string[] = settings.customLibraries;
    if (libraries.includes(id)) return;
    // The scratchpad stays directly below the search.
    if (id === SCRATCHPAD) libraries.unshift(id);
    else if (isFirst) libraries.splice(libraries[0] === SCRATCHPAD ? 1 : 0, 0, id);
    else libraries.push(id);
    qzSettings.save();
  },

  /** A library has another id now, maybe that of one that makes way for it, but the same place. */
  replaceCustomLibrary(before: string, after: string): void {
    qzSettings.load();
    const others = qzSettings.getCustomLibraries().filter(id => id !== after);
    const isListed = others.includes(before);
    qzSettings.settings.customLibraries = isListed
      ? others.map(id => (id === before ? after : id))
      : [...others, after];
    qzSettings.save();
  },

  removeCustomLibrary(id: string): void {
    qzSettings.settings.customLibraries = qzSettings.getCustomLibraries().filter(library => library !== id);
  },

  getCustomLibraries: (): string[] => qzSettings.settings.customLibraries ?? [],
  getUi: (): string => qzSettings.settings.ui ?? '',
  getPlugins: (): string[] => qzSettings.settings.plugins ?? [],
  setPlugins(plugins: string[]): void {
    qzSettings.settings.plugins = plugins;
  },
  getLibraries: (): string => qzSettings.settings.libraries,
  setLibraries(libraries: string): void {
    qzSettings.settings.libraries = libraries;
  },
  getFormatWidth: (): number => Number.parseInt(qzSettings.settings.formatWidth, 10),
  setFormatWidth(width: number): void {
    qzSettings.settings.formatWidth = width;
  },
  getPageFormat: (): any => qzSettings.settings.pageFormat,
  setPageFormat(format: any): void {
    qzSettings.settings.pageFormat = format;
  },
  getShowStartScreen: (): boolean => qzSettings.settings.showStartScreen,
  setShowStartScreen(value: boolean): void {
    qzSettings.settings.showStartScreen = value;
  },
  getResizeImages: (): boolean | null => qzSettings.settings.resizeImages,
  setResizeImages(value: boolean | null): void {
    qzSettings.settings.resizeImages = value;
  },
  /** Seconds between two drafts of a modified document; null until the user has set it. */
  getDraftSaveDelay: (): number | null => qzSettings.settings.draftSaveDelay ?? null,
  setDraftSaveDelay(seconds: number): void {
    qzSettings.settings.draftSaveDelay = seconds;
  },
  setRulerOn(value: boolean): void {
    qzSettings.settings.isRulerOn = value;
  },
};

declare module '../../editor/ui/Editor/Editor' {
  namespace Editor {
    /** The version of the configuration; settings made under another one are dropped. */
    let configVersion: number | null;
    /** What the deployment sets, by name; null without a configuration. */
    let config: Record<string, any> | null;
    let defaultCustomLibraries: string[];
    /** Ids of the palettes that are shown at first, separated by ";". */
    let defaultLibraries: string;
    /** Settings can be read and written here. */
    let isSettingsEnabled: () => boolean;
  }
}
Editor.configVersion ??= null;
Editor.config ??= null;
Editor.defaultCustomLibraries ??= [];
Editor.isSettingsEnabled = () => isLocalStorage;

declare global {
  var qzLoadSettings: boolean | undefined;
}
if (globalThis.qzLoadSettings !== false) qzSettings.load();
