/** Texts that show how a component looks with contents. */

export const SHORT = "Some quick example text to build on the card title and make up the bulk of the card's content.";
export const LEAD_IN = 'With supporting text below as a natural lead-in to additional content.';
/**
 * Not exported: it is the shared start of WIDE and LONGER, so a change here changes both.
 */
const WIDER = 'This is a wider card with supporting text below as a natural lead-in to additional content.';
/**
 * The space after the placeholder parts the two sentences, since WIDER ends right at its full
 * stop.
 */
export const WIDE = `${WIDER} This content is a little bit longer.`;
/**
 * Shares its ending with WIDER but is written out, so a change there doesn't reach this text.
 */
export const SUPPORTED = 'This card has supporting text below as a natural lead-in to additional content.';
export const LONGER = `${WIDER} This card has even longer content than the first to show that equal height action.`;
export const LATIN = 'Lorem ipsum dolor sit amet, consectetur adipiscing elit. Integer posuere erat a ante.';

export const ITEM_TEXT =
  'Lorem ipsum dolor sit amet reprehenderit. Adipiscing elit sed do eiusmod tempor reprehenderit.';
/**
 * Each piece but the last ends with a space, because joining adds nothing between them and two
 * words would run together.
 */
export const LIST_TEXT =
  'Lorem ipsum dolor sit amet consectetur adipiscing elit sed do eiusmod tempor labore. Ut labore et dolore magna ' +
  'aliqua enim ad minim veniam quis nostrud exercitation ullamco laboris laborum. Aliquip ex ea commodo consequat duis ' +
  'aute irure in reprehenderit laborum. Velit esse cillum eu fugiat nulla pariatur excepteur sint occaecat cupidatat ' +
  'non proident esse. Culpa qui officia deserunt mollit anim id est laborum lorem ipsum dolor sit amet cupidatat.';
export const MEDIA_TEXT =
  'Sed do eiusmod tempor incididunt ut labore et pariatur. Magna aliqua enim ad minim veniam quis nostrud laborum. ' +
  'Ullamco laboris nisi aliquip ex ea lorem. Consequat duis aute irure in reprehenderit. Voluptate velit esse cillum eu ' +
  'fugiat nulla deserunt.';
export const MORE_MEDIA_TEXT =
  'Ex ea commodo consequat duis aute irure in sit. Voluptate velit esse cillum eu fugiat nulla pariatur exercitation. ' +
  'Sint occaecat cupidatat non proident labore.';
/**
 * The navigation entries wrap this below a bar of links, in a box of 780 by 80. A much longer text
 * needs a higher box and entry there.
 */
export const ROW_TEXT =
  'Amet consectetur adipiscing elit sed do eiusmod esse. Incididunt ut labore et dolore magna aliqua enim ad minim ' +
  'veniam laborum. Nostrud exercitation ullamco laboris velit. Aliquip ex ea commodo consequat duis aute irure in ' +
  'reprehenderit. Voluptate velit esse cillum eu fugiat nulla consequat. Excepteur sint occaecat cupidatat non proident ' +
  'sunt culpa qui deserunt. Deserunt mollit anim id est laborum lorem ipsum amet.';
/**
 * Stands beside the vertical pills in a box of 560 by 160, as high as the four links together, so
 * its length is bound by that height.
 */
export const COLUMN_TEXT =
  'Ad minim veniam quis nostrud exercitation ullamco laboris nisi aliquip ex ea commodo sit. Duis aute irure in ' +
  'reprehenderit voluptate velit esse cillum eu fugiat nulla consectetur. Excepteur sint occaecat cupidatat non proident ' +
  'sunt culpa qui officia lorem. Mollit anim id est laborum lorem ipsum dolor sit amet consectetur consectetur. Elit sed ' +
  'do eiusmod tempor incididunt ut labore et dolore magna aliqua enim ad deserunt.';
