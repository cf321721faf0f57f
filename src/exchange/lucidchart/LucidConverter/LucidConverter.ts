import { defaults } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import type { Graph } from '../../../editor/graph';
import { type LucidCell, type LucidObject, SCALE, type StencilRecord } from '../lucidTypes';

/** Replaces addresses of pictures, for documents whose pictures have been moved elsewhere. */
interface ImageReplacements {
  attMap?: Record<string, string>;
  imgRepl?: { searchVal: string; replVal: string }[];
}

/** Turns documents of Lucidchart, and objects copied there, into diagrams. It converts one at a time. */
export class LucidConverter {
  scale!: number;
  defaultFontSize!: number;
  /** The font of texts that name none. It is never written out. */
  defaultLucidFont!: string;
  arcSize!: number;
  edgeStyle!: string;
  vertexStyle!: string;
  labelStyle!: string;
  containerStyle!: string;
  groupStyle!: string;

  imgSrcRepl: ImageReplacements | null = null;
  advImpConfig: { fontMapping?: Record<string, Record<string, string>> } | null = null;

  // The document

  /** The ids of the new pages, by those in the document. */
  pageIdsMap = new Map<string, string>();
  stencilsMap = new Map<string, StencilRecord>();
  /** The document holds something that can't be shown just as it was. */
  hasUnknownShapes = false;
  hasExtImgs = false;
  /** How many objects were damaged. */
  leftOut = 0;

  // The page

  graph: Graph | null = null;
  lookup = new Map<string, LucidCell>();
  /** The objects that aren't converted yet. */
  blocksMap = new Map<string, LucidObject>();
  /** The groups of lines. */
  edgesGroups = new Map<string, qzCell>();
  select: qzCell[] = [];
  /** Adds edges of composite shapes once all vertices are there. */
  waitingEdges: (() => void)[] = [];

  // The label

  isLastLblHTML = false;
  gFontFamilyStyle = '';
  inlineTags: string[] = [];
  /** How many inline tags each opening has added. */
  tagCounts: number[] = [];
  blockTags: string[] = [];
  isInList = false;
}

defaults(LucidConverter, {
  scale: SCALE,
  defaultFontSize: 13,
  defaultLucidFont: 'Liberation Sans',
  arcSize: 6,
  edgeStyle: 'html=1;jettySize=18;',
  vertexStyle: 'html=1;overflow=block;blockSpacing=1;whiteSpace=wrap;',
  labelStyle: 'text;html=1;resizable=0;labelBackgroundColor=default;align=center;verticalAlign=middle;',
  containerStyle: 'container=1;pointerEvents=0;collapsible=0;recursiveResize=0;',
  groupStyle: 'group;dropTarget=0;pointerEvents=0;',
});
