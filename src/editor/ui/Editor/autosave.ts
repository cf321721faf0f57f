import { defaults, extend, feature } from '../../../core/compose';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { Editor } from './Editor';

/** Whether documents are saved by themselves; files may not leave the user the choice. */
const autosave = feature<Editor>()({
  /** Fires "autosaveChanged". */
  setAutosave(value: boolean): void {
    this.autosave = value;
    this.fireEvent(new qzEventObject('autosaveChanged'));
  },
});

type Autosave = typeof autosave;
declare module './Editor' {
  interface Editor extends Autosave {
    autosave: boolean;
  }
}
extend(Editor, autosave);
defaults(Editor, { autosave: true });
