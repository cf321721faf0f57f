/*
 * Registers the Bootstrap palette as a side effect of being imported, joining the entries of the
 * sibling modules into one list.
 */
import { registerPalettes, text } from '../../editor/sidebar';
import { buttons, progress, spinners } from './buttons';
import { cards, carousels } from './cards';
import { content } from './content';
import { dropdowns } from './dropdowns';
import { forms, inputGroups } from './forms';
import { navigation } from './navigation';
import { popovers, tooltips } from './popovers';

registerPalettes({
  id: 'bootstrap',
  operation: 'addBootstrapPalette',
  title: text('bootstrap'),
  group: 'software',
  palettes: [
    {
      title: text('bootstrap'),
      // The spread order decides the order of the entries. The function joins the arrays only when
      // called, though the modules have built them by then.
      entries: () => [
        ...buttons,
        ...cards,
        ...carousels,
        ...dropdowns,
        ...forms,
        ...inputGroups,
        ...content,
        ...navigation,
        ...popovers,
        ...progress,
        ...spinners,
        ...tooltips,
      ],
    },
  ],
});
