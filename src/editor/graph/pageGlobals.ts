/**
 * What the page around the editor provides: names of folders that it sets before it loads the editor, and the classes
 * of parts that not every page loads.
 */
const page = globalThis as unknown as Record<string, any>;

const folders = { STENCIL_PATH: 'stencils', STYLE_PATH: 'styles' };

export const getFolder = (name: keyof typeof folders): string => page[name] ?? folders[name];

/** A class from a layer above this one; undefined while it isn't loaded. */
export const getLoadedClass = (name: 'qzFreehand' | 'qzRackContainer' | 'EditorUi'): any => page[name];
