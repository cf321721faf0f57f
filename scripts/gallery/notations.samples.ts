/** Further styles of the shapes of modelling notations, by shape name. */

const elements =
  'comp collab contract interface interface2 facility func gap interaction location serv equipment event event2 node ' +
  'netw commPath actor assess goal grouping outcome role passive plateau proc product deliverable device driver ' +
  'principle requirement representation constraint resource capability course material meaning distribution sysSw ' +
  'artifact path amValue valueStream workPackage';
/**
 * Makes one style of each word, so keyed('busType', 'process function') gives busType=process; and
 * busType=function;. The words must stand exactly one space apart: a second space would give a
 * style with an empty value, and a missing one would fuse two words into one.
 */
const keyed = (key: string, values: string): string[] => values.split(' ').map(value => `${key}=${value};`);

/**
 * Each string is a separate style of the shape, not a part of one. Where a single style sets
 * several keys, as for timeline2, they share a string.
 */
export const notationStyles: Record<string, string[]> = {
  'qzgraph.archimate3.application': ['archiType=oct;', 'archiType=rounded;', ...keyed('appType', elements)],
  'qzgraph.lean_mapping.timeline2': ['dx2=20;dy2=1;dx3=50;dy3=1;dx4=80;dy4=0;dx5=100;dy5=0;dy6=1;'],
  'qzgraph.archimate3.tech': ['techType=sysSw;'],
  'qzgraph.archimate.application': ['appType=collab;', 'appType=interface;'],
  'qzgraph.archimate.business': keyed('busType', 'process function interaction event service'),
  'qzgraph.archimate.tech': ['techType=plateau;'],
  'qzgraph.archimate.motiv': keyed('motivType', 'stake driver assessment goal requirement constraint principle'),
};
