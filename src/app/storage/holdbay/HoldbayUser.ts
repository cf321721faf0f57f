/*
 * Describes a user of the disk and works out the initials and the background colour that can be
 * shown in place of a picture. Both come from the name and the id alone, so no request is needed
 * and the result is the same each time.
 */
import { CorvaneUser } from '../../files/CorvaneUser';

/**
 * Order and length matter: changing either gives users other colours.
 */
const palette = [
  ...['#ffa94d', '#ffd43b', '#a9e34b', '#69db7c', '#38d9a9', '#3bc9db'],
  ...['#4dabf7', '#748ffc', '#9775fa', '#da77f2', '#f783ac', '#ff8787'],
];

function getInitial(name: string | null | undefined): string {
  // Composing first keeps a letter together with its accent, and destructuring goes by code
  // points, so a letter made of two code units isn't cut in half. A missing name gives an empty
  // string.
  const [first = ''] = (name ?? '').normalize('NFC');
  return first.toUpperCase();
}

/** The same for the same id on every device. */
function getColor(id: string | number): string {
  const characters = [...String(id).trim()];
  // Id 12 has the character codes 49 and 50: the sum 99 modulo 12 is 3, which gives #69db7c. A
  // blank id sums to 0 and gets the first colour.
  return palette[characters.reduce((sum, character) => sum + character.charCodeAt(0), 0) % palette.length];
}

/** A user of the disk, with what stands for those without a picture. */
export class HoldbayUser extends CorvaneUser {
  readonly initials: string;
  readonly background: string;

  constructor(
    id: string | number,
    email: string | null,
    firstName: string,
    surname: string | null | undefined,
    readonly isAdmin: boolean,
    pictureUrl: string | null,
    readonly profileUrl: string,
    readonly homepageUrl: string,
  ) {
    super(id, email, surname ? `${firstName} ${surname}` : firstName, pictureUrl);
    this.initials = getInitial(firstName) + getInitial(surname);
    this.background = getColor(id);
  }
}
