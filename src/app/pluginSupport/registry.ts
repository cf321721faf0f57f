/** Plug-ins that come with the program and serve its users. */
export const userPlugins = [
  ...['trees', 'tags', 'sql', 'import', 'text', 'anonymize', 'flow', 'animation', 'explore'],
  ...['edgeConnection', 'svgdata', 'replay', 'update', 'random'],
];

/** Plug-ins that ask servers, which the desktop's pages never do. */
export const onlinePlugins = new Set(['update']);

/** Plug-ins that fit the editor into the page of another program. */
const hostPlugins = ['nextcloud', 'googledrive', 'trello'];

/** Plug-ins that may be loaded by name, with the places of their scripts below the pages. Scripts may add others. */
export const pluginRegistry: Record<string, string> = Object.fromEntries(
  [...userPlugins, ...hostPlugins].map(name => [name, `/plugins/${name}.js`]),
);

export const getPluginPath = (name: string): string | null =>
  Object.hasOwn(pluginRegistry, name) ? pluginRegistry[name] : null;

/** The name of a plug-in of the program that an entry of the settings means; null for a file of the user's own. */
export function getRegisteredName(entry: string): string | null {
  const path = entry.replace(/^(\.?\/)?plugins\//, '/plugins/');
  for (const [name, registered] of Object.entries(pluginRegistry))
    if (path === registered || entry === name) return name;
  return null;
}
