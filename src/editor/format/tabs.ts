import type { EditorUi } from '../ui/EditorUi';
import type { SelectionState } from '../ui/EditorUi/selectionState';
import { ArrangePanel } from './ArrangePanel';
import type { BaseFormatPanel } from './BaseFormatPanel';
import { DiagramFormatPanel } from './DiagramFormatPanel';
import { DiagramStylePanel } from './DiagramStylePanel';
import type { Format } from './Format';
import { StyleFormatPanel } from './StyleFormatPanel';
import { TextFormatPanel } from './TextFormatPanel';

/** What the user is busy with: the diagram as a whole, selected cells, or the text of one. */
export type Situation = 'diagram' | 'cells' | 'text';

export interface Tab {
  name: string;
  /** Resource key. */
  title: string;
  Panel: new (format: Format, editorUi: EditorUi, container: HTMLElement) => BaseFormatPanel;
  isOffered?: (selection: SelectionState) => boolean;
}

const hasCells = ({ cells }: SelectionState): boolean => cells.length > 0;

const cellTabs: Tab[] = [
  {
    name: 'style',
    title: 'style',
    Panel: StyleFormatPanel,
    // Texts have little to style; the arrange tab has it.
    isOffered: selection => hasCells(selection) && !selection.containsLabel,
  },
  { name: 'text', title: 'text', Panel: TextFormatPanel, isOffered: hasCells },
  { name: 'arrange', title: 'arrange', Panel: ArrangePanel },
];

export const tabs: Record<Situation, Tab[]> = {
  diagram: [
    { name: 'diagram', title: 'diagram', Panel: DiagramFormatPanel },
    { name: 'style', title: 'style', Panel: DiagramStylePanel },
  ],
  cells: cellTabs,
  text: cellTabs,
};

export function getSituation({ editor: { graph } }: EditorUi): Situation {
  if (graph.isSelectionEmpty()) return 'diagram';
  return graph.cellEditor.isContentEditing() ? 'text' : 'cells';
}

/** The tab with this name, or the first one when it is not offered now. */
export const findTab = (offered: Tab[], name: string): Tab => offered.find(tab => tab.name === name) ?? offered[0];
