/**
 * Shapes keep under these names what can't be told from their drawing, so that cells come back as what they were: other
 * programs leave alone what they don't know. In a group, the first member is what the cell itself is drawn as.
 */
export const ownRows = {
  /** The style of a cell that is one shape, and that of one that is a group with its children. */
  style: 'kestleStyle',
  groupStyle: 'kestleGroupStyle',
  /** A label with formulas, which is drawn as a picture. */
  label: 'kestleLabel',
  /** The colour of the page, which is drawn as a shape. */
  paper: 'kestlePaper',
  /** A folded cell with what is in it, packed: its drawing shows nothing of that. */
  folded: 'kestleFolded',
  /** A group of an edge and its labels. */
  edge: 'kestleEdge',
};

/** Longer texts may be too much for other programs. */
export const MAX_ROW_LENGTH = 30_000;
