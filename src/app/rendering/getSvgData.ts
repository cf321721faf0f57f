/*
 * Draws a rendered graph once more as a standalone SVG tree and writes it out as text. An editor
 * of its own serves the drawing and is destroyed even if that fails.
 */
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import { Editor } from '../../editor/ui/Editor';
import { drawOutput, embedResources } from '../formats/pictures/drawOutput';
import { getFileXml } from './documents';
import type { Rendering } from './ExportRenderer';

/** Where links open, by the choice of the user. */
const linkTargets = new Map<string | null | undefined, string>([
  ['same-win', '_top'],
  ['new-win', '_blank'],
]);

/** What the page shows, as the text of an SVG file. */
export async function getSvgData({ request, graph, mathEnabled, scale }: Rendering): Promise<string> {
  graph.mathEnabled = mathEnabled;
  const editor = new Editor(true);
  let root: SVGSVGElement;
  try {
    root = drawOutput(editor, graph, {
      scale,
      theme: request.theme,
      linkTarget: linkTargets.get(request.linkTarget),
      hasShadow: graph.shadowVisible,
    });
    // Awaited inside the block, so that the editor outlives the embedding.
    await embedResources(editor, root, { hasImages: request.embedImages === '1' });
  } finally {
    editor.destroy();
  }
  const isEditable = request.embedXml === '1';
  // Taken from the request, not from the graph, so it holds all pages; it must be set before the
  // tree becomes text.
  if (isEditable) root.setAttribute('content', getFileXml(request.xml));
  const comment = isEditable ? `${Graph.svgFileComment}\n` : '';
  return `${Graph.xmlDeclaration}\n${comment}${Graph.svgDoctype}\n${qzUtils.getXml(root)}`;
}
