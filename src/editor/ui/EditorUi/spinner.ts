/*
 * Gives the window a createSpinner that ignores its position and size arguments and hands only the
 * window's timeout to a new Spinner.
 */
import { extend, feature } from '../../../core/compose';
import { Spinner } from '../Spinner';
import { EditorUi } from './EditorUi';

const spinner = feature<EditorUi>()({
  createSpinner(_x?: number, _y?: number, _size?: number): Spinner {
    return new Spinner(this.timeout);
  },
});

type SpinnerFeature = typeof spinner;
declare module './EditorUi' {
  interface EditorUi extends SpinnerFeature {
    spinner: Spinner;
  }
}
extend(EditorUi, spinner);
