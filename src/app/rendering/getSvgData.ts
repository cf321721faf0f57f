import { qzConstants } from '../../core/util/qzConstants';
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import { Editor } from '../../editor/ui/Editor';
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
  const { background } = graph;
  if (request.theme === 'dark') {
    graph.shapeForegroundColor = Editor.lightColor;
    graph.shapeBackgroundColor = Editor.darkColor;
    graph.stylesheet = graph.getDefaultStylesheet();
    graph.refresh();
  }
  const root = graph.getSvg(
    background === qzConstants.NONE ? null : background,
    scale,
    0,
    false,
    null,
    true,
    null,
    null,
    linkTargets.get(request.linkTarget),
  );
  if (graph.shadowVisible) graph.addSvgShadow(root);
  const editor = new Editor(true);
  try {
    if (mathEnabled) editor.addMathCss(root);
    if (request.embedImages === '1') await new Promise(resolve => editor.convertImages(root, resolve));
  } finally {
    editor.destroy();
  }
  const isEditable = request.embedXml === '1';
  if (isEditable) root.setAttribute('content', getFileXml(request.xml));
  const comment = isEditable ? `${Graph.svgFileComment}\n` : '';
  return `${Graph.xmlDeclaration}\n${comment}${Graph.svgDoctype}\n${qzUtils.getXml(root)}`;
}
