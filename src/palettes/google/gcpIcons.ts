/*
 * Registers one palette of unlabelled icons for each plain category on import, and leaves the
 * building of the shapes to createIcons until the entries are asked for.
 */
import { type Palette, registerPalettes, text } from '../../editor/sidebar';
import { createIcons } from './icons';
import { plainCategories } from './plainIconRows';

/**
 * The picture is appended, so the image property has to stay last.
 */
const ICON =
  'editableCssRules=.*;html=1;shape=image;verticalLabelPosition=bottom;labelBackgroundColor=#ffffff;verticalAlign=top;' +
  'aspect=fixed;imageAspect=0;image=';

// The operation is taken from the category and not derived from its name, as the capitals can
// differ: "AI and Machine Learning" gives addGCPIconsAIandMachineLearningPalette.
registerPalettes({
  id: 'gcpicons',
  operation: 'addGCPIconsPalette',
  title: text('googleCloudIcons'),
  group: 'cloud',
  palettes: plainCategories.map(
    (category): Palette => ({
      name: category.name,
      title: `GCP Icons / ${category.name}`,
      operation: `addGCPIcons${category.operation}Palette`,
      // The name is a title and not a value, so the cell has no text and the picture may use its
      // full height. A picture with a box of 24 by 12 gets a cell of 40 by 20.
      entries: () =>
        createIcons(category, { side: 40 }, ({ name, image, size, words }) => ({
          title: name,
          style: `${ICON}${image};`,
          size,
          tags: ['qzgraph.gcpicons', '', `${category.words} ${words}`],
        })),
    }),
  ),
});
