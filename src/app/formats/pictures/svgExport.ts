import { extend, feature } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../../../editor/graph';
import { Editor } from '../../../editor/ui/Editor';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import { startExport } from '../../export/exportTask';
import { prepareFormulas } from '../resources/math';
import { getDocumentCopy } from './documentCopy';
import { getPictureColor } from './pictureColor';

/** Where links open, by the choice of the user. Others keep their own targets. */
const linkTargets: Record<string, string> = { blank: '_blank', self: '_top' };

/** Finishing steps of a layer that not every window loads. */
interface FinishingSteps {
  embedSvgImages(root: Element): void;
  replaceAlternateContent(root: Element, theme: string | null | undefined, callback: () => void): void;
}

const svgExport = feature<EditorUi>()({
  /** Saves an SVG picture of the page on view, or gives its text to the callback. */
  exportSvg(
    scale?: number | null,
    transparentBackground?: boolean | null,
    ignoreSelection?: boolean | null,
    addShadow?: boolean | null,
    editable?: boolean | null,
    embedImages?: boolean | null,
    border?: number | null,
    noCrop?: boolean | null,
    currentPage?: boolean | null,
    linkTarget?: string | null,
    theme?: string | null,
    exportType?: string | null,
    embedFonts?: boolean | null,
    callback?: ((svg: string) => void) | null,
  ): void {
    const { editor } = this;
    const { graph } = editor;
    const retry = (): void =>
      this.exportSvg(
        scale,
        transparentBackground,
        ignoreSelection,
        addShadow,
        editable,
        embedImages,
        border,
        noCrop,
        currentPage,
        linkTarget,
        theme,
        exportType,
        embedFonts,
        callback,
      );
    const task = startExport(this, retry);
    if (!task) return;
    const isWhole = ignoreSelection ?? graph.isSelectionEmpty();
    const name = `${this.getBaseFilename()}${editable ? '.kestle' : ''}.svg`;
    const steps = this as unknown as FinishingSteps;

    const draw = (): SVGSVGElement => {
      const warning = Graph.foreignObjectWarningText;
      // Labels that become pictures look the same in every viewer.
      if (Editor.foreignObjectImages) Graph.foreignObjectWarningText = '';
      try {
        const root = graph.getSvg(
          getPictureColor(graph, transparentBackground, theme),
          scale,
          border,
          noCrop,
          null,
          isWhole,
          null,
          null,
          linkTargets[linkTarget ?? ''],
          addShadow,
          !embedFonts,
          theme,
          exportType,
        );
        if (addShadow) graph.addSvgShadow(root);
        if (graph.mathEnabled) editor.addMathCss(root);
        return root;
      } finally {
        Graph.foreignObjectWarningText = warning;
      }
    };
    const work = async (): Promise<string> => {
      await prepareFormulas(graph);
      const root = draw();
      if (embedFonts) await new Promise(resolve => this.embedFonts(root, resolve));
      else editor.addFontCss(root);
      if (embedImages) {
        await new Promise(resolve => editor.convertImages(root, resolve, this.getImageCache()));
        if (Editor.replaceSvgDataUris) steps.embedSvgImages(root);
      }
      if (Editor.foreignObjectImages && embedFonts) {
        await new Promise<void>(resolve => steps.replaceAlternateContent(root, theme, resolve));
      }
      if (editable) root.setAttribute('content', getDocumentCopy(this, { isWhole, currentPage, scale, border }));
      const comment = editable ? `${Graph.svgFileComment}\n` : '';
      return `${Graph.xmlDeclaration}\n${comment}${Graph.svgDoctype}\n${qzUtils.getXml(root)}`;
    };
    work().then(svg => task.finish(() => (callback ? callback(svg) : this.saveSvg(name, svg))), task.fail);
  },

  /** Saves the text of a picture. One that no service would take is shown for copying. */
  saveSvg(name: string, svg: string): void {
    if (this.isLocalFileSave() || svg.length <= MAX_REQUEST_SIZE) {
      this.saveData(name, 'svg', svg, 'image/svg+xml');
      return;
    }
    const error = { message: qzResources.get('drawingTooLarge') };
    this.handleError(error, qzResources.get('error'), () => qzUtils.popup(svg));
  },
});

type SvgExport = typeof svgExport;
declare module '../../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends SvgExport {}
}
declare module '../../../editor/ui/Editor/Editor' {
  namespace Editor {
    /** Labels with HTML come as pictures for viewers that show no HTML. */
    let foreignObjectImages: boolean;
  }
}
extend(EditorUi, svgExport);
Editor.foreignObjectImages = false;
