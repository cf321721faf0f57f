/** What a layered layout gives an edge, by the way in which its style draws it. */
export const qzHierarchicalEdgeStyle = {
  /** All its corners: the edge runs only across and down. */
  ORTHOGONAL: 1,
  /** Points that lead it past the ranks between its ends. */
  POLYLINE: 2,
  /** No points: the style finds the whole way itself. */
  STRAIGHT: 3,
} as const;

export type HierarchicalEdgeStyle = (typeof qzHierarchicalEdgeStyle)[keyof typeof qzHierarchicalEdgeStyle];
