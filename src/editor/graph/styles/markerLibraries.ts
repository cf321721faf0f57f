import { wrap } from '../../../core/compose';
import { qzMarker } from '../../../core/shape/qzMarker';
import { qzStencilRegistry } from '../../../core/shape/qzStencilRegistry';

/** How the names of markers begin that come with a library of shapes, and the library. */
const libraries: [prefix: string, library: string][] = [['ER', 'qzgraph.er']];

declare module '../../../core/shape/qzMarker' {
  namespace qzMarker {
    /** The library that brings a marker; null for one that belongs to none. Styles hold a number where its name is one. */
    let getPackageForType: (type: string | number) => string | null;
  }
}

qzMarker.getPackageForType = type => libraries.find(([prefix]) => String(type).startsWith(prefix))?.[1] ?? null;

/** The first edge with a marker of a library loads that library. */
wrap(qzMarker, 'createMarker', previous => (...args) => {
  const type = args[2];
  const library = type && !Object.hasOwn(qzMarker.markers, type) ? qzMarker.getPackageForType(type) : null;
  if (library) qzStencilRegistry.getStencil(library);
  return previous.apply(qzMarker, args);
});
