/** Icons of one stencil set, for the palette that offers them and for what draws them. */
export interface IconSet {
  /** The path of the file below the folder of the stencils. */
  set: string;
  colour: string;
  /** Titles with their icons. */
  icons: string;
  side: number;
  /** What is around the icons. */
  form?: 'glyph' | 'cube' | 'disc' | 'tile';
}

/** A palette that offers such a set. */
export interface IconPalette extends IconSet {
  /** In the id of the palette and for users. */
  name: string;
}
