import { wrap } from '../../core/compose';
import { qzEvent } from '../../core/util/qzEvent';
import type { qzEventObject } from '../../core/util/qzEventObject';
import type { Change } from '../../core/util/qzUndoableEdit';
import type { EditorUi } from '../ui/EditorUi/EditorUi';
import { atStart } from '../ui/EditorUi/startSteps';
import { ChangePage } from './ChangePage';

/** What only the window knows about the diagram: its file and the place of its page in it. Null where there is none. */
const variables: Record<string, (ui: EditorUi) => string | number | null> = {
  filename: ui => ui.getCurrentFile()?.getTitle() ?? null,
  page: ui => ui.currentPage?.getName() ?? null,
  pagenumber: ui => (ui.getSelectedPageIndex() ?? 0) + 1,
  pagecount: ui => ui.pages?.length ?? 1,
};

/** Lets placeholders in labels and in exports stand for the names of the file and the page. */
function provideVariables(ui: EditorUi): void {
  const { editor } = ui;
  const { graph } = editor;
  wrap(graph, 'getGlobalVariable', previous => name => {
    const value = Object.hasOwn(variables, name) ? variables[name](ui) : null;
    return value ?? previous.call(graph, name);
  });
  wrap(graph, 'getExportVariables', previous => () => {
    const known = Object.entries(variables).map(([name, read]) => [name, read(ui)] as const);
    return { ...previous.call(graph), page: '', ...Object.fromEntries(known.filter(([, value]) => value !== null)) };
  });

  // A change of the page on view draws all labels anyway.
  graph.model.addListener(qzEvent.CHANGE, (_sender: unknown, event: qzEventObject) => {
    const changes: Change[] = event.getProperty('edit').changes;
    if (changes.some(change => change instanceof ChangePage)) graph.updatePlaceholders();
  });
  editor.addListener('pagesPatched', () => graph.updatePlaceholders());
  let shownName = variables.filename(ui);
  ui.addListener('fileDescriptorChanged', () => {
    const name = variables.filename(ui);
    if (name === shownName) return;
    shownName = name;
    graph.updatePlaceholders();
  });
}

atStart({ run: ui => provideVariables(ui) });
