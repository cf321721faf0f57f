/*
 * Asks whether large pictures are to be made smaller, or answers from the stored setting without a
 * dialog. The spinner is paused first, and both the stored and the given answer resume it before
 * the callback gets the result. An open dialog counts as an unfinished insertion until it closes.
 */
import smaller from '@tabler/icons/outline/arrows-minimize.svg?raw';
import actual from '@tabler/icons/outline/photo.svg?raw';
import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { iconUri } from '../../editor/pictures';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { unfinishedInsertions } from '../App/unfinishedTasks';
import { ConfirmDialog } from '../dialogs/ConfirmDialog';
import { qzSettings } from '../start/qzSettings';

const toMarkup = (source: string): string => `<img class="geAdaptiveAsset" src="${source}" alt="">`;

const resizeQuestion = feature<EditorUi>()({
  /**
   * Gives true when large pictures are to be made smaller. The user's remembered answer holds unless `force` is set;
   * a user who only closes the question wants neither.
   */
  confirmImageResize(fn: (resize: boolean) => void, force = false): void {
    const resume = this.spinner.pause();
    const remembered = isLocalStorage ? qzSettings.getResizeImages() : null;
    const answer = (resize: boolean, remember: boolean): void => {
      // With force, an answer that isn't to be remembered stores null, which clears the earlier
      // one, so the next call without force asks again. Without force, such an answer leaves the
      // setting alone.
      if (remember || force) {
        qzSettings.setResizeImages(remember ? resize : null);
        qzSettings.save();
      }
      resume();
      fn(resize);
    };
    // A remembered false is an answer too; without force, only null or undefined leads on to the
    // dialog.
    if (remembered != null && !force) {
      resume();
      fn(remembered);
      return;
    }
    const dialog = new ConfirmDialog(
      this,
      qzResources.get('resizeLargeImages'),
      remember => answer(true, remember),
      remember => answer(false, remember),
      qzResources.get('resize'),
      qzResources.get('actualSize'),
      toMarkup(Editor.loResImage),
      toMarkup(Editor.hiResImage),
      isLocalStorage,
    );
    // Begun before the dialog opens and ended by onClose, so closing without an answer ends it
    // too.
    const end = unfinishedInsertions.begin();
    this.openDialog(dialog.container, { width: 340, onClose: end });
    dialog.init();
  },
});

type ResizeQuestion = typeof resizeQuestion;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends ResizeQuestion {}
}
declare module '../../editor/ui/Editor/Editor' {
  namespace Editor {
    /** Show what becomes of a large picture. */
    let loResImage: string;
    let hiResImage: string;
  }
}
extend(EditorUi, resizeQuestion);
Editor.loResImage = iconUri(smaller, 28);
Editor.hiResImage = iconUri(actual, 44);
