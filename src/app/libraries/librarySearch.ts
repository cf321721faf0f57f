/*
 * Lets the sidebar's search find entries of open libraries. The wrapped `getLibraryEntries`
 * appends pairs of a text and a creating function, one for each title, tags or label text that
 * isn't empty. `register` reads an entry's cells once and keeps the result as long as the entry
 * object lives.
 */
import { wrap } from '../../core/compose';
import { qzUtils } from '../../core/util/qzUtils';
import type { ShapeRecord } from '../../editor/sidebar/libraries';
import { type EntryFunction, Sidebar } from '../../editor/sidebar/Sidebar';
import { Editor } from '../../editor/ui/Editor';
import type { App } from '../App/App';
import { createEntryItem } from './entryItems';
import { expandXml } from './libraryText';

/** The texts in the shapes of an entry. */
function readLabels(xml: string): string {
  // Cells that can't be expanded or parsed give no labels; the entry can still be found by its
  // title or tags.
  try {
    const cells = qzUtils.parseXml(expandXml(xml)).querySelectorAll('[value], [label]');
    const labels = Array.from(cells, cell => cell.getAttribute('value') ?? cell.getAttribute('label') ?? '');
    return Editor.convertHtmlToText(labels.join(' '));
  } catch {
    return '';
  }
}

/** What the search keeps of an entry: it compares what its words find, so the function has to stay the same. */
const known = new WeakMap<ShapeRecord, { create: EntryFunction; labels: string }>();

function register(app: App, entry: ShapeRecord): { create: EntryFunction; labels: string } {
  let found = known.get(entry);
  if (!found) {
    const labels = entry.xml ? readLabels(entry.xml) : '';
    found = { create: () => createEntryItem(app.sidebar!, entry)!, labels };
    known.set(entry, found);
  }
  return found;
}

wrap(
  Sidebar.prototype,
  'getLibraryEntries',
  previous =>
    function () {
      const app = this.editorUi as App;
      // `register` relies on getting an element for each entry, so those with neither an image nor
      // cells are left out.
      const entries = (app.openLibraries ?? []).flatMap(({ images }) => images).filter(({ data, xml }) => data || xml);
      const named = entries.flatMap((entry): [name: string, entries: EntryFunction[]][] => {
        const { create, labels } = register(app, entry);
        return [entry.title, entry.tags, labels].flatMap(name => (name ? [[name, [create]]] : []));
      });
      return [...previous.call(this), ...named];
    },
);
