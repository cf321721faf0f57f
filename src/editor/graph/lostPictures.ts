import { wrap } from '../../core/compose';
import { Graph } from './Graph';

// Browsers show nothing where the picture of a shape can't be had: nobody would find the shape again.
wrap(
  Graph.prototype,
  'init',
  previous =>
    function (container) {
      previous.call(this, container);
      // These events don't bubble
      container.addEventListener(
        'error',
        ({ target }) => {
          if (target instanceof SVGImageElement) target.style.outline = '1px dashed #999999';
        },
        true,
      );
    },
);
