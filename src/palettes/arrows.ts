/*
 * Registers the palette of arrows: shapes and edges made by the two helpers below, together with
 * the stencils of `arrows.xml`, which get their style from `stencilStyle`. The helpers' entries
 * are built once, when the module loads.
 */
import { type EdgeEntry, registerPalettes, type ShapeEntry, type Size, text } from '../editor/sidebar';
import { stencilStyle } from './parts/stencilStyle';

/**
 * `name` completes the shape's name, so `twoWayArrow` becomes `shape=qzgraph.arrows2.twoWayArrow`.
 * The title is not added to the search words; whatever should be found beyond "block arrow" has to
 * be in `words`. Arrows that point in more than two directions or turn a corner pass a size nearer
 * to a square.
 */
const block = (title: string, words: string, name: string, size: Size = [100, 60]): ShapeEntry => ({
  title,
  style: `shape=qzgraph.arrows2.${name};html=1;whiteSpace=wrap;`,
  size,
  tags: `block arrow ${words}`,
});
/**
 * These are edges, so their style goes under `edge`. The fill refers to the stroke colour, which
 * keeps the wedge in one colour when the line is recoloured. Here the lowered title does join the
 * search words.
 */
const wedge = (title: string, name: string): EdgeEntry => ({
  title,
  edge: `shape=qzgraph.arrows2.${name};html=1;startWidth=20;fillColor=strokeColor;`,
  size: [100, 60],
  tags: `wedge arrow edge narrow ${title.toLowerCase()}`,
});

/** Arrows whose proportions can be changed, before those of the stencil set. */
const entries = [
  block('Block Arrow', '', 'arrow'),
  block('Two-Way Arrow', 'double both', 'twoWayArrow'),
  block('Stylised Arrow', 'stylized notched', 'stylisedArrow'),
  block('Sharp Arrow', 'sharp', 'sharpArrow'),
  block('Sharp Arrow 2', 'sharp barb', 'sharpArrow2'),
  block('Tailed Arrow', 'tail', 'tailedArrow'),
  block('Tailed Notched Arrow', 'tail notched feather', 'tailedNotchedArrow'),
  block('Striped Arrow', 'stripes', 'stripedArrow'),
  block('Callout Arrow', 'callout box', 'calloutArrow'),
  block('Double Callout Arrow', 'callout box double both', 'calloutDoubleArrow'),
  block('Four-Way Callout Arrow', 'callout box quad cross', 'calloutQuadArrow', [90, 90]),
  block('Corner Callout Arrow', 'callout box double corner', 'calloutDouble90Arrow', [90, 80]),
  block('Four-Way Arrow', 'quad cross move', 'quadArrow', [80, 80]),
  block('Three-Way Arrow', 'triad', 'triadArrow', [90, 70]),
  block('Bent Arrow', 'bend turn', 'bendArrow', [90, 70]),
  block('Double Bent Arrow', 'bend double corner', 'bendDoubleArrow', [80, 80]),
  block('Jump-In Arrow', 'jump curved', 'jumpInArrow', [90, 80]),
  block('U-Turn Arrow', 'turn back return', 'uTurnArrow', [90, 80]),
  wedge('Wedge Arrow', 'wedgeArrow'),
  wedge('Dashed Wedge Arrow', 'wedgeArrowDashed'),
  wedge('Evenly Dashed Wedge Arrow', 'wedgeArrowDashed2'),
];

registerPalettes({
  id: 'arrows',
  operation: 'addArrowsPalette',
  parameters: ['folder'],
  title: text('arrows'),
  group: 'standard',
  palettes: [{ title: text('arrows'), entries: () => entries, stencils: { file: 'arrows.xml', style: stencilStyle } }],
});
