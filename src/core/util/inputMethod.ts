/** The code of all keys that an input method takes. */
export const INPUT_METHOD_KEY = 229;

const modifiers = ['Control', 'Meta', 'Shift', 'Alt'];

/** True for a command that comes while a text is composed, such as Ctrl+S: the input method has left it to the program. */
export const isCommandWhileComposing = ({ isComposing, keyCode, key, ctrlKey, metaKey }: KeyboardEvent): boolean =>
  isComposing &&
  keyCode !== INPUT_METHOD_KEY &&
  (/^F\d/.test(key) || ((ctrlKey || metaKey) && !modifiers.includes(key)));
