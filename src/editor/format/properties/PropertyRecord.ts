import type { CustomProperty } from '../../../core/shape/qzShape';
import type { Graph } from '../../graph';
import type { SelectionState } from '../../ui/EditorUi/selectionState';
import type { BaseFormatPanel } from '../BaseFormatPanel';

/**
 * A style key that the format panel offers for a kind of cell. `name` is the key, `dispName` what users read.
 *
 * Arrays keep their elements in one key, joined by ",": "dynamicArr" as many as the user adds, "staticArr" always
 * `size`. `subType` and `subDefVal` describe an element.
 */
export interface PropertyRecord extends CustomProperty {
  /** Pixels in the style that are shown, and typed, in the unit of the view. */
  isLength?: boolean;
  isVisible?: (selection: SelectionState, panel: BaseFormatPanel) => boolean;
  getDefaultValue?: (selection: SelectionState, panel: BaseFormatPanel) => unknown;
  /** Where the value comes from when it isn't a style key. */
  getValue?: () => unknown;
  /** Does what an edit means, in place of changing the style. */
  valueChanged?: (value: string, input?: HTMLElement | null) => void;
  /** Joins in the change. */
  onChange?: (graph: Graph, value: string) => void;

  /** Keys with lists that have as many elements as this value says. */
  dependentProps?: string[];
  dependentPropsDefVal?: string[];
  dependentPropsVals?: string[][];

  subType?: string;
  subDefVal?: string;
  size?: number;
  /** The key that holds the number of elements. */
  countProperty?: string;
}

/** Properties by their names, in the order in which the rows stand. */
export type PropertySet = Map<string, PropertyRecord>;
