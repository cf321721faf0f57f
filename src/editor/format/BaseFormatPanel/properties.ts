/*
 * Gives format panels a method that fills a container with a property grid for the selection, and
 * starts every editor with those properties folded away.
 */
import { extend, feature } from '../../../core/compose';
import { EditorUi } from '../../ui/EditorUi/EditorUi';
import type { SelectionState } from '../../ui/EditorUi/selectionState';
import { PropertyGrid } from '../properties/PropertyGrid';
import type { PropertySet } from '../properties/PropertyRecord';
import { BaseFormatPanel } from './BaseFormatPanel';

const properties = feature<BaseFormatPanel>()({
  addProperties(container: HTMLElement, set: PropertySet, selection: SelectionState): HTMLElement {
    new PropertyGrid(this, set, selection).addTo(container);
    return container;
  },
});

type Properties = typeof properties;
/**
 * Declarations vanish at run time, so the module must also be imported for its effects, as
 * index.ts does.
 */
declare module './BaseFormatPanel' {
  interface BaseFormatPanel extends Properties {}
}
extend(BaseFormatPanel, properties);

declare module '../../ui/EditorUi/EditorUi' {
  interface EditorUi {
    /** Whether the properties at the end of the style tab are folded away. */
    propertiesCollapsed: boolean;
  }
}
// Being on the prototype, true holds for an editor until an assignment gives it its own value.
EditorUi.prototype.propertiesCollapsed = true;
