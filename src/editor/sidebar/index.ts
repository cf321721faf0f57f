import './laterWork';
import './entries';
import './search';
import './libraries';
import './templates';
import './sets';
import './thumbnails';
import './items';
import './insertion';
import './tooltips';
import './palettes';
import './families';
import './searchPalette';
import './lifecycle';
import './window';

export { registerPalettes, text } from './families';
export type * from './paletteTypes';
export { type EntryFunction, type LibraryReference, Sidebar } from './Sidebar';
