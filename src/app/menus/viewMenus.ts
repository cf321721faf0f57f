import { defineMenus } from '../../editor/ui/Menus/defineMenus';
import { unlessEmbedded } from './unlessEmbedded';

/** What the window shows, and how the editor behaves. */
defineMenus(menus => ({
  /** All menus in one, for themes without menubar. */
  diagram: menus.defaultMenuItems.map(name => `>${name}`),

  viewPanels: [
    ...['toggleShapes', 'format', 'ruler', '-'],
    ...['findReplace', 'layers', 'tags', 'chatWindowTitle', 'outline', '-'],
    ...['comments', 'showRemoteCursors', '-'],
    'fullscreen',
  ],

  view: [
    ...['format', 'outline', 'layers', 'tags', 'chatWindowTitle', 'comments', '-'],
    ...['search', 'scratchpad', 'toggleShapes', '-'],
    ...['pageView', 'pageScale', '>units', '-'],
    ...['pageTabs', 'ruler', '-'],
    ...['tooltips', 'animations', '-'],
    ...['grid', 'guides', 'toggleReadOnly', '-'],
    ...['connectionArrows', 'connectionPoints', '-'],
    ...['resetView', 'zoomIn', 'zoomOut', '>viewZoom', '-'],
    'fullscreen',
  ],

  extras: [
    ...unlessEmbedded('>theme', '-'),
    ...['mathematicalTypesetting', 'spellCheck', 'autoBkp', 'drafts', '-'],
    ...['copyConnect', 'collapseExpand', '-'],
    ...unlessEmbedded('showRemoteCursors', 'shareCursor', 'autosave', '-'),
    ...['plugins', '-'],
    ...['editDiagram', '>diagramLanguage', '-'],
    ...unlessEmbedded('showStartScreen'),
    'configuration',
  ],

  theme: [
    ...['classicTheme', 'simpleTheme', 'minimalTheme', 'sketchTheme', '-'],
    ...['autoMode', 'lightMode', 'darkMode', '-'],
    ...['improveContrast', 'darkModeColors', 'highContrast'],
  ],
}));
