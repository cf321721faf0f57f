/*
 * Offers a checkbox for each effect that suits the selection, driven by a table. addEffects keeps
 * the entries whose isOffered accepts the selection, and createEffectOption turns them into
 * options that switch a style key between 1 and 0. Sketch is the exception: it goes through
 * setSketchStyle, which changes three keys together.
 */
import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzResources } from '../../../core/util/qzResources';
import { Editor } from '../../ui/Editor';
import type { SelectionState } from '../../ui/EditorUi/selectionState';
import { StyleFormatPanel } from './StyleFormatPanel';

interface Effect {
  /** Resource key. */
  label: string;
  key: string;
  /**
   * What a style without the key counts as. The divider has 1 here, so a swimlane that says
   * nothing about its line has one.
   */
  defaultValue: number;
  isOffered: (selection: SelectionState) => boolean;
}

const effects: Effect[] = [
  { label: 'rounded', key: 'rounded', defaultValue: 0, isOffered: ({ rounded }) => rounded },
  { label: 'divider', key: 'swimlaneLine', defaultValue: 1, isOffered: ({ swimlane }) => swimlane },
  { label: 'sketch', key: 'sketch', defaultValue: 0, isOffered: () => true },
  { label: 'glass', key: 'glass', defaultValue: 0, isOffered: ({ glass }) => glass },
  { label: 'shadow', key: 'shadow', defaultValue: 0, isOffered: () => true },
  {
    label: 'flowAnimation',
    key: 'flowAnimation',
    defaultValue: 0,
    // One vertex among the edges is enough to hide this option.
    isOffered: ({ edges, vertices }) => edges.length > 0 && vertices.length === 0,
  },
];

const effectOptions = feature<StyleFormatPanel>()({
  addEffects(container: HTMLElement): HTMLElement {
    container.classList.add('geTwoColumns');
    const offered = effects.filter(({ isOffered }) => isOffered(this.selection));
    container.append(...offered.map(effect => this.createEffectOption(effect)));
    return container;
  },

  createEffectOption({ label, key, defaultValue }: Effect): HTMLElement {
    // The value for "on" is the number 1, as passed to createCellOption below, and the comparison
    // is strict.
    const setSketch = (cells: qzCell[], value: unknown): void => this.setSketchStyle(cells, value === 1);
    const text = qzResources.get(label);
    const option = this.createCellOption(text, key, defaultValue, 1, 0, key === 'sketch' ? setSketch : null);
    // The option stays visible but can't be used, and is dimmed to show that.
    if (key === 'shadow' && !Editor.enableShadowOption) {
      option.querySelector('input')!.disabled = true;
      option.style.opacity = '0.6';
    }
    return option;
  },

  /** Lets cells look drawn by hand, as much as new ones do; or removes everything about that. */
  setSketchStyle(cells: qzCell[], isOn: boolean): void {
    const style = {
      sketch: isOn ? '1' : null,
      curveFitting: isOn ? Editor.sketchDefaultCurveFitting : null,
      jiggle: isOn ? Editor.sketchDefaultJiggle : null,
    };
    this.editorUi.editor.graph.updateCellStyles(style, cells);
  },
});

type EffectOptions = typeof effectOptions;
declare module './StyleFormatPanel' {
  interface StyleFormatPanel extends EffectOptions {}
}
extend(StyleFormatPanel, effectOptions);
