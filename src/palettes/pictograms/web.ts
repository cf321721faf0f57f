/*
 * Turns the rows of web icons and logos into two palettes registered under one heading. Each
 * section becomes a heading entry followed by its shapes, in the order of the rows.
 */
import { type PaletteEntry, registerPalettes, text } from '../../editor/sidebar';
import { readTitledIcons } from '../parts/titledIcons';
import { WEB_ICON_SIDE, webIcons } from './webIconRows';
import { readWebLogos, WEB_LOGO_SIDE, webLogos } from './webLogoRows';

/**
 * Ends in "shape=" because the library and the stencil's name follow directly.
 */
const STYLE =
  'dashed=0;outlineConnect=0;html=1;align=center;labelPosition=center;verticalLabelPosition=bottom;verticalAlign=top;shape=';
const ICONS = 'qzgraph.webicons';
const LOGOS = 'qzgraph.weblogos';

/**
 * All icons of a section share its colour. The shape is found by the name made from the title:
 * "Home Page" gives qzgraph.webicons.home_page.
 */
const createIcons = (): PaletteEntry[] =>
  webIcons.flatMap(({ section, colour, icons }): PaletteEntry[] => [
    { section },
    ...readTitledIcons(icons).map(({ title, name }) => ({
      title,
      style: `${STYLE}${ICONS}.${name};fillColor=${colour};strokeColor=none;`,
      size: [WEB_ICON_SIDE, WEB_ICON_SIDE] as const,
      tags: [ICONS, name, 'web icons icon'] as const,
    })),
  ]);

/**
 * Here the colour comes from each logo, as the sections have none.
 */
const createLogos = (): PaletteEntry[] =>
  webLogos.flatMap(({ section, logos }): PaletteEntry[] => [
    { section },
    ...readWebLogos(logos).map(({ title, name, colour }) => ({
      title,
      style: `${STYLE}${LOGOS}.${name};fillColor=${colour};strokeColor=none;`,
      size: [WEB_LOGO_SIDE, WEB_LOGO_SIDE] as const,
      tags: [LOGOS, name, 'web logos logo'] as const,
    })),
  ]);

registerPalettes({
  id: 'webicons',
  prefix: 'web',
  operation: 'addWebPalettes',
  title: text('webIconsAndLogos'),
  group: 'other',
  palettes: [
    { name: 'icons', title: text('webIcons'), operation: 'addWebIconsPalette', entries: createIcons },
    { name: 'logos', title: text('webLogos'), operation: 'addWebLogosPalette', entries: createLogos },
  ],
});
