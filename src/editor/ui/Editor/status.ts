/*
 * Keeps the status message and the file name of an editor, and tells listeners when the message
 * changes.
 */
import { extend, feature } from '../../../core/compose';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { qzResources } from '../../../core/util/qzResources';
import { Editor } from './Editor';

const status = feature<Editor>()({
  /** `text` is HTML; `fn` runs when its active part is clicked. */
  setStatus(text: string, fn?: (() => void) | null): void {
    this.status = text;
    // Without a new function the former one is cleared, so it can't run for another message. Both
    // fields are set before the event, whose listeners may read them.
    this.statusFunction = fn ?? null;
    this.fireEvent(new qzEventObject('statusChanged'));
  },

  getStatus(): string {
    return this.status;
  },

  // A made-up name is only returned, not stored: `getFilename` still gives null afterwards.
  getOrCreateFilename(): string {
    return this.filename ?? `${qzResources.get('drawing', [Editor.pageCounter])}.xml`;
  },

  getFilename(): string | null {
    return this.filename;
  },

  setFilename(name: string | null): void {
    this.filename = name;
  },
});

type Status = typeof status;
declare module './Editor' {
  interface Editor extends Status {}
}
extend(Editor, status);
