import { wrap } from '../../core/compose';
import { qzImageShape } from '../../core/shape/qzImageShape';
import { Graph } from './Graph';

/** The addresses that gave no picture when they were last asked for. */
const lost = new Set<string>();

const showFrame = (image: SVGImageElement): void => {
  image.style.outline = lost.has(image.href.baseVal) ? '1px dashed #999999' : '';
};

const react = ({ target, type }: Event): void => {
  if (!(target instanceof SVGImageElement)) return;
  const address = target.href.baseVal;
  if (type === 'error') lost.add(address);
  // Nothing to change for all the others
  else if (!lost.delete(address)) return;
  showFrame(target);
};

// Browsers show nothing where the picture of a shape can't be had: nobody would find the shape again.
wrap(
  Graph.prototype,
  'init',
  previous =>
    function (container) {
      previous.call(this, container);
      // These events don't bubble
      for (const name of ['error', 'load']) container.addEventListener(name, react, true);
    },
);

// The frame stays while the browser asks for the picture again.
wrap(
  qzImageShape.prototype,
  'redrawShape',
  previous =>
    function () {
      previous.call(this);
      if (!lost.size) return;
      for (const image of this.node?.querySelectorAll?.('image') ?? [])
        if (lost.has(image.href.baseVal)) showFrame(image);
    },
);
