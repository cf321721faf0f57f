/*
 * Registers a single palette in the cloud group, whose entries are built from the icon rows when
 * its function is called.
 */
import { registerPalettes } from '../../editor/sidebar';
import { createIcons } from './icons';
import { validatedDesign } from './validatedDesignRows';

const TITLE = 'VMware Validated Design';

registerPalettes({
  id: 'vvd',
  operation: 'addVVDPalette',
  title: TITLE,
  group: 'cloud',
  palettes: [{ title: TITLE, entries: () => createIcons(validatedDesign, 'vmware validated design') }],
});
