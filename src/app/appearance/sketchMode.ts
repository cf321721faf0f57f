/*
 * Switches the hand-drawn look. `setSketchMode` is the way for a choice of the user, with spinner,
 * saving and event, and leaves the change itself to `doSetSketchMode`. The wrapped `createUi`
 * calls the latter directly, so starting neither saves nor fires.
 */
import { extend, feature, wrap } from '../../core/compose';
import { qzEventObject } from '../../core/util/qzEventObject';
import { qzResources } from '../../core/util/qzResources';
import '../../editor/format';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi';
import { qzSettings } from '../start/qzSettings';
import './defaultStyles';

const sketchMode = feature<EditorUi>()({
  /** Lets diagrams look drawn by hand, or not, and keeps the choice. Fires "sketchModeChanged". */
  setSketchMode(value: boolean): void {
    if (!this.spinner.spin(document.body, `${qzResources.get('working')}...`)) return;
    // Waiting lets the browser show the spinner before the repainting keeps it busy.
    setTimeout(() => {
      this.spinner.stop();
      this.doSetSketchMode(value);
      // A mode given by the address isn't stored.
      if (urlParams.rough === undefined) {
        qzSettings.settings.sketchMode = value;
        qzSettings.save();
      }
      this.fireEvent(new qzEventObject('sketchModeChanged'));
    });
  },

  /** New cells follow the mode; existing ones are painted anew. */
  doSetSketchMode(value: boolean): void {
    const { graph } = this.editor;
    // Has to be set first, since `updateDefaultStyles` reads it.
    Editor.sketchMode = value;
    this.updateDefaultStyles();
    if (graph.container) graph.refreshLook();
  },

  getDefaultSketchMode(): boolean {
    return urlParams.rough === '1';
  },
});

type SketchMode = typeof sketchMode;
declare module '../../editor/ui/EditorUi/EditorUi' {
  // The format panel, which works without it too, declares `setSketchMode`.
  interface EditorUi extends Omit<SketchMode, 'setSketchMode'> {}
}
extend(EditorUi, sketchMode);

wrap(
  EditorUi.prototype,
  'createUi',
  previous =>
    function () {
      previous.call(this);
      // Either parameter sets the stored choice aside, so `rough=0` starts without the mode even
      // if it was saved as on.
      const isForced = urlParams.rough !== undefined || urlParams.sketch !== undefined;
      const stored: boolean | undefined = isForced ? undefined : qzSettings.settings.sketchMode;
      const value = stored ?? this.getDefaultSketchMode();
      if (value) this.doSetSketchMode(value);
    },
);
