/*
 * Joins the entry arrays of its sibling modules into one UML 2.5 palette and registers that as a
 * side effect of being imported.
 */
import { qzResources } from '../../core/util/qzResources';
import { registerPalettes } from '../../editor/sidebar';
import { activityEntries, stateEntries } from './activities';
import { executionEntries, interactionEntries, useCaseEntries } from './interactions';
import { messageEntries, relationEntries } from './relations';
import { deploymentEntries, structureEntries } from './structure';

/**
 * Looks the name up at each call, so the language resources needn't be ready when this module
 * loads.
 */
const title = (): string => `${qzResources.get('uml')} 2.5`;

registerPalettes({
  id: 'uml25',
  operation: 'addUml25Palette',
  title,
  group: 'software',
  palettes: [
    {
      title,
      // Spread order is list order, which is why some modules export several arrays.
      entries: () => [
        ...structureEntries,
        ...stateEntries,
        ...activityEntries,
        ...interactionEntries,
        ...useCaseEntries,
        ...deploymentEntries,
        ...relationEntries,
        ...executionEntries,
        ...messageEntries,
      ],
    },
  ],
});
