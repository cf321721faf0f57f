import { extend, feature } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../../../editor/graph';
import { Editor } from '../../../editor/ui/Editor';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import { goOn, headFor, unlessGivenUp } from '../../../editor/ui/LongWork';
import { runExport, tellMissing } from '../../export/exportTask';
import { getMissingFiles } from '../resources/images';
import { prepareFormulas } from '../resources/math';
import { type FileOptions, getCopy, getExportedCells } from './documentCopy';
import { drawOutput, embedResources } from './drawOutput';
import './labelPictures';

/** Where links open, by the choice of the user. Others keep their own targets. */
export const linkTargets: Record<string, string> = { blank: '_blank', self: '_top' };

export interface SvgFileOptions extends FileOptions {
  hasImages?: boolean | null;
  hasFonts?: boolean | null;
}

/** Labels that become pictures need no note for viewers that don't show them. */
function withoutNote<T>(draw: () => T): T {
  const warning = Graph.foreignObjectWarningText;
  if (Editor.foreignObjectImages) Graph.foreignObjectWarningText = '';
  try {
    return draw();
  } finally {
    Graph.foreignObjectWarningText = warning;
  }
}

async function writeSvg(ui: EditorUi, options: SvgFileOptions): Promise<{ svg: string; missing: string[] }> {
  const { editor } = ui;
  const { graph } = editor;
  const { hasFonts, hasImages, isEditable } = options;
  await prepareFormulas(graph);
  headFor(0.3);
  const root = withoutNote(() => drawOutput(editor, graph, { ...options, hasFontLinks: !hasFonts }));
  // The user may go on working: fonts and copy must be those of what is drawn.
  const fonts = hasFonts ? graph.getCustomFonts() : null;
  const copy = getCopy(ui, options);
  if (!hasFonts) editor.addFontCss(root);
  await goOn();
  headFor(0.4);
  await unlessGivenUp(embedResources(editor, root, { fonts, hasImages: !!hasImages, imageCache: ui.getImageCache() }));
  // Nobody else could load them.
  if (!hasImages) editor.embedOwnImages(root, ui.getImageCache());
  await goOn();
  headFor(0.9);
  const missing = hasImages && hasFonts ? getMissingFiles(root) : [];
  if (hasImages && Editor.replaceSvgDataUris) ui.embedSvgImages(root);
  if (hasFonts && Editor.foreignObjectImages) {
    await new Promise(resolve => ui.replaceAlternateContent(root, options.theme, resolve));
  }
  if (copy !== null) root.setAttribute('content', copy);
  const comment = isEditable ? `${Graph.svgFileComment}\n` : '';
  return { svg: `${Graph.xmlDeclaration}\n${comment}${Graph.svgDoctype}\n${qzUtils.getXml(root)}`, missing };
}

/** Saves an SVG picture of the page on view, or gives its text to the callback. */
export function exportSvgFile(ui: EditorUi, options: SvgFileOptions, callback?: ((svg: string) => void) | null): void {
  const name = `${ui.getBaseFilename()}${options.isEditable ? '.kestle' : ''}.svg`;
  const deliver = callback ?? ((svg: string) => ui.saveSvg(name, svg));
  runExport(
    ui,
    () => writeSvg(ui, options),
    ({ svg, missing }) => tellMissing(ui, missing, () => deliver(svg)),
  );
}

const svgExport = feature<EditorUi>()({
  /** The same for plug-ins, which give the options in a row. */
  exportSvg(
    scale?: number | null,
    isTransparent?: boolean | null,
    ignoreSelection?: boolean | null,
    hasShadow?: boolean | null,
    isEditable?: boolean | null,
    hasImages?: boolean | null,
    border?: number | null,
    noCrop?: boolean | null,
    currentPage?: boolean | null,
    linkTarget?: string | null,
    theme?: string | null,
    exportType?: string | null,
    hasFonts?: boolean | null,
    callback?: ((svg: string) => void) | null,
  ): void {
    const picture = { scale, border, noCrop, isTransparent, hasShadow, theme, exportType };
    const contents = { isEditable, currentPage, hasImages, hasFonts, linkTarget: linkTargets[linkTarget ?? ''] };
    const cells = getExportedCells(this.editor.graph, ignoreSelection);
    exportSvgFile(this, { ...picture, ...contents, cells }, callback);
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
Editor.foreignObjectImages = true;
