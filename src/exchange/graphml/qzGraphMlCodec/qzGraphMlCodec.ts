import type { DataRecord, EdgeGroup, KeyEntries, NodeEntry } from '../dataRecords';

/**
 * Reads a GraphML document: the plain form of the standard, and both forms in which diagram editors add their graphics
 * to it. An object serves one document.
 */
export class qzGraphMlCodec {
  /** What the document calls its data, by name. */
  nodesKeys: KeyEntries = new Map();
  edgesKeys: KeyEntries = new Map();
  portsKeys: KeyEntries = new Map();
  /** Elements that others refer to, and the records made of them. */
  sharedData = new Map<string, Element>();
  cachedRefObj = new Map<string, DataRecord>();

  // The page that is being read

  nodesMap = new Map<string, NodeEntry>();
  edges: EdgeGroup[] = [];
  /** Some node says where it stands. */
  hasGeometry = false;
}
