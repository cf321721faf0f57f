import { extend, feature } from '../../core/compose';
import { qzConstants } from '../../core/util/qzConstants';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import type { PageRange } from './requests';

/** Extensions that differ from the name of their format. */
const extensions: Record<string, string> = { xml: 'kestle.xml', xmlsvg: 'svg', xmlpng: 'png', jpeg: 'jpg' };

const downloadFile = feature<EditorUi>()({
  /** Saves the diagram in a format, with a name made from that of the document. */
  downloadFile(
    format: string,
    uncompressed?: boolean | null,
    addShadow?: boolean | null,
    ignoreSelection?: boolean | null,
    currentPage?: boolean | null,
    pageVisible?: boolean | null,
    transparent?: boolean | null,
    scale?: number | null,
    border?: number | null,
    grid?: boolean | null,
    includeXml?: boolean | null,
    pageRange?: PageRange | null,
    margin?: number | null,
    fit?: boolean | null,
    sheetsAcross?: number | null,
    sheetsDown?: number | null,
  ): void {
    this.tryAndHandle(() => {
      const { graph } = this.editor;
      const isWhole = ignoreSelection ?? graph.isSelectionEmpty();
      const base = this.getBaseFilename(!currentPage);
      const extension = format === 'pdf' && includeXml ? 'kestle.pdf' : (extensions[format] ?? format);
      const name = `${base}.${extension}`;
      if (format === 'xml') {
        const xml = this.getFileData(true, null, null, null, isWhole, currentPage, null, null, null, uncompressed);
        this.saveData(name, 'xml', `${Graph.xmlDeclaration}\n${xml}`, 'text/xml');
        return;
      }
      if (format === 'html') {
        const xml = this.getFileData(true, null, null, null, true, false);
        this.saveData(name, 'html', this.getHtml2(xml, graph, base), 'text/html');
        return;
      }
      const isSvg = format === 'svg' || format === 'xmlsvg';
      if (isSvg && this.spinner.spin(document.body, qzResources.get('exporting'))) {
        const save = (svg: string): void => {
          this.spinner.stop();
          this.saveSvg(name, svg);
        };
        try {
          if (format === 'svg') this.drawSvgFile(isWhole, !!transparent, !!addShadow, save);
          else this.getFileData(false, true, null, save, isWhole);
        } catch (error) {
          this.spinner.stop();
          throw error;
        }
        return;
      }
      this.saveRequest(name, format, (newTitle, base64) => {
        try {
          return this.createDownloadRequest(
            newTitle,
            format,
            isWhole,
            base64,
            transparent,
            currentPage,
            scale,
            border,
            grid,
            includeXml,
            pageRange,
            null,
            null,
            pageVisible === false,
            margin,
            fit,
            sheetsAcross,
            sheetsDown,
          );
        } catch (error) {
          this.handleError(error);
          return null;
        }
      });
    });
  },

  drawSvgFile(isWhole: boolean, isTransparent: boolean, hasShadow: boolean, callback: (svg: string) => void): void {
    const { graph } = this.editor;
    const background = isTransparent || graph.background === qzConstants.NONE ? null : graph.background;
    const root = graph.getSvg(background, null, null, null, null, isWhole);
    if (hasShadow) graph.addSvgShadow(root);
    this.editor.convertImages(root, () =>
      callback(`${Graph.xmlDeclaration}\n${Graph.svgDoctype}\n${qzUtils.getXml(root)}`),
    );
  },

  /** What the labels of all pages say, for those who search documents. */
  getDiagramTextContent(): string {
    const { graph } = this.editor;
    if (!this.pages) return graph.getIndexableText();
    return this.pages
      .map(page => {
        if (page === this.currentPage) return `${page.getName()} ${graph.getIndexableText()} `;
        const { root } = this.updatePageRoot(page);
        const temporary = this.createTemporaryGraph(graph.getStylesheet());
        try {
          temporary.model.setRoot(root!);
          return `${page.getName()} ${temporary.getIndexableText()} `;
        } finally {
          temporary.destroy();
        }
      })
      .join('');
  },
});

type DownloadFile = typeof downloadFile;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends DownloadFile {}
}
extend(EditorUi, downloadFile);
