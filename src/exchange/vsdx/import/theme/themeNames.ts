/** The colours that shapes choose by the numbers 0 to 7. */
export const colorIds = ['dk1', 'lt1', 'accent1', 'accent2', 'accent3', 'accent4', 'accent5', 'accent6'];

/** Colours by what they are used for. */
export const schemeAliases: ReadonlyMap<string, string> = new Map([
  ['tx1', 'dk1'],
  ['bg1', 'lt1'],
  ['tx2', 'dk2'],
  ['bg2', 'lt2'],
]);

const names = [
  ...['Office', 'Linear', 'Zephyr', 'Integral', 'Simple', 'Whisp', 'Daybreak', 'Parallel', 'Sequence'],
  ...['Slice', 'Ion', 'Retrospect', 'Organic', 'Bubble', 'Clouds', 'Gemstone', 'Lines', 'Facet', 'Prominence'],
  ...['Smoke', 'Radiance', 'Shade', 'Pencil', 'Pen', 'Marker', 'Whiteboard'],
];

/** The numbers of the themes that come with the program; they start at 33. */
export const themesIds: ReadonlyMap<string, number> = new Map(names.map((name, index) => [name, 33 + index]));
