/*
 * Registers the SysML group of palettes as a side effect of being imported; nothing is exported.
 * The display name of a palette yields both the key of its title and the name of its operation,
 * and the sibling modules supply the entries as ready arrays.
 */
import { type Palette, type PaletteEntry, registerPalettes, text } from '../../editor/sidebar';
import { activityEntries, interactionEntries, stateMachineEntries } from './activities';
import { blockEntries } from './blocks';
import { modelElementEntries } from './modelElements';
import { constraintBlockEntries, profileEntries, stereotypeEntries, useCaseEntries } from './others';
import { portEntries } from './ports';
import { allocationEntries, requirementEntries } from './requirements';

/** "Ports and Flows" is shown by "addSysMLPortsAndFlowsPalette". */
const palette = (name: string, entries: readonly PaletteEntry[]): Palette => {
  // Words starting in lower case are capitalised together with the space before them, then the
  // remaining spaces go: "Ports and Flows" becomes "PortsAnd Flows" and then "PortsAndFlows".
  const key = name.replace(/ ?\b[a-z]/g, letter => letter.trim().toUpperCase()).replaceAll(' ', '');
  // Changing a name therefore changes the resource key and the operation too.
  return { name, title: text(`sysml${key}`), operation: `addSysML${key}Palette`, entries: () => entries };
};

registerPalettes({
  id: 'sysml',
  operation: 'addSysMLPalette',
  title: 'SysML',
  group: 'software',
  palettes: [
    palette('Model Elements', modelElementEntries),
    palette('Blocks', blockEntries),
    palette('Ports and Flows', portEntries),
    palette('Constraint Blocks', constraintBlockEntries),
    palette('Activities', activityEntries),
    palette('Interactions', interactionEntries),
    palette('State Machines', stateMachineEntries),
    palette('Use Cases', useCaseEntries),
    palette('Allocations', allocationEntries),
    palette('Requirements', requirementEntries),
    palette('Profiles', profileEntries),
    palette('Stereotypes', stereotypeEntries),
  ],
});
