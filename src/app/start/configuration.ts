import { Graph } from '../../editor/graph';
import { Editor } from '../../editor/ui/Editor';
import { Menus } from '../../editor/ui/Menus';
import { qzSettings } from './qzSettings';

type Configuration = Record<string, any>;

/** What a configuration can set, by name; docs/configuration.md explains them. */
const members: Record<string, (value: any) => void> = {
  // Read with the stored settings
  override: () => {},
  version: value => {
    Editor.configVersion = value;
  },
  enableCssDarkMode: value => {
    Editor.enableCssDarkMode = value === true;
  },
  darkColor: value => {
    Editor.darkColor = value;
  },
  lightColor: value => {
    Editor.lightColor = value;
  },
  globalVars: value => {
    Editor.globalVars = value;
  },
  defaultLibraries: value => {
    Editor.defaultLibraries = value;
  },
  defaultCustomLibraries: value => {
    Editor.defaultCustomLibraries = value;
  },
  defaultFonts: value => {
    Menus.prototype.defaultFonts = value;
  },
  defaultEdgeLength: value => {
    Graph.prototype.defaultEdgeLength = value;
  },
  defaultVertexStyle: value => {
    Graph.prototype.defaultVertexStyle = { ...Graph.prototype.defaultVertexStyle, ...value };
  },
  defaultEdgeStyle: value => {
    Graph.prototype.defaultEdgeStyle = { ...Graph.prototype.defaultEdgeStyle, ...value };
  },
  fontCss: value => Editor.configureFontCss(value),
};

/** What a configuration holds that the program does nothing with. Plug-ins may. */
export const findUnknownNames = (config: unknown): string[] =>
  Object.keys(config ?? {}).filter(name => !Object.hasOwn(members, name));

export const configurationNames = Object.keys(members);

const statics = {
  /** Where the user's own configuration and preferences are kept in the page's storage. */
  configurationKey: urlParams.sketch === '1' ? '.sketch-configuration' : '.configuration',
  settingsKey: urlParams.sketch === '1' ? '.sketch-config' : '.corvane-config',

  /** Applies a configuration, once and before the first window is made. */
  configure(config: Configuration | null): void {
    Editor.config = config;
    for (const [name, value] of Object.entries(config ?? {})) {
      if (value != null && Object.hasOwn(members, name)) members[name](value);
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
