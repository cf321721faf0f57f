import { extend, feature } from '../../core/compose';
import type { Condition } from '../../editor/ui/Actions/conditions';
import { defineActions } from '../../editor/ui/Actions/defineActions';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi';
import { atStart } from '../../editor/ui/EditorUi/startSteps';
import { isEmbedded } from '../embed/hostChannel';
import './situation';

/** What the open file allows of the editor's own commands. */
defineActions(({ ui }) => {
  const isOpen: Condition = situation => situation.isOpen;
  return {
    undo: { isAvailable: ({ isEnabled, isEditable }) => isEnabled && isEditable && ui.canUndo() },
    redo: { isAvailable: ({ isEnabled, isEditable }) => isEnabled && isEditable && ui.canRedo() },
    // Work on a file that can't be written would be lost.
    toggleReadOnly: { isAvailable: ({ file }) => !file || file.isEditable() },
    editDiagram: { isAvailable: ({ isEnabled, file }) => isEnabled && !file?.isRestricted() },
    print: { isAvailable: ({ isRestricted }) => !isRestricted },
    zoomIn: { isAvailable: isOpen },
    zoomOut: { isAvailable: isOpen },
    smartFit: { isAvailable: isOpen },
    resetView: { isAvailable: isOpen },
  };
});

/** Menus that depend on the open file. */
const menuConditions: [condition: Condition, ...menus: string[]][] = [
  [({ isOpen }) => isOpen, 'edit', 'view', 'viewPanels', 'viewZoom'],
  [({ isRestricted }) => !isRestricted, 'exportAs', 'embed'],
  [({ isEditable }) => isEditable, 'arrange', 'importFrom'],
  [({ isEnabled }) => !isEmbedded || isEnabled, 'extras'],
  [({ isEnabled }) => Editor.enableCustomLibraries && (!isEmbedded || isEnabled), 'newLibrary', 'openLibraryFrom'],
];

const availability = feature<EditorUi>()({
  /** Brings commands and menus in line with the open file. Runs when it opens, closes or changes its name or state. */
  updateUi(): void {
    this.updateActionStates();
    const situation = this.getSituation();
    for (const [condition, ...menus] of menuConditions) {
      const isAvailable = condition(situation);
      for (const name of menus) this.menus.get(name)?.setEnabled(isAvailable);
    }
  },
});

type Availability = typeof availability;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Availability {}
}
extend(EditorUi, availability);

atStart({ run: ui => ui.addListener('darkModeChanged', () => ui.updateActionStates()) });
