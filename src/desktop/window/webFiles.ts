/*
 * Puts a second way of loading behind the two places where exports embed web content. Addresses of
 * other origins can be fetched by the main process, and what it returns replaces the address;
 * other addresses are handled as before.
 */
import { wrap } from '../../core/compose';
import { Editor } from '../../editor/ui/Editor';
import { requestSync } from './bridge';

/** Exports hold pictures and fonts of other servers also where these don't let pages read them. */

const isForeign = (url: string): boolean => /^https?:/.test(url) && !url.startsWith(location.origin);

/**
 * A failed request counts as null, so callers need no handling of rejections.
 */
const load = (url: string): Promise<string | null> =>
  requestSync<string | null>({ action: 'loadWebFile', url }).catch(() => null);

wrap(
  Editor.prototype,
  'convertImageToDataUri',
  previous =>
    function (url, callback, error, convertScale, forceConvert) {
      if (!isForeign(url)) {
        previous.call(this, url, callback, error, convertScale, forceConvert);
        return;
      }
      const loadInstead = async (): Promise<void> => {
        const data = await load(url);
        // Anything but an image counts as a failure. Without an error handler, the callback gets
        // the plain address, so that it is still called.
        if (data?.startsWith('data:image/')) callback(data);
        else if (error) error();
        else callback(url);
      };
      // The page may also answer with something other than a data URI, which means that nothing
      // was embedded.
      const take = (data: string): unknown => (data.startsWith('data:') ? callback(data) : loadInstead());
      previous.call(this, url, take, loadInstead, convertScale, forceConvert);
    },
);

wrap(
  Editor.prototype,
  'mapFontUrl',
  previous =>
    function (type, url, then) {
      // If loading gives null, the font keeps its address.
      if (isForeign(url)) load(url).then(data => previous.call(this, type, data ?? url, then));
      else previous.call(this, type, url, then);
    },
);
