/*
 * Registers the infographic palette, collecting the entries that the neighbouring modules have
 * built.
 */
import { registerPalettes, text } from '../../editor/sidebar';
import { barCharts, cylinderCharts, cylinderRow, peakCharts, rowCharts } from './charts';
import { arcLists, dialLists, nestedEntries, swirls } from './circles';
import { calloutEntry, figureEntries, firstEntries, ribbonEntries, secondEntries } from './items';
import { chevronList, foldedBanners, percentageLists, plainLists, ribbonList, roll, slantedLists } from './lists';
import { flower, hexLoop, matrixEntries, triangularDiagram } from './matrices';
import { arrowRoadmaps, chevronRoadmap, timelines } from './roadmaps';

registerPalettes({
  id: 'infographic',
  operation: 'addInfographicPalette',
  title: text('infographic'),
  group: 'other',
  palettes: [
    {
      title: text('infographic'),
      // The order here is the order in the palette, which is why some modules export several lists
      // and single entries: ribbonEntries, firstEntries and secondEntries come from one module but
      // are kept apart, and cylinderRow follows long after cylinderCharts. Lists are spread, while
      // single entries stand as they are; a list without the dots would end up nested.
      entries: () => [
        ...ribbonEntries,
        ...firstEntries,
        ...figureEntries,
        ...secondEntries,
        chevronList,
        chevronRoadmap,
        ...plainLists,
        ...arrowRoadmaps,
        ...slantedLists,
        ...matrixEntries,
        hexLoop,
        ...nestedEntries,
        ...percentageLists,
        ...arcLists,
        ...peakCharts,
        ...dialLists,
        ...barCharts,
        foldedBanners,
        ...cylinderCharts,
        ribbonList,
        ...rowCharts,
        triangularDiagram,
        roll,
        cylinderRow,
        ...swirls,
        calloutEntry,
        ...timelines,
        flower,
      ],
    },
  ],
});
