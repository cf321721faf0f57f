import type { MenuContents } from '../../editor/ui/Menus/defineMenus';
import { isEmbedded } from '../embed/hostChannel';

/** Where the page of another program holds the editor, that program keeps documents and settings. */
export const unlessEmbedded = (...contents: MenuContents): MenuContents => (isEmbedded ? [] : contents);
