/*
 * Registers palettes of framed and free device icons, one for each category. The rows are read
 * into devices when a palette's entries are asked for, and `getStyle` picks the look of each from
 * its `points` and `round`.
 */
import { registerPalettes, type ShapeEntry } from '../../editor/sidebar';
import { type Category, categories, type Device, FRAME_POINTS, readDevices } from './cisco19Rows';

const PACKAGE = 'qzgraph.cisco19';
/**
 * Ends in a dot because the shape's name is appended directly: the device's own name, or `rect`
 * for a frame.
 */
const SHAPE = `aspect=fixed;align=center;pointerEvents=1;shape=${PACKAGE}.`;
const DISC_POINTS =
  '[0.5,0,0],[1,0.5,0],[0.5,1,0],[0,0.5,0],[0.145,0.145,0],[0.8555,0.145,0],[0.855,0.8555,0],[0.145,0.855,0]';
const frame = (points: string): string =>
  `sketch=0;points=[${points}];verticalLabelPosition=bottom;html=1;verticalAlign=top;${SHAPE}`;

const BARE = `verticalLabelPosition=bottom;sketch=0;html=1;verticalAlign=top;${SHAPE}`;

/**
 * The order of the tests matters: FRAME_POINTS is a non-empty string too, so it must be compared
 * before `points` is tested for being there. `Wireless Bridge` takes the first way and `Laptop`
 * the second. `Router` has no points and gets a frame that holds its icon as `prIcon`.
 */
function getStyle({ name, points, round }: Device): string {
  const glyph = `${name};fillColor=#005073;strokeColor=none;`;
  if (points === FRAME_POINTS) return frame(FRAME_POINTS) + glyph;
  if (points) return `points=[${points}];${BARE}${glyph}`;
  return `${frame(round ? DISC_POINTS : FRAME_POINTS)}rect;prIcon=${name};fillColor=#FAFAFA;strokeColor=#005073;`;
}

const createEntries = ({ rows, words }: Category): ShapeEntry[] =>
  readDevices(rows).map(device => ({
    title: device.title,
    style: getStyle(device),
    size: [device.width, device.height],
    tags: [PACKAGE, device.words, words],
  }));

registerPalettes({
  id: 'cisco19',
  operation: 'addCisco19Palette',
  title: 'Cisco 19',
  group: 'networking',
  palettes: categories.map(category => ({
    name: category.name,
    title: `Cisco 19 / ${category.title}`,
    operation: `addCisco19${category.operation}Palette`,
    parameters: [{ text: frame(FRAME_POINTS) }, { text: frame(DISC_POINTS) }, { text: BARE }],
    entries: () => createEntries(category),
  })),
});
