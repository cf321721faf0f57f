/*
 * Collects the cell styles of a diagram text and counts the pictures among them that can't be
 * shown. readStyles yields plain strings, which countLostPictures takes without the document
 * itself. Its total adds failed loads to the styles that carry lostPictureStyle.
 */
import { qzUtils } from '../../core/util/qzUtils';
import { Editor } from '../../editor/ui/Editor';
import type { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { lostPictureStyle } from '../../editor/ui/lostPicture';

const picture = /(?:^|;)shape=image(?:;|$)/;
const address = /(?:^|;)image=([^;]+)/;

/** The styles of all shapes and lines in a diagram text. */
export function readStyles(xml: string): string[] {
  const root = qzUtils.parseXml(xml).documentElement;
  const diagrams = [...root.getElementsByTagName('diagram')];
  // Without diagram elements the root itself is searched, so a bare model works as well.
  const models = diagrams.length ? diagrams.map(diagram => Editor.parseDiagramNode(diagram)) : [root];
  return models
    .flatMap(model => [...(model?.getElementsByTagName('qzCell') ?? [])])
    .filter(cell => cell.hasAttribute('vertex') || cell.hasAttribute('edge'))
    .map(cell => cell.getAttribute('style') ?? '');
}

/** How many pictures can't be shown, with those that a converter has already drawn as lost. */
export async function countLostPictures(ui: EditorUi, styles: string[]): Promise<number> {
  const canLoad = (source: string): Promise<boolean> => {
    const { image } = ui.editor.graph.postProcessCellStyle(null, { image: source });
    return new Promise(resolve =>
      ui.loadImage(
        image,
        () => resolve(true),
        () => resolve(false),
      ),
    );
  };
  // Styles that aren't pictures or have no address give an empty list and drop out;
  // "shape=image;image=a.png;" gives "a.png".
  const addresses = styles.flatMap(style => (picture.test(style) && address.exec(style)?.[1]) || []);
  const loaded = await Promise.all(addresses.map(canLoad));
  const framed = styles.filter(style => style.includes(lostPictureStyle));
  return framed.length + loaded.filter(isLoaded => !isLoaded).length;
}
