import { extend, feature } from '../../core/compose';
import { qzEventObject } from '../../core/util/qzEventObject';
import { EditorUi } from '../../editor/ui/EditorUi';

/** Whether people who have a file open at the same time see each other's pointers. */
const remoteCursors = feature<EditorUi>()({
  isShowRemoteCursors(): boolean {
    return this.showRemoteCursors;
  },

  setShowRemoteCursors(value: boolean): void {
    this.showRemoteCursors = value;
    this.fireEvent(new qzEventObject('showRemoteCursorsChanged'));
  },

  setShareCursorPosition(value: boolean): void {
    this.shareCursorPosition = value;
    this.fireEvent(new qzEventObject('shareCursorPositionChanged'));
  },
});

type RemoteCursors = typeof remoteCursors;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends RemoteCursors {
    /** Others see this user's pointer, and this user theirs. */
    shareCursorPosition: boolean;
    showRemoteCursors: boolean;
  }
}
extend(EditorUi, remoteCursors);
Object.assign(EditorUi.prototype, { shareCursorPosition: true, showRemoteCursors: true });
