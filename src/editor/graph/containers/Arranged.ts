import { Container } from './Container';

/** A container with a layout that draws its contents as a tree, a flow or a circle. */
export class Arranged extends Container {
  override get isArranged(): boolean {
    return true;
  }
}

/** Devices of a rack stand in the units where they were put, or in the next free ones. */
export class Rack extends Arranged {
  override get keepsPlaces(): boolean {
    return true;
  }

  override get holdsRows(): boolean {
    return true;
  }
}
