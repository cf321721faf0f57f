import clear from '@tabler/icons/outline/backspace.svg?raw';
import checkmark from '@tabler/icons/outline/check.svg?raw';
import chevronDown from '@tabler/icons/outline/chevron-down.svg?raw';
import sync from '@tabler/icons/outline/cloud-check.svg?raw';
import syncProblem from '@tabler/icons/outline/cloud-off.svg?raw';
import dropper from '@tabler/icons/outline/color-picker.svg?raw';
import save from '@tabler/icons/outline/device-floppy.svg?raw';
import eye from '@tabler/icons/outline/eye.svg?raw';
import eyeOff from '@tabler/icons/outline/eye-off.svg?raw';
import help from '@tabler/icons/outline/help-circle.svg?raw';
import locked from '@tabler/icons/outline/lock.svg?raw';
import extension from '@tabler/icons/outline/puzzle.svg?raw';
import magnify from '@tabler/icons/outline/search.svg?raw';
import send from '@tabler/icons/outline/send.svg?raw';
import sparkles from '@tabler/icons/outline/sparkles.svg?raw';
import user from '@tabler/icons/outline/user.svg?raw';
import globe from '@tabler/icons/outline/world.svg?raw';
import close from '@tabler/icons/outline/x.svg?raw';

/** An icon of the interface's family as an image address; a picture cannot inherit the colour of its surroundings. */
export const iconUri = (svg: string, size = 24, color = '#5f6b7a'): string =>
  `data:image/svg+xml,${encodeURIComponent(
    svg
      .replace(/<!--[\s\S]*?-->/g, '')
      .replace(/width="\d+"/, `width="${size}"`)
      .replace(/height="\d+"/, `height="${size}"`)
      .replaceAll('currentColor', color)
      .trim(),
  )}`;

const noColor =
  '<svg xmlns="http://www.w3.org/2000/svg" width="20" height="20"><rect width="20" height="20" fill="#fff"/>' +
  '<path d="M1 19 19 1" stroke="#e5484d" stroke-width="2"/></svg>';

const arc =
  '<svg xmlns="http://www.w3.org/2000/svg" width="12" height="12" fill="none" stroke="#7b8ba3" stroke-width="1.8">' +
  '<circle cx="6" cy="6" r="4.6" opacity=".3"/><path d="M6 1.4A4.6 4.6 0 0 1 10.6 6" stroke-linecap="round">' +
  '<animateTransform attributeName="transform" type="rotate" from="0 6 6" to="360 6 6" dur=".8s" repeatCount="indefinite"/>' +
  '</path></svg>';

/** The small images of the editor and its dialogs. */
export const pictures = {
  checkmark: iconUri(checkmark, 18),
  clear: iconUri(clear, 18),
  close: iconUri(close, 20),
  colorDropper: iconUri(dropper, 48),
  extension: iconUri(extension, 18),
  globe: iconUri(globe),
  help: iconUri(help, 18),
  hidden: iconUri(eyeOff),
  locked: iconUri(locked, 18),
  magnify: iconUri(magnify),
  noColor: `data:image/svg+xml,${encodeURIComponent(noColor)}`,
  save: iconUri(save, 18),
  send: iconUri(send),
  sparkles: iconUri(sparkles),
  sync: iconUri(sync, 18),
  syncProblem: iconUri(syncProblem, 18),
  user: iconUri(user),
  visible: iconUri(eye),
  /** A piece of paper with thin lines in both directions. */
  thinGrid: `data:image/svg+xml;base64,${btoa(
    '<svg xmlns="http://www.w3.org/2000/svg" width="40" height="40" stroke="#d0d0d0" fill="none">' +
      '<path d="M0 10h40M10 0v40M0 20h40M20 0v40M0 30h40M30 0v40" opacity=".2"/><path d="M40 0H0v40"/></svg>',
  )}`,
  /** Something is going on. */
  spin: `data:image/svg+xml,${encodeURIComponent(arc)}`,
};

/** Marks open palettes and, as a mask in the colour of the text, drop-downs: one image for the window to load. */
export const dropDownImage = iconUri(chevronDown, 16);
