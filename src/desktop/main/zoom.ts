/** Page zoom of the editor windows. */
export const appZoom = 1;

const steps = [0.5, 0.67, 0.75, 0.8, 0.9, 1, 1.1, 1.25, 1.5, 1.75, 2, 2.5, 3];

/** A factor this close to a step counts as being at it. */
const tolerance = 0.01;

export const zoomIn = (zoom: number): number => steps.find(step => step > zoom + tolerance) ?? steps.at(-1)!;
export const zoomOut = (zoom: number): number => steps.findLast(step => step < zoom - tolerance) ?? steps[0];
