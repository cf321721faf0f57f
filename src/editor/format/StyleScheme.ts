import type { StyleMap } from '../../core/types';

/** Colours for a whole diagram. */
export interface StyleScheme {
  commonStyle?: StyleMap;
  vertexStyle?: StyleMap;
  edgeStyle?: StyleMap;
  graph?: { background?: string; gridColor?: string };
}
