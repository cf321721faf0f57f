/** V8 looks at the first seven objects of a class. */
const SAMPLES = 8;

/**
 * V8 gives the objects of a class room for as many fields as the first of them had; what later ones have beyond that lies in an
 * array beside them. Where there are thousands of objects, call this before the first one, with a function that makes one
 * with the usual fields: then all get just that room.
 */
export function fitObjects(createSample: () => object): void {
  for (let i = 0; i < SAMPLES; i++) createSample();
}
