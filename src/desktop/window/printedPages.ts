import { wrap } from '../../core/compose';
import { qzPrintPreview } from '../../core/view/qzPrintPreview';
import { keepKeysFromBrowser } from './browserKeys';
import { keepZoomFromBrowser } from './browserZoom';

/**
 * Pages to be printed are documents of their own, with keys that reach the browser: F5 would empty them or, from within the
 * print dialog, load the editor anew.
 */
wrap(
  qzPrintPreview.prototype,
  'openDocument',
  previous =>
    function (css, target) {
      const page = previous.call(this, css, target);
      if (!page) return page;
      if (page.parent === page) keepKeysFromBrowser(page, ['P']);
      else {
        keepKeysFromBrowser(page);
        keepZoomFromBrowser(page);
      }
      return page;
    },
);
