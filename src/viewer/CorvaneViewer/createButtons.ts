/*
 * Creates the zoom buttons, whose handlers look up `viewer.graph` only on a click, because the
 * viewer's constructor calls this before `show` has made a graph.
 */
import plus from '@tabler/icons/outline/zoom-in.svg?raw';
import minus from '@tabler/icons/outline/zoom-out.svg?raw';
import fit from '@tabler/icons/outline/zoom-reset.svg?raw';
import { qzResources } from '../../core/util/qzResources';
import { iconUri } from '../../editor/pictures';
import type { CorvaneViewer } from './CorvaneViewer';
import { CorvaneViewerButton } from './CorvaneViewerButton';

/** The buttons of a diagram on a wiki page. */
export function createButtons(viewer: CorvaneViewer): CorvaneViewerButton[] {
  const showWhole = (): void => {
    const { graph, initialX, initialY, options, lightbox } = viewer;
    // With a fixed size or in the larger view, the diagram is fitted into the room there is.
    // Otherwise the container was sized to the diagram, so scale 1 and the place that `updateSize`
    // noted show all of it.
    if (lightbox || options.width || options.height) graph.fit();
    else graph.view.scaleAndTranslate(1, initialX, initialY);
  };
  const create = (key: string, label: string, icon: string, clickHandler: () => void): CorvaneViewerButton =>
    new CorvaneViewerButton({ label: qzResources.get(key, null, label), icon: iconUri(icon, 20), clickHandler });
  return [
    create('readerZoomIn', 'Zoom in', plus, () => viewer.graph.zoomIn()),
    create('readerZoomOut', 'Zoom out', minus, () => viewer.graph.zoomOut()),
    create('readerZoomToFit', 'Show the whole diagram', fit, showWhole),
  ];
}
