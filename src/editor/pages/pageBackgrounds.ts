import { wrap } from '../../core/compose';
import { Graph } from '../graph';
import type { BackgroundImage } from '../graph/pages/backgroundImages';
import { getLook } from '../graph/styles/looks';
import type { EditorUi } from '../ui/EditorUi/EditorUi';
import { atStart } from '../ui/EditorUi/startSteps';
import type { DiagramPage } from './DiagramPage';

const getPageLink = (image: BackgroundImage | null): string | null => {
  const link = image?.originalSrc ?? image?.src;
  return link && Graph.isPageLink(link) ? link : null;
};

/** Lets a page show another one behind its own cells: documents keep the link, the picture is drawn when it is needed. */
function connectBackgrounds(ui: EditorUi): void {
  const { graph } = ui.editor;

  /** The page whose background the image is. */
  const findOwner = (image: BackgroundImage | null): DiagramPage | null =>
    image === graph.backgroundImage
      ? ui.currentPage
      : (ui.pages?.find(page => page.viewState?.backgroundImage === image) ?? null);

  // Off-screen graphs borrow the operation.
  wrap(
    graph,
    'setBackgroundImage',
    previous =>
      function (image) {
        const link = getPageLink(image);
        let shown = image;
        if (link) {
          try {
            shown = ui.createImageForPageLink(link, ui.currentPage, graph);
          } catch (error) {
            // A page that can't be read keeps no other one from being shown.
            console.error(error);
            shown = { originalSrc: link } as BackgroundImage;
          }
        }
        previous.call(this, shown);
      },
  );

  wrap(graph, 'getBackgroundImageObject', previous => (image, resolveReferences) => {
    const link = getPageLink(image);
    if (!link) return previous.call(graph, image, resolveReferences);
    // Exports are for light surroundings.
    const source = Object.assign(Object.create(graph), getLook(graph, false));
    const drawn = resolveReferences ? ui.createImageForPageLink(link, findOwner(image), source, true) : null;
    return drawn?.src ? drawn : { src: link };
  });

  // The picture has the colours of the moment when it was drawn
  ui.addListener('darkModeChanged', () => {
    const image = graph.getBackgroundImage();
    if (!getPageLink(image)) return;
    graph.setBackgroundImage(image);
    graph.view.validateBackgroundImage();
  });
}

atStart({ run: ui => connectBackgrounds(ui) });
