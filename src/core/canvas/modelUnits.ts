import type { qzPoint } from '../util/qzPoint';

/** Where a diagram is shown: the point (x, y) of its model lies at (scale × (translate.x + x), …) on the screen. */
export interface DiagramPlace {
  readonly scale: number;
  readonly translate: qzPoint;
}

const places = new WeakMap<Element, DiagramPlace>();

/** Says that what is in an SVG element is painted in the units of the model; a transform of the element does the rest. */
export const setModelUnits = (svg: Element, place: DiagramPlace): void => {
  places.set(svg, place);
};

/**
 * For an element in such a drawing the place of its diagram, for all others null. Shapes have their place on the
 * screen: it has to be taken out of what they paint here.
 */
export const getModelUnits = (element: Element): DiagramPlace | null => {
  const svg = (element as SVGElement).ownerSVGElement;
  return (svg && places.get(svg)) ?? null;
};
