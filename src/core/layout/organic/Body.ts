/** A vertex that moves freely, given by its middle. */
export interface Body {
  x: number;
  y: number;
  width: number;
  height: number;
  /** The bodies that it is connected to, each once. */
  near: Body[];
  /** Number among the bodies of its part of the graph. */
  index: number;
}

export const getRadius = ({ width, height }: Body): number => Math.hypot(width, height) / 2;
