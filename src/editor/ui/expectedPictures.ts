import { icons } from '../../core/util/look';
import { whenIdle } from '../../core/util/whenIdle';
import { qzGraph } from '../../core/view/qzGraph';
import { pictures } from '../pictures';

/**
 * What the first selection, the first change and the first fold show. Browsers make a document of each such picture,
 * which takes longer than all the rest of a click, and keep it while somebody holds on to an image of it.
 */
const expected = [icons.handle.src, icons.rotate.src, pictures.save, qzGraph.prototype.collapsedImage.src];
const images: HTMLImageElement[] = [];

whenIdle(() => {
  for (const src of expected) images.push(Object.assign(new Image(), { src }));
}, 1000);
