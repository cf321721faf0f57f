import { getKeyCode } from '../../core/util/getKeyCode';
import { qzClient } from '../../core/util/qzClient';

/** What the key for commands is called. */
export const ctrlKey = qzClient.IS_MAC ? 'Cmd' : 'Ctrl';

const namedKeys: Record<string, number> = {
  Backspace: 8,
  Delete: 46,
  End: 35,
  Enter: 13,
  Home: 36,
  'Page Up': 33,
  'Page Down': 34,
  '+': 187,
  '-': 189,
  ',': 188,
  '.': 190,
  'Numpad+': 107,
  'Numpad-': 109,
};

const modifiers = ['Ctrl', 'Alt', 'Shift'] as const;

export interface KeyBinding {
  code: number;
  control: boolean;
  alt: boolean;
  shift: boolean;
  /** The name of the command. */
  action: string;
}

/** Keys are known by their place on the keyboard, so they work on a Cyrillic layout too. */
function findCode(key: string): number | undefined {
  if (/^[A-Z0-9]$/.test(key)) return key.charCodeAt(0);
  if (/^F([1-9]|1[0-2])$/.test(key)) return 111 + Number(key.slice(1));
  return namedKeys[key];
}

/** Reads keys as they are shown, such as "Ctrl+Shift+S". */
export function readKeys(keys: string, action: string): KeyBinding {
  let key = keys;
  const pressed = modifiers.map(modifier => {
    const isPressed = key.startsWith(`${modifier}+`);
    if (isPressed) key = key.slice(modifier.length + 1);
    return isPressed;
  });
  const code = findCode(key);
  if (code === undefined) throw new Error(`The command "${action}" has unknown keys: "${keys}"`);
  const [control, alt, shift] = pressed;
  return { code, control, alt, shift, action };
}

/** The command key of the platform counts as Control. */
export const isPressed = ({ code, control, alt, shift }: KeyBinding, event: KeyboardEvent): boolean =>
  code === getKeyCode(event) &&
  control === (qzClient.IS_MAC ? event.metaKey : event.ctrlKey) &&
  alt === event.altKey &&
  shift === event.shiftKey;

/** The keys as they are called on this platform. */
export const showKeys = (keys: string): string => keys.replace('Ctrl', ctrlKey);
