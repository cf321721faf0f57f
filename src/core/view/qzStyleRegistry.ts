/*
 * Maps names to the functions that route edges and find perimeters, so that a style can name one
 * as plain text. Loading the module fills the map with the built-in routines; `putValue` may add
 * others or replace these at any time, and later lookups see the change.
 */
import type { EdgeStyleFunction, PerimeterFunction } from '../types';
import { qzConstants } from '../util/qzConstants';
import { qzEdgeStyle } from './qzEdgeStyle';
import { qzPerimeter } from './qzPerimeter';

type Routine = EdgeStyleFunction | PerimeterFunction;

const routines = new Map<string, Routine>();

/** The edge styles and perimeters that styles name. */
export const qzStyleRegistry = {
  /** Whether a graph without themes fetches the default theme from the styles folder. */
  dynamicLoading: true,

  putValue(name: string, routine: Routine): void {
    routines.set(name, routine);
  },

  // Gives null for a name that isn't registered, also for a value that is no string.
  getValue(name: unknown): any {
    return routines.get(name as string) ?? null;
  },

  /** The name under which a routine is registered. */
  getName(routine: unknown): string | null {
    // Compares by identity and takes the first match, so a routine under two names is reported
    // under the one registered earlier.
    for (const [name, value] of routines) {
      if (value === routine) return name;
    }
    return null;
  },
};

const registrations: [name: string, routine: Routine][] = [
  [qzConstants.EDGESTYLE_ELBOW, qzEdgeStyle.ElbowConnector],
  [qzConstants.EDGESTYLE_ENTITY_RELATION, qzEdgeStyle.EntityRelation],
  [qzConstants.EDGESTYLE_LOOP, qzEdgeStyle.Loop],
  [qzConstants.EDGESTYLE_SIDETOSIDE, qzEdgeStyle.SideToSide],
  [qzConstants.EDGESTYLE_TOPTOBOTTOM, qzEdgeStyle.TopToBottom],
  [qzConstants.EDGESTYLE_ORTHOGONAL, qzEdgeStyle.OrthConnector],
  [qzConstants.EDGESTYLE_SEGMENT, qzEdgeStyle.SegmentConnector],
  [qzConstants.PERIMETER_ELLIPSE, qzPerimeter.EllipsePerimeter],
  [qzConstants.PERIMETER_RECTANGLE, qzPerimeter.RectanglePerimeter],
  [qzConstants.PERIMETER_RHOMBUS, qzPerimeter.RhombusPerimeter],
  [qzConstants.PERIMETER_TRIANGLE, qzPerimeter.TrianglePerimeter],
  [qzConstants.PERIMETER_HEXAGON, qzPerimeter.HexagonPerimeter],
];

for (const [name, routine] of registrations) qzStyleRegistry.putValue(name, routine);
