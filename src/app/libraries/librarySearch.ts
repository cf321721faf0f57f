import { wrap } from '../../core/compose';
import type { ShapeRecord } from '../../editor/sidebar/libraries';
import { type EntryFunction, Sidebar } from '../../editor/sidebar/Sidebar';
import type { App } from '../App/App';
import { createEntryItem } from './entryItems';

/** A search compares what its words find, so an entry has to stay the same function. */
const functions = new WeakMap<ShapeRecord, EntryFunction>();

function getFunction(app: App, entry: ShapeRecord): EntryFunction {
  let create = functions.get(entry);
  if (!create) {
    create = () => createEntryItem(app.sidebar!, entry)!;
    functions.set(entry, create);
  }
  return create;
}

wrap(
  Sidebar.prototype,
  'getLibraryEntries',
  previous =>
    function () {
      const app = this.editorUi as App;
      const entries = (app.openLibraries ?? []).flatMap(({ images }) => images);
      const named = entries.filter(({ title, data, xml }) => title && (data || xml));
      return [
        ...previous.call(this),
        ...named.map(
          entry => [`${entry.title} ${entry.tags ?? ''}`, [getFunction(app, entry)]] as [string, EntryFunction[]],
        ),
      ];
    },
);
