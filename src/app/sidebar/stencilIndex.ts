import { wrap } from '../../core/compose';
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import { getFolder } from '../../editor/graph/pageGlobals';
import { getPaletteId, paletteFamilies } from '../../editor/sidebar/families';
import type { PaletteFamily } from '../../editor/sidebar/paletteTypes';
import { type SearchIndexRecord, Sidebar } from '../../editor/sidebar/Sidebar';
import { stencilWords } from './stencilWords';

/** The shapes of a stencil set, without their drawings. */
interface StencilSetIndex {
  package: string;
  shapes: [name: string, width: number, height: number][];
}

/** The sets by their file below the folder of the stencils; the build makes it. */
type StencilIndex = Record<string, StencilSetIndex>;

/** What the palettes make of the stencils of their sets. */
function* createRecords(index: StencilIndex, families: PaletteFamily[]): Generator<SearchIndexRecord> {
  for (const family of families) {
    for (const palette of family.palettes) {
      const { stencils } = palette;
      const set = stencils && Object.hasOwn(index, stencils.file) ? index[stencils.file] : null;
      if (!stencils || !set) continue;
      const { style = '', scale = 1, ignore, tags } = stencils;
      const paletteId = getPaletteId(family, palette);
      for (const [displayName, width, height] of set.shapes) {
        const name = displayName.replaceAll(' ', '_');
        if (ignore?.includes(name)) continue;
        yield {
          style: `shape=${set.package}.${name}${style}`,
          w: Math.round(width * scale),
          h: Math.round(height * scale),
          tags: tags && Object.hasOwn(tags, name) ? tags[name] : undefined,
          id: family.id,
          lib: paletteId === family.id ? undefined : paletteId,
        };
      }
    }
  }
}

/** For each sidebar, the number of families whose stencils its search knows. */
const loaded = new WeakMap<Sidebar, number>();

Object.assign(Sidebar, { tagIndex: null, searchIndexData: null });

const readIndex = (): StencilIndex => {
  if (Sidebar.searchIndexData === null) {
    const request = qzUtils.load(`${getFolder('STENCIL_PATH')}/index.txt`);
    Sidebar.searchIndexData = request.getStatus() === 200 ? request.getText() : '';
  }
  return Sidebar.searchIndexData ? JSON.parse(Graph.decompress(Sidebar.searchIndexData)) : {};
};

wrap(
  Sidebar.prototype,
  'updateSearchIndex',
  previous =>
    function () {
      previous.call(this);
      const known = loaded.get(this) ?? 0;
      if (known === paletteFamilies.length) return;
      loaded.set(this, paletteFamilies.length);
      try {
        this.addSearchIndex([...createRecords(readIndex(), paletteFamilies.slice(known))]);
      } catch (error) {
        console.error('The index of the stencils cannot be read', error);
      }
    },
);

Sidebar.prototype.isSearchIndexLoaded = function () {
  return loaded.get(this) === paletteFamilies.length;
};

/** Stencils are found through the index, so that no set is loaded before one of its shapes is needed. */
wrap(
  Sidebar.prototype,
  'init',
  previous =>
    function (palettes) {
      this.addStencilsToIndex = false;
      if (!this.shapetags) {
        this.shapetags = Object.assign(Object.create(null), stencilWords) as Record<string, string>;
        if (Sidebar.tagIndex) this.addTagIndex(Graph.decompress(Sidebar.tagIndex));
        Sidebar.tagIndex = null;
      }
      previous.call(this, palettes);
    },
);

declare module '../../editor/sidebar/Sidebar' {
  namespace Sidebar {
    /** More words for stencils, in the form of `Graph.compress`; null once it is read. */
    let tagIndex: string | null;
    /** The index of the stencils in the form of `Graph.compress`; null until it is needed. */
    let searchIndexData: string | null;
  }
}
