import { qzResources } from '../../core/util/qzResources';
import { Graph } from '../../editor/graph';
import { Editor } from '../../editor/ui/Editor';
import { Menus } from '../../editor/ui/Menus';
import { qzSettings } from './qzSettings';

type Configuration = Record<string, any>;

/** What the value of a setting may be. Messages say it with the texts of these names. */
const kinds = {
  any: () => true,
  flag: (value: unknown) => typeof value === 'boolean',
  number: (value: unknown) => typeof value === 'number',
  text: (value: unknown) => typeof value === 'string',
  list: (value: unknown) => Array.isArray(value),
  record: (value: unknown) => typeof value === 'object' && !Array.isArray(value),
};

/** Puts a value in the place where the program reads it. */
const into =
  <Owner extends object>(owner: Owner, name: keyof Owner) =>
  (value: any): void => {
    owner[name] = value;
  };

/** What a configuration can set, by name; docs/configuration.md explains them. */
const members: Record<string, [kind: keyof typeof kinds, set: (value: any) => void]> = {
  // Read with the stored settings
  override: ['any', () => {}],
  version: ['any', into(Editor, 'configVersion')],
  enableCssDarkMode: ['flag', into(Editor, 'enableCssDarkMode')],
  darkColor: ['text', into(Editor, 'darkColor')],
  lightColor: ['text', into(Editor, 'lightColor')],
  globalVars: ['record', into(Editor, 'globalVars')],
  defaultLibraries: ['text', into(Editor, 'defaultLibraries')],
  defaultCustomLibraries: ['list', into(Editor, 'defaultCustomLibraries')],
  defaultFonts: ['list', into(Menus.prototype, 'defaultFonts')],
  defaultEdgeLength: ['number', into(Graph.prototype, 'defaultEdgeLength')],
  defaultVertexStyle: [
    'record',
    value => {
      Graph.prototype.defaultVertexStyle = { ...Graph.prototype.defaultVertexStyle, ...value };
    },
  ],
  defaultEdgeStyle: [
    'record',
    value => {
      Graph.prototype.defaultEdgeStyle = { ...Graph.prototype.defaultEdgeStyle, ...value };
    },
  ],
  fontCss: ['text', value => Editor.configureFontCss(value)],
};

/** What a configuration holds that the program does nothing with. Plug-ins may. */
export const findUnknownNames = (config: unknown): string[] =>
  Object.keys(config ?? {}).filter(name => !Object.hasOwn(members, name));

export const configurationNames = Object.keys(members);

const explainKind = (name: string, kind: keyof typeof kinds): string =>
  qzResources.get('wrongSetting', [name, qzResources.get(`setting.${kind}`)]);

/** Says which values can't be used, by name. Settings without a value are left out. */
export function findWrongValues(config: unknown): Map<string, string> {
  const wrong = new Map<string, string>();
  if (config == null) return wrong;
  if (!kinds.record(config)) return wrong.set('', explainKind(qzResources.get('configuration'), 'record'));
  for (const [name, value] of Object.entries(config)) {
    const [kind] = Object.hasOwn(members, name) ? members[name] : (['any'] as const);
    if (value != null && !kinds[kind](value)) wrong.set(name, explainKind(name, kind));
  }
  return wrong;
}

const statics = {
  /** Where the user's own configuration and preferences are kept in the page's storage. */
  configurationKey: urlParams.sketch === '1' ? '.sketch-configuration' : '.configuration',
  settingsKey: urlParams.sketch === '1' ? '.sketch-config' : '.corvane-config',

  /** Applies a configuration, once and before the first window is made. Wrong values are left out and told. */
  configure(config: Configuration | null): void {
    const wrong = findWrongValues(config);
    for (const message of wrong.values()) console.error('Error in configuration:', message);
    Editor.config = wrong.has('') ? null : config;
    for (const [name, value] of Object.entries(Editor.config ?? {})) {
      if (value != null && !wrong.has(name) && Object.hasOwn(members, name)) members[name][1](value);
    }
  },
};

type Statics = typeof statics;
declare module '../../editor/ui/Editor/Editor' {
  namespace Editor {
    let configurationKey: Statics['configurationKey'];
    let settingsKey: Statics['settingsKey'];
    let configure: Statics['configure'];
  }
}
Object.assign(Editor, statics);

/** Applies what the user has set in the configuration editor. */
export function applyStoredConfiguration(): void {
  if (!isLocalStorage) return;
  try {
    const text = localStorage.getItem(Editor.configurationKey);
    if (!text) return;
    Editor.configure(JSON.parse(text));
    // The configuration decides whether the stored settings count.
    qzSettings.load();
  } catch (error) {
    console.error('Error in configuration:', error);
  }
}
