import { qzCodec } from '../../core/io/qzCodec';
import type { qzGraphModel } from '../../core/model/qzGraphModel';
import { qzEvent } from '../../core/util/qzEvent';
import { qzEventObject } from '../../core/util/qzEventObject';
import { type Change, qzUndoableEdit } from '../../core/util/qzUndoableEdit';
import type { EditorUi } from '../../editor/ui/EditorUi';

/** Plays edits on the open diagram. A delta is an element with the changes of one edit, as the codecs write them. */
export class Replay {
  private readonly model: qzGraphModel;

  constructor(private readonly ui: EditorUi) {
    this.model = ui.editor.graph.model;
  }

  /** Reads the changes and makes them. With `direct`, they are the children of the delta, not of its first child. */
  decodeChanges(delta: Element, direct = false): Change[] {
    const codec = new qzCodec(delta.ownerDocument);
    codec.ui = this.ui;
    codec.lookup = id => this.model.getCell(id);
    // Several edits, and even several changes of one, may hold the same cell: the first that does makes it
    codec.elements = Object.create(null) as Record<string, Element>;
    for (const cell of delta.querySelectorAll('[id]')) codec.elements[cell.getAttribute('id')!] ??= cell;
    const records = (direct ? delta : delta.firstElementChild)?.children ?? [];
    return [...records].flatMap(record => {
      try {
        const change = codec.decode(record);
        change.model = this.model;
        change.execute();
        return [change];
      } catch (error) {
        // The diagram isn't the one that was recorded: what fits is still worth seeing.
        console.warn('Change skipped:', record, error);
        return [];
      }
    });
  }

  createUndoableEdit(changes: Change[]): qzUndoableEdit {
    const edit = new qzUndoableEdit(this.model);
    edit.changes = changes;
    edit.notify = () => {
      for (const name of [qzEvent.CHANGE, qzEvent.NOTIFY]) {
        this.model.fireEvent(new qzEventObject(name, 'edit', edit, 'changes', edit.changes));
      }
    };
    return edit;
  }

  /** Makes one edit. In the viewer it can be undone and nobody passes it on; in the editor it is the other way round. */
  processDelta(delta: Element, direct = false): qzUndoableEdit | null {
    const changes = this.decodeChanges(delta, direct);
    if (changes.length === 0) return null;
    const edit = this.createUndoableEdit(changes);
    if (this.ui.chromelessResize) {
      this.model.fireEvent(new qzEventObject(qzEvent.CHANGE, 'edit', edit, 'changes', changes));
      this.model.fireEvent(new qzEventObject(qzEvent.UNDO, 'edit', edit));
      this.ui.chromelessResize();
    } else {
      edit.notify();
    }
    return edit;
  }
}
