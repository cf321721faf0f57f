import { qzClient } from '../../core/util/qzClient';

/**
 * The keys of all commands, as they are shown: the first one of a command stands in menus and tooltips. Keys are known
 * by their place on the keyboard, so they work on a Cyrillic layout too.
 */
const keys: Record<string, string | string[]> = {
  save: 'Ctrl+S',
  saveAs: 'Ctrl+Shift+S',
  open: 'Ctrl+O',
  new: 'Ctrl+Shift+N',
  print: 'Ctrl+P',
  undo: 'Ctrl+Z',
  redo: ['Ctrl+Shift+Z', 'Ctrl+Y'],
  cut: 'Ctrl+X',
  copy: 'Ctrl+C',
  paste: 'Ctrl+V',
  delete: ['Delete', 'Backspace'],
  deleteAll: ['Ctrl+Delete', 'Ctrl+Backspace'],
  deleteLabels: ['Shift+Delete', 'Shift+Backspace'],
  duplicate: 'Ctrl+D',
  selectAll: 'Ctrl+A',
  selectNone: 'Ctrl+Shift+A',
  selectVertices: 'Ctrl+Shift+I',
  selectEdges: 'Ctrl+Shift+E',
  findReplace: 'Ctrl+F',
  edit: ['F2', 'Enter'],
  editStyle: 'Ctrl+E',
  editData: 'Ctrl+M',
  group: 'Ctrl+G',
  ungroup: 'Ctrl+Shift+U',
  lockUnlock: 'Ctrl+L',
  toFront: 'Ctrl+Shift+F',
  toBack: 'Ctrl+Shift+B',
  turn: 'Ctrl+R',
  bold: 'Ctrl+B',
  italic: 'Ctrl+I',
  underline: 'Ctrl+U',
  subscript: 'Ctrl+,',
  superscript: 'Ctrl+.',
  link: 'Ctrl+K',
  setAsDefaultStyle: 'Ctrl+Shift+D',
  autosize: 'Ctrl+Shift+Y',
  // Many keyboards have the plus above another sign.
  zoomIn: ['Ctrl++', 'Ctrl+Shift++', 'Ctrl+Numpad+', 'Numpad+'],
  zoomOut: ['Ctrl+-', 'Ctrl+Numpad-', 'Numpad-'],
  resetView: ['Ctrl+0', 'Home'],
  fitWindow: 'Ctrl+Shift+H',
  fitPage: 'Ctrl+J',
  format: 'Ctrl+Shift+P',
  outline: 'Ctrl+Shift+O',
  layers: 'Ctrl+Shift+L',
  tags: 'Ctrl+Shift+K',
  toggleShapes: 'Ctrl+Shift+M',
  collapse: 'Ctrl+Home',
  expand: 'Ctrl+End',
  enterGroup: 'Ctrl+Shift+End',
  exitGroup: 'Ctrl+Shift+Home',
  home: 'Shift+Home',
};

/** Combinations that always act, whatever is selected. */
export const altShiftActions: Record<number, string> = {
  65: 'connectionArrows',
  82: 'clearWaypoints',
  76: 'editLink',
  79: 'connectionPoints',
  81: 'editConnectionPoints',
  84: 'editTooltip',
  86: 'pasteSize',
  70: 'copySize',
  66: 'copyData',
  69: 'pasteData',
};
export const ctrlAltShiftActions: Record<number, string> = { 70: 'bringForward', 66: 'sendBackward' };
export const ctrlAltActions: Record<number, string> = { 88: 'copyAsImage' };

const namedKeys: Record<string, number> = {
  Backspace: 8,
  Delete: 46,
  End: 35,
  Enter: 13,
  Home: 36,
  F2: 113,
  '+': 187,
  '-': 189,
  ',': 188,
  '.': 190,
  'Numpad+': 107,
  'Numpad-': 109,
};

export interface KeyBinding {
  code: number;
  control: boolean;
  shift: boolean;
  action: string;
}

function parse(text: string, action: string): KeyBinding {
  const key = text.replace('Ctrl+', '').replace('Shift+', '');
  return {
    code: namedKeys[key] ?? key.charCodeAt(0),
    control: text.includes('Ctrl+'),
    shift: text.includes('Shift+'),
    action,
  };
}

/** The clipboard commands are run by the events of the page's own clipboard. */
const clipboardActions = new Set(['cut', 'copy', 'paste']);

export const keyBindings: KeyBinding[] = Object.entries(keys)
  .filter(([action]) => !clipboardActions.has(action))
  .flatMap(([action, texts]) => [texts].flat().map(text => parse(text, action)));

/** What the key for commands is called. */
export const ctrlKey = qzClient.IS_MAC ? 'Cmd' : 'Ctrl';

const combinations: Record<string, string> = Object.fromEntries([
  ...Object.entries(altShiftActions).map(([code, action]) => [action, `Alt+Shift+${String.fromCharCode(+code)}`]),
  ...Object.entries(ctrlAltShiftActions).map(([code, action]) => [
    action,
    `${ctrlKey}+Alt+Shift+${String.fromCharCode(+code)}`,
  ]),
  ...Object.entries(ctrlAltActions).map(([code, action]) => [action, `${ctrlKey}+Alt+${String.fromCharCode(+code)}`]),
]);

/** What menus and tooltips show for a command; undefined for one without keys. */
export const getShortcut = (action: string): string | undefined =>
  combinations[action] ?? (Object.hasOwn(keys, action) ? [keys[action]].flat()[0].replace('Ctrl', ctrlKey) : undefined);
