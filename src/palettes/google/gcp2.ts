/*
 * Registers the Google Cloud palettes as soon as the module is imported. Cards come first, from
 * builders that take no argument or one category; labelled icons follow, whose rows createIcons
 * turns into shapes. Each palette holds a function for its entries, so nothing is drawn or encoded
 * during registration.
 */
import { type Palette, type PaletteEntry, registerPalettes, type ShapeEntry } from '../../editor/sidebar';
import { createPaths, createZones } from './annotations';
import {
  createDevices,
  createExpandedProducts,
  createGenericServices,
  createHexagons,
  createProducts,
  createServices,
} from './cardPalettes';
import { hexagonCategories, serviceCategories } from './cardRows';
import type { IconCategory } from './iconRows';
import { createIcons } from './icons';
import { labelledCategories } from './labelledIconRows';

/**
 * Must end with the image property, as the picture is appended to it. The bottom label position
 * with top alignment puts the text under the icon, and the negative spacing pulls it up towards
 * the picture.
 */
const ICON =
  'sketch=0;html=1;verticalAlign=top;labelPosition=center;verticalLabelPosition=bottom;align=center;spacingTop=-6;' +
  'fontSize=11;fontStyle=1;fontColor=#999999;shape=image;aspect=fixed;imageAspect=0;image=';

/** The labels reach into the cells. */
const LABEL_OVERLAP = 5;

/**
 * The name keeps its line break as the label. For a square picture in a cell of 42 by 42, 5 stay
 * free below, so it is drawn 37 high and 37 wide, with 2.5 left at either side.
 */
const createLabelled = (category: IconCategory): ShapeEntry[] =>
  createIcons(category, { side: 42, below: LABEL_OVERLAP }, ({ name, image, size, words }) => ({
    value: name,
    style: `${ICON}${image};`,
    size,
    tags: ['qzgraph.gcp2', '', `${category.words} ${words}`],
  }));

/**
 * Without further arguments the title serves for all three: "Service Cards" gives the operation
 * addGCP2ServiceCardsPalette. A title that differs from the established name needs both of the
 * last arguments.
 */
const cards = (
  title: string,
  entries: () => readonly PaletteEntry[],
  name = title,
  operation = title.replaceAll(' ', ''),
): Palette => ({ name, title: `GCP / ${title}`, operation: `addGCP2${operation}Palette`, entries });

// The prefix "Icons" keeps an icon palette apart from a card palette of the same category. "CI CD"
// becomes the name "Icons CI CD", the title "GCP Icons / CI/CD" and the operation
// addGCP2IconsCICDPalette.
registerPalettes({
  id: 'gcp2',
  operation: 'addGCP2Palette',
  title: 'Google Cloud',
  group: 'cloud',
  palettes: [
    cards('Paths', createPaths),
    cards('Zones', createZones),
    cards('Service Cards', createGenericServices),
    cards('User and Device Cards', createDevices, 'User Device Cards', 'UserDeviceCards'),
    cards('Product Cards', createProducts),
    cards('Expanded Product Cards', createExpandedProducts),
    ...hexagonCategories.map(category => cards(category.name, () => createHexagons(category))),
    ...serviceCategories.map(category => cards(category.name, () => createServices(category))),
    ...labelledCategories.map(
      (category): Palette => ({
        name: `Icons ${category.name}`,
        title: `GCP Icons / ${category.title ?? category.name}`,
        operation: `addGCP2Icons${category.operation}Palette`,
        // A product without a picture throws here, when the entries are asked for, and not on
        // import.
        entries: () => createLabelled(category),
      }),
    ),
  ],
});
