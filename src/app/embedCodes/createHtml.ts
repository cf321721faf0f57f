import { qzConstants } from '../../core/util/qzConstants';
import { qzUtils } from '../../core/util/qzUtils';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { createViewerScript, findFiles, prepareViewer } from '../formats/viewerScript';
import { createPage, createPicture } from '../formats/webPage';
import type { EmbedOptions } from './EmbedOptionsDialog';

/** The document, or the page on view with the picture of another page that may lie behind it. */
const getCopy = (ui: EditorUi, isPage: boolean): string =>
  ui.getFileText({ form: 'xml', currentPage: isPage, resolveReferences: isPage });

/** How an element shows the diagram, and where it gets it from. */
interface ViewerOptions
  extends Pick<EmbedOptions, 'zoomEnabled' | 'initialZoom' | 'fit' | 'allPages' | 'layers' | 'tags' | 'lightbox'> {
  publicUrl: string | null;
  linkTarget: string;
  linkColor: string | null;
  editLink: string | null;
}

/** What the viewer reads from the element. */
function getViewerOptions(ui: EditorUi, options: ViewerOptions): Record<string, unknown> {
  const { publicUrl, zoomEnabled, linkTarget, linkColor, allPages, layers, tags, lightbox, editLink } = options;
  const zoom = Number.parseInt(options.initialZoom, 10);
  const items = Object.entries({ pages: allPages, zoom: zoomEnabled, layers, tags })
    .filter(([, isChosen]) => isChosen)
    .map(([name]) => name);
  if (items.length && lightbox) items.push('lightbox');
  return {
    ...(linkColor && linkColor !== qzConstants.NONE && { highlight: linkColor }),
    ...(linkTarget !== 'auto' && { target: linkTarget }),
    ...(!lightbox && { lightbox: false }),
    nav: ui.editor.graph.foldingEnabled,
    filename: ui.getCurrentFile()?.getTitle(),
    ...(zoom > 0 && zoom !== 100 && { zoom: zoom / 100 }),
    ...((allPages || zoomEnabled) && { resize: true }),
    ...(allPages && ui.pages && { page: ui.pages.indexOf(ui.currentPage!) }),
    ...(items.length && { toolbar: items.join(' ') }),
    ...(editLink && { edit: editLink }),
    ...(publicUrl ? { url: publicUrl } : { xml: getCopy(ui, !allPages) }),
  };
}

export interface ViewerHtml {
  element: string;
  script: string;
}

/**
 * An element that shows the diagram in any web page, and the script that it needs there. The element shows a picture where the
 * script can't run, if it has one.
 */
export function createHtml(ui: EditorUi, options: ViewerOptions, hasPicture = false): ViewerHtml {
  const picture = hasPicture ? createPicture(ui, ui.editor.graph) : '';
  const files = findFiles(ui);
  const data = getViewerOptions(ui, options);
  const style = `${options.fit ? 'max-width:100%;' : ''}${data.toolbar ? 'border:1px solid transparent;' : ''}`;
  const json = qzUtils.htmlEntities(JSON.stringify(data));
  return {
    element: `<div class="qzgraph" style="${style}" data-qzgraph="${json}">${picture}</div>`,
    script: createViewerScript(ui, files),
  };
}

/** The same once the script is there. */
export async function writeHtml(ui: EditorUi, options: ViewerOptions, hasPicture = false): Promise<ViewerHtml> {
  await prepareViewer();
  return createHtml(ui, options, hasPicture);
}

/** A web page of its own. It can be opened again as a document when it holds a copy. */
export async function writeHtmlPage(ui: EditorUi, title: string, options: ViewerOptions): Promise<string> {
  const { element, script } = await writeHtml(ui, options, true);
  return createPage(element, script, { title });
}
