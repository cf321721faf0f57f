import { extend, feature, wrap } from '../../core/compose';
import { type EntryFunction, Sidebar } from '../../editor/sidebar/Sidebar';
import type { SearchAnswer } from '../../editor/sidebar/search';

declare global {
  /** The service that finds icons on the network; null where a deployment has none. */
  var ICONSEARCH_PATH: string | null;
}
globalThis.ICONSEARCH_PATH ??= null;

interface IconResponse {
  icons?: { raster_sizes: { size: number; formats: { preview_url?: string }[] }[] }[];
}

/** Icons are taken in the largest of their sizes that isn't larger, in pixels. */
const MAX_SIZE = 128;

const iconStyle =
  'shape=image;html=1;verticalAlign=top;verticalLabelPosition=bottom;labelBackgroundColor=#ffffff;imageAspect=0;' +
  'aspect=fixed;image=';

const iconSearch = feature<Sidebar>()({
  extractIconsFromResponse(response: IconResponse, results: EntryFunction[]): void {
    for (const { raster_sizes: sizes } of response.icons ?? []) {
      const chosen = sizes.findLast(({ size }) => size <= MAX_SIZE) ?? sizes[0];
      const url = chosen?.formats[0]?.preview_url;
      if (url) results.push(() => this.createVertexTemplate(iconStyle + url, chosen.size, chosen.size, ''));
    }
  },

  /** Adds the service's icons to the last results of the window's own shapes. */
  async searchIcons(terms: string, count: number, page: number, results: EntryFunction[]): Promise<boolean> {
    const response = await fetch(`${ICONSEARCH_PATH}?q=${encodeURIComponent(terms)}&p=${page}&c=${count}`);
    const text = response.ok ? await response.text() : '';
    if (!text) return false;
    const found: IconResponse | null = JSON.parse(text);
    if (!found?.icons) throw found;
    this.extractIconsFromResponse(found, results);
    return found.icons.length === count;
  },
});

type IconSearch = typeof iconSearch;
declare module '../../editor/sidebar/Sidebar' {
  interface Sidebar extends IconSearch {}
}
extend(Sidebar, iconSearch);

wrap(
  Sidebar.prototype,
  'searchEntries',
  previous =>
    function (searchTerms, count, page, success, error, searchClosedLibraries) {
      this.updateSearchIndex();
      const isOffline = (this.editorUi as any).isOffline?.() ?? !navigator.onLine;
      const answer: SearchAnswer = (results, length, more, terms) => {
        if (isOffline || results.length > count / 4) {
          // The next page may be one of icons from the network
          success(results, length, more || !isOffline, terms);
          return;
        }
        const iconPage = page - Math.ceil(((length ?? 0) - count / 4) / count);
        this.searchIcons(searchTerms ?? '', count, iconPage, results).then(
          hasMore => {
            success(results, (page - 1) * count + results.length, hasMore, terms);
          },
          reason => {
            success(results, length, false, terms);
            // A service that can't be reached is no fault of what the user does
            if (!(reason instanceof TypeError)) this.editorUi.handleError(reason);
          },
        );
      };
      const isOnline = ICONSEARCH_PATH !== null && searchClosedLibraries;
      previous.call(this, searchTerms, count, page, isOnline ? answer : success, error, searchClosedLibraries);
    },
);
