import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { qzEvent } from '../../util/qzEvent';
import { qzEventObject } from '../../util/qzEventObject';
import { qzUndoableEdit } from '../../util/qzUndoableEdit';
import { qzCurrentRootChange } from '../qzCurrentRootChange';
import { qzGraphView } from './qzGraphView';

const currentRoot = feature<qzGraphView>()({
  /** Shows the children of a group as the top level, or the whole diagram. The user can undo it. */
  setCurrentRoot(root: qzCell | null): qzCell | null {
    if (root === this.currentRoot) return root;
    const change = new qzCurrentRootChange(this, root);
    change.execute();
    const edit = new qzUndoableEdit(this, true);
    edit.ignoreEdit = true;
    edit.add(change);
    this.fireEvent(new qzEventObject(qzEvent.UNDO, 'edit', edit));
    return root;
  },
});

type CurrentRoot = typeof currentRoot;
declare module './qzGraphView' {
  interface qzGraphView extends CurrentRoot {}
}
extend(qzGraphView, currentRoot);
