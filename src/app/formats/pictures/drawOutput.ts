import type { qzUrlConverter } from '../../../core/util/qzUrlConverter';
import type { Graph } from '../../../editor/graph';
import type { ExternalFont } from '../../../editor/graph/Graph';
import { drawPicture, type PictureOptions } from '../../../editor/graph/svg/drawPicture';
import type { Editor } from '../../../editor/ui/Editor';
import { inlineFonts } from '../resources/fonts';
import type { ImageCache } from '../resources/images';
import { getPictureColor } from './pictureColor';
import { addGrid } from './pictureGrid';

/**
 * How a diagram leaves the program as a picture: in a file, on the clipboard or in the page of a host. Whatever is not
 * said is the same for all of them. Above all, diagrams are drawn as on light paper, also in a dark window.
 */
export interface OutputOptions extends PictureOptions {
  /** Without a `background`, true leaves out that of the page, and false gives at least that of paper. */
  isTransparent?: boolean | null;
  hasGrid?: boolean | null;
  /** The border has room for the shadow. */
  isShadowInBorder?: boolean;
}

/** Draws a picture that still refers to fonts and images. Formulas are typeset if their typesetter is there. */
export function drawOutput(editor: Editor, graph: Graph, options: OutputOptions): SVGSVGElement {
  const theme = options.theme ?? 'light';
  const background = options.background ?? getPictureColor(graph, theme, options.isTransparent);
  const picture = { ...options, theme, background };
  const root = drawPicture(graph, picture);
  if (options.hasGrid) addGrid(graph, root, picture);
  if (options.hasShadow) graph.addSvgShadow(root, null, false, !options.isShadowInBorder);
  if (graph.mathEnabled) editor.addMathCss(root);
  return root;
}

interface Resources {
  /** The fonts of the drawn graph, taken with the drawing: another document may be open by now. None without them. */
  fonts?: ExternalFont[] | null;
  hasImages?: boolean;
  imageCache?: ImageCache | null;
  converter?: qzUrlConverter | null;
}

/** Puts into a picture what it refers to. */
export async function embedResources(
  editor: Editor,
  root: SVGSVGElement,
  { fonts, hasImages = true, imageCache, converter }: Resources,
): Promise<void> {
  if (fonts) await inlineFonts(editor, root, fonts);
  if (hasImages) await new Promise(resolve => editor.convertImages(root, resolve, imageCache, converter));
}
