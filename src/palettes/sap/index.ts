/*
 * Registers the whole family of palettes as a side effect of being imported. Tables of services
 * and generic icons are turned into entries here, while the other palettes pass on lists that
 * their modules have already built. Each palette hands over its entries as a function, so the icon
 * tables are not read until that function is called.
 */
import {
  type CellsEntry,
  type Palette,
  type PaletteEntry,
  registerPalettes,
  type ShapeEntry,
} from '../../editor/sidebar';
import { entry } from '../parts/cells';
import { readPictureRows } from '../parts/pictureRows';
import { componentGroups, components } from './components';
import {
  analytics,
  development,
  foundation,
  getGenericName,
  integration,
  intelligence,
  readGenericIcons,
  type ServiceCategory,
  SIDE,
} from './iconRows';
import {
  annotations,
  colouredConnectors,
  defaultConnectors,
  defaultShapes,
  numbers,
  productEntries,
  semanticAccents,
  texts,
} from './shapes';
import { accents, SERVICE_STYLE } from './styles';
import { workZoneFragments } from './workZone';

/**
 * Title and operation both come from the name, so renaming a palette changes its operation too:
 * Integration Suite gives addSAPIntegrationSuitePalette.
 */
const palette = (name: string, entries: () => readonly PaletteEntry[]): Palette => ({
  name,
  title: `SAP / ${name}`,
  operation: `addSAP${name.replaceAll(' ', '')}Palette`,
  parameters: [{ unit: 1 }, { text: 'qzgraph.sap' }, null],
  entries,
});

/** Titles begin with the maker's name, which the package has. */
const getWords = (words: string): string => words.replace(/^sap /, '').replace(' - ', ' ').replaceAll('_', ' ');

/**
 * SERVICE_STYLE ends in SAPIcon=, so the file name without .svg completes it: SAP_Task_Center.svg
 * becomes SAPIcon=SAP_Task_Center.
 */
const services = ({ name, words, rows }: ServiceCategory): Palette =>
  palette(name, () =>
    readPictureRows(rows, SIDE).map(
      (service): ShapeEntry => ({
        title: service.title,
        style: SERVICE_STYLE + service.file.replace(/\.svg$/, ''),
        size: service.size,
        tags: ['qzgraph.sap', getWords(service.words), words],
      }),
    ),
  );

const variants = [
  ['Highlight', accents.violet.line],
  ['Non-SAP', accents.neutral.line],
  ['SAP', accents.sap.line],
] as const;

/**
 * Yields three entries per icon, one for each colour.
 */
const createGenericIcons = (): CellsEntry[] =>
  readGenericIcons().flatMap(({ title, words, size }) =>
    variants.map(([variant, colour]) => {
      // The stencil is found by the converted title, so Third Party ends in generic.third_party; a
      // changed title needs a stencil of the new name.
      const style =
        'sketch=0;html=1;aspect=fixed;strokeColor=none;labelPosition=center;verticalLabelPosition=bottom;align=center;verticalAlign=top;' +
        `fillColor=${colour};shape=qzgraph.sap.generic.${getGenericName(title)};`;
      // Changes the visible title of one entry to alert SAP; its stencil and words still come from
      // the original title.
      const shown = title === 'Alert' && variant === 'SAP' ? 'alert' : title;
      return entry(`${shown} ${variant}`, `${words} ${variant.replace('-', ' ').toLowerCase()}`, size, { style, size });
    }),
  );

registerPalettes({
  id: 'sap',
  operation: 'addSAPPalette',
  title: 'SAP',
  group: 'cloud',
  palettes: [
    palette('Annotations', () => annotations),
    palette('Colored Connectors', () => colouredConnectors),
    services(foundation),
    services(integration),
    services(development),
    services(analytics),
    services(intelligence),
    palette('Generic Icons', createGenericIcons),
    palette('Component Groups', () => componentGroups),
    palette('Components', () => components),
    palette('Default Connectors', () => defaultConnectors),
    palette('Default Shapes', () => defaultShapes),
    palette('Numbers', () => numbers),
    palette('Products', () => productEntries),
    palette('Build Workzone', () => workZoneFragments),
    palette('Semantic Accent', () => semanticAccents),
    palette('Texts', () => texts),
  ],
});
