/*
 * Registers a single UML palette in the software group, joining structure, behaviour and relation
 * entries in that order when its function is called.
 */
import { registerPalettes, text } from '../editor/sidebar';
import { behaviourEntries } from './umlBehaviour';
import { relationEntries } from './umlRelations';
import { structureEntries } from './umlStructure';

registerPalettes({
  id: 'uml',
  operation: 'addUmlPalette',
  parameters: ['expanded'],
  title: text('uml'),
  group: 'software',
  palettes: [{ title: text('uml'), entries: () => [...structureEntries, ...behaviourEntries, ...relationEntries] }],
});
