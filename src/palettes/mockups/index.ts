/*
 * Registers the mockup palettes under one title as soon as the module is loaded. Each key of
 * `palettes` supplies a palette's name, title and operation, while its list is translated only
 * when the entries are asked for.
 */
import { type PaletteEntry, registerPalettes, text as translated } from '../../editor/sidebar';
import { translateWidget } from '../parts/sampleTexts';
import { buttons } from './buttons';
import { containers } from './containers';
import { forms } from './forms';
import { graphics } from './graphics';
import { markup } from './markup';
import { misc } from './misc';
import { navigation } from './navigation';
import { text } from './text';

/**
 * `Buttons` leads to the title key `mockupButtons` and the operation `addMockupButtonsPalette`, so
 * renaming a key changes both as well as the palette's name.
 */
const palettes: Readonly<Record<string, readonly PaletteEntry[]>> = {
  Buttons: buttons,
  Containers: containers,
  Forms: forms,
  Graphics: graphics,
  Markup: markup,
  Misc: misc,
  Navigation: navigation,
  Text: text,
};

registerPalettes({
  id: 'mockups',
  prefix: 'mockup',
  operation: 'addMockupPalette',
  title: translated('mockups'),
  group: 'software',
  palettes: Object.entries(palettes).map(([name, entries]) => ({
    name,
    title: translated(`mockup${name}`),
    operation: `addMockup${name}Palette`,
    entries: () => entries.map(translateWidget),
  })),
});
