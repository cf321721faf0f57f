/**
 * How palettes are written down. A family is a file of its own that describes its palettes and registers them:
 *
 * ```ts
 * registerPalettes({
 *   id: 'network',
 *   operation: 'addNetworkPalette',
 *   title: 'Network',
 *   group: 'networking',
 *   palettes: [
 *     {
 *       title: 'Network',
 *       entries: () => [
 *         { title: 'Server', style: 'shape=qzgraph.networks.server;html=1;', size: [90, 100], tags: 'computer rack' },
 *         { title: 'Wire', edge: 'endArrow=none;html=1;', size: [160, 0], tags: 'cable' },
 *         { title: 'Site', size: [200, 120], cells: [{ value: 'Site', style: 'swimlane;', size: [200, 120], children: [ … ] }] },
 *       ],
 *     },
 *   ],
 * });
 * ```
 *
 * Registering builds nothing. Entries are listed when something needs them first: the opened palette or the search.
 * Rows that differ in a few values come from a function of these values (`icons.map(icon)`).
 */

import type { qzCell } from '../../core/model/qzCell';
import type { Graph } from '../graph';
import type { Parameter } from './parameters';
import type { LibraryReference } from './shownTitles';

export type Point = readonly [x: number, y: number];
export type Size = readonly [width: number, height: number];

/**
 * The words by which an entry is found, separated by blanks, or those of a stencil: its package, its name and further
 * words; the index of tags knows more for them.
 */
export type Tags = string | readonly [packageName: string, stencilName: string, words?: string];

interface TemplateCommon {
  /** The label. */
  value?: string;
  /** Further properties of the cell, which come before its label. */
  attributes?: Readonly<Record<string, string>>;
}

/** A vertex with the cells in it. */
export interface VertexTemplate extends TemplateCommon {
  style: string;
  size: Size;
  /** Position in the parent. */
  at?: Point;
  /**
   * A place relative to the parent's size, in place of `at`: [0, 0] is its upper left and [1, 1] its lower right
   * corner.
   */
  anchor?: Point;
  /** From the anchor to the vertex. */
  offset?: Point;
  /** Edges of the same entry refer to the vertex by this name. */
  name?: string;
  connectable?: boolean;
  children?: readonly CellTemplate[];
}

/** An edge. Each end is the name of a vertex of the same entry, or a free point. */
export interface EdgeTemplate extends TemplateCommon {
  edge: string;
  from: string | Point;
  to: string | Point;
  points?: readonly Point[];
  /** Where the label stands: from -1 at the source to 1 at the target, and the distance from the line. */
  labelAt?: Point;
  /** Further labels. */
  children?: readonly VertexTemplate[];
}

export type CellTemplate = VertexTemplate | EdgeTemplate;

interface EntryCommon {
  /** The name that users see. Its translation stands under the key `lowerCamelCase(title + ' Title')`. */
  title?: string;
  /** A single shape is also found by its title, an edge only if it has no tags. */
  tags?: Tags;
  size: Size;
  /** False leaves the labels out of the small picture. */
  showLabel?: boolean;
  /** False for no title below the small picture. */
  showTitle?: boolean;
}

/** One shape. */
export interface ShapeEntry extends EntryCommon {
  style: string;
  value?: string;
}

/** One edge, from the lower left to the upper right corner. */
export interface EdgeEntry extends EntryCommon {
  edge: string;
  value?: string;
}

/** Several cells, described or made by operations of the graph. An edge alone is dropped like an edge. */
export interface CellsEntry extends EntryCommon {
  cells: readonly CellTemplate[] | ((graph: Graph) => qzCell[]);
}

/** Cells in the form of `Graph.compress`. */
interface DataEntry extends EntryCommon {
  data: string;
}

/** A heading between the entries. */
interface SectionEntry {
  section: string;
}

export type PaletteEntry = ShapeEntry | EdgeEntry | CellsEntry | DataEntry | SectionEntry;

/** All shapes of a stencil set. */
interface StencilSet {
  /** Below the folder of the stencils. */
  file: string;
  /** Follows the name of the shape in each style; begins with ";". */
  style?: string;
  /** Names of shapes that aren't offered. */
  ignore?: string[];
  scale?: number;
  /** Further words for single shapes, by name. */
  tags?: Record<string, string>;
}

/** Image files. */
interface ImageSet {
  /** What precedes and follows the names in the addresses. The prefix is a path below the folder of the stencils. */
  prefix: string;
  postfix: string;
  items: string[];
  titles?: string[];
  tags?: Record<string, string>;
}

/** Resource texts are known only when the window opens. */
export type PaletteTitle = string | (() => string);

/** One palette. What it offers are its entries, then its stencils or images. */
export interface Palette {
  /** Follows the family's prefix in the id of the palette; absent for the only palette of a family. */
  name?: string;
  title: PaletteTitle;
  /** The operation of `Sidebar` that adds this palette alone. */
  operation?: string;
  /** What the operation can be told, in order. Without these, that is whether the palette opens. */
  parameters?: readonly Parameter[];
  /** The operation of `Sidebar` that lists what makes its items, for plug-ins that add some. */
  lister?: string;
  /** Open from the start. */
  expanded?: boolean;
  /** Where its entries belong, if not to the palette itself. */
  library?: LibraryReference;
  entries?: () => readonly PaletteEntry[];
  stencils?: StencilSet;
  images?: ImageSet;
}

/** What an operation that adds a family can be told; it adds everything when called without arguments. */
export interface FamilyOptions {
  expanded?: boolean;
  /** The names of the palettes that are added; all without them. */
  names?: string[];
  /** The folder of the stencils. */
  folder?: string;
}

/** The groups in which users find the libraries. */
export type LibraryGroup = 'standard' | 'software' | 'networking' | 'cloud' | 'engineering' | 'business' | 'other';

/** A library: palettes that are shown and hidden together. */
export interface PaletteFamily {
  /** Stands in settings and documents. */
  id: string;
  /** Precedes the names of the palettes in their ids; the id of the family when absent. */
  prefix?: string;
  /** The operation of `Sidebar` that adds the family, and its arguments in order. */
  operation: string;
  parameters?: readonly (keyof FamilyOptions)[];
  /** The name of the library in the choice of libraries. */
  title: PaletteTitle;
  group: LibraryGroup;
  palettes: readonly Palette[];
  /** The palettes for a list of names, where the operation takes more than those of the palettes above. */
  choose?: (names: readonly string[]) => readonly Palette[];
}
