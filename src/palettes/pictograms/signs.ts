/*
 * Registers the sign palettes, each of which takes its shapes from a stencil file named after its
 * set.
 */
import { type Palette, registerPalettes, text } from '../../editor/sidebar';

const STYLE =
  ';html=1;pointerEvents=1;fillColor=#000000;strokeColor=none;verticalLabelPosition=bottom;verticalAlign=top;align=center;sketch=0;';

const sets = [
  ...['Safety', 'Transportation', 'Travel', 'People', 'Healthcare', 'Sports', 'Food', 'Animals', 'Nature', 'Science'],
  'Tech',
];

/**
 * "Food" has the translated title signsFood and the file signs/food.xml. A name outside the list
 * is shown untranslated after "Signs / ".
 */
const fromSet = (name: string): Palette => ({
  name,
  title: sets.includes(name) ? text(`signs${name}`) : `Signs / ${name}`,
  stencils: { file: `signs/${name.toLowerCase()}.xml`, style: STYLE },
});

registerPalettes({
  id: 'signs',
  operation: 'addSignsPalette',
  parameters: ['names', 'folder'],
  title: text('signs'),
  group: 'other',
  palettes: sets.map(fromSet),
  choose: names => names.map(fromSet),
});
