import { type CellsEntry, registerPalettes, type ShapeEntry } from '../../editor/sidebar';
import { box, entry } from '../parts/cells';
import { cumulusPictures } from './cumulusRows';

const PICTURE =
  'image;aspect=fixed;html=1;points=[];align=center;verticalLabelPosition=bottom;verticalAlign=top;fontSize=12;' +
  'image=img/lib/cumulus/';
const PORT = 'rounded=0;whiteSpace=wrap;html=1;fillColor=#FB9F41;strokeColor=none;fontColor=#FFFFFF;whiteSpace=wrap;';
const ROLE = 'text;verticalAlign=middle;align=center;fontColor=#FB9F41;fontStyle=1;html=1;whiteSpace=wrap;';

const pictures = (): ShapeEntry[] =>
  cumulusPictures.map(({ title, file, size }) => ({
    title,
    style: `${PICTURE}${file}.svg;`,
    size,
    tags: `cumulus network ${title.toLowerCase()}`,
  }));

/** A port and what it does. */
const policySwitch = (): CellsEntry =>
  entry(
    'PBR Switch',
    'cumuluspbr switch',
    [120, 24],
    box('swp51', [0, 0, 60, 24], PORT),
    box('PBR', [60, 0, 60, 24], ROLE),
  );

registerPalettes({
  id: 'cumulus',
  operation: 'addCumulusPalette',
  title: 'Cumulus',
  group: 'networking',
  palettes: [{ title: 'Cumulus', entries: () => [...pictures(), policySwitch()] }],
});
