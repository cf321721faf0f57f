/*
 * Draws one page as an SVG image for use behind another. `createImageForPageLink` finds the page
 * that a link names and has `getImageForPage` draw it in a temporary graph, which is destroyed
 * afterwards. The result keeps the link beside the picture, so that it can be stored as a link and
 * drawn again later.
 */
import { extend, feature } from '../../core/compose';
import { qzImage } from '../../core/util/qzImage';
import { Graph } from '../graph';
import type { BackgroundImage } from '../graph/pages/backgroundImages';
import { isDrawnDark } from '../graph/styles/looks';
import { drawPicture } from '../graph/svg/drawPicture';
import { Editor } from '../ui/Editor';
import { EditorUi } from '../ui/EditorUi/EditorUi';
import type { DiagramPage } from './DiagramPage';
import { withOutputGraph } from './outputGraph';

const pageImages = feature<EditorUi>()({
  /** A picture of a page as another page shows it behind its own cells. */
  getImageForPage(
    page: DiagramPage,
    sourcePage?: DiagramPage | null,
    sourceGraph?: Graph | null,
    addFonts = false,
  ): qzImage {
    const source = sourceGraph ?? this.editor.graph;
    const isDark = isDrawnDark(source);
    /** Placeholders stand for the names of the page that shows the picture. */
    const prepare = (graph: Graph): void => {
      graph.globalVars = source.globalVars;
      // `prepare` runs after the output graph has been given the names of the drawn page, so this
      // replaces them.
      graph.getGlobalVariable = (name: string): any => {
        if (name === 'pagenumber') return (this.getPageIndex(sourcePage ?? this.currentPage) ?? 0) + 1;
        return name === 'page' && sourcePage ? sourcePage.getName() : source.getGlobalVariable(name);
      };
    };
    // The drawn page's own background is left out, so two pages that lie behind each other don't
    // draw each other without end.
    return withOutputGraph(this, page, { isDark, hasBackgroundImage: false, prepare }, graph => {
      const warning = Graph.foreignObjectWarningText;
      // The text is shared by all graphs, so it is put back even if drawing fails.
      Graph.foreignObjectWarningText = '';
      try {
        const svg = drawPicture(graph, { hasFontLinks: addFonts, theme: isDark ? 'dark' : 'light' });
        const { x, y, width, height } = graph.getGraphBounds();
        return new qzImage(Editor.createSvgDataUri(new XMLSerializer().serializeToString(svg)), width, height, x, y);
      } finally {
        Graph.foreignObjectWarningText = warning;
      }
    });
  },

  /** What a link to a page draws. A page never draws itself. */
  createImageForPageLink(
    src: string,
    sourcePage?: DiagramPage | null,
    sourceGraph?: Graph | null,
    addFonts = false,
  ): BackgroundImage {
    // For `data:page/id,id-first` the id is what follows the comma, `id-first`.
    const comma = src.indexOf(',');
    const page = comma > 0 ? this.getPageById(src.slice(comma + 1)) : null;
    // Without a page the result has only the link, neither `src` nor size; callers have to expect
    // that.
    if (!page || page === sourcePage) return { originalSrc: src } as BackgroundImage;
    return Object.assign(this.getImageForPage(page, sourcePage, sourceGraph, addFonts), { originalSrc: src });
  },
});

type PageImages = typeof pageImages;
declare module '../ui/EditorUi/EditorUi' {
  interface EditorUi extends PageImages {}
}
extend(EditorUi, pageImages);
