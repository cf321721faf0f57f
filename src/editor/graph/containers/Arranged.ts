import { Container } from './Container';

/** A container with a layout that draws its contents as a tree, a flow or a circle. */
export class Arranged extends Container {
  override get isArranged(): boolean {
    return true;
  }
}
