/*
 * Turns the rows of cardRows.ts into card entries, one exported function for each kind of card.
 * Each reads a row, fills in defaults for what it leaves out, and calls a builder from cards.ts
 * with the search words joined to a common prefix. Builders that return several cards for a row
 * are flattened into one list.
 */
import type { CellsEntry, Size } from '../../editor/sidebar';
import { toStencilName } from '../parts/stencilNames';
import {
  devices,
  expandedProducts,
  genericServices,
  type HexagonCategory,
  products,
  type ServiceCategory,
} from './cardRows';
import {
  createCardSet,
  createExpandedCards,
  createHexagonCards,
  createProductCards,
  createServiceCard,
  createUserDeviceCard,
  DOUBLED_BODY,
  LABEL_TOP,
} from './cards';
import { getImage, toTitle } from './pictures';

const PREFIX = 'gcp google cloud platform';

/**
 * Without words of its own a device is found by its icon name, with spaces for underscores:
 * circuit_board gives circuit board.
 */
export const createDevices = (): CellsEntry[] =>
  devices.map(([label, icon, scales, more = 0, words = icon.replaceAll('_', ' ')]) =>
    createUserDeviceCard(label, icon, scales, more, `${PREFIX} user and device cards ${words}`),
  );

export const createProducts = (): CellsEntry[] =>
  products.flatMap(([label, icon, scales, widths, words = toTitle(label).toLowerCase()]) =>
    createProductCards(label, icon, scales, widths, `${PREFIX} product ${words}`),
  );

export const createGenericServices = (): CellsEntry[] =>
  genericServices.map(label =>
    createServiceCard(label, toStencilName(label), [150, 45], `${PREFIX} service card ${toTitle(label).toLowerCase()}`),
  );

const EXPANDED_SIZE: Size = [42, 42];

export const createExpandedProducts = (): CellsEntry[] =>
  expandedProducts.flatMap(([label, width]) => {
    const image = getImage(label, EXPANDED_SIZE);
    // A string pattern replaces the first slash only, which is enough for Cloud Pub/Sub, giving
    // cloud pub sub.
    const words = label.toLowerCase().replace('/', ' ');
    return createExpandedCards(
      label,
      {
        anchor: [0, 0],
        offset: [5, 7],
        size: EXPANDED_SIZE,
        style: `sketch=0;dashed=0;connectable=0;html=1;part=1;${LABEL_TOP}editableCssRules=.*;shape=image;imageAspect=0;image=${image};`,
      },
      width,
      `${PREFIX} expanded product cards ${words} `,
    );
  });

const PICTURE =
  'editableCssRules=.*;html=1;fontColor=#999999;shape=image;verticalLabelPosition=middle;verticalAlign=middle;' +
  'labelPosition=right;align=left;spacingLeft=20;part=1;points=[];imageAspect=0;image=';

/** Cards with the picture of their service, whose middle is that of the square at the left end. */
export const createServices = ({ words: area, services }: ServiceCategory): CellsEntry[] =>
  services.flatMap(([label, widths, size, details = {}]) => {
    // The default for words reads title, so title must come first in the pattern.
    const { title = toTitle(label), words = title.toLowerCase() } = details;
    // Centres the picture on [30, 30] unless the row gives an offset. A picture of 24 by 30 gets
    // [18, 15]; for an odd width such as 27, 16.5 is rounded down to 16.
    const [width, height] = size;
    return createCardSet({
      label,
      title,
      widths,
      tags: `${PREFIX} ${area} ${words}`,
      icon: {
        anchor: [0, 0],
        offset: details.offset ?? [Math.floor(30 - width / 2), Math.floor(30 - height / 2)],
        size,
        style: `${PICTURE}${getImage(title, size)};`,
      },
      doubled: DOUBLED_BODY,
    });
  });

/** For the longest line of a label beside the icon. */
const getWidth = (label: string): number =>
  Math.ceil((65 + 6 * Math.max(...label.split('\n').map(line => line.length))) / 10) * 10;

export const createHexagons = ({ words, services }: HexagonCategory): CellsEntry[] =>
  services.split(', ').flatMap(label => {
    const title = toTitle(label);
    // The first width fits the label with its line breaks, the second the title. Seven letters in
    // the longest line give 65 + 42 = 107, rounded up to 110; a title of 14 gives 149, so 150.
    const widths: Size = [getWidth(label), getWidth(title)];
    return createHexagonCards(label, toStencilName(label), widths, `${PREFIX} ${words} ${title.toLowerCase()}`);
  });
