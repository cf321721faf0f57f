/*
 * Registers the floor plan shapes under one family name when the module is loaded, so importing it
 * is enough. Each key is paired with a class from the modules for dimensions, doors and walls.
 */
import { registerFamily } from '../../editor/shapes/drawing';
import { qzDimensionAbove, qzDimensionBelow } from './dimensions';
import * as doors from './doors';
import * as walls from './walls';

/**
 * The dimension shapes get subclasses of their own here, which change nothing in the drawing. The
 * family registers these and not the classes they extend.
 */
export class qzFloorplanDimension extends qzDimensionAbove {}
export class qzFloorplanDimensionBottom extends qzDimensionBelow {}

registerFamily('qzgraph.floorplan', {
  wall: walls.qzFloorplanWall,
  wallCorner: walls.qzFloorplanWallCorner,
  wallU: walls.qzFloorplanWallU,
  room: walls.qzFloorplanRoom,
  window: walls.qzFloorplanWindow,
  dimension: qzFloorplanDimension,
  dimensionBottom: qzFloorplanDimensionBottom,
  stairs: walls.qzFloorplanStairs,
  stairsRest: walls.qzFloorplanStairsRest,
  doorLeft: doors.qzFloorplanDoorLeft,
  doorRight: doors.qzFloorplanDoorRight,
  doorDouble: doors.qzFloorplanDoorDouble,
  doorUneven: doors.qzFloorplanDoorUneven,
  doorOpposing: doors.qzFloorplanDoorOpposing,
  doorPocket: doors.qzFloorplanDoorPocket,
  doorDoublePocket: doors.qzFloorplanDoorDoublePocket,
  doorBypass: doors.qzFloorplanDoorBypass,
  doorBifold: doors.qzFloorplanDoorBifold,
  doorSlidingGlass: doors.qzFloorplanDoorSlidingGlass,
  doorAccordion: doors.qzFloorplanDoorAccordion,
  doorDoubleAction: doors.qzFloorplanDoorDoubleAction,
  windowGlider: doors.qzFloorplanWindowGlider,
  windowGarden: doors.qzFloorplanWindowGarden,
});
